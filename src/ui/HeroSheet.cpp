#include "ui/Bag.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "economy/RespecController.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/ButtonHighlighter.h"
#include "lifecycle/Database.h"
#include "magic/SpellDetails.h"
#include "platform/Graphic.h"
#include "platform/Log.h"
#include "platform/NumberText.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "presentation/SoundController.h"
#include "presentation/SoundNames.h"
#include "rules/EntityStats.h"
#include "story/AlertController.h"
#include "ui/UIController.h"
#include "world/DisarmController.h"
#include "world/SceneController.h"

static void Empty(const Handle<Object>& holder) { if (holder) holder->DestroyChildren(); }

// ---- Whose sheet

// Other buttons, such as the one that closes the sheet, leave the hero on show.
void Bag::GetPlayerName() {
    UIController& shown = UI();
    const Handle<Object> selected = Interface::Selected();
    const int slot = selected ? shown.ui_playerSlots.IndexOf(selected) : 0;
    const List<Handle<Object>>& members = shown.partyController->partyMembers;
    if (slot >= 0 || !members.Contains(shown.currentCharacter)) shown.currentCharacter = members[slot >= 0 && slot < members.Count() ? slot : 0];
    shown.currentCharacterName = shown.currentCharacter->name;
    shown.characterStats = shown.currentCharacter->Get<EntityStats>();
    Log::Line("TESTING 1: ", shown.currentCharacterName);
    shown.PlaceCharacterHighlighter();
}

// ---- A press on a portrait

// The fallen do no work.
static bool IsOnFallen(const UIController& shown) {
    const int slot = shown.ui_playerSlots.IndexOf(Interface::Selected());
    const List<Handle<EntityStats>>& members = shown.partyController->allCharacterStats;
    return slot >= 0 && slot < members.Count() && !members[slot]->Stands();
}

void Bag::ToggleInventory() {
    UIController& shown = UI();
    if (AnswersBattle() || AnswersWindow()) return;
    ResolveMissingOrExtra(shown.characterStats);
    if (!MayOpen() || (!shown.partyController->usingOptionOnCharacter && !IsHeroFree())) return;
    ClearScreen();
    if (shown.partyController->usingOptionOnCharacter) return ChooseForOption();

    Show(sortingMenu, false);
    Show(Tracker::ST->spellDetails->cancelCastingButton, false);
    Empty(shown.skillAbilitySpellButtonHolder);
    if ((shown.servicing || shown.brewing) && IsOnFallen(shown)) return;
    if (shown.shopping || shown.servicing || shown.training || shown.brewing) {
        GetPlayerName();
        PopulateSharedInventory();                          // in the eyes of this hero
        if (currentItem) FillItemBoxes();
        return;
    }
    if (!shown.partyController->spreading && !shown.talking) OpenOrClose();
}

// An action may be meant for one of the heroes: the portrait stands for the hero on the field.
bool Bag::AnswersBattle() const {
    UIController& shown = UI();
    if (!shown.sceneController->inCombat || !shown.combatCycler || !shown.combatCycler->waitingForResponse || !shown.combatCycler->targetAllied) return false;
    const int slot = shown.ui_playerSlots.IndexOf(Interface::Selected());
    if (slot < 0 || slot >= shown.partyController->partyMembers.Count()) return false;
    const Handle<Object> hero = shown.partyController->partyMembers[slot];
    if (!shown.combatCycler->heroesList.Contains(hero) || shown.combatCycler->fledHeroesList.Contains(hero)) return true;
    if (shown.sceneController->TakesClicks() && !shown.combatCycler->combatAbilities->HasBegun()) hero->Get<CombatController>()->BeChosen();
    return true;
}

// The hero picks the lock from now on, or gives out its points anew.
bool Bag::AnswersWindow() {
    UIController& shown = UI();
    if (IsOn(shown.disarmController)) {
        if (IsOnFallen(shown)) return true;
        GetPlayerName();
        shown.disarmController->Get<DisarmController>()->ChoosePicker(*shown.characterStats);
        return true;
    }
    if (!shown.respeccing) return false;
    GetPlayerName();
    Tracker::ST->respecMenu->ResetRespeccer();
    return true;
}

// What is open can always be closed.
bool Bag::MayOpen() const {
    UIController& shown = UI();
    if (shown.inventoryToggle) return true;
    const SceneController& scene = *shown.sceneController;
    if (scene.withinFirstFrames || scene.cutsceneWithCombat || IsOn(shown.dialogueScroll) || IsOn(shown.characterCreationUI) || Variables().allDied) return false;
    return !scene.disableAllClicking && !scene.dialogueOpen && !IsOn(shown.inputScroll);
}

void Bag::ClearScreen() {
    UIController& shown = UI();
    for (const List<Handle<Object>>& small : {shown.achievementElements, shown.settingsPreferencesElements}) if (!small.IsEmpty()) Show(small[0], false);
    if (shown.loreDropdown) shown.loreDropdown->interactable = true;
    if (IsOn(shown.alertScroll) && shown.alertController) shown.alertController->ClickCycle();
    if (!Interface::Selected()) Interface::Select(shown.ui_playerSlots[0]);
    Empty(shown.highlightHolder);
}

// The caster of a spell stays on show. Whoever presses anything but a portrait wants no spell.
void Bag::ChooseForOption() {
    UIController& shown = UI();
    if (shown.consuming) {
        GetPlayerName();
        return ConsumeItemWithChar();
    }
    SpellDetails& spells = *Tracker::ST->spellDetails;
    const List<Handle<EntityStats>>& heroes = shown.partyController->allCharacterStats;
    const int slot = shown.ui_playerSlots.IndexOf(Interface::Selected());
    if (slot >= 0 && slot < heroes.Count()) return spells.InitateSpellOCharacter({heroes[slot]});
    spells.CancelSpellsCasting();
    ToggleInventory();
}

// ---- The sheet

// In a battle the bags are for whose turn it is, and nobody opens them in the middle of something.
bool Bag::IsHeroFree() const {
    const UIState& shown = Shown();
    if (!shown.sceneController->inCombat || !shown.combatCycler || shown.combatCycler->roundOver || shown.inventoryToggle) return true;
    const CombatCycler& battle = *shown.combatCycler;
    const bool acts = battle.combatAbilities->HasBegun() || battle.combatAbilities->WaitsForAnswer() || battle.CheckAttacking();
    return shown.partyController->partyMembers.Contains(battle.currentEntity) && !acts;
}

void Bag::OpenOrClose() {
    UIController& shown = UI();
    Log::Line("Toggling Inventory");
    if (shown.stashIsOpen) CloseStash();
    currentPlayerSlot = Interface::Selected();
    const bool wasOpen = shown.inventoryToggle;
    previousCharacterName = wasOpen ? shown.currentCharacterName : "";
    GetPlayerName();
    switchingCharacter = wasOpen && previousCharacterName != shown.currentCharacterName;
    shown.inventoryToggle = !wasOpen || switchingCharacter;
    if (switchingCharacter) Sounds().Play(Cues::heroIsTurned, 0.05f);
    else Sounds().Play(shown.inventoryToggle ? Cues::bagOpens : Cues::bagCloses, 0.35f);
    ShowSheet(wasOpen);
    FightOn();
}

// Before the sheet opens, whatever opens it: what is held has a place among the things worn.
void Bag::LayDownWeapons() const {
    UIController& shown = UI();
    if (!shown.sceneController->inCombat || !shown.combatCycler || !shown.inventoryToggle || shown.combatCycler->handlingInventory || shown.combatCycler->roundOverPreEmpt) return;
    shown.combatCycler->handlingInventory = true;
    shown.combatCycler->PutItemsBackIntoPlace(false);
}

// What the heroes fight with goes back to their hands when the sheet has closed, whatever closed it.
void Bag::FightOn() const {
    UIController& shown = UI();
    if (!shown.sceneController->inCombat || !shown.combatCycler || shown.inventoryToggle || !shown.combatCycler->handlingInventory) return;
    shown.combatCycler->handlingInventory = false;
    shown.combatCycler->PutItemsBackIntoPlace(true);
}

void Bag::ShowSheet(bool wasOpen) {
    UIController& shown = UI();
    const bool keepsCard = switchingCharacter && IsOn(itemStatsDisplay) && currentItem && currentItem->Parent() == shown.partyController->inventoryHolder;
    for (bool UIState::*other : {&UIState::creditsToggle, &UIState::settingsToggle, &UIState::recipesToggle, &UIState::formationToggle, &UIState::questsToggle}) shown.*other = false;
    shown.monsterStatisticsToggle = false;
    shown.ToggleAllTabs();

    if (itemHighlighter && !keepsCard) itemHighlighter->Destroy();
    if (!shown.inventoryToggle) {
        for (const Handle<Object>& part : {itemStatsDisplay, markForSaleButton, trashOptions}) Show(part, false);
        currentItem = currentlySelectedItem = previouslySelectedItem = {};
        currentItemBase = {};
        Saved().ResetHighlightButtons();
    } else if (keepsCard) {
        PlaceAvailabilityHighlighter();                     // the same item, in other hands
        FillStatBoxes();
        FillItemBoxes();
    } else {
        currentItem = currentlySelectedItem = {};
        if (duplicateOpen) FillStatBoxes();
        else ToggleShowStats();
    }
    if (shown.inventoryToggle && !wasOpen) {
        Object& sheet = *shown.inventoryUIElements[0];
        sheet.SetSiblingIndex(sheet.Parent()->ChildCount() - 1);        // before the spoils of a battle
        SetUpInventoryButtons();
    }
    Show(wieldTwoHandedButton, false);
    shown.UpdateStatSlider();
    TriggerLvlTabs();
    Leader().upClickDamper = 2;
    const Handle<ButtonHighlighter> frame = Tracker::ST->buttonHighlighter;
    const int look = shown.sceneController->inCombat && !shown.inventoryToggle;
    if (frame && frame->myImage && look < frame->mySprites.Count()) frame->myImage->sprite = frame->mySprites[look];
}

// Only a portrait would change the hero on show.
void Bag::CloseInventory() {
    Interface::Select(Shown().inventoryUIElements[0]);
    ToggleInventory();
}

void Bag::SetInventoryOnlyState(bool populateInv) {
    UIController& shown = UI();
    Log::Line("SETTING INV ONLY STATE");
    if (!shown.statsLineUp.IsEmpty()) Show(shown.statsLineUp.Last(), true);
    Show(shown.combatSkillsDisplay, false);
    shown.displayInventory = true;
    Sounds().Play(Cues::pageIsTurned, 0.25f);
    if (populateInv) {
        PopulatePersonalInventory();
        PopulateSharedInventory();
    }
    SetUpInventoryButtons();
}

void Bag::ToggleEquip() {
    UIController& shown = UI();
    const Handle<Object> holder = currentlyClickedItem ? currentlyClickedItem->Parent() : nullptr;
    const Handle<Button> button = holder && holder == shown.partyController->inventoryHolder ? equipButton : shown.characterStats && holder == shown.characterStats->equipmentHolder ? unequipButton : nullptr;
    if (button) Interface::Submit(button->object);
}

void Bag::RefreshIcons() {
    UIController& shown = UI();
    const int slot = shown.partyController->partyMembers.IndexOf(shown.currentCharacter);
    if (slot >= 0) shown.partyController->allCharacterStats[slot]->CalculateEquipmentBonuses();
}
