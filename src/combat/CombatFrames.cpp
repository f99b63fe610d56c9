/*
 * Drives the battle frame by frame and offers a few small delayed services to others. Update ends
 * overdue turns, follows the pointer, works out who is hidden, puts brutes back on their tiles and
 * then takes the keys. AfterUpdate enlarges the brutes again once that is done, so the two form a
 * cycle tied together by bruteStage. Work on the battle stops early if there is no uiController or
 * the battle is no longer on.
 */
#include "combat/CombatCycler.h"
#include "combat/AutomaticTurns.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatCalculator.h"
#include "combat/CombatController.h"
#include "combat/CombatPropController.h"
#include "core/GameVariables.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/ButtonHighlighter.h"
#include "input/KeyMapperController.h"
#include "input/Navigation.h"
#include "input/UIJoystickController.h"
#include "lifecycle/Database.h"
#include "magic/SpellDetails.h"
#include "platform/Input.h"
#include "platform/Interface.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/CameraShake.h"
#include "rules/EntityStats.h"
#include "rules/StatChange.h"
#include "text/LocalizationHelper.h"
#include "tutorial/PopupExampleTester.h"
#include "tutorial/TutorialController.h"
#include "tutorial/TutorialObject.h"
#include "ui/BattleControls.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

static bool IsBattleOn() { return bool(SceneController::sceneController->combatCycler); }

// A walker feels the ground under its own steps. Whoever is pushed, leaps or is put somewhere else gets wet as well.
static void FeelLanding(CombatController& fighter) {
    EntityController& body = *fighter.entityController;
    // The tile last felt is stored as a cell, one less than the tile in x and y: cell (3, 4) is
    // compared as (4, 5).
    const Vec2 place = fighter.object.Position(), felt{float(body.testPosInt.x + 1), float(body.testPosInt.y + 1)};
    // A difference between the object's place and pos means that it is walking under its own
    // power, as long as the controller is enabled.
    const bool isWalking = fighter.IsEnabled() && !SamePlace(fighter.object.Position(), fighter.pos);
    // Nothing to do for flyers, for walkers, and for whoever still stands on the tile it felt
    // last. The last test keeps the water routine from starting anew in each frame.
    if (body.isFlying || isWalking || HalfEven(place) == felt) return;
    body.FeelGround(place);
    fighter.Run(fighter.FadeWater());
}

void CombatCycler::Update() {
    if (!uiController) return;                          // the scene is only passed through
    if (HasTurnTimedOut()) {
        Log::Line("FORCING TURN END: timeout");
        // The rest of the frame is skipped, so no key is taken for a turn that has just been
        // ended.
        return ForceEndTurn();
    }
    Get<AutomaticTurns>()->RouseIdler();
    GameVariables& game = Variables();
    Leader().SetScrollWheelNumbers();
    game.CheckMouseMovement();
    CheckForActionText();
    FollowPointer();
    FindHidden();
    if (!IsBattleOn()) return;
    // Must come before FeelLanding: a brute is still raised from the last AfterUpdate, and its
    // lifted place could be taken for a landing on another tile.
    StandOnTiles();
    for (const Handle<CombatController>& fighter : Present()) FeelLanding(*fighter);
    buttonDelayer -= Time::frame;
    // Everything above still runs while a scene is passed through; keys, tutorials, rounds and
    // bars do not.
    if (game.passThroughScene) return;
    TakeAbilityKeys();
    TakeTurnKeys();
    if (Input::WasPressed(Keys().inventoryKey)) Tracker::ST->uiJoystickController->OpenInventory();
    if (game.myVariables->cheatMode) TakeDeveloperKeys();
    DismissTutorialTexts();
    if (!roundBegun) BeginFirstRound();
    if (roundOver) ShowFallen();
    UpdateSliderPositions();
}

void CombatCycler::AfterUpdate() {
    GameVariables& game = Variables();
    // The tooltip counter comes before the test for a battle, so it also runs down without one. It
    // uses real time and stays between 0 and 1.
    if (!game.haltCountdown) game.masterTooltipCounter = Clamp(game.masterTooltipCounter - Time::realFrame, 0.f, 1.f);
    if (!uiController || !IsBattleOn()) return;
    MakeBrutesBig();
    // Tells the next Update that sizes are up and have to be taken back first.
    bruteStage = 2;
    if (Input::WasPressed(KeyCode::F5))
        Variables().ShowAlertText(LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", "CannotSaveNow", "The game cannot be saved now"), {1, 0.4f, 0.3f, 1}, 1);
    // Not while a tutorial popup is open, since loading would pull the scene away beneath it.
    if (Input::WasPressed(KeyCode::F9) && !PopupExampleTester::isOpen) QuickLoad();
    if (game.tutorialChecking) RunTutorialChecks();
}

// ---- Clocks and pointers

// Monsters and helpers must come to an end. The party may take its time.
bool CombatCycler::HasTurnTimedOut() const {
    // A start time of 0 means that no action is being timed. Between turns, near the end of a
    // round and for the dead there is nothing to force.
    if (actionStartTime == 0 || !turnInProgress || roundOverPreEmpt || !currentEntityController || currentEntityController->isDead) return false;
    if (partyController->allCharacterCC.Contains(currentEntityController)) return false;
    // The limit is 10, or 12 for a boss, and half as much again for the chilled: 15 and 18.
    const float limit = (currentEntityStats->isBoss ? 12.f : 10.f) * (currentEntityController->chilled ? 1.5f : 1.f);
    return float(Time::game) - actionStartTime > limit;
}

void CombatCycler::FollowPointer() {
    const UIState& shown = Shown();
    ButtonHighlighter& frame = *Tracker::ST->buttonHighlighter;
    // The old place is kept before the new one is read, so others can tell whether the pointer has
    // changed tiles.
    oldMousePosXY = mousePosXY;
    mousePosXY = GF::GetScreenPos(Input::Pointer());
    const bool isListOpen = shown.skillAbilitySpellButtonHolder && shown.skillAbilitySpellButtonHolder->ChildCount() > 0;
    const bool isOnButton = frame.myTarget && Element::Of(*frame.myTarget);
    // While a list, a button or one of these panels has the frame, controllerPosXY keeps the last
    // tile on the field. Otherwise browsing a menu would move the aim.
    if (!isListOpen && !isOnButton && !shown.inventoryToggle && !shown.monsterStatisticsToggle && !shown.recipesToggle && !shown.questsToggle) {
        oldControllerPosXY = controllerPosXY;
        controllerPosXY = GF::GetScreenPos(frame.object.Position());
    }
    if (combatAbilities->executingAbilityOrSpell) frame.object.SetActive(false);
}

// ---- Who stands behind what

void CombatCycler::FindHidden() {
    // Three steps in fixed order: clear all marks, let the props set them anew, then show the
    // result. Without the clearing, whoever steps out from behind a prop would stay marked.
    for (const Handle<CombatController>& fighter : allCombatController) if (fighter) fighter->behindSomething = false;
    // Props are not asked once the round is over, so the marks stay cleared and the frames go out.
    if (!roundOver) for (const Handle<CombatPropController>& prop : allProps) if (prop) prop->CheckForHiddenEntities();
    for (const Handle<CombatController>& fighter : Present()) ShowHidden(*fighter);
}

void CombatCycler::ShowHidden(CombatController& fighter) const {
    bool isOutlined = false;
    for (const Handle<SpriteRenderer>& outline : fighter.entityController->extraOutliners) {
        if (!outline) continue;
        outline->SetEnabled(!fighter.hidden);
        // One visible outline is enough. The extra frame for standing behind something then stays
        // off, as the outline already shows where the fighter is.
        isOutlined = isOutlined || outline->object.IsActive();
    }
    for (const Handle<StatChange>& effect : fighter.entityStats->statChange) if (effect && effect->effect) effect->effect->SetActive(!fighter.hidden);
    if (fighter.behindSomethingSR) fighter.behindSomethingSR->object.SetActive(fighter.behindSomething && !isOutlined);
}

// ---- Keys

void CombatCycler::TakeAbilityKeys() const {
    // No aim can be changed or taken back while an ability or spell is being carried out.
    if (combatAbilities->executingAbilityOrSpell) return;
    const KeyMapperController& keys = Keys();
    const Handle<Object> cancel = Tracker::ST->spellDetails->cancelCastingButton;
    // A right press takes the aim back. While another press is held, it takes back only that one.
    if (Input::WasPressed(KeyCode::Mouse1) && !waitingToReleasePhase2 && IsOn(cancel) && !Navigation::HasWindow()) return GameVariables::Press(cancel);
    const KeyCode slots[] = {keys.ability0Key, keys.ability1Key, keys.ability2Key, keys.ability3Key, keys.ability4Key, keys.ability5Key, keys.ability6Key, keys.ability7Key};
    for (int i = 0; i < 8; ++i) {
        if (!Input::WasPressed(slots[i])) continue;
        // A bar with fewer than eight slots leaves the remaining keys without effect.
        const Handle<Object> slot = quickSlots && i < quickSlots->ChildCount() ? quickSlots->Child(i) : nullptr;
        // With an aim pending, a slot key takes it back instead of choosing another ability; a
        // second press is needed for that.
        if (IsOn(cancel)) GameVariables::Press(cancel);
        else if (IsOn(slot)) GameVariables::Press(slot);
    }
}

void CombatCycler::TakeTurnKeys() {
    BattleControls& controls = Shown().InBattle();
    const KeyMapperController& keys = Keys();
    const bool mayAct = !combatAbilities->executingAbilityOrSpell && !Shown().aMenuIsOpen();
    // The mark from the last frame swallows a press that was already dealt with elsewhere.
    // Skipping needs only an existing button, while delaying needs one that is showing.
    if (mayAct && !pressedSkipLastFrame && Input::WasPressed(keys.skip) && controls.skipTurnButton) GameVariables::Press(controls.skipTurnButton);
    if (mayAct && !pressedDelayLastFrame && Input::WasPressed(keys.delay) && IsOn(controls.delayTurnButton)) GameVariables::Press(controls.delayTurnButton);
    // Cleared at the end, after both tests, so each mark holds for one pass through here.
    pressedSkipLastFrame = pressedDelayLastFrame = false;
}

void CombatCycler::TakeDeveloperKeys() {
    UIState& shown = Shown();
    const auto kill = [&](const List<Handle<Object>>& all) {
        // Goes through a copy, because deaths may take fighters out of the very list being walked.
        for (const Handle<Object>& one : all.Copy()) {
            one->Get<EntityStats>()->hitPoints = 0;
            combatCalculator->Run(combatCalculator->InitiateDeath(one));
        }
    };
    // Without "all", everybody's hit points are set and nothing else. With it, the dead are
    // skipped, maximum and mana are set too, and the monsters' bars follow.
    const auto setPools = [&](bool all, float value) {
        for (const Handle<EntityStats>& stats : allEntityStats) {
            if (all && stats->entityController->combatController->isDead) continue;
            stats->hitPoints = stats->totalHitPoints = value;
            if (all) stats->maxHP = stats->totalMaxHP = stats->maxMP = stats->manaPoints = stats->totalMaxMP = stats->totalManaPoints = value;
            if (all) UpdateMonsterSlider(*stats);
        }
        shown.UpdateStatSlider();
    };
    if (Input::WasPressed(KeyCode::B)) Show(shown.InBattle().combatStatSlidersGroup, false);
    if (Input::WasPressed(KeyCode::E)) setPools(false, 1);
    if (Input::WasPressed(KeyCode::X)) setPools(true, 100);
    if (Input::WasPressed(KeyCode::Y)) {
        // PanTileStrips may have switched strips off and moved them away. All are brought back
        // first, so the new draw starts from a full field.
        for (const Handle<Object>& strip : TileHolder->Children()) {
            strip->SetActive(true);
            strip->SetPosition({});
        }
        PanTileStrips();
        ChooseWater();
    }
    if (Input::WasPressed(KeyCode::R)) kill(heroesList);
    if (Input::WasPressed(KeyCode::P)) kill(allEntitiesList);
    if (!Input::WasPressed(KeyCode::W)) return;
    // Nobody may count as moving when the enemies fall, so this comes before the kill.
    for (const Handle<CombatController>& fighter : allCombatController) fighter->isMoving = false;
    kill(enemiesList);
    if (!database->usingController) Input::isCursorVisible = true;
}

void CombatCycler::DismissTutorialTexts() const {
    const Handle<Object> tutorials = Tracker::ST->GMTutorialHolder;
    const bool isFieldPressed = Input::WasPressed(KeyCode::Mouse0) && !Interface::IsPointerOver();          // and no button
    if (!tutorials || !(isFieldPressed || Keys().gpadSouth[0] || Input::WasPressed(KeyCode::Return))) return;
    for (const Handle<Object>& thing : tutorials->Children()) {
        const Handle<TutorialController> tutorial = thing->IsActive() && thing->name.ends_with("Tutorial") ? thing->Get<TutorialController>() : nullptr;
        if (!tutorial) continue;
        const TutorialObject& step = *tutorial->tutorialObject[tutorial->currentIndex];
        // Setting the countdown to zero ends the text. Steps that wait for an action in battle are
        // spared unless they are only read, and dontAllowClickThrough spares a step in either
        // case.
        if ((!step.waitForCombatAction || step.IsOnlyRead()) && !step.dontAllowClickThrough) tutorial->removeTextCountdown = 0;
    }
}

// ---- Services for others

Routine CombatCycler::FramDelayFunction(Handle<CombatController> cC, std::string functionToDelay, int functionInt) {
    // The name is taken by value, so it lives on in the routine while it waits; a reference to a
    // caller's temporary would not.
    co_await EndOfFrame;
    // The fighter may have been destroyed during the wait, so it is tested only now.
    if (!cC) co_return;
    // The one function here that gets the number. Others are called by name, and functionInt is
    // ignored.
    if (functionToDelay == "SetMainLayers") cC->SetMainLayers(float(functionInt));
    else cC->Call(functionToDelay);
}

void CombatCycler::DelayedShake(float duration, float amount, float delayTime) { Run(DelayedShakeIE(duration, amount, delayTime)); }

Routine CombatCycler::DelayedShakeIE(float duration, float amount, float delayTime) {
    // The caller goes on at once; only this routine waits before the camera shakes.
    co_await Seconds(delayTime);
    CameraShake::Shake(duration, amount);
}

void CombatCycler::RemoveQuickPressDelay() { Run(RemoveQuickPressDelayIE()); }

Routine CombatCycler::RemoveQuickPressDelayIE() {
    // The flag holds until the end of the frame, so other code running in the same frame still
    // sees the delay.
    co_await EndOfFrame;
    quickPressDelay = false;
}

void CombatCycler::CycleEntities(Vec3 direction) {
    Log::Line("CYCLING ENTITIES");
    UIJoystickController& pad = *Tracker::ST->uiJoystickController;
    ButtonHighlighter& frame = *Tracker::ST->buttonHighlighter;
    // Starts from a new list, so targets the pad was offered earlier are no longer among the
    // candidates.
    pad.objectsList = newList;
    for (const Handle<CombatController>& fighter : allCombatController) if (fighter && fighter->IsSeen()) pad.objectsList.Add(fighter->object);
    // With nobody in that direction the target becomes empty, and the frame keeps its size.
    frame.myTarget = pad.FindNearestDirectional(direction);
    if (frame.myTarget) frame.AdaptToObjectSize(frame.myTarget, true);
}
