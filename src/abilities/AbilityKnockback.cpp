/*
 * Moves combatants by force: one tile for a push, as far as there is room for a hurl, toward the
 * attacker for a pull. The long ones set up blockers in Prepare, pick a Landing by IsTaken probes,
 * let Hurl deal the crash damage and start the flight, and clear up in Finish. The flight is a
 * routine that outlasts the call; `pos` and `isMoving` on the fighter tell the rest how it stands.
 */
#include "abilities/CombatAbilities.h"
#include "combat/Battlefield.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/GFPools.h"
#include "core/Services.h"
#include "platform/Collider.h"
#include "presentation/CameraShake.h"
#include "presentation/SoundNames.h"
#include "rules/EntityStats.h"
#include "world/EntityController.h"

// Each axis is cut to -1..1 by itself, and a fraction left over is doubled, so half a tile counts
// as one: (3, 0.5) gives (1, 1).
Vec2 CombatAbilities::KnockDirection(Vec2 difference) {
    const auto step = [](float way) {
        const float kept = Clamp(way, -1.f, 1.f);
        return kept == TowardZero(kept) ? kept : kept * 2;
    };
    return {step(difference.x), step(difference.y)};
}

static bool StandsFirm(const EntityStats& stats) { return stats.rooted || stats.resistKnockback; }
Layers CombatAbilities::KnockMask() { return Layers::Named({"MinorObstructions", "Obstructions", "Ceiling", "Gates", "Holding", "TransparentFX"}); }

// ---- The flight

void CombatAbilities::MoveTargetToLocation(Handle<Object> entityToMove, Vec3 moveLoc, Vec2 knockDirection, float speed, float moveDelay, bool reduceSOT) {
    Run(MoveTargetToLocationIE(entityToMove, moveLoc, knockDirection, speed, moveDelay, reduceSOT));
}

Routine CombatAbilities::MoveTargetToLocationIE(Handle<Object> entityToMove, Vec3 moveLoc, Vec2 knockDirection, float speed, float moveDelay, bool reduceSOT) {
    const Handle<CombatController> fighter = entityToMove->Get<CombatController>();
    const Handle<Object> blocker = fighter->entityStats->myBuffer;
    const bool staysPut = combatCycler->resistKnockbackTemp && entityToMove == combatCycler->currentEntity;
    fighter->isMoving = !staysPut;
    Show(blocker, false);
    if (staysPut) co_return;

    // A push meets its victim where it stood. Whoever has been hurled away meanwhile flies on, or has landed.
    combatCycler->StandOnTiles();
    const Vec2 from = entityToMove->Position(), goal = fighter->pos;
    co_await Seconds(moveDelay);
    if (!fighter) co_return;
    combatCycler->StandOnTiles();
    // Another push may have changed the body's place or its goal during the wait. Then this one
    // gives up, and `isMoving` stays true only while the body is short of its goal.
    if (Vec2(entityToMove->Position()) != from || Vec2(fighter->pos) != goal) {
        fighter->isMoving = !SamePlace(Vec2(entityToMove->Position()), Vec2(fighter->pos));
        co_return;
    }
    fighter->pos = moveLoc;
    // A diagonal tile is 1.41 long, so it goes faster: 7 becomes 8.75.
    if (std::abs(knockDirection.x) + std::abs(knockDirection.y) > 1) speed *= 1.25f;
    for (co_await EndOfFrame; fighter; co_await EndOfFrame) {
        combatCycler->StandOnTiles();
        if (SamePlace(entityToMove->Position(), moveLoc)) break;
        if (blocker) blocker->SetPosition(moveLoc);                         // nobody else may go there
        entityToMove->SetPosition(MoveTowards(entityToMove->Position(), moveLoc, speed * Time::frame));
        // Down to 1 at the least, or the flight would stop short. From 7 this takes 0.2 s and 0.8
        // of a tile.
        if (reduceSOT) speed = Clamp(speed - 30 * Time::frame, 1.f, 10.f);
    }
    if (!fighter) co_return;
    if (blocker) blocker->SetLocalPosition({});
    fighter->FlipWeapon();
    fighter->FlipOutliners();
    fighter->isMoving = false;
    fighter->SetMainLayers(9999);
    fighter->SetShieldLayers();
    fighter->entityController->FeelGround(entityToMove->Position());
}

// ---- One tile

bool CombatAbilities::GenericKnockback(Object& affectedEntity, Vec3 startPosition, Vec3 currentPosition, bool changeBuffers) {
    const EntityStats& stats = *affectedEntity.Get<EntityStats>();
    // Pushed from (2, 3) while on (4, 3), the difference (2, 0) becomes (1, 0) and the goal (5,
    // 3).
    const Vec2 tile = HalfEven(Vec2(currentPosition)), direction = KnockDirection(tile - Vec2(startPosition)), goal = HalfEven(tile + direction);
    if (changeBuffers) {
        EnableEntityBuffers(false, true, false);
        Show(stats.myBuffer, false);
    }
    if (StandsFirm(stats) || Physics::IsBlocked(affectedEntity.Position(), goal, stats.entityController->moveMask)) return false;
    MoveTargetToLocation(affectedEntity, {goal, -1}, direction, 7, 0.5f, true);
    return true;
}

// ---- Far

void CombatAbilities::Prepare(CombatController& target, bool skipMine) {
    OrientToTarget();
    Sounds().Play(Cues::forceRises);
    target.object.SetPosition({Vec2(target.object.Position()), -1});
    EnableEntityBuffers(skipMine, true, false);
    Show(target.entityStats->myBuffer, false);
}

// Probes the tile by itself, from a point to the same point, and then the way to it with the
// caller's mask.
bool CombatAbilities::IsTaken(Vec2 from, Vec2 tile, Layers wayMask) const { return Physics::IsBlocked(tile, tile, KnockMask()) || Physics::IsBlocked(from, tile, wayMask); }

static Vec2 OnField(Vec2 tile) {
    const auto& [low, high] = Battlefield::flight;
    return {Clamp(tile.x, low.x, high.x), Clamp(tile.y, low.y, high.y)};
}

// The farthest free tile, from 17 away inwards.
void CombatAbilities::ExtremeKnockback(CombatController& myTarget, CombatController& thisAttacker, float lastDamageDealt) {
    const Vec2 from = myTarget.object.Position(), direction = KnockDirection(from - Vec2(thisAttacker.object.Position()));
    Prepare(myTarget, true);
    int steps = 17;
    Landing landing{OnField(HalfEven(from + direction * float(steps))), 0, {}};
    // Each round looks for somebody on the tile just refused, so the victim stands right behind
    // the landing tile. If 5 is taken and 4 is free, it is sought on 5, and `steps` leaves at 3,
    // since the count drops once more after the tile is found.
    for (bool isTaken = IsTaken(from, landing.tile, KnockMask()); isTaken && steps >= 1; --steps) {
        landing.victim = GetEntityAtLocation({landing.tile, -1});
        landing.tile = OnField(HalfEven(from + direction * float(steps)));
        isTaken = IsTaken(from, landing.tile, blockMask);
    }
    landing.distance = Distance(from, landing.tile);
    // So 0 means that at most the first tile was free, and nobody flies.
    if (steps > 0) Hurl(myTarget, direction, landing, lastDamageDealt);
    Finish(myTarget);
}

// From the attacker outwards, past everybody and everything that stands in the way.
void CombatAbilities::ExtremePull(CombatController& myTarget, CombatController& thisAttacker, float lastDamageDealt) {
    const Vec2 from = myTarget.object.Position(), way = Vec2(thisAttacker.object.Position()) - from;
    Prepare(myTarget, false);
    Landing landing{HalfEven(from + way), 0, {}};
    bool isTaken = IsTaken(from, landing.tile, KnockMask());
    // Each round gives back a twentieth of the whole way: i = 0 is the attacker's tile, i = 2 of a
    // way of 10 lies 9 off. An empty tile keeps the victim found before, unlike in the push.
    for (int i = 0; isTaken && i < 20; ++i) {
        if (const Handle<CombatController> inTheWay = GetEntityAtLocation({landing.tile, -1})) landing.victim = inTheWay;
        landing.tile = HalfEven(from + way * (1 - 0.05f * float(i)));
        isTaken = IsTaken(from, landing.tile, blockMask);
    }
    landing.distance = Distance(from, landing.tile);
    landing.tile = OnField(landing.tile);
    // The attacker's own tile is tried first, and whoever pulls must not be hurt by the one who
    // arrives.
    if (landing.victim.OrNull() == &thisAttacker) landing.victim = {};
    Hurl(myTarget, way, landing, lastDamageDealt);
    Finish(myTarget);
}

void CombatAbilities::Hurl(CombatController& target, Vec2 direction, const Landing& landing, float damage) {
    const EntityStats& stats = *target.entityStats;
    if (landing.distance >= 1 && landing.victim) {
        // Halves go to the even side: 5 damage gives 2, 7 gives 4, and 1 gives 0, which is not
        // shown.
        const float harm = HalfEven(damage * 0.5f);
        GF::CalcualteHPLoss(*landing.victim->entityStats, int(harm));
        if (harm > 0) ShowHarm(landing.victim->object, harm, landing.distance * 0.1f);
    }
    if (stats.resistKnockback) {
        ShowWord(target.object, "Resisted", {1, 1, 1, 1}, 0.375f);
        Run(EndSpellCasting(1.1f, true));
        return;
    }
    Sounds().Play(Cues::forcePushes);
    // Set before the flight begins, which notes `pos` at its start and gives up if it has changed
    // after the wait.
    target.pos = {landing.tile, -1};
    if (!stats.rooted) MoveTargetToLocation(target.object, target.pos, direction, 20, 0.15f, false);
    Sounds().Play(Cues::earthStrikes);
    CameraShake::Shake(0.15f, 0.25f);
}

void CombatAbilities::Finish(CombatController& target) {
    target.entityStats->myBuffer->SetLocalPosition({});
    DisableAllEntityBuffers(false);
    combatCycler->waitingForResponse = false;
}

Routine CombatAbilities::RestoreKnockBack(bool originalKnockback, Handle<EntityStats> thisES) {
    co_await Seconds(1);
    if (thisES) thisES->resistKnockback = originalKnockback;
}
