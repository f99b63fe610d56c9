/*
 * Holds small independent components that move, turn or vary scene objects. Some do their work
 * once in Start, the others a little each frame in Update.
 */
#include "presentation/SmallMotions.h"
#include "core/ScreenHelpers.h"
#include "core/Tracker.h"
#include "platform/Animator.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "platform/Tilemap.h"
#include "platform/Time.h"

DESCRIBE(BobController);
DESCRIBE(ParallaxController);
DESCRIBE(RotateObject);
DESCRIBE(ModifySpriteVerts, ChangeSprite, DrawDebug);
DESCRIBE(AnimationOffseter);
DESCRIBE(SwapTilemap);

void BobController::Start() {
    startVec = object.Position();
    // The authored offsets become places here, so running this twice would add the start again.
    upVec = startVec + Vec3(0, upVec.y);
    downVec = startVec + Vec3(0, downVec.y);
}

void BobController::Update() {
    const float height = object.Position().y;
    const Vec3 goal = bobUp ? upVec : downVec;
    const float speed = bobUp ? bobUpSpeed : bobDownSpeed, left = bobUp ? upVec.y - height : height - downVec.y;
    // Speed shrinks with the way left: at 0.65, a unit away gives 0.65 * 0.65 = 0.42 a second, 0.3
    // away gives 0.195. The floor of 0.1 keeps it from creeping forever.
    if (bobUp || bobDown) object.SetPosition(MoveTowards(object.Position(), goal, Time::frame * speed * Clamp(left, 0.1f, std::max(speed, 0.1f))));
    const float now = object.Position().y;
    if (now >= upVec.y - 0.02f) { bobUp = false; bobDown = true; }
    if (now <= downVec.y + 0.02f) { bobUp = true; bobDown = false; }
}

void ParallaxController::Start() {
    playerPosition = Tracker::ST->camera;
    if (!myPosition) myPosition = object;
}

// At a distance of 4, a view that moves 8 moves this by 2. The distance must not be 0.
void ParallaxController::Update() { if (playerPosition) myPosition->SetPosition(playerPosition->Position() / parallaxDistance + offset); }

void RotateObject::Update() { object.SetLocalRotation(object.LocalRotation() * Turn::Degrees(rotationRate)); }

void ModifySpriteVerts::ChangeSprite() {
    if (!m_SpriteRenderer->sprite) return;
    const float wide = m_SpriteRenderer->sprite->size.x;
    // With a width of 12 and a modifier of 5 it runs 12, 7, 2, then 12 again.
    pulled_ = pulled_ <= modifier ? wide : pulled_ - modifier;              // from the left edge to its own place
    m_SpriteRenderer->OwnMaterial().SetFloat("_CornerPull", -pulled_ / float(pixelsPerUnit));
}

void ModifySpriteVerts::DrawDebug() const {
    const Box box = m_SpriteRenderer->Bounds();
    const Vec2 pulled = box.high - Vec2{pulled_ / float(pixelsPerUnit), 0}, left{box.low.x, box.high.y}, right{box.high.x, box.low.y};
    for (const auto& [from, to] : {std::pair{box.low, right}, {right, pulled}, {pulled, box.low}, {pulled, left}, {left, box.low}}) GF::DrawLine(from, to, {1, 1, 1, 1}, 0.03f, true, 1);
}

void AnimationOffseter::Start() {
    // A random start between 0 and 1 sets the copies apart.
    randomOffset = Chance::Real(0, 1);
    anim->Play("Miala_Tentacle_1_Sway", randomOffset);
}

void SwapTilemap::Start() { if (const Handle<Tilemap> map = Get<Tilemap>()) map->SwapTile(tileA, tileB); }
