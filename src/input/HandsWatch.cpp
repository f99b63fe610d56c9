/*
 * Measures how long the player has been unable to do anything while nothing moves, and then hands
 * control back. AfterUpdate starts again from zero whenever DoesAPressCount or IsSomethingComing
 * holds; otherwise it compares Signs with those of the frame before and adds time while they are
 * equal. At half of patience LetsOut turns true and, outside battle, the menu button is shown. At
 * the full time EndTurn acts in a battle and FreeLeader elsewhere. The log is written before
 * either, because both drop the claims whose takers it names.
 */
#include "input/HandsWatch.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/InteractionJoystick.h"
#include "input/Navigation.h"
#include "input/UIJoystickController.h"
#include "lifecycle/Database.h"
#include "magic/SpellDetails.h"
#include "platform/Log.h"
#include "platform/Time.h"
#include "platform/Timeline.h"
#include "presentation/CameraController.h"
#include "presentation/TimeController.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "story/ActionFamily.h"
#include "story/AlertController.h"
#include "story/ScrollController.h"
#include "tutorial/TutorialManager.h"
#include "ui/FreshScreen.h"
#include "ui/MapController.h"
#include "ui/ScreenFade.h"
#include "ui/UIController.h"
#include "world/SceneController.h"

DESCRIBE(HandsWatch);

ClassWide<Handle<HandsWatch>> HandsWatch::present_;

static constexpr float patience = 10;

bool HandsWatch::LetsOut() { return *present_ && (*present_)->stillness_ > patience / 2; }

void HandsWatch::AfterUpdate() {
    if (!SceneController::sceneController || DoesAPressCount() || IsSomethingComing()) { stillness_ = 0; return; }
    std::vector<float> signs = Signs();
    // Compared exactly, so the slightest movement starts the count anew. Lists of different length
    // differ too, as when a fighter joins.
    const bool isStill = signs == signs_;
    signs_ = std::move(signs);
    // One long frame adds no more than 0.1: a hitch of 3 seconds counts as a tenth of one, and
    // reaching 10 takes about a hundred frames. Real time is used because the game may be stuck at
    // a time scale of 0.
    stillness_ = isStill ? stillness_ + std::min(Time::realFrame, 0.1f) : 0;
    const Handle<CombatCycler> battle = Scene().combatCycler;
    if (LetsOut() && !battle) Show(Shown().upperLeftButtons[CornerRow::Menu], true);
    if (stillness_ < patience) return;

    // Should the help below change nothing, it is tried again after another full wait.
    stillness_ = 0;
    const auto lineOf = [](const Claim& claim) { return claim ? Log::Joined(claim.Taker().file_name(), ":", claim.Taker().line()) : std::string("nobody"); };
    const std::string turn = battle && battle->currentEntity ? ", in the turn of " + battle->currentEntity->name + " " + battle->activeAbilityName : "";
    Log::Error("No press has counted for ", patience, " seconds. All were refused by ", lineOf(Scene().disableAllClicking), ", those on the field by ",
               lineOf(Scene().clickingDeactivated), turn);
    if (battle) EndTurn(*battle);
    else FreeLeader();
}

// ---- What the player can do now

// A note about a button takes the presses of the field, but closes as soon as the pointer or the frame moves.
static bool IsFieldOpen() {
    const bool isNoteOpen = Variables().autoTooltip && Shown().alertController->alertOpen;
    // While such a note is open, neither the time scale nor open menus are asked about.
    return isNoteOpen ? !Scene().disableAllClicking && !Party().spreading : Time::scale > 0 && Scene().TakesClicks() && !Shown().aMenuIsOpen();
}

bool HandsWatch::IsTurnOfPlayer(const CombatCycler& battle) {
    const Handle<CombatController> acting = battle.currentEntityController;
    // The first two tests come before acting is used, so it is not touched between turns or before
    // the round.
    if (!battle.roundBegun || !battle.IsTurnOpen() || acting->PlaysItself() || acting->isMoving) return false;
    return IsFieldOpen() && (!battle.actionInProgress || battle.combatAbilities->WaitsForAnswer()) && !battle.combatAbilities->IsAtWork();
}

bool HandsWatch::DoesAPressCount() {
    const SceneController& scene = Scene();
    const UIState& shown = Shown();
    const UIJoystickController& pad = *Tracker::ST->uiJoystickController;
    if (scene.inMenu || Tracker::ST->mapController->inMap || pad.dropDownOpen || pad.radialOpen || shown.interactionJoystick->HoldsHands()) return true;
    // Each of these, while it is on, is something the player can answer even with the field
    // barred.
    for (const Handle<Object>& way : {Tracker::ST->spellDetails->cancelCastingButton, shown.inputScroll, Tracker::ST->deathScreen, Saved().skipButton}) if (IsOn(way)) return true;
    if (scene.combatCycler && IsTurnOfPlayer(*scene.combatCycler)) return true;
    if (!scene.combatCycler && !scene.dialogueOpen && IsFieldOpen()) return true;
    return Navigation::HasWindow();
}

// ---- What goes on without the player

bool HandsWatch::IsSomethingComing() {
    const ScrollController& talk = *Shown().scrollController;
    // Asked before the time scale, so a text that goes on by itself holds the watch back even
    // while time stands still. Nothing further down does.
    if (talk.object.IsActiveInScene() && talk.GoesOn()) return true;
    if (Time::scale == 0) return false;
    const Handle<CombatCycler> battle = Scene().combatCycler;
    const bool isTaught = battle && Tracker::ST->tutorialManager->activeTutorial;
    return isTaught || Variables().allDied || Variables().deathMode || TimelinePlayer::IsAnyPlaying() || ScriptedActions::AreAwaited() || Tracker::ST->timeController->timeAdvancing;
}

std::vector<float> HandsWatch::Signs() {
    // The order is fixed and the numbers are compared just with their own kind. A party of four
    // outside battle gives 3 + 2 + 2 + 8 = 15; a battle adds 4, and 5 more for each fighter.
    std::vector<float> signs{float(World::SceneNumber()), Tracker::ST->screenFade->currentAlpha, float(Navigation::HasWindow())};
    const auto add = [&](Vec2 place) { signs.insert(signs.end(), {place.x, place.y}); };
    add(Tracker::ST->camera->Position());
    add(Leader().object.Position());
    for (const Handle<Object>& member : Party().partyMembers) add(member->Position());
    const Handle<CombatCycler> battle = Scene().combatCycler;
    if (!battle) return signs;
    signs.insert(signs.end(), {float(battle->turnNumber), float(battle->attemptNum), float(battle->roundBegun), float(battle->roundOver)});
    for (const Handle<CombatController>& fighter : battle->allCombatController) {
        if (!fighter) continue;
        add(fighter->object.Position());
        signs.insert(signs.end(), {float(fighter->checkedIn), fighter->entityStats->totalHitPoints, fighter->entityStats->totalManaPoints});
    }
    return signs;
}

// ---- Giving them back

void HandsWatch::FreeLeader() {
    SceneController& scene = Scene();
    if (ScrollController& talk = *Shown().scrollController; talk.object.IsActiveInScene()) talk.InstantClose();
    // Cleared after the scroll is closed, as the claims are dropped after CloseEverything, so that
    // these values stand whatever those calls leave behind.
    scene.dialogueOpen = scene.runningDialogueChain = scene.cutsceneWithCombat = false;
    Tracker::ST->toggleLight->ForgetCamp();
    CloseEverything();
    scene.disableUIClicking = scene.disableCharClicking = false;
    scene.disableAllClicking.Drop();
    scene.clickingDeactivated.Drop();
    Tracker::ST->screenFade->moveGoal = 0;
    if (Party().partySpread) Party().SpreadParty(0, "", 0, false);              // who sits gets up
    else PartyController::ShowLeader(true);
    PlayerController& leader = Leader();
    leader.StopPlayerMovement(false, false);
    leader.doNotMove = leader.actionWalkLock = false;
    Tracker::ST->cameraController->followTarget = leader.object;
    Variables().SetDropDownsInteractable(true);
    UI().ToggleButtonLineup();
    UI().ToggleJoystick(Progress().joystickUse);
    UI().SetWorldSpeed();
}

// Whoever has not come in by now stands where it is.
void HandsWatch::EndTurn(CombatCycler& battle) {
    Scene().disableAllClicking.Drop();
    Scene().clickingDeactivated.Drop();
    // Before the round has begun there is no turn to end, so the fighters are marked as checked in
    // instead.
    if (battle.roundBegun) battle.ForceEndTurn();
    else for (const Handle<CombatController>& fighter : battle.allCombatController) if (fighter) fighter->checkedIn = true;
}
