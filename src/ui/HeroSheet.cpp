/*
 * Decides what a press on a portrait means, and opens, closes or hands over the hero's sheet.
 * ToggleInventory first lets Answers use the press for whatever is being asked; otherwise
 * TurnSheet clears other business away and OpenOrClose settles the new state, which ShowSheet puts
 * on the screen. The selected object carries the choice of hero: GetPlayerName reads it, so
 * callers select a portrait, or something else, before they turn the sheet. In a battle,
 * LayDownWeapons and FightOn move the weapons between hands and holder around that time.
 */
#include "ui/Bag.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "economy/RespecController.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/ButtonHighlighter.h"
#include "lifecycle/Database.h"
#include "magic/SpellDetails.h"
#include "platform/Log.h"
#include "platform/Widgets.h"
#include "presentation/SoundNames.h"
#include "rules/EntityStats.h"
#include "story/AlertController.h"
#include "text/LocalizationHelper.h"
#include "ui/Asked.h"
#include "ui/UIController.h"
#include "world/DisarmController.h"
#include "world/SceneController.h"

static void Empty(const Handle<Object>& holder) { if (holder) holder->DestroyChildren(); }

// ---- Whose sheet

// Other buttons, such as the one that closes the sheet, leave the hero on show.
void Bag::GetPlayerName() {
    UIController& shown = UI();
    const Handle<Object> selected = Interface::Selected();
    // No selection counts as the first portrait, while a selected object that is no portrait gives
    // -1.
    const int slot = selected ? shown.ui_playerSlots.IndexOf(selected) : 0;
    const List<Handle<Object>>& members = shown.partyController->partyMembers;
    // With four members, slot 2 shows the third, and slot 5, an empty portrait, falls back to the
    // first. Slot -1 keeps the present hero, unless that one has left the party. The party must
    // have at least one member.
    if (slot >= 0 || !members.Contains(shown.currentCharacter)) shown.currentCharacter = members[slot >= 0 && slot < members.Count() ? slot : 0];
    shown.currentCharacterName = shown.currentCharacter->name;
    shown.characterStats = shown.currentCharacter->Get<EntityStats>();
    Log::Line("TESTING 1: ", shown.currentCharacterName);
    ResolveMissingOrExtra(shown.characterStats);
    shown.PlaceCharacterHighlighter();
}

// ---- A press on a portrait

void Bag::ToggleInventory() {
    UIController& shown = UI();
    const int slot = shown.ui_playerSlots.IndexOf(Interface::Selected());
    // A notice only stands in the way. It is clicked on first, and Answers then asks again what is
    // open.
    if (slot >= 0 && WhatIsAsked() == Asked::Notice) shown.alertController->ClickCycle();
    if (slot < 0 || !Answers(slot)) TurnSheet();
}

// The portrait may stand for the hero on the field, who helps, eats, trades, picks the lock from now on, or gives out its points anew.
bool Bag::Answers(int slot) {
    UIController& shown = UI();
    const List<Handle<EntityStats>>& heroes = Party().allCharacterStats;
    // A portrait beyond the party has nobody behind it, and does not count as fallen.
    const bool hasFallen = slot < heroes.Count() && !heroes[slot]->Stands();            // who does no work
    if (shown.respeccing) {
        GetPlayerName();
        Tracker::ST->respecMenu->ResetRespeccer();
        return true;
    }
    switch (WhatIsAsked()) {
        case Asked::Lock:
            if (!IsOn(shown.disarmController) || hasFallen) return true;
            GetPlayerName();
            shown.disarmController->Get<DisarmController>()->ChoosePicker(*shown.characterStats);
            return true;
        case Asked::Trade:
            // The fallen are refused only for services and brewing; in plain trade they may still
            // be put on show.
            if ((shown.servicing || shown.brewing) && hasFallen) return true;
            GetPlayerName();
            PopulateSharedInventory();                      // in the eyes of this hero
            // The card of the chosen item was written for the hero before.
            if (currentItem) FillItemBoxes();
            return true;
        case Asked::Target: return Choose(slot), true;
        default: return false;
    }
}

// The caster of a spell stays on show.
void Bag::Choose(int slot) {
    UIController& shown = UI();
    const PartyController& party = Party();
    if (slot >= party.partyMembers.Count()) return;
    // Without an option in use the press picks a target on the battlefield; with one, it says who
    // consumes the item or receives the spell.
    if (!party.usingOptionOnCharacter) {
        const CombatCycler& battle = *shown.combatCycler;
        const Handle<Object> hero = party.partyMembers[slot];
        // Someone who fled may still be in the list of heroes, so both lists are asked.
        const bool isThere = battle.heroesList.Contains(hero) && !battle.fledHeroesList.Contains(hero);
        if (isThere && shown.sceneController->TakesClicks() && !battle.combatAbilities->HasBegun()) hero->Get<CombatController>()->BeChosen();
    } else if (shown.consuming) {
        // The one who consumes becomes the hero on show first. For a spell this step is left out,
        // and the stats are taken by slot instead.
        GetPlayerName();
        ConsumeItemWithChar();
    } else Tracker::ST->spellDetails->InitateSpellOCharacter({party.allCharacterStats[slot]});
}

// ---- The sheet

// In a battle the bags are for whose turn it is, and nobody opens them in the middle of something.
static bool IsHeroFree() {
    const UIState& shown = Shown();
    // Outside a battle, and once its round is over, nobody has to wait for a turn.
    if (!shown.sceneController->inCombat || !shown.combatCycler || shown.combatCycler->roundOver) return true;
    const CombatCycler& battle = *shown.combatCycler;
    const bool acts = battle.combatAbilities->HasBegun() || battle.combatAbilities->WaitsForAnswer() || battle.CheckAttacking();
    return Party().partyMembers.Contains(battle.currentEntity) && !acts;
}

static bool MayOpenSheet() {
    // The conditions bind only the opening. A sheet that is already open passes them, so that it
    // can be closed whatever has begun meanwhile; MayOpen has the last word in both cases.
    const bool isOpen = Shown().inventoryToggle, mayOpen = !Scene().withinFirstFrames && !Variables().allDied && !Party().spreading && IsHeroFree();
    return (isOpen || mayOpen) && MayOpen(isOpen, {Asked::Chest});
}

// It is nobody's turn among the spoils of a battle.
static int SlotOnShow() {
    const Handle<CombatCycler> battle = Scene().combatCycler;
    const int acting = battle && !battle->roundOver ? Party().partyMembers.IndexOf(battle->currentEntity) : -1;
    // The hero whose turn it is comes first, then the one last on show, then the first portrait.
    // If an enemy acts and the hero on show has slot 2, the result is 2; if neither is found, the
    // -1 is raised to 0.
    return std::max(0, acting >= 0 ? acting : Party().allCharacterStats.IndexOf(Shown().characterStats));
}

void Bag::TurnToThings() {
    const UIState& shown = Shown();
    if (IsOn(shown.inputScroll)) return;
    const bool isOnOtherPage = shown.inventoryToggle && !shown.displayInventory;
    // A sheet open on another page must not be turned, since that could close it; pressing the
    // first tab below is enough.
    if (!isOnOtherPage) {
        // TurnSheet would refuse as well, but silently; asking here gives the chance to tell the
        // player in a battle.
        if (!MayOpenSheet()) {
            if (Scene().inCombat) Variables().ShowAlertText(LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", "NotNow", "Not now"), {1, 1, 1, 1}, 1);
            return;
        }
        // The portrait has to be selected beforehand, because the sheet takes its hero from the
        // selection.
        Interface::Select(shown.ui_playerSlots[SlotOnShow()]);
        TurnSheet();
    }
    // The flags are read again, as the sheet may have just been opened, or closed.
    if (shown.inventoryToggle && !shown.displayInventory) GameVariables::Press(shown.statsLineUp[0]);
}

void Bag::TurnSheet() {
    UIController& shown = UI();
    if (!MayOpenSheet()) return;
    if (IsOn(shown.disarmController)) shown.disarmController->Get<DisarmController>()->CloseDisarmController();        // of a chest in the bags
    if (shown.partyController->usingOptionOnCharacter) Tracker::ST->spellDetails->CancelSpellsCasting();       // nobody was chosen
    shown.CloseSettingsPages();
    if (shown.loreDropdown) shown.loreDropdown->interactable = true;
    if (IsOn(shown.alertScroll)) shown.alertController->ClickCycle();
    // OpenOrClose keeps the selected object as currentPlayerSlot, so something has to be selected
    // by now.
    if (!Interface::Selected()) Interface::Select(shown.ui_playerSlots[0]);
    Empty(shown.highlightHolder);
    Show(sortingMenu, false);
    Show(Tracker::ST->spellDetails->cancelCastingButton, false);
    Empty(shown.skillAbilitySpellButtonHolder);
    OpenOrClose();
}

void Bag::OpenOrClose() {
    UIController& shown = UI();
    Log::Line("Toggling Inventory");
    // When there was a stash to close, that was all this press does, and the sheet remains as it
    // was.
    if (CloseStash()) return;
    currentPlayerSlot = Interface::Selected();
    const bool wasOpen = shown.inventoryToggle;
    // The name has to be saved before GetPlayerName overwrites it, or no change of hero could be
    // noticed.
    previousCharacterName = wasOpen ? shown.currentCharacterName : "";
    GetPlayerName();
    switchingCharacter = wasOpen && previousCharacterName != shown.currentCharacterName;
    // A closed sheet opens. An open one closes if the hero is the same, and stays open if another
    // portrait was pressed.
    shown.inventoryToggle = !wasOpen || switchingCharacter;
    if (switchingCharacter) Sounds().Play(Cues::heroIsTurned, 0.05f);
    else Sounds().Play(shown.inventoryToggle ? Cues::bagOpens : Cues::bagCloses, 0.35f);
    ShowSheet(wasOpen);
    // This comes last because it looks at the new state of the sheet, and does nothing while it is
    // open.
    FightOn();
}

// Before the sheet opens, whatever opens it: what is held has a place among the things worn.
void Bag::LayDownWeapons() const {
    UIController& shown = UI();
    if (!shown.sceneController->inCombat || !shown.combatCycler || !shown.inventoryToggle || shown.combatCycler->handlingInventory || shown.combatCycler->roundOverPreEmpt) return;
    // The flag makes this happen once for each opening, and tells TakeUpArms that the things can
    // be found in the holder.
    shown.combatCycler->handlingInventory = true;
    shown.combatCycler->PutItemsBackIntoPlace(false);
}

// What the heroes fight with goes back to their hands when the sheet has closed, whatever closed it.
void Bag::FightOn() const {
    UIController& shown = UI();
    // Only what was laid down is taken up again: without the flag the weapons never left the
    // hands.
    if (!shown.sceneController->inCombat || !shown.combatCycler || shown.inventoryToggle || !shown.combatCycler->handlingInventory) return;
    shown.combatCycler->handlingInventory = false;
    shown.combatCycler->PutItemsBackIntoPlace(true);
}

void Bag::ShowSheet(bool wasOpen) {
    UIController& shown = UI();
    // A card outlasts a change of hero only if its item lies in the common bag; something worn
    // belongs to the hero who is leaving. This is worked out before the tabs and cards below are
    // touched.
    const bool keepsCard = switchingCharacter && IsOn(itemStatsDisplay) && currentItem && currentItem->Parent() == shown.partyController->inventoryHolder;
    for (bool UIState::*other : {&UIState::creditsToggle, &UIState::settingsToggle, &UIState::recipesToggle, &UIState::formationToggle, &UIState::questsToggle}) shown.*other = false;
    shown.monsterStatisticsToggle = false;
    shown.ToggleAllTabs();

    if (itemHighlighter && !keepsCard) itemHighlighter->Destroy();
    if (!shown.inventoryToggle) {
        for (const Handle<Object>& part : {itemStatsDisplay, markForSaleButton, trashOptions}) Show(part, false);
        // All of these are let go together, so that the next opening does not begin with an item
        // from the last one.
        currentItem = currentlySelectedItem = previouslySelectedItem = {};
        currentItemBase = {};
        HideFound();                                        // among the spoils
        Saved().ResetHighlightButtons();
    } else if (keepsCard) {
        PlaceAvailabilityHighlighter();                     // the same item, in other hands
        FillStatBoxes();
        FillItemBoxes();
    } else {
        currentItem = currentlySelectedItem = {};
        // ToggleShowStats would close the list of duplicates, so while that is open only the
        // numbers are renewed.
        if (duplicateOpen) FillStatBoxes();
        else ToggleShowStats();
    }
    // A mere change of hero leaves the buttons as they were set up at the opening.
    if (shown.inventoryToggle && !wasOpen) SetUpInventoryButtons();
    Show(wieldTwoHandedButton, false);
    shown.UpdateStatSlider();
    TriggerLvlTabs();
    Leader().upClickDamper = 2;
    const Handle<ButtonHighlighter> frame = Tracker::ST->buttonHighlighter;
    // The second sprite is for a battle with the sheet closed, the first for everything else; the
    // count is tested before it is taken.
    const int look = shown.sceneController->inCombat && !shown.inventoryToggle;
    if (frame && frame->myImage && look < frame->mySprites.Count()) frame->myImage->sprite = frame->mySprites[look];
}

// Only a portrait would change the hero on show.
void Bag::CloseInventory() {
    // Something that is no portrait is selected, so the hero stays the same and the sheet closes.
    // Call this only while it is open, as TurnSheet would open a closed one.
    Interface::Select(Shown().inventoryUIElements[0]);
    TurnSheet();
}

void Bag::SetInventoryOnlyState(bool populateInv) {
    UIController& shown = UI();
    Log::Line("SETTING INV ONLY STATE");
    if (!shown.statsLineUp.IsEmpty()) Show(shown.statsLineUp.Last(), true);
    Show(shown.combatSkillsDisplay, false);
    // HeroGrowth lowers this flag when its pages open; here the things have the sheet again.
    shown.displayInventory = true;
    shown.CancelTutorials();                        // about what the hero can do
    Sounds().Play(Cues::pageIsTurned, 0.25f);
    // A caller that fills the lists itself passes false; the buttons are set up either way.
    if (populateInv) {
        PopulatePersonalInventory();
        PopulateSharedInventory();
    }
    SetUpInventoryButtons();
}

void Bag::ToggleEquip() {
    UIController& shown = UI();
    const Handle<Object> holder = currentlyClickedItem ? currentlyClickedItem->Parent() : nullptr;
    // Where the item lies decides: from the common bag it is put on, from the hero's own holder it
    // is taken off, and anywhere else nothing is pressed.
    const Handle<Button> button = holder && holder == shown.partyController->inventoryHolder ? equipButton : shown.characterStats && holder == shown.characterStats->equipmentHolder ? unequipButton : nullptr;
    if (button) Interface::Submit(button->object);
}

void Bag::RefreshIcons() {
    UIController& shown = UI();
    const int slot = shown.partyController->partyMembers.IndexOf(shown.currentCharacter);
    // Only the bonuses are counted anew, nothing is drawn here; a hero who is not in the party is
    // left alone.
    if (slot >= 0) shown.partyController->allCharacterStats[slot]->CalculateEquipmentBonuses();
}
