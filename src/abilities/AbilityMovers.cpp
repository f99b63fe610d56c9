/*
 * Carries bodies from place to place frame by frame, in routines that step toward a goal and stop
 * when they are there or the body is gone; the rest turns fighters to face each other. Where a
 * fighter is sent to a new tile, the body travels while `pos` already names the goal. `isMoving`
 * is how one routine learns that another has landed.
 */
#include "abilities/CombatAbilities.h"
#include "combat/CombatCalculator.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "core/ParameterIds.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "platform/Animator.h"
#include "platform/Meanwhile.h"
#include "platform/SpriteRenderer.h"
#include "presentation/SoundController.h"
#include "rules/EntityStats.h"
#include "world/EntityController.h"
#include <numbers>

// ---- Movers

static void HeadFor(const Handle<CombatController>& fighter, Vec3 place) { if (fighter) fighter->pos = fighter->entityController->pos = place; }

Routine CombatAbilities::Independant_Mover(Handle<Object> entity, std::string, float waitTime, float flySpeed, bool doJump, bool, Vec3 newPos, bool playSoundOnLand,
                                         Ref<Clip> soundToPlay, bool endTaunt) {
    const Handle<CombatController> fighter = entity->Get<CombatController>();
    newPos.z = -1;
    if (fighter && fighter->trailRenderer) fighter->trailRenderer->SetEnabled(true);
    EmptyHighlightHolder();
    EmptySecondaryHighlightHolder();
    const Vec3 start = entity->Position(), up{0, 1};
    co_await Seconds(waitTime);
    if (!entity) co_return;
    Meanwhile moves(fighter, &CombatController::isMoving);
    if (fighter) {
        // A copy, so that the list may change while the effects are made.
        for (const Handle<Object>& defender : combatCalculator->defenders.Copy()) {
            if (!defender) continue;
            fighter->attackPosition = defender->Position();
            fighter->GenerateAttackEffect();
        }
    }
    // The share of the arc flown per second: 2 for a tile or more, so that jump takes half a
    // second however far it goes; 4 for half a tile or less.
    const float rate = Clamp(2 / Distance(Vec2(start), Vec2(newPos)), 2.f, 4.f);
    float t = 0, patience = 3;
    for (; entity && !SamePlace(entity->Position(), newPos); co_await NextFrame) {
        HeadFor(fighter, newPos);                       // it lands by its own steps
        patience -= Time::frame;
        if (doJump) {
            t += rate * Time::frame;
            entity->SetPosition(GF::CubeBezier3(start, start + up, newPos + up, newPos, t));
            if (!fighter) entity->SetPosition(MoveTowards(entity->Position(), newPos, 3 * Time::frame));
        } else {
            entity->SetPosition(MoveTowards(entity->Position(), newPos, flySpeed * Time::frame));
            // A dash from 20 is down to 1 after 0.95 s and about 10 tiles. What is left goes at 1
            // a second until `patience` runs out and the body is set on its goal.
            flySpeed = Clamp(flySpeed - 20 * Time::frame, 1.f, 200.f);
        }
        if (patience <= 0) entity->SetPosition(newPos);
    }
    moves.End();
    if (fighter && endTaunt) fighter->anim->SetBool(ParameterIds::taunt, false);
    if (playSoundOnLand && soundToPlay) Sounds().Play(soundToPlay);
    // Also reached when the body vanishes on the way, so that the battle does not go on waiting
    // for it.
    combatCycler->waitingForResponse = false;
}

// `speed` is the share of the way per second, so 2 takes half a second at any distance. `way`
// stops at 1, where the sine is practically 0 and the body is on `endPos`.
Routine CombatAbilities::MoveObjectInArc(Handle<Object> objectToMove, Vec3 startPos, Vec3 endPos, float trajectoryHeight, float speed) {
    for (float way = 0; objectToMove && !SamePlace(objectToMove->Position(), endPos); co_await NextFrame) {
        way = std::min(way + speed * Time::frame, 1.f);
        objectToMove->SetPosition(startPos + way * (endPos - startPos) + Vec3(0, std::sin(way * std::numbers::pi_v<float>) * trajectoryHeight));
    }
}

// Must not overlap with itself for one fighter: the second run would take 0 for the usual speed
// and leave it at that.
Routine CombatAbilities::MoveToAndBack(Handle<CombatController> attackerController, Handle<Object> attacker, Vec3 startPos, Vec3 target, Ref<Clip> playThis,
                                     float delayTime, float timeToHang) {
    const float usualSpeed = std::exchange(attackerController->entityMoveSpeed, 0.f);       // its own steps would pull it back
    co_await Seconds(delayTime);
    if (playThis) Sounds().Play(playThis);
    for (const Vec3 goal : {target, startPos}) {
        for (; attacker && !SamePlace(attacker->Position(), goal); co_await aMoment) attacker->SetPosition(MoveTowards(attacker->Position(), goal, 20 * Time::frame));
        if (goal == target) co_await Seconds(timeToHang);
    }
    if (attackerController) attackerController->entityMoveSpeed = usualSpeed;
}

static void Settle(CombatController& fighter) {
    fighter.SetMainLayers(9999);
    fighter.SetShieldLayers();
}

// Needs a target with a CombatController. A `flySpeed` above 10 lasts one frame, then the clamp
// cuts it to 10 and it falls by 30 a second down to 1.
Routine CombatAbilities::MoveTargetToPosition(Handle<Object> target, Vec3 destination, float flySpeed) {
    const Handle<CombatController> fighter = target->Get<CombatController>();
    for (; target && !SamePlace(target->Position(), destination); co_await NextFrame) {
        target->SetPosition(MoveTowards(target->Position(), destination, flySpeed * Time::frame));
        flySpeed = Clamp(flySpeed - 30 * Time::frame, 1.f, 10.f);
        fighter->pos = destination;
    }
    if (!target) co_return;
    Show(fighter->entityStats->myBuffer, true);
    Settle(*fighter);
}

// Start it once `isMoving` is set, or it takes the fighter for one that has landed already.
Routine CombatAbilities::DisableAfterMove(Handle<CombatController> defenderController) {
    while (defenderController && defenderController->isMoving) co_await aMoment;
    co_await EndOfFrame;
    // The turn may have passed to this fighter meanwhile, and whoever acts must stay switched on.
    if (!defenderController || defenderController == combatCycler->currentEntityController) co_return;
    defenderController->anim->SetFloat(ParameterIds::combatMoveX, 0);
    Show(defenderController->entityStats->myBuffer, true);
    defenderController->ToggleStanceOn();
    defenderController->SetEnabled(false);
}

Routine CombatAbilities::StretchAndFade(Handle<Object> toStretchAndFade, Vec3 stretchGoal, float speed, bool destroyAtEnd) {
    for (; toStretchAndFade && !SamePlace(toStretchAndFade->LocalScale(), stretchGoal); co_await NextFrame)
        toStretchAndFade->SetLocalScale(MoveTowards(toStretchAndFade->LocalScale(), stretchGoal, speed * Time::scale));
    if (toStretchAndFade && destroyAtEnd) toStretchAndFade->Destroy();
}

// ---- Who looks where

static void Face(CombatController& fighter, bool left, bool withOutline) {
    for (const Handle<SpriteRenderer>& look : {fighter.mySpriteRenderer, fighter.myShadowSpriteRenderer, withOutline ? fighter.entityController->outlinerSpriteRenderer : nullptr})
        if (look) look->flipX = left;
    fighter.FlipWeapon();
    if (withOutline) fighter.FlipOutliners();
}

// The same x on both sides leaves the look as it is, so a target straight above or below turns
// nobody. From 4 to 2 is left.
void CombatAbilities::CheckFlip(float pos1x, float pos2x) { if (pos1x != pos2x) Face(*combatCycler->currentEntityController, pos1x > pos2x, true); }
// Goes by `pos`, the tile the fighter is bound for, and not by where its body is.
void CombatAbilities::CheckSpriteFlip(CombatController& combatController, float targetX) {
    if (combatController.pos.x != targetX) Face(combatController, combatController.pos.x > targetX, false);
}

Routine CombatAbilities::CheckFlipIE(Handle<CombatController> thisCC) {
    // A reference, so that a defender who is added during the wait is seen.
    const List<Handle<Object>>& defenders = combatCalculator->defenders;
    for (float waited = 0; waited < 2 && thisCC && thisCC == combatCycler->currentEntityController; waited += Time::frame) {
        if (!defenders.IsEmpty() && defenders[0]) { CheckFlip(thisCC->object.Position().x, defenders[0]->Position().x); co_return; }
        co_await EndOfFrame;
    }
}

void CombatAbilities::OrientToTarget() {
    const List<Handle<Object>>& defenders = combatCalculator->defenders;
    // The target's x comes first here, the other way round from CheckFlip above, as this is the
    // method of `currentEC`.
    if (!defenders.IsEmpty() && defenders[0]) combatCycler->currentEC->CheckFlip(defenders[0]->Position().x, combatCycler->currentEntity->Position().x);
}
