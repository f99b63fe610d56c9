#include "input/UIJoystickController.h"
#include "core/GameVariables.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "platform/NotBuilt.h"
#include "platform/Object.h"
#include "platform/Values.h"
#include "rules/EntityStats.h"
#include "ui/MapController.h"
#include "ui/UIController.h"

DESCRIBE(UIJoystickController);

void UIJoystickController::ResetHJoystickHighlights(Handle<Object>) { notBuilt("UIJoystickController::ResetHJoystickHighlights"); }

// As if the portrait of the hero on show were pressed; from another page of the sheet, the tab of its things.
void UIJoystickController::OpenInventory() {
    const UIController& shown = *Tracker::ST->uiController;
    const bool isBusy = shown.talking || shown.shopping || shown.servicing || shown.brewing || Tracker::ST->gameVariables->allDied || Tracker::ST->mapController->inMap;
    if (isBusy || IsOn(shown.inputScroll) || IsOn(shown.alertScroll) || shown.ui_playerSlots.IsEmpty()) return;
    const int slot = shown.characterStats ? Tracker::ST->partyController->allCharacterStats.IndexOf(shown.characterStats) : -1;
    const bool isOnOtherPage = shown.inventoryToggle && !shown.displayInventory && !shown.statsLineUp.IsEmpty();
    GameVariables::Press(isOnOtherPage ? shown.statsLineUp[0] : shown.ui_playerSlots[std::max(slot, 0)]);
}

void UIJoystickController::CycleDropDown() { notBuilt("UIJoystickController::CycleDropDown"); }
void UIJoystickController::SetWindowState(std::string_view) { notBuilt("UIJoystickController::SetWindowState"); }
void UIJoystickController::CheckDragPrep() { notBuilt("UIJoystickController::CheckDragPrep"); }

void UIJoystickController::ShowKeys(bool, bool) { notBuilt("UIJoystickController::ShowKeys"); }
void UIJoystickController::SetHighlighterCombatSize() { notBuilt("UIJoystickController::SetHighlighterCombatSize"); }
Handle<Object> UIJoystickController::FindNearestDirectional(Vec3) { notBuilt("UIJoystickController::FindNearestDirectional"); return {}; }
