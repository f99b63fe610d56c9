#pragma once
#include "platform/Component.h"

// The window of places to which the party can travel at once, from one summoning stone to another. Its first three children are its own:
// the model of a place, that of a magic word, and what leads back. The places follow.
class Waystones : public Component {
    DESCRIBED(Waystones)
    void ShowFound();                               // stones that are awake, once the party has the book for it
    void ShowAll();                                 // every scene, for developers

private:
    void Open();
    void Add(const std::string& caption, const std::string& scene, Vec2 place);
    int count_ = 0;
};
