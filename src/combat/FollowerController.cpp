/*
 * Circles a host frame by frame and counts turns down until the method named in invokeFunction is
 * called. Start enters the follower among those of its combatant; ActivateImpact takes it out
 * again and sends its projectile at the host, while TimeOut destroys it.
 */
#include "combat/FollowerController.h"
#include "abilities/CombatAbilities.h"
#include "abilities/ProjectileController.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "core/Services.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "lifecycle/SettingsController.h"
#include "platform/AudioSource.h"
#include "platform/Log.h"
#include "platform/Time.h"
#include "rules/EntityStats.h"
#include "world/SceneController.h"

DESCRIBE(FollowerController, CycleDown, ActivateImpact);

void FollowerController::Start() {
    if (!myParent) myParent = Tracker::ST->player;
    if (neutralOrbiter || !combatController) return;
    combatController->followers.Add(*this);
    entityStats = combatController->entityStats;
    if (projectileController) thisSpell = projectileController->thisSpell;
}

static bool IsDead(const Handle<EntityStats>& stats, const Handle<CombatController>& fighter) {
    return stats && fighter && fighter->isDead;
}

void FollowerController::Update() {
    if (killOnEnemyDeath && IsDead(entityStats, combatController)) {
        // Cleared first, as Update comes again each frame and TimeOut must start only once.
        killOnEnemyDeath = false;
        Run(TimeOut(0));
    }
    if (orbitInEllipse && myObject && myParent) Circle();
}

// The host stands at the centre of the ellipse, not in a focus. With the defaults 1 and 0.9 the
// shorter half axis is sqrt(1 - 0.81), about 0.44. ecc must not exceed 1, or the root has no real
// value.
void FollowerController::Circle() {
    angle += speed * Time::frame;
    orbitX = semiMajorAxis * std::cos(angle);
    orbitY = semiMajorAxis * std::sqrt(1 - ecc * ecc) * std::sin(angle);
    myObject->SetPosition(Vec2(myParent->Position()) + Vec2{orbitX, orbitY} + Vec2(followOffset));
}

void FollowerController::CycleDown() {
    Log::Line("++++++++++++ Cycling Down: Follow Cntroller +++++++++++++++++++");
    // The count goes down even for the dead. From 2 the first call leaves 1 and returns, the
    // second reaches 0 and acts; further calls would act again.
    if (--activationTimer > 0 || IsDead(entityStats, combatController) || invokeFunction.empty()) return;
    if (!object.Call(invokeFunction)) Log::Error("Nothing of ", object.name, " can do \"", invokeFunction, "\".");
}

void FollowerController::ActivateImpact() {
    if (projectileController && myParent) {
        if (const Handle<CombatCycler> battle = Scene().combatCycler) battle->combatAbilities->lastProjectile = projectileController;
        projectileController->impacted = true;
        projectileController->speed = 20;
        projectileController->destination = myParent->Position();
    }
    if (combatController) combatController->followers.Remove(*this);
    SetEnabled(false);                              // the orbit ends: it flies on its own
}

Routine FollowerController::TimeOut(float thisCount) {
    for (countDown = thisCount; countDown > 0; countDown -= Time::frame) co_await EndOfFrame;
    if (thisAudio && destroySound) {
        thisAudio->PlayOnce(destroySound, Tracker::ST->settingsController->masterSoundVolume);
        // The object stays until the sound has ended; a source that vanishes meanwhile ends the
        // waiting too.
        co_await Until([this] { return !thisAudio || !thisAudio->IsPlaying(); });
    }
    object.Destroy();
}
