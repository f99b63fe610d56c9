#pragma once
#include "platform/Component.h"

// A small thing that floats along with a hero.
class FollowBobController : public Component {
    DESCRIBED(FollowBobController)
    FIELD(Handle<class TrailRenderer>, myTR);
    FIELD(Handle<class SpriteRenderer>, mySpriteRenderer);
};
