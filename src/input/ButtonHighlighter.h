#pragma once
#include "platform/Component.h"

class Clip;
class Image;
class Sprite;

// The frame around what keys and pads would press. In a battle without a window it stands on a tile of the field.
class ButtonHighlighter : public Component {
    DESCRIBED(ButtonHighlighter)
    FIELD(Handle<Object>, myTarget);                // what it surrounds; none: a place
    FIELD(Handle<Image>, myImage);
    FIELD(List<Ref<Sprite>>, mySprites, newList);   // everywhere, and on the field
    FIELD(float, margin, 8);                        // around its target

    static Box Around(const Object& button);        // what it surrounds there
    void AdaptToObjectSize(Handle<Object> adaptTo, bool constrict);     // moves there and fits; may pulse once
    void StandOn(Vec2 place);                       // on the tile under a point of the screen
    void AfterUpdate() override;                    // goes along when its target moves

    // Nobody asks for these.
    FIELD(Handle<Object>, upperBarOutline);         // along the portraits of those whose turn comes
    FIELD(Handle<Object>, lowerBarOutline);

private:
    void Fit();
    void Look(int sprite);
    float pulse_ = 0;                               // what is left of it
};
