/*
 * Swings the object between a low and a high point around its parent and, in camp or in a fight,
 * draws that parent to the owner's side. The swing is reckoned from where the parent stood before
 * it moves on.
 */
#include "presentation/FollowBobController.h"
#include "core/Services.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

DESCRIBE(FollowBobController);

void FollowBobController::Update() {
    const Handle<Object> carrier = object.Parent();
    if (!carrier) return;
    const Vec3 middle = carrier->Position();
    const float speed = bobUp ? bobUpSpeed : bobDownSpeed;
    object.SetPosition(Blend(object.Position(), middle + (bobUp ? upVec : downVec), Clamp(Time::realFrame * speed * accelerationReducer, 0.f, 1.f)));

    const float height = object.Position().y - middle.y;
    const auto turn = [&](bool up, bool isBeyond) {
        bobUp = up;
        bobDown = !up;
        // Nearly stops it at the turn; full speed is back after about a second. If it shot past
        // the point, it is not slowed.
        accelerationReducer = isBeyond ? 1 : 0.01f;
    };
    // The blend gets slower near its goal, so 0.02 before it counts as there: with downVec at -0.1
    // it turns at -0.08.
    if (bobDown && height <= downVec.y + 0.02f) turn(true, height < downVec.y);
    else if (bobUp && height >= upVec.y - 0.02f) turn(false, height > upVec.y);
    accelerationReducer = MoveTowards(accelerationReducer, 1, Time::realFrame);

    const bool camps = Camps(), fights = Scene().inCombat;
    if (myParent && myOwner && (camps || fights)) {
        const Vec3 beside = myOwner->object.Position() + Vec3(myOwner->mySpriteRenderer->flipX ? 0.25f : -0.25f, 0);
        carrier->SetPosition(MoveTowards(middle, beside, Time::realFrame * (fights ? 3.f : 1.f)));
    }
    if (myTR && myOwner) myTR->sortingOrder = myOwner->mySpriteRenderer->sortingOrder;
}
