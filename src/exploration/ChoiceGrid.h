#pragma once
#include "platform/References.h"
#include "platform/Values.h"

class Button;
class Image;
class Object;
class Sprite;

// Rows of buttons on the panel where the player chooses among heroes, spells or monsters. They begin where the panel's first child
// stands and reach as far as the third button of the screen. The first child of each button is its picture; its name says what the
// button stands for, and whoever takes the press reads it there.
class ChoiceGrid {
public:
    struct Entry {
        Object& button;
        Object& picture;
        Image& Face() const;
        void Forbid(Color look) const;              // it is seen, but cannot be pressed
    };
    // The two marks stand as far apart as a button is high. A row may be higher than that, by a factor.
    ChoiceGrid(Object& panel, Handle<Object> model, Handle<Object> lowMark, Handle<Object> highMark, float rowHeight = 1);
    Entry Add(const std::string& meaning, const Ref<Sprite>& face, float size = 1);

private:
    Object& panel_;
    Handle<Object> model_;
    float step_, row_;
    Vec3 next_;
};
