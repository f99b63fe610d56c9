/*
 * Carries an object from where it starts to a fixed destination, sets it off there, then fades and
 * removes it. Each frame Update moves it, tests whether it has arrived, counts down to the
 * explosion and checks the ways it can end. `impacted` divides the flight from the countdown, and
 * `destroyAtAll` must be true for any of these steps to destroy the object. Whoever creates it
 * fills in the fields before Start runs, because Start turns the target into a destination.
 */
#include "abilities/ProjectileController.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatCycler.h"
#include "combat/FollowerController.h"
#include "combat/ObjectTimer.h"
#include "core/ParameterIds.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "platform/Animator.h"
#include "platform/Clip.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/CameraShake.h"
#include "presentation/FadeToNothing.h"
#include "presentation/SoundController.h"

DESCRIBE(ProjectileController, Explode, StagesEnded);

// The zero vector stands for "not set" in `destination`, `curveTarget`, `explodeScale` and
// `explodeOffset`.
static bool IsNone(Vec3 point) { return SamePlace(point, {}); }
static void Hear(const Ref<Clip>& sound) { if (const Handle<SoundController> sounds = Tracker::ST->soundController; sounds && sound) sounds->Play(sound); }

std::string ProjectileController::Picture(const char* kind) const { return kind + std::to_string(spellSpriteSize); }

// ---- It sets out

std::string ProjectileController::Problem(const Object*) const {
    return abilityToInvoke.empty() || CombatAbilities::HasStep(abilityToInvoke) ? "" : "no ability has the step " + abilityToInvoke;
}

void ProjectileController::Created() {
    if (nullSpell || !playAllStages || !anim) return;
    Log::Line("Playing All Spell Stages");
    anim->SetBool(Picture("Stages "), true);
    anim->Play(Picture("Spell_Stages_"));
}

// A target takes precedence over `destination`, and its place is read just this once, so the
// object doesn't follow a target that moves later. With neither, the destination becomes the start
// and the first arrival test succeeds.
void ProjectileController::Start() {
    if (nullSpell) return;
    if (moveToDestination) {
        object.SetPosition(startPosition);
        if (myTarget) {
            const Vec3 place = myTarget->Position();
            destination = {HalfEven(place.x), HalfEven(place.y), HalfEven(place.z)};
        } else if (IsNone(destination)) destination = startPosition;
    }
    if (anim) ShowLevel();
}

void ProjectileController::ShowLevel() {
    if (increaseSizePerLvl && hasStages && !playToLevelLimit) {
        constexpr float highest = 9;
        // Level 1 gives 0, level 5 gives 4 / 8 = 0.5, level 9 and above give 1. The level is first
        // held to the spell's cap; without a spell it counts as 1.
        const float level = thisSpell ? std::min(thisSpell->skill_Lvl, float(thisSpell->cappedLevel)) : 1, part = Clamp((level - 1) / (highest - 1), 0.f, 1.f);
        anim->SetBool(Picture("Stages "), true);
        anim->Play(Picture("Spell_Stages_"), part);
        Log::Line("TIME: ", part);
    }
    if (playToLevelLimit) {
        anim->speed = 1;
        // Speed 0 freezes the picture picked above. With `playToLevelLimit` the animation runs
        // instead, until EndWithPictures stops it at `animFrameLimit`.
        anim->Play(Picture("Spell_Stages_"));
    } else if (!playAllStages) anim->speed = 0;
}

// ---- It flies

void ProjectileController::Update() {
    if (anim) showMyAnimSpeed = anim->speed;
    if (nullSpell) return SetEnabled(false);
    // The order matters: the test sees this frame's movement, and with no delay the explosion
    // follows in the same Update as the arrival.
    Fly();
    if (!impacted && loopStages && anim && anim->StateTime() > 1) anim->Play(Picture("Spell_Stages_"));
    TestArrival();
    if (impacted) CountDown();
    Fade();
    EndWithPictures();
}

// A second test in the frame, for an object that something else moved after Update; its countdown
// then begins with the next Update.
void ProjectileController::AfterUpdate() { if (!nullSpell) TestArrival(); }

void ProjectileController::Fly() {
    releaseTimer -= Time::frame;
    const bool isReleased = releaseTimer <= 0;
    if (myRenderer && (isReleased || !visibleBeforeRelease)) myRenderer->SetEnabled(isReleased);
    if (!isReleased || !moveToDestination) return;
    Vec3 place = object.Position();
    // On a curved way both pulls act in one frame, first toward the curve point, then toward the
    // destination. What `curveSpeed` loses, `speed` gains, up to 15: with speed 2 and a frame of
    // 0.1 s both change by 1. The gain is a multiple of `speed`, so it has to start above 0.
    if (!IsNone(curveTarget)) {
        if (curveSpeed > 0) place = MoveTowards(place, curveTarget, curveSpeed * Time::frame);
        const float growth = speed * 5 * Time::frame;
        curveSpeed = Clamp(curveSpeed - growth, 0.f, 9999.f);
        speed = Clamp(speed + growth, 0.f, 15.f);
    }
    object.SetPosition(MoveTowards(place, destination, speed * Time::frame));
}

void ProjectileController::TestArrival() {
    if (impacted || !SamePlace(object.Position(), destination)) return;
    impacted = true;
    Hear(impactSound);
}

// ---- It goes off

void ProjectileController::CountDown() {
    explosionDelay -= Time::frame;
    if (explosionDelay <= 0) {
        Explode();
        explosionDelay = 9999999;                                   // only once
    } else if (advanceOneFrameUponImpact && anim) {
        StagesEnded();
        anim->SetBool(Picture("Explode "), true);
        anim->Play(Picture("Spell_Explode_"));
        anim->speed = 0;
        advanceOneFrameUponImpact = false;
    }
}

void ProjectileController::StagesEnded() { if (anim) anim->SetBool(Picture("Stages "), false); }

void ProjectileController::Explode() {
    Log::Line("Exploding: ", object.name);
    if (!playAllStages) StagesEnded();
    impacted = true;
    if (anim) {
        anim->speed = explosionSpeed;
        // EndWithPictures may have switched the animator off during the flight.
        anim->SetEnabled(true);
        anim->SetBool(Picture("Explode "), true);
        if (transitionAnimationOnContact) anim->Play(Picture("Spell_Explode_"));
    }
    Run(StartFade());
    if (!IsNone(explodeScale)) object.SetLocalScale(explodeScale);
    if (!IsNone(explodeOffset)) object.SetLocalPosition(destination + explodeOffset);
    Hear(hitSound);
    // Added to wherever the object now is, so it comes on top of `explodeOffset`. FindOrder runs
    // after it but before `destination` is overwritten, and so still sorts by the old destination.
    object.SetPosition(object.Position() + explosionOffset);
    FindOrder();
    if (straitenAtImpact && myRenderer) myRenderer->object.SetLocalRotation({});
    // Otherwise Fly would pull the object back from its offset in the next frame.
    if (moveToDestination) destination = object.Position();
    const bool comesTooLate = combatAbilities && combatAbilities->combatCycler->roundOverPreEmpt;       // nobody fights any more
    if (invokeAbility && !abilityToInvoke.empty() && combatAbilities && !comesTooLate) {
        combatAbilities->lastProjectile = *this;            // its step asks which one went off
        combatAbilities->MessageSender(abilityToInvoke);
    }
    if (destroyOnImpact && destroyAtAll) object.Destroy();
}

void ProjectileController::FindOrder() {
    const Handle<SpriteRenderer> target = myTarget ? myTarget->Get<SpriteRenderer>() : nullptr;
    if (!myRenderer) return;
    // With a target of order 100 and an offset of 2 this gives 97, and the line below 107. Without
    // a target the order comes from the destination: y = 2 gives 350 here and -140 plus the offset
    // below. If both flags are set, the second line wins.
    if (matchBehindTarget) myRenderer->sortingOrder = target ? target->sortingOrder + sortingOffset - 5 : int((5 - destination.y) * 100) + 50;
    if (matchInFrontOfTarget) myRenderer->sortingOrder = (target ? target->sortingOrder + 5 : int(destination.y * -100) + 60) + sortingOffset;
}

// ---- It ends

Routine ProjectileController::StartFade() {
    if (!fadeOut) co_return;
    if (anim) anim->speed = explosionSpeed;
    if (shakeCam) CameraShake::Shake(0.15f, 0.04f);
    co_await Seconds(fadeDelay);
    fadeOutNow = true;
}

void ProjectileController::Fade() {
    if (!fadeOutNow || (fadeOnlyAfterAnimationEnds && anim && anim->StateTime() < 1)) return;
    // The alpha is held at 0 or more. From 1 at a `fadeSpeed` of 0.25 the fade takes 4 seconds,
    // after the `fadeDelay` that StartFade waits.
    if (myRenderer) myRenderer->OwnMaterial().SetFloat(ParameterIds::fade_ShaderAlpha, std::max(fadeTimer, 0.f));
    fadeTimer -= fadeSpeed * Time::frame;
    if (fadeTimer <= 0 && destroyAtAll) DestroyOnceHeard(object);
}

void ProjectileController::EndWithPictures() {
    if (!anim) return;
    const float played = anim->StateTime();
    if (played >= animFrameLimit && !playAllStages) anim->SetEnabled(false);
    if (!destroyOnAnimEnd || played <= 1 || !destroyAtAll) return;
    // The carrier goes too only if this is its last child; otherwise its other children would
    // vanish with it.
    const Handle<Object> carrier = followController ? object.Parent() : nullptr;
    DestroyOnceHeard(carrier && carrier->ChildCount() == 1 ? *carrier : object);
}

// The object outlives this call by the length of `hitSound`, during which Fade and EndWithPictures
// keep running; the cleared flag stops them from asking again.
void ProjectileController::DestroyOnceHeard(Object& what) {
    destroyAtAll = false;                                           // asked for once
    if (hitSound) what.Destroy(hitSound->length);
    else what.Destroy();
}
