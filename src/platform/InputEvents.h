#pragma once
#include "platform/Input.h"

// What the hands do, told by the real devices or, in their place, by a test. It counts from the next frame on:
//
//     InputEvents::Press(KeyCode::W);
//     stage.Frames(10);
//     InputEvents::Release(KeyCode::W);
//
// A frame sees at most one mouse button or finger go down or up; what the pointer does after that waits for the frame that
// follows. So even a quick click on a slow machine is a press and then a release, each where it happened.
class InputEvents {
public:
    static void Press(KeyCode keyOrMouseButton);    // a key that is held already repeats
    static void Release(KeyCode keyOrMouseButton);
    static void Press(Key key) { Press(KeyCode(int(key))); }
    static void Release(Key key) { Release(KeyCode(int(key))); }
    static void Type(std::string text);
    // An empty label leaves the key its own name.
    static void ChangeKeyboard(bool isThere, std::vector<std::pair<Key, std::string>> labels = {});

    static void MovePointer(Vec2 place);
    static void Click(Vec2 place);                  // takes two frames
    static void TurnWheel(float notches);

    static void Touch(int finger, Vec2 place);
    static void Drag(int finger, Vec2 place);
    static void Lift(int finger);

    static std::shared_ptr<Pad> Attach(Pad::Description about = {"Pad"}, std::function<void(float low, float high)> motors = {});
    static void Detach(const std::shared_ptr<Pad>& pad);
    static void Press(const std::shared_ptr<Pad>& pad, PadButton button, float pressure = 1);
    static void Release(const std::shared_ptr<Pad>& pad, PadButton button) { Press(pad, button, 0); }
    static void Tilt(const std::shared_ptr<Pad>& pad, PadButton stick, Vec2 tilt);      // as the device measures it

    static void Focus(bool gained);                 // losing it lets go of everything

private:
    enum class About { Other, Pointer, PointerButton };
    static void Add(std::function<void()> happen, About about = About::Other);
    friend class Input;
};
