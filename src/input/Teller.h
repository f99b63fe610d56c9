#pragma once
class Object;

// A component that tells what its buttons are about, on a card beside them. It is asked as soon as the frame of keys and pads comes to
// one; nothing is chosen or changed by that.
struct Teller {
    virtual void TellAbout(const Object& button) = 0;
protected:
    ~Teller() = default;
};
