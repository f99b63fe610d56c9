#include "ui/UIController.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "core/GameVariables.h"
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
#include "rules/EntityStats.h"
#include "story/AlertController.h"
#include "world/DisarmController.h"
#include "world/SceneController.h"

static void Sound(int sound, float volume) {
    SoundController& sounds = *Tracker::ST->soundController;
    sounds.Play(sounds.menuSounds, sound, volume);
}
static void Empty(const Handle<Object>& holder) { if (holder) holder->DestroyChildren(); }

// ---- Whose sheet

// Other buttons, such as the one that closes the sheet, leave the hero on show.
void UIController::GetPlayerName() {
    const Handle<Object> selected = Interface::Selected();
    const int slot = selected ? ui_playerSlots.IndexOf(selected) : 0;
    const List<Handle<Object>>& members = partyController->partyMembers;
    if (slot >= 0 || !members.Contains(currentCharacter)) currentCharacter = members[slot >= 0 && slot < members.Count() ? slot : 0];
    currentCharacterName = currentCharacter->name;
    characterStats = currentCharacter->Get<EntityStats>();
    Log::Line("TESTING 1: ", currentCharacterName);
    PlaceCharacterHighlighter();
}

// ---- A press on a portrait

void UIController::ToggleInventory() {
    if (AnswersBattle() || AnswersWindow()) return;
    ResolveMissingOrExtra(characterStats);
    if (!MayOpen()) return;
    ClearScreen();
    if (partyController->usingOptionOnCharacter) return ChooseForOption();

    Show(sortingMenu, false);
    Show(Tracker::ST->spellDetails->cancelCastingButton, false);
    Empty(skillAbilitySpellButtonHolder);
    if (shopping || servicing || training || brewing) {
        GetPlayerName();
        PopulateSharedInventory();                          // in the eyes of this hero
        if (currentItem) FillItemBoxes();
        return;
    }
    if (!partyController->spreading && !talking) OpenOrClose();
}

// An action may be meant for one of the heroes: the portrait stands for the hero on the field.
bool UIController::AnswersBattle() const {
    if (!sceneController->inCombat || !combatCycler || !combatCycler->waitingForResponse || !combatCycler->targetAllied) return false;
    const int slot = ui_playerSlots.IndexOf(Interface::Selected());
    if (slot < 0 || slot >= partyController->partyMembers.Count()) return false;
    const Handle<Object> hero = partyController->partyMembers[slot];
    if (!combatCycler->heroesList.Contains(hero) || combatCycler->fledHeroesList.Contains(hero)) return true;
    combatCycler->usingPortrait = true;
    hero->Get<CombatController>()->OnMouseDown();
    return true;
}

// The hero picks the lock from now on, or gives out its points anew.
bool UIController::AnswersWindow() {
    if (IsOn(disarmController)) {
        GetPlayerName();
        disarmController->Get<DisarmController>()->ChoosePicker(*characterStats);
        return true;
    }
    if (!respeccing) return false;
    GetPlayerName();
    Tracker::ST->respecMenu->ResetRespeccer();
    return true;
}

// What is open can always be closed.
bool UIController::MayOpen() const {
    if (inventoryToggle) return true;
    const SceneController& scene = *sceneController;
    if (scene.withinFirstFrames || scene.cutsceneWithCombat || IsOn(dialogueScroll) || IsOn(characterCreationUI) || Tracker::ST->gameVariables->allDied) return false;
    return !scene.disableAllClicking && !scene.dialogueOpen && !IsOn(inputScroll);
}

void UIController::ClearScreen() {
    for (const List<Handle<Object>>& small : {achievementElements, settingsPreferencesElements}) if (!small.IsEmpty()) Show(small[0], false);
    if (loreDropdown) loreDropdown->interactable = true;
    if (IsOn(alertScroll) && alertController) alertController->ClickCycle();
    if (!Interface::Selected()) Interface::Select(ui_playerSlots[0]);
    Empty(highlightHolder);
}

// The caster of a spell stays on show. Whoever presses anything but a portrait wants no spell.
void UIController::ChooseForOption() {
    if (consuming) {
        GetPlayerName();
        return ConsumeItemWithChar();
    }
    SpellDetails& spells = *Tracker::ST->spellDetails;
    const List<Handle<EntityStats>>& heroes = partyController->allCharacterStats;
    const int slot = ui_playerSlots.IndexOf(Interface::Selected());
    if (slot >= 0 && slot < heroes.Count()) return spells.InitateSpellOCharacter({heroes[slot]});
    spells.CancelSpellsCasting();
    ToggleInventory();
}

// ---- The sheet

bool UIController::IsHeroFree() const {
    const CombatCycler& battle = *combatCycler;
    const bool acts = battle.abilityInProgress || battle.castingSpell || battle.CheckAttacking();
    return partyController->partyMembers.Contains(battle.currentEntity) && !acts;
}

void UIController::OpenOrClose() {
    const bool isBattle = sceneController->inCombat && combatCycler;
    if (isBattle && !inventoryToggle && !combatCycler->roundOver && !IsHeroFree()) return;
    Log::Line("Toggling Inventory");
    if (stashIsOpen) CloseStash();
    currentPlayerSlot = Interface::Selected();
    const bool wasOpen = inventoryToggle;
    previousCharacterName = wasOpen ? currentCharacterName : "";
    GetPlayerName();
    switchingCharacter = wasOpen && previousCharacterName != currentCharacterName;
    inventoryToggle = !wasOpen || switchingCharacter;
    if (switchingCharacter) Sound(30, 0.05f);
    else Sound(inventoryToggle ? 28 : 29, 0.35f);
    if (isBattle && inventoryToggle && !combatCycler->handlingInventory && !combatCycler->roundOverPreEmpt) {
        combatCycler->handlingInventory = true;
        combatCycler->PutItemsBackIntoPlace(false);
    }
    ShowSheet(wasOpen);
    FightOn();
}

// What the heroes fight with goes back to their hands when the sheet has closed, whatever closed it.
void UIController::FightOn() const {
    if (!sceneController->inCombat || !combatCycler || inventoryToggle || !combatCycler->handlingInventory) return;
    combatCycler->handlingInventory = false;
    combatCycler->PutItemsBackIntoPlace(true);
}

void UIController::ShowSheet(bool wasOpen) {
    const bool keepsCard = switchingCharacter && IsOn(itemStatsDisplay) && currentItem && currentItem->Parent() == partyController->inventoryHolder;
    for (bool UIController::*other : {&UIController::creditsToggle, &UIController::settingsToggle, &UIController::recipesToggle, &UIController::formationToggle, &UIController::questsToggle}) this->*other = false;
    monsterStatisticsToggle = false;
    ToggleAllTabs();

    if (itemHighlighter && !keepsCard) itemHighlighter->Destroy();
    if (!inventoryToggle) {
        for (const Handle<Object>& part : {itemStatsDisplay, markForSaleButton, trashOptions}) Show(part, false);
        currentItem = currentlySelectedItem = previouslySelectedItem = {};
        currentItemBase = {};
        Tracker::ST->database->ResetHighlightButtons();
    } else if (keepsCard) {
        PlaceAvailabilityHighlighter();                     // the same item, in other hands
        FillStatBoxes();
        FillItemBoxes();
    } else {
        currentItem = currentlySelectedItem = {};
        if (duplicateOpen) FillStatBoxes();
        else ToggleShowStats();
    }
    if (inventoryToggle && !wasOpen) {
        Object& sheet = *inventoryUIElements[0];
        sheet.SetSiblingIndex(sheet.Parent()->ChildCount() - 1);        // before the spoils of a battle
        SetUpInventoryButtons();
    }
    Show(wieldTwoHandedButton, false);
    UpdateStatSlider();
    TriggerLvlTabs();
    Tracker::ST->playerController->upClickDamper = 2;
    const Handle<ButtonHighlighter> frame = Tracker::ST->buttonHighlighter;
    const int look = sceneController->inCombat && !inventoryToggle;
    if (frame && frame->myImage && look < frame->mySprites.Count()) frame->myImage->sprite = frame->mySprites[look];
}

// Only a portrait would change the hero on show.
void UIController::CloseInventory() {
    Interface::Select(inventoryUIElements[0]);
    ToggleInventory();
}

void UIController::SetInventoryOnlyState(bool populateInv) {
    Log::Line("SETTING INV ONLY STATE");
    if (!statsLineUp.IsEmpty()) Show(statsLineUp.Last(), true);
    Show(combatSkillsDisplay, false);
    displayInventory = true;
    Sound(31, 0.25f);
    if (populateInv) {
        PopulatePersonalInventory();
        PopulateSharedInventory();
    }
    SetUpInventoryButtons();
}

void UIController::ToggleEquip() {
    const Handle<Object> holder = currentlyClickedItem ? currentlyClickedItem->Parent() : nullptr;
    const Handle<Button> button = holder && holder == partyController->inventoryHolder ? equipButton : characterStats && holder == characterStats->equipmentHolder ? unequipButton : nullptr;
    if (button) Interface::Submit(button->object);
}

void UIController::RefreshIcons() {
    const int slot = partyController->partyMembers.IndexOf(currentCharacter);
    if (slot >= 0) partyController->allCharacterStats[slot]->CalculateEquipmentBonuses();
}
