/*
 * Carries a weapon attack from the chosen target to the end of the turn. MakeAnAttack runs on the
 * one to be struck, while the attacker is read from the shared CombatCycler as the one whose turn
 * it is. It checks for walls, then for range, and either strikes through TakeBlow or turns to a
 * walk, another target or a message to the player. TakeBlow starts the animation on the attacker
 * and has CombatCalculator work out the hit. WatchBlow, on the attacker, later ends the animation
 * and passes the turn on.
 */
#include "combat/CombatController.h"
#include "abilities/CombatAbilities.h"
#include "combat/AutomaticTurns.h"
#include "combat/CombatCalculator.h"
#include "combat/CombatCycler.h"
#include "core/AbilityBase.h"
#include "core/GameVariables.h"
#include "core/ParserRecords.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/SkillsHolder.h"
#include "exploration/PartyController.h"
#include "platform/Animator.h"
#include "platform/Collider.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "platform/Unicode.h"
#include "presentation/CircleProjector.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "ui/BattleControls.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

// ---- Can it be struck from there?

void CombatController::MakeAnAttack() {
    // Does nothing while the attacker is down, or while this target is itself attacking or moving.
    // A fallen target is accepted: with a clear line it is not struck, the attacker walks onto its
    // tile instead.
    Log::Line("MAKING AN ATTACK");
    CombatCycler& battle = *combatCycler;
    CombatController& attacker = *battle.currentEntityController;
    if (attacker.entityStats->totalHitPoints <= 0 || isAttacking || isMoving) return;
    GameVariables& game = Variables();
    if (SceneController::sceneController->inTutorial) game.attacked = true;
    for (const Handle<CircleProjector>& ring : {game.rangeRing, game.rangeRingInner}) if (ring) ring->object.SetActive(false);

    const Vec3 place = object.Position();
    // Both ends are snapped to whole tiles, but not alike: a y of 2.75 becomes 2 for the target
    // and 3 for the attacker.
    const Vec2 tile{HalfEven(place.x), Down(place.y)}, from = HalfEven(Vec2(attacker.object.Position()));
    // The wall is tested before the range, so a target within reach but behind an obstacle is not
    // struck. Monsters and fighters on auto look for someone else, the others for a way round.
    if (const std::optional<Physics::Hit> wall = Physics::Line(from, tile, attackMask)) {
        Log::Line("There was an obstacle: ", wall->Thing().name);
        return attacker.isMonster || attacker.onAuto ? ChooseAnother() : FindWayAround();
    }
    positionIteration = 0;
    const float distance = Distance(from, tile);
    // Both limits are still in range: with minRange 2 and maxRange 5, distances 2 and 5 strike, 1
    // and 6 do not. Distance 0 is not too near.
    const bool isTooNear = distance > 0 && distance < battle.minRange;
    if (!isDead && (isTooNear || distance > battle.maxRange)) return ComeNearer();
    Show(Shown().InBattle().fleeButton, false);
    Log::Line(attacker.object.name, " is making attack!!!!!!!!!!!!!!!!!!");
    battle.actionInProgress = true;
    if (!isDead) return TakeBlow();
    attacker.youCanMoveOnMe = true;                     // over the fallen one can walk
    ShowTurnMark(false);
    attacker.GoToLocation(false, place.x, place.y);
}

// One that plays by itself, or cannot walk, is given back to the player.
void CombatController::ComeNearer() {
    // Reached when the target is too near as well as when it is too far. A monster or summoned
    // attacker that may not walk from here stops without buttons or message.
    CombatController& attacker = *combatCycler->currentEntityController;
    if (!attacker.onAuto && !attacker.fullAuto && attacker.moveLimit >= 1) return MoveToAndAttackTarget();
    if (attacker.isMonster || attacker.summoned) return;
    combatCycler->ToggleButtons(true);
    attacker.onAuto = false;
    combatCycler->combatAbilities->SayWhyNot(object);
}

// The player sees why nothing happens, if nobody can stand beside it.
void CombatController::FindWayAround() {
    CombatController& attacker = *combatCycler->currentEntityController;
    if (attacker.fullAuto || isDead) return;
    // The X marks the blocked target for a party member played by hand; the search for a free tile
    // goes on either way.
    if (Party().partyMembers.Contains(attacker.object) && !attacker.usingAutoButton) {
        Log::Line("Not using auto-button. Reverting to normal turn");
        GF::XMarkTarget(object.Position());
    }
    const List<Vec3> free = combatCalculator->GetFreeTiles(object.Position(), entityController, attacker.entityController->moveMask, true);
    if (!free.IsEmpty() && attacker.moveLimit >= 1) MoveToAndAttackTarget();
    else combatCycler->combatAbilities->SayWhyNot(object);
}

// Runs on the target that could not be reached, and notes it in failedTargets before asking for
// the next. The new target's MakeAnAttack may lead back here if a wall stands before that one too.
void CombatController::ChooseAnother() {
    CombatCycler& battle = *combatCycler;
    CombatController& attacker = *battle.currentEntityController;
    ++battle.attemptNum;
    if (battle.currentTarget && !battle.failedTargets.Contains(object)) battle.failedTargets.Add(object);
    battle.currentTarget = battle.Get<AutomaticTurns>()->SelectTargetInRange();
    battle.tookTurnEndingAction = false;
    if (battle.currentTarget) {
        Log::Line("Attempting to retarget this to another target");
        // A party member moves on to the new target only if the auto button was used. Otherwise
        // onAuto is dropped and no blow follows.
        if (attacker.usingAutoButton || !Party().partyMembers.Contains(attacker.object)) return battle.currentTarget->Get<CombatController>()->MakeAnAttack();
        Log::Line("Will not retarget, since not on Auto and did not press Auto button: 2");
        attacker.onAuto = false;
        return;
    }
    // Set before AutoTurnPhase1 runs again, so that it finds the failed attempt already recorded.
    battle.cannotReachTarget = battle.failedToCompleteAnAction = true;
    Log::Line("I was unable to find another target for attack");
    battle.Get<AutomaticTurns>()->AutoTurnPhase1();
}

void CombatController::MoveToAndAttackTarget() {
    Log::Line("Moving to Attack Target");
    CombatCycler& battle = *combatCycler;
    // This one is stored as the target, and as not yet in range, before the three steps of
    // AutomaticTurns run.
    battle.currentTarget = object;
    battle.isTargetInRange = false;
    battle.Get<AutomaticTurns>()->DetermineMoveNeed();
    battle.Get<AutomaticTurns>()->PrepareToMoveToTarget();
    battle.Get<AutomaticTurns>()->MoveToOpenTile();
    CombatController& attacker = *battle.currentEntityController;
    // If an ability is active or no walk has begun, makeAttack and onAuto stay as they were.
    if (!battle.activeAbilityName.empty() || !attacker.isMoving) return;
    Log::Line("No active ability, going auto");
    battle.makeAttack = attacker.onAuto = true;         // it strikes when it arrives
}

// ---- The blow

void CombatController::TakeBlow() {
    CombatCycler& battle = *combatCycler;
    CombatCalculator& hits = *combatCalculator;
    CombatController& attacker = *battle.currentEntityController;
    iClicked = true;
    // Kept on the attacker, since GenerateAttackEffect reads it there to place the mark of the
    // blow.
    attacker.attackPosition = HalfEven(Vec2(object.Position()));
    attacker.InitiateAttackAnimation();
    attacker.CheckFlipWWeapon(attacker, object);
    if (!battle.currentActionName.empty() && !battle.actionList.Contains(battle.currentActionName)) battle.actionList.Add(battle.currentActionName);
    // The lists are shared between attacks, so the last pair must go before this one is entered
    // and AttemptToHit is called.
    hits.attackers.Clear();
    hits.attackers.Add(attacker.object);
    hits.defenders.Clear();
    hits.defenders.Add(object);
    battle.failedToCompleteAnAction = false;
    hits.AttemptToHit(AbilityInUse(), true, true, 0, true);

    CombatAbilities& abilities = *battle.combatAbilities;
    abilities.EmptyHighlightHolder();
    abilities.EmptySecondaryHighlightHolder();
    abilities.DisableOutliners(true);
    // A backstab shows red and wins over flanking, which shows blue; any other blow flashes white.
    const Color flash = hits.canBackstab ? Color{1, 0, 0, 1} : isFlanked ? Color{0, 0, 1, 1} : Color{1, 1, 1, 1};
    OutlineFlash{.fighter = *this, .outline = entityController->outlinerSpriteRenderer, .color = flash, .size = 32,
        .seconds = 0.001f, .ends = false, .fadeSpeed = 4, .fadeFrom = 1, .fadeTo = 0}.Start();
}

// Gives null when no ability is active. The name is cut at its first underscore before the lookup:
// "Cleave_2" is sought as "Cleave", and a name without one is used whole.
Ref<AbilityBase> CombatController::AbilityInUse() const {
    const std::string& name = combatCycler->activeAbilityName;
    if (name.empty()) return nullptr;
    return Parser::GetAbilityBase(combatCycler->currentEntityStats->skillsHolder->myAbilities, name.substr(0, name.find('_')));
}

void CombatController::InitiateAttackAnimation() {
    Log::Line("Initiating Attack Animation");
    CombatController& acting = *combatCycler->currentEntityController;
    anim->SetFloat(ParameterIds::combatMoveX, 0);
    ToggleStanceOff();
    SceneController::sceneController->disableAllClicking = true;
    acting.anim->SetEnabled(false);                     // whatever it does ends here
    acting.anim->SetEnabled(true);
    acting.anim->speed = attackAnimSpeed;
    acting.isAttacking = true;
    acting.positionIteration = 1;
    Log::Line("Initiating attack animation for: ", object.name);
    Log::Line("Current entity is: ", acting.object.name);
    const Grip grip = GripOn(acting.weaponIB);
    // Without a grip no swing is chosen, yet the attacking flag below is still set.
    if (grip != Grip::None) acting.anim->SetBool(grip == Grip::OneHand ? ParameterIds::oneHandedSwing : grip == Grip::TwoHands ? ParameterIds::twoHandedSwing : ParameterIds::rangedAttack, true);
    acting.anim->SetBool(ParameterIds::attacking, true);
    ShowTurnMark(false);
}

void CombatController::EndAttackAnimation(CombatController& cC) {
    // All four flags are cleared together, so it need not know which swing InitiateAttackAnimation
    // chose.
    for (const int flag : {ParameterIds::attacking, ParameterIds::oneHandedSwing, ParameterIds::twoHandedSwing, ParameterIds::rangedAttack}) cC.anim->SetBool(flag, false);
    Log::Line("STOPPING ATTACK ANIMATION for: ", object.name);
    isAttacking = cC.isAttacking = false;
    cC.ToggleStanceOn();                                // with it weapon and shield come back to rest
    CombatController& acting = *combatCycler->currentEntityController;
    if (!cC.onAuto) combatCycler->PlaceTurnHighlighter(acting);
    acting.positionIteration = 0;
}

void CombatController::WatchBlow() {
    // The blow is over when the attacking state has run past 1 and the calculator has finished.
    // Without the second test the turn could pass on before the hit is worked out.
    if (!IsItsTurn() || anim->StateTag() != "Attacking" || anim->StateTime() <= 1 || !combatCalculator->finished) return;
    Log::Line("***Attack Animation Ended for ", object.name, " ***");
    EndAttackAnimation(*this);
    // Takes back the attackAnimSpeed that InitiateAttackAnimation set.
    anim->speed = speedModifier * animSpeed;
    if (combatCycler->combatAbilities->doNotEndFromAttack) return;
    Log::Line("THIS TURN HAS ENDED");
    combatCycler->IncreaseCycleNum();
    combatCycler->turnInProgress = false;
    Log::Line("cyclTurn at 4");
    combatCycler->StartTurnCycle();
}

// What bites or claws leaves its own marks; weapons leave those of their kind of damage.
void CombatController::GenerateAttackEffect() {
    using Weapon = ItemBase::WeaponType;
    const CombatController& acting = *combatCycler->currentEntityController;
    const ItemBase& weapon = *acting.weaponIB;
    const Weapon type = weapon.m_WeaponType;
    const bool isBeast = type == Weapon::Teeth || type == Weapon::Claws || type == Weapon::Slime || type == Weapon::Suck;
    const std::string mark = Unicode::ToLower(isBeast ? NameOf(type) : NameOf(weapon.m_DamageType));
    // The name goes into the path in lower case, so "Claws" leads to claws_attack_1-1. Without
    // such a template the blow simply leaves no mark.
    attackPrefab = Content::Template("Prefabs/Effects/" + mark + "_attack_1-1");
    Log::Line("Generated Attack Effect");
    if (!attackPrefab) return;
    attackAnimation = attackPrefab->Copy(Vec3(Vec2(attackPosition), -1));
    if (const Handle<SpriteRenderer> look = attackAnimation->Get<SpriteRenderer>()) look->flipX = acting.mySpriteRenderer->flipX;
}
