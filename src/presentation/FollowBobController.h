#pragma once
#include "platform/Component.h"

// A small thing that floats along with a hero.
class FollowBobController : public Component {
    DESCRIBED(FollowBobController)
    FIELD(std::string, myItemPrefabName);           // of the worn item that it belongs to
    FIELD(Handle<class EntityController>, myOwner);
    FIELD(Handle<class TrailRenderer>, myTR);
    FIELD(Handle<class SpriteRenderer>, mySpriteRenderer);
};
