/*
 * Switches the screen between the field and a station's window. Enter halts the leader, makes the
 * first party member the current character, sets the caller's flag and puts the joystick away;
 * Leave clears the flag and brings the controls back.
 */
#include "economy/Station.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "ui/UIController.h"

void Station::Enter(bool& isThere) {
    UIController& shown = UI();
    Leader().StopPlayerMovement(false, false);
    shown.currentCharacter = Party().partyMembers[0];
    shown.characterStats = Party().allCharacterStats[0];
    isThere = true;
    shown.DisableButtons();
    shown.ShowHintButton();
    shown.ToggleJoystick(false);
    shown.SetWorldSpeed();
}

void Station::Leave(bool& isThere) {
    UIController& shown = UI();
    isThere = false;
    shown.RemoveCharacterHighlighter();
    Leader().upClickDamper = 2;                             // this very click leads nobody anywhere
    shown.SetWorldSpeed();
    shown.ToggleButtonLineup();
    shown.ShowHintButton();
    shown.ToggleJoystick(Progress().joystickUse);
    // The lore button returns only if lore is enabled, the others in any case.
    for (int i = 0; i < shown.upperLeftButtons.Count(); ++i) Show(shown.upperLeftButtons[i], i != CornerRow::Lore || Progress().loreEnabled);
}
