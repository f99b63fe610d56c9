/*
 * Carries an object to a point on the plane after a wait, in an arc or in a straight line that
 * slows down, and can end with a sound. TriggerJump starts Fly as a coroutine, which moves the
 * object a little each frame until it stands on the goal. The height z of the goal is replaced by
 * -1.
 */
#include "combat/CombatController.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "magic/AbilityDetails.h"
#include "platform/Clip.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/SoundController.h"
#include "world/EntityController.h"

void AbilityDetails::TriggerJump(Handle<Object> entity, const std::string&, float waitTime, float flySpeed, bool doJump, bool, Vec3 newPos, bool playSoundOnLand, Ref<Clip> soundToPlay) {
    Run(Fly(entity, waitTime, flySpeed, doJump, {Vec2(newPos), -1}, playSoundOnLand ? soundToPlay : nullptr));
}

// From now on its own steps lead there, too.
static void SendThere(CombatController& fighter, Vec3 goal) { fighter.pos = fighter.entityController->pos = goal; }

Routine AbilityDetails::Fly(Handle<Object> entity, float waitTime, float flySpeed, bool doJump, Vec3 goal, Ref<Clip> landing) {
    const Handle<CombatController> fighter = entity->Get<CombatController>();
    if (fighter && fighter->trailRenderer) fighter->trailRenderer->SetEnabled(true);
    const Vec3 start = entity->Position();
    co_await Seconds(waitTime);
    if (fighter) SendThere(*fighter, goal);
    // Share of the arc per second: a distance of 1 or more takes half a second, 0.5 or less a
    // quarter. The 0.01 prevents a division by zero when start and goal coincide.
    const float rate = Clamp(2 / std::max(Distance(Vec2(start), Vec2(goal)), 0.01f), 2.f, 4.f);
    float part = 0;
    for (float passed = 0; entity && !SamePlace(entity->Position(), goal); passed += Time::frame) {
        if (passed >= 3) entity->SetPosition(goal);                 // something has held it up
        else if (doJump) {
            part = std::min(part + rate * Time::frame, 1.f);
            entity->SetPosition(GF::CubeBezier3(start, start + Vec3(0, 1), goal + Vec3(0, 1), goal, part));
        } else {
            entity->SetPosition(MoveTowards(entity->Position(), goal, flySpeed * Time::frame));
            // Loses 20 per second but never falls below 1, so it can't stop short of the goal.
            flySpeed = Clamp(flySpeed - 20 * Time::frame, 1.f, 200.f);
        }
        co_await NextFrame;
    }
    if (landing) Sounds().Play(landing);
}
