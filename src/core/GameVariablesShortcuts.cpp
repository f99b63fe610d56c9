/*
 * Presses interface buttons on behalf of keys and pads by selecting and submitting them, so that
 * what follows is left to the button itself. Plain buttons go through PressButton, the three lists
 * through ToggleList, which closes an open list without pressing its button. Whether something is
 * visible or open is read afresh from Shown() at each call. The rest of the code clears shared
 * flags, some only at the end of the frame, and tends drags and the pointer's timer.
 */
#include "core/GameVariables.h"
#include "combat/CombatCycler.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PlayerController.h"
#include "input/BinaryChoiceController.h"
#include "input/DropDownDetector.h"
#include "input/HandsWatch.h"
#include "lifecycle/Database.h"
#include "lifecycle/SettingsController.h"
#include "platform/Input.h"
#include "platform/Interface.h"
#include "platform/Log.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "story/BookController.h"
#include "ui/Asked.h"
#include "ui/Bag.h"
#include "ui/MapController.h"
#include "ui/UIState.h"

static bool IsOpen(const Handle<Dropdown>& list) { return list && list->IsOpen(); }
static bool IsAnyListOpen() { const UIState& shown = Shown(); return IsOpen(shown.searchDropdown) || IsOpen(shown.actionDropdown) || IsOpen(shown.loreDropdown); }

// The entry is dereferenced, so it has to exist; PressButton and ToggleList test it with IsOn
// beforehand.
void GameVariables::Press(Handle<Object> entry) {
    Interface::Select(entry);
    Interface::Submit(*entry);
}

// ---- Buttons

void GameVariables::PressButton(const char* name, int button) {
    Log::Line(name);
    // The name serves the log alone; the index picks the button. Nothing is pressed while
    // inputScroll is on.
    if (const Handle<Object> entry = Shown().buttonLineUp[button]; !IsOn(Shown().inputScroll) && IsOn(entry)) Press(entry);
}

void GameVariables::AttemptTorch() { PressButton("Use Torch", FieldRow::Torch); }
void GameVariables::AttemptCamp() { PressButton("Camp", FieldRow::Camp); }
void GameVariables::AttemptTalent() { PressButton("Talent", FieldRow::Talent); }
void GameVariables::AttemptStealth() { PressButton("Stealthing", FieldRow::Stealth); }
void GameVariables::AttemptMap() {
    // An open map is closed before anything else is asked; otherwise an open list keeps the map
    // from opening.
    MapController& map = *Tracker::ST->mapController;
    if (map.inMap) map.ToggleMap();             // its button may be gone by now
    else if (IsAnyListOpen()) Log::Line("map");
    else PressButton("map", FieldRow::Map);
}

// ---- Lists

namespace { enum List3 { Search, Action, Lore }; }

// A list together with the button that opens it. The button for Lore comes from upperLeftButtons,
// the other two from buttonLineUp.
struct Drop { Handle<Dropdown> list; Handle<Object> entry; };
static Drop DropOf(int which) {
    const UIState& shown = Shown();
    if (which == Search) return {shown.searchDropdown, shown.buttonLineUp[FieldRow::Search]};
    if (which == Action) return {shown.actionDropdown, shown.buttonLineUp[FieldRow::Action]};
    return {shown.loreDropdown, shown.upperLeftButtons[CornerRow::Lore]};
}

// An entry with too few children, or a child without a detector, is passed over silently.
static void Mark(const Handle<Object>& entry, int child, bool isOpen) {
    if (child < entry->ChildCount()) if (const Handle<DropDownDetector> detector = entry->Child(child)->Get<DropDownDetector>()) detector->isOpen = isOpen;
}

// Takes back the marks on both children, though opening sets only that of child 0. The list is
// dereferenced, so callers make sure with IsOpen that there is one.
static void Close(const Drop& drop) {
    Mark(drop.entry, 1, false);
    Mark(drop.entry, 0, false);
    drop.list->Hide();
}

void GameVariables::ToggleList(const char* name, int which) {
    Log::Line(name);
    const Drop own = DropOf(which);
    // Closing comes before the checks below, so an open list can be closed even when a menu covers
    // the screen or its button is hidden.
    if (IsOpen(own.list)) return Close(own);
    if (Shown().screenIsCoveredByMenu || !IsOn(own.entry) || !MayOpen(false, {Asked::Target})) return;
    // Indexed by List3, so rows must keep the order of that enum: Action is 1 and finds {Search,
    // Lore}.
    static constexpr int others[3][2] = {{Action, Lore}, {Search, Lore}, {Search, Action}};
    for (const int other : others[which])
        if (const Drop drop = DropOf(other); IsOpen(drop.list)) {
            Leader().tempNoCloseDropdown = 3;
            Close(drop);
            break;
        }
    Mark(own.entry, 0, true);
    Press(own.entry);
}

void GameVariables::AttemptSearch() { ToggleList("Search", Search); }
void GameVariables::AttemptAction() { ToggleList("Action", Action); }
void GameVariables::AttemptLore() { ToggleList("Lore", Lore); }

void GameVariables::SetDropDownsInteractable(bool toSet) {
    // A list that does not exist is skipped.
    for (const Handle<Dropdown>& list : {Shown().actionDropdown, Shown().searchDropdown, Shown().loreDropdown}) if (list) list->interactable = toSet;
}

// ---- The menu

static bool IsSomethingOpen() {
    const UIState& shown = Shown();
    const bool isListOpen = IsAnyListOpen() || shown.skillAbilitySpellButtonHolder->ChildCount() > 0;
    // A pending question counts as open too, unless HandsWatch::LetsOut() lets the player leave
    // it.
    return isListOpen || shown.screenIsCoveredByMenu || Tracker::ST->mapController->inMap || Camps() || (WhatIsAsked() != Asked::Nothing && !HandsWatch::LetsOut());
}

void GameVariables::PressMenu() {
    Log::Line("USING ESCAPE");
    Press(Shown().upperLeftButtons[CornerRow::Menu]);
    Leader().escPressed = true;
}

void GameVariables::AttemptEscape() {
    Log::Line("Escape");
    // An open inventory uses up the whole call: it closes, and the menu needs a second one. With
    // anything else open, nothing happens here.
    if (Shown().inventoryToggle) Shown().Bags().CloseInventory();
    else if (!IsSomethingOpen()) PressMenu();
}

void GameVariables::AttemptEscape2() {
    Log::Line("Escape2");
    // Unlike AttemptEscape this does not ask what is open, but the menu's button has to be
    // visible.
    if (!IsOn(Shown().upperLeftButtons[CornerRow::Menu])) return;
    PressMenu();
    Saved().usingController = true;
    if (!Tracker::ST->settingsController->mouseWJoystick) Input::isCursorVisible = false;
}

// ---- Ends of frames, drags, the pointer

void GameVariables::FinishBinaryChoice() { Run(EndBinaryChoice()); }
Routine GameVariables::EndBinaryChoice() {
    // The flag stays up until the frame ends, so code running later in the same frame still sees
    // the choice as active.
    co_await EndOfFrame;
    Tracker::ST->binaryChoiceController->choiceActive = false;
}

void GameVariables::FinishSelectionActive() { Run(EndSelection()); }
Routine GameVariables::EndSelection() {
    co_await EndOfFrame;
    // Asked for after the wait, because the battle may have gone in the meantime.
    if (const Handle<CombatCycler> battle = Shown().combatCycler) battle->selectionActive = false;
}

void GameVariables::RemoveDraggedObjects() {
    const List<Handle<Object>>& dragged = static_cast<GameVariables&>(*this).draggedObjects;
    // Copies already gone must leave the list first, since the loop dereferences each one that
    // remains. Those destroyed here keep their place in the list until a later call drops the
    // empty handles.
    dragged.RemoveIf([](const Handle<Object>& copy) { return !copy; });
    for (const Handle<Object>& copy : dragged) copy->Destroy();
    Shown().downCharObject = {};
    Shown().downOnCharacter = false;
}

void GameVariables::OpenInfoConversation() {
    const GameVariables& game = static_cast<GameVariables&>(*this);
    Shown().currentTalker = game.infoSpeaker;
    Shown().bookController->OpenBook(game.infoSpeaker, game.infoConversation, game.infoSprite, false);
}

void GameVariables::CheckMouseMovement() {
    float& moved = static_cast<GameVariables&>(*this).mouseMoveTimer;
    if (Input::Axis("Mouse X") != 0 || Input::Axis("Mouse Y") != 0) moved += Time::realFrame;
    else moved = Clamp(moved - Time::realFrame, 0.f, 1.f);
}
