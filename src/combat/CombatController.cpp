/*
 * Brings a combatant to life and drives it frame by frame. Its parts are found once as it is made;
 * its services, stance and gear are set up in Start, which runs again through ReEnable for a later
 * battle. The presence of combatCycler tells the rest of the code whether there is a battle:
 * without it, Update does no more than wade. In battle each frame goes from walking to the
 * player's hands to the blow, and an earlier step can end the frame for the later ones.
 */
#include "combat/CombatController.h"
#include "combat/CombatCalculator.h"
#include "combat/CombatCycler.h"
#include "combat/FeatController.h"
#include "combat/FollowerController.h"
#include "combat/ShieldController.h"
#include "combat/WeaponController.h"
#include "core/FindPathing.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "lifecycle/SettingsController.h"
#include "platform/Animator.h"
#include "platform/Clip.h"
#include "platform/Label.h"
#include "platform/Layers.h"
#include "platform/Log.h"
#include "platform/NumberText.h"
#include "platform/Object.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "platform/Values.h"
#include "platform/Widgets.h"
#include "presentation/DayNightController.h"
#include "presentation/EntityShadow.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "ui/BattleControls.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

DESCRIBE(CombatController, PlayWeaponSound, PlayDeathSound, PlaySpecialSound, PlayTauntSound, ShowReadyPose, CarryWeapon,
         MoveWeaponPosition, CycleWeaponImage, ResetWeaponOffset, GenerateAttackEffect, DebugTauntCompletion);

// ---- As it is made

void CombatController::Created() {
    // The parts come first, since LieOrWake already needs entityController and anim.
    FindOwnParts();
    PlaceSigns();
    LieOrWake();
}

void CombatController::FindOwnParts() {
    // A part that is set beforehand stays; the search fills only the gaps.
    if (!entityStats) entityStats = Get<EntityStats>();
    if (!entityController) entityController = Get<EntityController>();
    if (!featController) featController = Get<FeatController>();
    if (!findPaths) findPaths = Get<FindPathing>();
    if (!anim) anim = Get<Animator>();
    if (!mySpriteRenderer) mySpriteRenderer = Get<SpriteRenderer>();
}

// Over its head: a place for each sign, and the last for its life.
void CombatController::PlaceSigns() {
    if (!buffLocationHolder || buffLocationHolder->ChildCount() == 0) return;
    const Object& places = *buffLocationHolder;
    buffLocations.Clear();
    // Adding the holder's own offset turns each place from one within the holder into one beside
    // it. Of nine children, 0 to 7 become places for signs and child 8 carries the life.
    for (int i = 0; i < places.ChildCount() - 1; ++i) buffLocations.Add(places.Child(i)->LocalPosition() + places.LocalPosition());
    if (places.ChildCount() > 8) healthBarLoc = places.Child(8);
}

// Only those who were fast asleep miss how the battle begins.
void CombatController::LieOrWake() {
    EntityState* state = entityController && entityController->entityState ? entityController->entityState.OrNull() : nullptr;
    const bool isBattle = SceneController::sceneController && SceneController::sceneController->inCombat;
    // Outside a battle a sleeper is left as it is.
    if (!state || !isBattle || (!state->sleepingAtCombat && !state->sleeping)) return;
    // A light sleeper, with sleeping set but not sleepingAtCombat, wakes here; one with
    // sleepingAtCombat sleeps on, even if sleeping was not set yet.
    state->sleeping = state->sleepingAtCombat;
    anim->SetBool(ParameterIds::sleeping, state->sleeping);
    anim->SetBool(ParameterIds::constantlyIdling, !state->sleeping);
}

// ---- Before its first frame, and once more for each battle

void CombatController::Start() {
    if (entityController->isHero && !entityStats->isFlying) anim->SetFloat("CIdleOverride", float(SettingsController::IsOn("IdleAnimations")));
    // Order matters from here on: StandStill reads the cycler and variables that TakeServices
    // fetches.
    Forget();
    TakeServices();
    StandStill();
    ArmItself();
    if (entityStats->alwaysIdling && !entityController->entityState->sleeping) {
        anim->SetBool(ParameterIds::constantlyIdling, true);
        Log::Line("CONSTANTLY IDLING THIS FOR ", object.name);
    }
    // Those on the cycler's list of enemies stride at their full speed, all others at half of it:
    // a speed of 4 gives 4 or 2.
    if (combatCycler) anim->SetFloat(ParameterIds::animalWalkSpeed, entityMoveSpeed * (combatCycler->enemiesList.Contains(object) ? 1 : 0.5f));
    // The flag is cleared as it is read, so it switches the component off after one run only, and
    // a later Start leaves it on.
    if (std::exchange(disableAfterRun, false)) SetEnabled(false);
}

void CombatController::Forget() {
    overrideMouse = false;
    lastDamageType.Clear();
    lastAttackedMe.Clear();
    lastAttacked = {};
    turnsTaken = 0;
    followers.Clear();
}

void CombatController::TakeServices() {
    sceneController = SceneController::sceneController;
    gameVariables = Tracker::ST->gameVariables;
    dayNightController = Tracker::ST->dayNightController;
    thisGameObject = object;
    const bool isBattle = sceneController->IsBattlefield();
    // Both are emptied outside a battlefield, so that nothing of an earlier battle is left to act
    // on.
    combatCycler = isBattle ? sceneController->combatCycler : nullptr;
    combatCalculator = isBattle ? sceneController->combatCalculator : nullptr;

    enterMask = Layers::Named({"Obstructions", "Ceiling", "Gates", "Holding"});
    // What blocks is all that stops entering, and combatants on the player layer besides.
    blockMask = enterMask | Layers::Named({"PlayerLayer"});
    attackMask = entityController->attackMask;
    if (trailRenderer) trailRenderer->sortingLayer = mySpriteRenderer->sortingLayer;
    const bool isOutdoor = dayNightController && dayNightController->m_locationState == DayNightController::LocationState::Outdoor;
    if (behindSomethingSR) behindSomethingSR->color = Color{1, 1, 1, isOutdoor ? 0.65f : 0.5f};
    if (!heroSummoned) return;
    UIState& shown = Shown();
    // The slider of a summoned ally is found by name alone, so it has to bear the same name as the
    // combatant.
    for (const Handle<Slider>& life : shown.InBattle().combatStatSliders) if (life && life->object.name == object.name) shown.InBattle().SetSliderColor(life, {1, 0, 1, 0.5f});
}

void CombatController::StandStill() {
    movementList.Add({0, 0});
    walkPosition = {0, 0, -1};
    walkCounter = -1;
    // Its goal is the place where it stands, so no distance is left to walk.
    pos = object.Position();
    animDelay = 0;
    for (const int way : {ParameterIds::combatMoveX, ParameterIds::combatMoveY}) anim->SetFloat(way, 0);
    anim->SetBool(ParameterIds::inCombatStance, true);
    // Only before the first round, and without an ambush, does anyone walk in; the static ones
    // never do. Everybody else starts at the normal speed of 1.
    const bool walksIn = entityStats->m_EntryType != EntityStats::NaturalEntryType::Static && !gameVariables->ambushed && combatCycler && !combatCycler->roundBegun;
    anim->speed = walksIn ? moveAnimSpeed : 1;
}

// Some monsters find armour or a shield, but no shield beside a weapon for both hands.
void CombatController::ArmItself() {
    // The draw starts at 0, so a chance of 0 never succeeds. The list itself may be missing as
    // well as empty.
    const auto isLucky = [](const List<std::string>& selection, int chance) { return Random::Whole(0, 100) < chance && selection && !selection.IsEmpty(); };
    DetermineBrute();
    // The weapon has to be in hand before the shield is drawn, because the grip on weaponIB
    // decides whether an arm is free.
    CreateMyWeapon();
    if (isLucky(entityStats->armorSelection, entityStats->armorChance)) MakeRandomArmor();
    if (isLucky(entityStats->shieldSelection, entityStats->shieldChance)) {
        const Grip grip = GripOn(weaponIB);
        // The luck is not lost: with both hands taken, it goes into a draw of armour instead, even
        // if armour was drawn just before.
        if (grip == Grip::TwoHands || grip == Grip::Bow) MakeRandomArmor();
        else entityStats->_ItemShield = ChooseRandomItem(entityStats->shieldSelection);
    }
    GenerateMyShield();
    // Comes last, so that the bonuses count everything put on above.
    entityStats->CalculateEquipmentBonuses();
}

void CombatController::Disabled() {
    // If it is switched off in the middle of its own turn, the action is marked as over, or the
    // cycler would still count it as in progress.
    if (combatCycler && IsItsTurn()) combatCycler->actionInProgress = false;
}

// ---- Every frame

void CombatController::Update() {
    // Comes before the check for a battle, so it works everywhere.
    Wade();
    if (!combatCycler) return;
    // Stands ahead of the check for a pause, so the number stays right while time is stopped.
    ShowStepsLeft();
    // Evaluated from left to right: a pause stops the walk too, and the hands are asked only if
    // there is still life in it after the walk.
    if (Time::scale == 0 || !Walk() || !TakeHands()) return;
    WatchBlow();
    if (const Handle<SpriteRenderer> water = entityController->waterOverlay) {
        // Set anew each frame, since the body's own order can change; the water stays just in
        // front of it.
        water->sortingOrder = mySpriteRenderer->sortingOrder + 1;
        water->sortingLayer = mySpriteRenderer->sortingLayer;
    }
}

void CombatController::ShowStepsLeft() const {
    const Handle<TextGraphic> number = Shown().InBattle().movementNumDisplay;
    // Whoever runs this writes the steps of the one whose turn it is, not its own, so all
    // combatants agree on the number.
    const Handle<CombatController> acting = combatCycler->currentEntityController;
    if (number && acting && combatCycler->isHandedOver && !combatCycler->roundOverPreEmpt) number->text = NumberText(acting->moveLimit);
}

// ---- For developers

void CombatController::LogEntryState(const std::string& stage) const {
    const Vec3 place = object.Position();
    const std::string clip = anim->ClipName();
    // The difference in depth is printed apart, to show when place and goal differ in z.
    Log::Line("[ENTRY DEBUG] ", object.name, " | ", stage, " | Position: ", place, " | Pos: ", pos, " | Equal: ", SamePlace(place, pos), " | Z Difference: ", place.z - pos.z,
              " | isMoving: ", isMoving, " | checkedIn: ", checkedIn, " | animDelay: ", animDelay, " | walkCounter: ", walkCounter, " | MoveX: ", anim->GetFloat(ParameterIds::moveX),
              " | InCombatStance: ", anim->GetBool(ParameterIds::inCombatStance), " | CombatMoveX: ", anim->GetFloat(ParameterIds::combatMoveX),
              " | CombatMoveY: ", anim->GetFloat(ParameterIds::combatMoveY), " | Taunt: ", anim->GetBool(ParameterIds::taunt), " | Clip: ", clip.empty() ? "NONE" : clip,
              " | InTransition: ", anim->IsInTransition(), " | AnimatorSpeed: ", anim->speed, " | AnimatorEnabled: ", anim->IsEnabled(), " | TimeScale: ", Time::scale);
}

Routine CombatController::DebugTauntCompletion() {
    // Gives up after 20 waits of half a second, about ten seconds in all.
    for (int round = 0; round < 20 && !checkedIn; ++round) {
        co_await RealSeconds(0.5f);
        // Asked again after the wait, because it may have checked in, or the round may have begun,
        // in the meantime.
        if (checkedIn || !combatCycler || combatCycler->roundBegun) co_return;
        LogEntryState("STILL WAITING FOR TAUNT");
        Log::Line("[ENTRY DEBUG] ", object.name, " | AnimatorStateHash: ", anim->StateId(), " | NormalizedTime: ", anim->StateTime(), " | CombatControllerEnabled: ", IsEnabled());
    }
}
