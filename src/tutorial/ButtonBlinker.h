#pragma once
#include "platform/Component.h"

// Makes a button pulse until the player presses it.
class ButtonBlinker : public Component {
    DESCRIBED(ButtonBlinker)
    FIELD(Handle<class Image>, imageToBlink);
    FIELD(Color, color2);                       // between this and white
    FIELD(Vec3, bigSize, Vec3{1.25f, 1.25f, 1});
    FIELD(bool, canBeStopped, true);            // by the player's press
};
