/*
 * Turns mouse, pad, key and touch input into walks, attacks, skipped turns and aimed abilities.
 * TakeHands passes input to TakeButtons or TakeTouch; presses on combatants go through
 * OnMouseDown, those on the board through SubForMouseButtonDown, and both can end in Aim. They
 * share state in combatCycler: mouseGoingUp marks a release, waitingForResponse an ability that
 * wants a target, activatingReleasePhase2 an aim carried out at once. testAttackPosition remembers
 * the last tile shown, and only a confirmed press on that same tile walks.
 */
#include "combat/CombatController.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatCalculator.h"
#include "combat/CombatCycler.h"
#include "combat/WeaponController.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PlayerController.h"
#include "input/BinaryChoiceController.h"
#include "input/KeyMapperController.h"
#include "input/UIJoystickController.h"
#include "lifecycle/Database.h"
#include "lifecycle/SettingsController.h"
#include "platform/Animator.h"
#include "platform/Input.h"
#include "platform/Interface.h"
#include "platform/Log.h"
#include "platform/Widgets.h"
#include "ui/BattleControls.h"
#include "ui/UIState.h"
#include "world/SceneController.h"

// Stands in testAttackPosition while a finger drags, so that PressTile finds no match and does not
// take the drag for a confirmation.
static constexpr Vec2 noTile{5000, 5000};
// Appended to an ability's name to call its second part: "Heal" becomes "Heal_Phase2". Aim also
// tells by this ending that the second part has begun.
static constexpr std::string_view targetPhase = "_Phase2";

bool CombatController::IsLedByPlayer() const {
    // Asks about whoever has the turn, not about this combatant, and needs that one to exist;
    // TakeHands therefore tests isTurn first.
    const CombatController& acting = *combatCycler->currentEntityController;
    return combatCycler->heroesList.Contains(acting.object) && !acting.summoned && !acting.onAuto && !acting.fullAuto;
}

// ---- Every frame

bool CombatController::IsFieldOpen() const { return Scene().TakesClicks() && !combatCycler->roundOver; }

bool CombatController::MayPress() const {
    return combatCycler->buttonDelayer <= 0 && !combatCycler->actionInProgress && !combatCycler->combatAbilities->executingAbilityOrSpell;
}

bool CombatController::TakeHands() {
    const Handle<Object> list = Shown().skillAbilitySpellButtonHolder;
    const UIJoystickController& pad = *Tracker::ST->uiJoystickController;
    const bool isListOpen = list && list->ChildCount() > 0, isTurn = combatCycler->roundBegun && combatCycler->currentEntityController;
    // Hands that are ignored return true, so the frame goes on; false can come only from the two
    // handlers below.
    if (!isTurn || !IsLedByPlayer() || combatCycler->quickPressDelay || combatCycler->turnInProcessOfEnding || isListOpen || pad.buttonAClickDelay || pad.lockoutXYAB) return true;
    const Database& game = Saved();
    return game.onAndroid && !game.usingController ? TakeTouch() : TakeButtons();
}

bool CombatController::TakeButtons() {
    const bool pressesFrame = Keys().gpadSouth[0] || Input::WasPressed(KeyCode::Return);
    if (pressesFrame || Input::WasPressed(KeyCode::Mouse0)) {
        combatCycler->releasedWithController = false;
        // Pad and Return press where the frame is, so the combatant there has to be looked up and
        // pressed from here.
        if (pressesFrame) downTarget = combatCycler->combatAbilities->GetEntityAtLocation(combatCycler->controllerPosXY);
        if (downTarget) downTarget->OnMouseDown();          // the pointer presses combatants by itself
        downTarget = {};
        // Asked only after the combatant was pressed: a closed field stops the press on the board,
        // not that one.
        if (!IsFieldOpen()) return false;
        if (MayPress()) InitialButtonDown();
    }
    const bool releasesFrame = Keys().gpadSouth[2] || Input::WasReleased(KeyCode::Return);
    // Without a release the frame simply goes on. With one, TakeRelease presses the tile a second
    // time, and that is what makes a click walk.
    return (!releasesFrame && !Input::WasReleased(KeyCode::Mouse0)) || TakeRelease(releasesFrame, true);
}

// Only the first finger counts. A mouse or pad on a phone taps like one.
static Touch::Phase PresentTouch() {
    if (!Input::Touches().empty()) return Input::Touches()[0].phase;
    if (Input::WasPressed(KeyCode::Mouse0) || Keys().gpadSouth[0]) return Touch::Phase::Began;
    return Input::WasReleased(KeyCode::Mouse0) || Keys().gpadSouth[2] || Input::WasReleased(KeyCode::Return) ? Touch::Phase::Ended : Touch::Phase::Stationary;
}

// Moving the finger never ends in a walk.
bool CombatController::TakeTouch() {
    const Touch::Phase phase = PresentTouch();
    if (phase == Touch::Phase::Began) {
        if (!IsFieldOpen()) return false;
        if (MayPress()) SubForMouseButtonDown();
    } else if (phase == Touch::Phase::Moved) {
        // Forgetting the tile makes this press show the way only. ShowWayTo then stores the new
        // tile, so a later tap on it walks.
        testAttackPosition = noTile;
        SubForMouseButtonDown();
    }
    return phase != Touch::Phase::Ended || TakeRelease(false, false);
}

// While an ability is being aimed, the aim waits for this. Pressing once more where the press led to walks there.
bool CombatController::TakeRelease(bool byFrame, bool pressesAgain) {
    CombatCycler& battle = *combatCycler;
    if (battle.activatingReleasePhase2) return true;
    if (battle.waitingToReleasePhase2) {
        if (!IsItsTurn()) return true;
        // Stays set, unlike further down, where it is cleared within the same call: the waiting
        // aim has yet to see it.
        battle.mouseGoingUp = true;
        battle.releasedWithController = byFrame;
        return true;
    }
    if (Tracker::ST->binaryChoiceController->choiceActive || battle.selectionActive || !IsFieldOpen()) return false;
    if (battle.actionInProgress) return true;
    battle.mouseGoingUp = true;
    battle.releasedWithController = byFrame;
    // With mouseGoingUp set, PressTile sees a confirmed press. Pressing (3, 2) stored it in
    // testAttackPosition; letting go there finds it equal and walks, while letting go on a tile
    // not shown yet only shows the way.
    if (pressesAgain && !battle.cancelledClick) SubForMouseButtonDown();
    battle.cancelledClick = false;
    SubForMouseButtonUp();
    // Left set, it would make the next press count as confirmed, and pressing the tile last shown
    // would walk without a release.
    battle.mouseGoingUp = false;
    return true;
}

void CombatController::InitialButtonDown() {
    if (overrideMouse) return;
    Log::Line("Initial Button");
    // Must come before the routine starts, since a flag left over from an earlier click would end
    // it at once.
    combatCycler->cancelledClick = false;
    SubForMouseButtonDown();
    Run(CallMouseDown());
}

Routine CombatController::CallMouseDown() {
    while (!iClicked && combatCycler && !combatCycler->cancelledClick) {
        const bool isHeld = Input::IsHeld(KeyCode::Mouse0) || Keys().gpadSouth[1] || Input::IsHeld(KeyCode::Return);
        if (!isHeld) co_return;
        // The second mouse button, or east or west on the pad, gives the press up; TakeRelease
        // sees cancelledClick and does not press again.
        if (Input::IsHeld(KeyCode::Mouse1) || Keys().gpadEast[1] || Keys().gpadWest[1]) {
            combatCycler->cancelledClick = true;
            co_return;
        }
        // Repeats the press only when pointer or frame has moved, so the way shown follows them.
        if (combatCycler->mousePosXY != combatCycler->oldMousePosXY || combatCycler->controllerPosXY != combatCycler->oldControllerPosXY) SubForMouseButtonDown();
        co_await EndOfFrame;
    }
}

void CombatController::SubForMouseButtonUp() {
    Log::Line("Sub FOR MOUSE BUTTON UP");
    if (!combatCycler->currentEntityController->isMonster) newDestinationInitiated = iClicked = false;
}

// Keys and pads press where their frame is, whatever the pointer rests on.
bool CombatController::IsPointerOverUIObject() const {
    // The mouse goes first: while its button is held, a pad or Return used at the same time cannot
    // hide what lies under the pointer.
    if (Input::IsHeld(KeyCode::Mouse0)) return Interface::IsPointerOver();
    const KeyMapperController& keys = Keys();
    const bool usesFrame = keys.gpadSouth[1] || keys.gpadSouth[2] || keys.gpadWest[1] || keys.gpadWest[2] || Input::IsHeld(KeyCode::Return) || Input::WasReleased(KeyCode::Return);
    return !usesFrame && !combatCycler->releasedWithController && Interface::IsPointerOver();
}

// ---- A press on this combatant

bool CombatController::CanBePressed() const {
    const UIState& shown = Shown();
    // Comes before the other conditions, so with overrideMouse set neither menus, movement nor
    // whose turn it is hold the press back.
    if (overrideMouse) return true;
    if (onAuto) Log::Line("ON Auto");
    return Scene().TakesClicks() && combatCycler->IsTurnOpen() && !shown.aMenuIsOpen() && !shown.screenIsCoveredByMenu && !isAttacking && !onAuto && !hidden && !isMoving && !combatCycler->selectTilePosition &&
           !combatCycler->currentEntityController->isMoving && IsLedByPlayer() && !IsPointerOverUIObject();
}

void CombatController::OnMouseDown() {
    if (Variables().pieSliceHolder) Variables().pieSliceHolder->DestroyChildren();
    if (!combatCycler || !SceneController::sceneController->inCombat || !combatCycler->currentEntityController) return;
    CombatCycler& battle = *combatCycler;
    // Passes a mouse press on to the combatant that FighterAt finds under the pointer, if it is
    // another one; that one finds itself there and carries on.
    if (Input::WasPressed(KeyCode::Mouse0))
        if (const Handle<CombatController> meant = battle.FighterAt(Input::Pointer()); meant && !(meant == *this)) return meant->OnMouseDown();
    Log::Line("ON MOUSEDOWN");
    battle.StandOnTiles();
    if (battle.combatAbilities->executingAbilityOrSpell) return Log::Line("Executing a spell or ability. Cannot continue");
    if (!CanBePressed()) return;
    // While an ability waits for its target this is passed over, so that a hero can aim at itself
    // instead of skipping.
    if (IsItsTurn() && !battle.waitingForResponse && !isMonster && !SceneController::sceneController->inTutorial) return ToggleSkip();
    DisarmSkip();

    // Two cases get as far as Aim: an action in progress that has a name and casts no spell, and a
    // spell being cast with no action in progress. With neither, the press can only attack or have
    // SayWhyNot answer, and it ends in this block.
    if (battle.actionInProgress) {
        if (battle.castingSpell) return;
        if (battle.activeAbilityName.empty()) return Log::Line("Attempted an ability, but the action name was empty");
    } else if (!battle.castingSpell) {
        const bool isOpponent = !battle.heroesList.Contains(object) || battle.targetAllied;
        if (isOpponent && (!battle.abilityInProgress || battle.attackAbility)) MakeAnAttack();
        else if (battle.attackAbility) battle.combatAbilities->SayWhyNot(object);
        return;
    }
    if (!battle.currentEntityController->anim->GetBool(ParameterIds::castSpell)) Aim("OnMouseDown", true);
}

void CombatController::BeChosen() {
    CombatCycler& battle = *combatCycler;
    battle.releasedPos = object.Position();
    battle.activatingReleasePhase2 = true;                                          // there is nothing to hold
    if (battle.attackAbility && !battle.actionInProgress) MakeAnAttack();           // a press on the board would be no attack
    else Aim("OnMouseDown", !battle.moveAbility && !battle.selectTilePosition);
    // Aim clears the flag itself when it carries out the ability; this covers the way through
    // MakeAnAttack.
    battle.activatingReleasePhase2 = false;
}

void CombatController::ToggleSkip() {
    if (combatCycler->preparingToSkip) {
        // A press under overrideMouse can arm the skip but not carry it out; the skip stays armed.
        if (overrideMouse) return;
        combatCycler->SkipTurn();
        return DisarmSkip();
    }
    if (!isMoving) ArmSkip();
}

void CombatController::ArmSkip() {
    combatCycler->preparingToSkip = true;
    const UIState& shown = Shown();
    BattleControls& controls = shown.InBattle();
    if (controls.skipTurnImage) controls.skipTurnImage->sprite = controls.skipTurnHighlighted;
}

// ---- A press on the board

void CombatController::SubForMouseButtonDown() {
    CombatCycler& battle = *combatCycler;
    CombatController& acting = *battle.currentEntityController;
    Log::Line("SUB FOR MOUSEDOWN");
    if (battle.combatAbilities->executingAbilityOrSpell || isAttacking) return;
    if (IsLedByPlayer() && !overrideMouse && IsPointerOverUIObject()) return;
    if (!battle.waitingForResponse) {
        if (acting.isMonster || battle.actionInProgress) return;
        if (IsItsTurn() && !isMoving) PressTile();
        newDestinationInitiated = false;
        return;
    }
    // From here on an ability is waiting. One that moves takes the pressed tile, one that selects
    // a tile goes straight to Aim, and otherwise only a spell gets through, with no ability in
    // progress and no castSpell animation running.
    if (battle.moveAbility) {
        TakePressedTile();
        clickPoint3D = {float(clickPointX), float(clickPointY), -1};
    } else if (!battle.selectTilePosition && (!battle.castingSpell || battle.abilityInProgress || acting.anim->GetBool(ParameterIds::castSpell))) return;
    Aim("SubForMouseButtonDown", !battle.moveAbility && !battle.selectTilePosition);
}

void CombatController::TakePressedTile() {
    TakePressedPoint();
    clickPointX = int(HalfAway(clickPointFloat.x));
    clickPointY = int(HalfAway(clickPointFloat.y));
}

// Whoever presses its own tile means to skip the turn.
void CombatController::PressTile() {
    CombatCycler& battle = *combatCycler;
    TakePressedTile();
    const Vec2 tile{float(clickPointX), float(clickPointY)};
    // On a phone the stored tile alone decides, because TakeTouch does not press again on release:
    // the first tap on (3, 2) shows the way, the second one walks.
    const bool isOwn = IsOwnTile(tile), isConfirmed = battle.mouseGoingUp || Saved().onAndroid;
    const bool isMeant = !isOwn && isConfirmed && testAttackPosition == tile;
    if (isMeant && moveLimit < 1) {
        if (battle.combatAbilities->SeemsFree(tile)) battle.combatAbilities->ShowWord(object, "No steps left", {1, 1, 1, 1});
    } else if (isMeant) {
        GoToLocation(false, pressedTile, pressedTile);
        Log::Line("Attempted Movement");
        battle.combatAbilities->DisableOutliners(true);
        // Read after GoToLocation, isMoving tells whether the walk has begun; without one no final
        // marker is dropped.
        if (isMoving) battle.combatAbilities->DropFinalMovementHighlighter(tile);
    }
    ShowWayTo(tile);
    // Leaves before DisarmSkip, so a skip that was armed by pressing the combatant on this tile
    // stays armed.
    if (isOwn) return;
    if (moveLimit > 0 || !SceneController::sceneController->sceneName.ends_with("intro")) return DisarmSkip();
    ArmSkip();                                          // the first lesson shows what is left to do
    Variables().arrivedAtDestination = true;
}

// And whom it could strike from there. Where its steps do not lead, nobody is offered but those whom it reaches from here.
void CombatController::ShowWayTo(Vec2 tile) {
    CombatCycler& battle = *combatCycler;
    testAttackPosition = tile;
    const Vec2 from = battle.availableMoves.Contains(tile) ? tile : HalfEven(Vec2(object.Position()));
    if (weaponController && battle.activeAbilityName.empty()) {             // what waits has a reach of its own
        battle.tempMaxRange = weaponController->weaponMaxRange;
        battle.tempMinRange = weaponController->weaponMinRange;
    }
    battle.combatAbilities->ShowAttackOptions(from, *this, true, false, false, "");
    if (moveLimit < 1) return;
    battle.MakeHighlightPath(tile);
    if (Leader().movementList.Count() > 1) battle.combatAbilities->DropMovementHighlighter(tile);       // else nobody gets there
}

// ---- Aiming

// A hero's aim follows the hands until they let go. Whoever plays by itself has chosen already.
void CombatController::Aim(const char* press, bool isTarget) {
    CombatCycler& battle = *combatCycler;
    CombatController& acting = *battle.currentEntityController;
    // A further press would otherwise build a name that carries the ending twice.
    if (battle.activeAbilityName.ends_with(targetPhase)) return Log::Line("Tried to activate again, but Phase2 already called");
    // Ends the aim of an earlier press, so that no two of them follow the hands at once.
    battle.releaseIE.Stop();
    if (IsLedByPlayer() && !battle.activatingReleasePhase2) {
        // Clears an earlier release, which must not count as letting go of this aim.
        battle.mouseGoingUp = false;
        battle.releaseIE = acting.Run(battle.SpellAbilityHoldPattern(press));
        return;
    }
    battle.activatingReleasePhase2 = false;
    // Only a press that means a combatant adds a defender; one that means a tile does not. The
    // ability's second part is given the stats of the one pressed, not of the one acting.
    if (isTarget) combatCalculator->defenders.Add(object);
    battle.combatAbilities->callAbilityFunction(battle.activeAbilityName + std::string(targetPhase), *entityStats);
}

// ---- The pointer rests on it

Handle<Object> CombatController::LifeInNumbers() const {
    const bool isShown = combatCycler && !isDead && mySlider && mySlider->object.IsActiveInScene() && Tracker::ST->settingsController->displayHPOnBar;
    // The number is the fourth child of the bar, so a bar with three children or fewer has none to
    // show.
    return isShown && mySlider->object.ChildCount() > 3 ? mySlider->object.Child(3) : nullptr;
}

void CombatController::OnMouseEnter() {
    const UIState& shown = Shown();
    const Handle<Object> number = LifeInNumbers();
    if (!number || shown.aFloatingMenuIsOpen || shown.aMenuIsOpen()) return;
    combatCycler->UpdateMonsterSlider(*entityStats);
    // Twice the height that OnMouseExit sets back, 0.3 against 0.15, while the number is showing.
    mySlider->object.SetLocalScale({0.9f, 0.3f, 1});
    number->SetActive(true);
}

void CombatController::OnMouseExit() {
    const Handle<Object> number = LifeInNumbers();
    // Menus are not asked about here as they are on entering, so a number already showing is put
    // away even if a menu has opened since.
    if (!number || !number->IsActive()) return;
    mySlider->object.SetLocalScale({0.9f, 0.15f, 1});
    number->SetActive(false);
}
