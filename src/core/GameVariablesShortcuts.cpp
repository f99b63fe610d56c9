#include "core/GameVariablesShortcuts.h"
#include "combat/CombatCycler.h"
#include "core/GameVariables.h"
#include "core/Tracker.h"
#include "exploration/PlayerController.h"
#include "input/BinaryChoiceController.h"
#include "input/DropDownDetector.h"
#include "lifecycle/Database.h"
#include "lifecycle/SettingsController.h"
#include "platform/Input.h"
#include "platform/Interface.h"
#include "platform/Log.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "presentation/ToggleLight.h"
#include "story/AlertController.h"
#include "story/BookController.h"
#include "story/DialogueGraph.h"
#include "ui/MapController.h"
#include "ui/UIController.h"

DESCRIBE(GameVariablesShortcuts, AttemptTorch, AttemptCamp, AttemptTalent, AttemptStealth, AttemptMap, AttemptSearch, AttemptAction, AttemptLore, AttemptEscape, AttemptEscape2,
         SetDropDownsInteractable, FinishBinaryChoice, FinishSelectionActive, RemoveDraggedObjects, OpenInfoConversation, PlayInventorySound);

static UIController& Shown() { return *Tracker::ST->uiController; }
static bool IsOpen(const Handle<Dropdown>& list) { return list && list->object.ChildCount() > 1; }
static bool IsAnyListOpen() { const UIController& shown = Shown(); return IsOpen(shown.searchDropdown) || IsOpen(shown.actionDropdown) || IsOpen(shown.loreDropdown); }

void GameVariablesShortcuts::Press(Handle<Object> entry) {
    Interface::Select(entry);
    Interface::Submit(*entry);
}

// ---- Buttons

void GameVariablesShortcuts::PressButton(const char* name, int button) {
    Log::Line(name);
    if (const Handle<Object> entry = Shown().buttonLineUp[button]; !IsOn(Shown().inputScroll) && IsOn(entry)) Press(entry);
}

void GameVariablesShortcuts::AttemptTorch() { PressButton("Use Torch", 0); }
void GameVariablesShortcuts::AttemptCamp() { PressButton("Camp", 2); }
void GameVariablesShortcuts::AttemptTalent() { PressButton("Talent", 4); }
void GameVariablesShortcuts::AttemptStealth() { PressButton("Stealthing", 6); }
void GameVariablesShortcuts::AttemptMap() {
    if (IsAnyListOpen()) Log::Line("map");
    else PressButton("map", 5);
}

// ---- Lists

namespace { enum List3 { Search, Action, Lore }; }

struct Drop { Handle<Dropdown> list; Handle<Object> entry; };
static Drop DropOf(int which) {
    const UIController& shown = Shown();
    if (which == Search) return {shown.searchDropdown, shown.buttonLineUp[1]};
    if (which == Action) return {shown.actionDropdown, shown.buttonLineUp[3]};
    return {shown.loreDropdown, shown.upperLeftButtons[1]};
}

static void Mark(const Handle<Object>& entry, int child, bool isOpen) {
    if (child < entry->ChildCount()) if (const Handle<DropDownDetector> detector = entry->Child(child)->Get<DropDownDetector>()) detector->isOpen = isOpen;
}

static void Close(const Drop& drop) {
    Mark(drop.entry, 1, false);
    Mark(drop.entry, 0, false);
    drop.list->Hide();
}

void GameVariablesShortcuts::ToggleList(const char* name, int which) {
    Log::Line(name);
    const Drop own = DropOf(which);
    if (IsOn(Shown().inputScroll) || !IsOn(own.entry)) return;
    if (IsOpen(own.list)) { Close(own); return; }
    static constexpr int others[3][2] = {{Action, Lore}, {Search, Lore}, {Search, Action}};
    for (const int other : others[which])
        if (const Drop drop = DropOf(other); IsOpen(drop.list)) {
            Tracker::ST->playerController->tempNoCloseDropdown = 3;
            Close(drop);
            break;
        }
    Mark(own.entry, 0, true);
    Press(own.entry);
}

void GameVariablesShortcuts::AttemptSearch() { ToggleList("Search", Search); }
void GameVariablesShortcuts::AttemptAction() { ToggleList("Action", Action); }
void GameVariablesShortcuts::AttemptLore() { ToggleList("Lore", Lore); }

void GameVariablesShortcuts::SetDropDownsInteractable(bool toSet) {
    for (const Handle<Dropdown>& list : {Shown().actionDropdown, Shown().searchDropdown, Shown().loreDropdown}) if (list) list->interactable = toSet;
}

// ---- The menu

static bool IsSomethingOpen() {
    const UIController& shown = Shown();
    return shown.AreSettingsOpen() || shown.screenIsCoveredByMenu || Tracker::ST->mapController->inMap || shown.shopping || shown.brewing || shown.training || shown.servicing ||
           shown.talking || IsOn(shown.locationSelectMenu) || IsOn(shown.charSelectMenu) ||
           (shown.skillAbilitySpellButtonHolder && shown.skillAbilitySpellButtonHolder->ChildCount() > 0) || IsAnyListOpen() || IsOn(shown.disarmController) ||
           IsOn(shown.exchangeController) || (!shown.stashInventoryElements.IsEmpty() && IsOn(shown.stashInventoryElements[0])) || Tracker::ST->toggleLight->camping ||
           (shown.alertController && shown.alertController->plaqueOpen) || shown.respeccing;
}

void GameVariablesShortcuts::PressMenu() {
    Log::Line("USING ESCAPE");
    Press(Shown().upperLeftButtons[0]);
    Tracker::ST->playerController->escPressed = true;
}

void GameVariablesShortcuts::AttemptEscape() {
    Log::Line("Escape");
    if (!IsSomethingOpen()) PressMenu();
}

void GameVariablesShortcuts::AttemptEscape2() {
    Log::Line("Escape2");
    if (!IsOn(Shown().upperLeftButtons[0])) return;
    PressMenu();
    Tracker::ST->database->usingController = true;
    if (!Tracker::ST->settingsController->mouseWJoystick) Input::isCursorVisible = false;
    Tracker::ST->database->SetMenuButtons();
}

// ---- Ends of frames, drags, the pointer

void GameVariablesShortcuts::FinishBinaryChoice() { Run(EndBinaryChoice()); }
Routine GameVariablesShortcuts::EndBinaryChoice() {
    co_await EndOfFrame;
    Tracker::ST->binaryChoiceController->choiceActive = false;
}

void GameVariablesShortcuts::FinishSelectionActive() { Run(EndSelection()); }
Routine GameVariablesShortcuts::EndSelection() {
    co_await EndOfFrame;
    if (const Handle<CombatCycler> battle = Shown().combatCycler) battle->selectionActive = false;
}

void GameVariablesShortcuts::RemoveDraggedObjects() {
    const List<Handle<Object>>& dragged = static_cast<GameVariables&>(*this).draggedObjects;
    dragged.RemoveIf([](const Handle<Object>& copy) { return !copy; });
    for (const Handle<Object>& copy : dragged) copy->Destroy();
    Shown().downCharObject = {};
    Shown().downOnCharacter = false;
}

void GameVariablesShortcuts::OpenInfoConversation() {
    const GameVariables& game = static_cast<GameVariables&>(*this);
    Shown().currentTalker = game.infoSpeaker;
    Shown().bookController->OpenBook(game.infoSpeaker, game.infoConversation, game.infoSprite, false);
}

void GameVariablesShortcuts::CheckMouseMovement() {
    float& moved = static_cast<GameVariables&>(*this).mouseMoveTimer;
    if (Input::Axis("Mouse X") != 0 || Input::Axis("Mouse Y") != 0) moved += Time::realFrame;
    else moved = Clamp(moved - Time::realFrame, 0.f, 1.f);
}
