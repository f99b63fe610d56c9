#include "exploration/PartyController.h"
#include "combat/CombatController.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "lifecycle/Database.h"
#include "platform/NotBuilt.h"
#include "platform/Random.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "story/CommentBase.h"
#include "story/CommentController.h"
#include "tutorial/TutorialManager.h"
#include "ui/UIController.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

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

static bool Stands(const EntityStats& hero) { return hero.hitPoints > 0 && !hero.entityController->entityState->petrified; }

void PartyController::PromoteLeader() {
    if (partyMembers.IsEmpty()) return;
    for (int i = 0; i < allCharacterStats.Count(); ++i) {
        if (!Stands(*allCharacterStats[i])) continue;
        if (i == 0) break;
        uiController->itemToSwap1 = uiController->ui_playerSlots[0];
        uiController->itemToSwap2 = uiController->ui_playerSlots[i];
        uiController->PerformCharacterSwap();
        break;
    }
    const bool isItself = Tracker::ST->toggleLight->camping || Tracker::ST->gameVariables->myVariables->savedInCamp || SceneController::sceneController->inCombat;
    if (!isItself) partyMembers[0]->SetActive(false);
}

void PartyController::ProduceComment(const std::string& actionTaken, const std::string& inReferenceTo) {
    if (const Handle<TutorialManager> tutorials = Tracker::ST->tutorialManager; tutorials && tutorials->object.IsActiveInScene()) return;
    std::vector<std::pair<int, Ref<CommentBase>>> remarks;          // and whose they are
    for (int i = 0; i < allCharacterStats.Count(); ++i) {
        const Handle<CommentController> hero = allCharacterStats[i]->commentController;
        if (!hero) continue;
        for (const Ref<CommentBase>& remark : hero->myComments)
            if (!remark->hasBeenUsed && NameOf(remark->m_CharacterChoice) == inReferenceTo && NameOf(remark->m_ReacReason) == actionTaken) remarks.emplace_back(i, remark);
    }
    if (remarks.empty()) return;
    const auto& [hero, remark] = remarks[std::size_t(Random::Whole(0, int(remarks.size())))];
    remark->hasBeenUsed = true;
    Tracker::ST->gameVariables->StartChatter(hero, remark->reaction, 1);
}

void PartyController::ShowDismissButtons(bool showThem) {
    const UIController& shown = *uiController;
    for (const Handle<Object>& portrait : shown.ui_playerSlots) if (portrait->ChildCount() > 0) portrait->Child(0)->SetActive(false);
    const int slot = shown.currentTalker ? partyMembers.IndexOf(shown.currentTalker) : -1;
    if (slot < 0 || !showThem || SceneController::sceneController->inCombat || !UIController::IsShown(shown.inventoryUIElements)) return;
    const EntityStats& hero = *allCharacterStats[slot];
    if (database->_heroBase[slot]->canBeDismissed && !allCharacterControllers[slot]->entityState->petrified && hero.totalHitPoints > 0)
        shown.ui_playerSlots[slot]->Child(0)->SetActive(true);
}

void PartyController::AddNewMemberToParty(const std::string&, bool, const std::string&, bool) { notBuilt("PartyController::AddNewMemberToParty"); }
void PartyController::DismissCharacter() { notBuilt("PartyController::DismissCharacter"); }
