#include "exploration/PartyController.h"
#include "combat/CombatController.h"
#include "core/GameVariables.h"
#include "core/Tracker.h"
#include "platform/NotBuilt.h"
#include "presentation/ToggleLight.h"
#include "ui/UIController.h"

DESCRIBE(PartyController, SetVisibleCharButtons, CheckForPartyDeath, DismissCharacter);

void PartyController::SetVisibleCharButtons() {
    const UIController& shown = *Tracker::ST->uiController;
    for (int i = 0; i < shown.ui_playerSlots.Count(); ++i) shown.ui_playerSlots[i]->SetActive(i < partyMembers.Count());
    for (int i = 0; i < shown.statSliders.Count(); ++i) if (shown.statSliders[i]) shown.statSliders[i]->SetActive(i < partyMembers.Count());
}

void PartyController::CheckForPartyDeath() {
    GameVariables& game = *Tracker::ST->gameVariables;
    if (game.allDied) return;
    bool stands = false;
    for (int i = 0; i < partyMembers.Count(); ++i) {
        if (!allCharacterCC[i]->isDead) stands = true;
        else if (!Tracker::ST->toggleLight->camping) partyMembers[i]->SetActive(false);
    }
    if (!stands) game.ActivateDeathMode();
}

void PartyController::AddNewMemberToParty(const std::string&, bool, const std::string&, bool) { notBuilt("PartyController::AddNewMemberToParty"); }
void PartyController::DismissCharacter() { notBuilt("PartyController::DismissCharacter"); }
void PartyController::SetPartyHealth(float, bool, bool, bool) { notBuilt("PartyController::SetPartyHealth"); }
