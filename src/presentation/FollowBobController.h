#pragma once
#include "platform/Component.h"

// A small thing that floats along with a hero, also while the world stands. Its parent carries it.
class FollowBobController : public Component {
    DESCRIBED(FollowBobController)
    FIELD(std::string, myItemPrefabName);           // of the worn item that it belongs to
    FIELD(Handle<class EntityController>, myOwner);
    FIELD(Handle<class SpriteRenderer>, myParent);
    FIELD(Handle<class TrailRenderer>, myTR);
    FIELD(Handle<class SpriteRenderer>, mySpriteRenderer);
    FIELD(bool, bobUp);
    FIELD(bool, bobDown, true);
    FIELD(Vec3, upVec, Vec3{0, 0.2f, 0});           // from its parent
    FIELD(Vec3, downVec, Vec3{0, -0.1f, 0});
    FIELD(float, bobUpSpeed, 0.65f);
    FIELD(float, bobDownSpeed, 1);
    FIELD(float, accelerationReducer, 1);           // it turns round gently

    void Update() override;
};
