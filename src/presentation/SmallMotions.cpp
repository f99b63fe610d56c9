#include "presentation/SmallMotions.h"
#include "core/Tracker.h"
#include "platform/Animator.h"
#include "platform/Random.h"
#include "platform/Tilemap.h"
#include "platform/Time.h"

DESCRIBE(BobController);
DESCRIBE(ParallaxController);
DESCRIBE(RotateObject);
DESCRIBE(AnimationOffseter);
DESCRIBE(SwapTilemap);

void BobController::Start() {
    startVec = object.Position();
    upVec = startVec + Vec3(0, upVec.y);
    downVec = startVec + Vec3(0, downVec.y);
}

void BobController::Update() {
    const float height = object.Position().y;
    const Vec3 goal = bobUp ? upVec : downVec;
    const float speed = bobUp ? bobUpSpeed : bobDownSpeed, left = bobUp ? upVec.y - height : height - downVec.y;
    if (bobUp || bobDown) object.SetPosition(MoveTowards(object.Position(), goal, Time::frame * speed * Clamp(left, 0.1f, std::max(speed, 0.1f))));
    const float now = object.Position().y;
    if (now >= upVec.y - 0.02f) { bobUp = false; bobDown = true; }
    if (now <= downVec.y + 0.02f) { bobUp = true; bobDown = false; }
}

void ParallaxController::Start() {
    playerPosition = Tracker::ST->camera;
    if (!myPosition) myPosition = object;
}

void ParallaxController::Update() { if (playerPosition) myPosition->SetPosition(playerPosition->Position() / parallaxDistance + offset); }

void RotateObject::Update() { object.SetLocalRotation(object.LocalRotation() * Turn::Degrees(rotationRate)); }

void AnimationOffseter::Start() {
    randomOffset = Chance::Real(0, 1);
    anim->Play("Miala_Tentacle_1_Sway", randomOffset);
}

void SwapTilemap::Start() { if (const Handle<Tilemap> map = Get<Tilemap>()) map->SwapTile(tileA, tileB); }
