#pragma once
#include "platform/Component.h"

// The shadow of a tree or another thing that stays where it is.
class TreeShadow : public Component {
    DESCRIBED(TreeShadow)
    FIELD(Handle<class SpriteRenderer>, mySpriteRenderer);
    FIELD(Handle<Object>, fakeRimLight);
    FIELD(float, inWater, 1);                       // fainter there
    FIELD(bool, noShadow);
};
