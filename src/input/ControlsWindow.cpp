/*
 * Builds and runs the window for keys, pad buttons and the sticks on the screen. The rows are made
 * on the first opening; their buttons then hand the work to Keys() or to the
 * ControllerRebindManager, which listen for the new key or button. Pages go by number, and
 * ShowPage and Reset rely on it: 0 is keys, 1 is the pad, 2 is the sticks. ClearWindows stops both
 * kinds of listening before it hides the window.
 */
#include "input/ControlsWindow.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "input/ButtonLocationManager.h"
#include "input/ControllerRebindManager.h"
#include "input/KeyMapperController.h"
#include "input/Navigation.h"
#include "input/UIJoystickController.h"
#include "lifecycle/Database.h"
#include "platform/Graphic.h"
#include "platform/Input.h"
#include "platform/Label.h"
#include "platform/Widgets.h"
#include "story/ScrollController.h"
#include "text/LocalizedUIText.h"
#include "ui/UIState.h"

DESCRIBE(ControlsWindow, EnableKeyBinding, ClearWindows, ShowPage, Reset);

struct Named { const char* name; const char* title; };
// The first text becomes the name of the row's label, by which the command travels to Keys(); the
// second is shown to the player.
static constexpr Named commands[] = {
    {"upKey", "Up"},                 {"downKey", "Down"},             {"leftKey", "Left"},             {"rightKey", "Right"},
    {"interact", "Use what is near"}, {"skip", "Confirm, or end the turn"}, {"delay", "Delay the turn"}, {"inventoryKey", "Inventory"},
    {"mapKey", "Map"},               {"questsKey", "Quests"},         {"loreKey", "Lore"},             {"actionKey", "Actions"},
    {"torchKey", "Torch"},           {"searchKey", "Search"},         {"campKey", "Camp"},             {"talentKey", "Talent"},
    {"stealthKey", "Sneak"},         {"repeatSpellKey", "Cast Again"}, {"ability0Key", "Quick Slot 1"}, {"ability1Key", "Quick Slot 2"},
    {"ability2Key", "Quick Slot 3"}, {"ability3Key", "Quick Slot 4"}, {"ability4Key", "Quick Slot 5"}, {"ability5Key", "Quick Slot 6"},
    {"ability6Key", "Quick Slot 7"}, {"ability7Key", "Quick Slot 8"},
};
// Here the first text is looked up among the actions of the pad, so it must match one exactly, or
// the row shows "---".
static constexpr Named actions[] = {
    {"Confirm", "Confirm"},               {"Cancel/Back", "Back"},              {"Interact", "Use what is near"},  {"Inventory", "Inventory"},
    {"LeftShoulder", "Wheel, page back"}, {"RightShoulder", "Wheel, page on"},  {"LeftTrigger", "See what is near"},    {"RightTrigger", "Spells, next tab"},
    {"Select", "Map, or battle buttons"}, {"Start", "Menu"},
};

void ControlsWindow::EnableKeyBinding() {
    object.SetActive(true);
    // exchange gives the old value, so Fill runs once. A second run would add every row again.
    if (!std::exchange(isFilled_, true)) Fill();
    // Opens on the page of the device in use; the page of the sticks is reached by its tab.
    const int page = Saved().usingController ? 1 : 0;
    ShowPage(page);
    Navigation::Offer(tabs, tabs[page]);
    Shown().SetWorldSpeed();
}

void ControlsWindow::ClearWindows() {
    Keys().StopKeyChecks();
    buttonRows->CancelRebind();
    object.SetActive(false);
    float& wait = Shown().scrollController->clickWaitTime;          // this very press is not meant for a talk behind it
    // Only lengthens the wait: 0 becomes 0.1, while 0.3 stays.
    wait = std::max(wait, 0.1f);
    Shown().SetWorldSpeed();
}

// Gives back the "Key" child, not the row, because callers need its label and its button. The copy
// is switched on, so the template itself can stay hidden.
Handle<Object> ControlsWindow::AddRow(const Handle<Object>& rows, const char* title) const {
    const Handle<Object> row = rowTemplate->Copy(rows);
    row->name = title;
    LocalizedUIText::Write(row->Child("Name"), title);
    row->SetActive(true);
    return row->Child("Key");
}

void ControlsWindow::Fill() {
    for (const Named& command : commands) {
        const Handle<Object> button = AddRow(keyRows, command.title);
        const Handle<TextGraphic> label = button->GetInChildren<TextGraphic>();
        // Keys() is handed nothing but the label, so its name has to tell the command: the row
        // "Up" has a label named "upKey". It is set before the label is listed.
        label->object.name = command.name;
        Keys().textForKeyboardReassignment.Add(label);
        button->Get<Button>()->listeners.push_back([label] { Keys().BeginListeningForKeyInput(label); });
    }
    for (const Named& action : actions) {
        const Handle<Object> button = AddRow(buttonRows->object, action.title);
        // Taken before the row is added, so it is the index the row is about to get: with an empty
        // list "Confirm" is 0 and "Interact" is 2. The listeners keep this number, so the order of
        // rows must not change afterwards.
        const int row = int(buttonRows->rows.size());
        // "Reset" lies beside "Key" in the row, hence the way over the parent.
        const Handle<Object> reset = button->Parent()->Child("Reset");
        buttonRows->rows.push_back({action.name, button->GetInChildren<TextGraphic>(), reset});
        // The manager is held by handle and tested at the press, as it may be gone by then.
        reset->Get<Button>()->listeners.push_back([manager = buttonRows, row] { if (manager) manager->ResetBinding(row); });
        button->Get<Button>()->listeners.push_back([manager = buttonRows, row] { if (manager) manager->BeginRebind(row); });
    }
}

void ControlsWindow::ShowPage(int page) {
    // Tabs are coloured by the index of their page, so there must be at least as many tabs as
    // pages.
    for (int i = 0; i < pages.Count(); ++i) {
        pages[i]->SetActive(i == page);
        tabs[i]->Get<Image>()->color = GF::ChoiceColor(i == page);
    }
    Keys().SetKeyboardText();
    buttonRows->RefreshLabels();
    // The interface may have another size by now, and the stand-ins hang from this window.
    if (const Handle<ButtonLocationManager> sticks = Tracker::ST->buttonLocManager; sticks && page == 2) sticks->Place();
}

void ControlsWindow::Reset() {
    // Goes by which page is active; if it is neither of the first two, the sticks are put back.
    if (pages[0]->IsActive()) {
        Keys().SetKeybaordDefaults();
        // The defaults may have changed the keys for walking, and the joystick controller has to
        // take them over.
        Tracker::ST->uiJoystickController->FollowWalkKeys();
    } else if (pages[1]->IsActive()) buttonRows->RevertAll();
    else if (const Handle<ButtonLocationManager> sticks = Tracker::ST->buttonLocManager) sticks->ResetThumbstickPositions();
}

// Another keyboard has other letters, another pad other signs.
void ControlsWindow::Update() {
    // Labels are written again only when the keyboard has changed, not in every frame.
    if (!Input::HasKeyboardChanged()) return;
    Keys().SetKeyboardText();
    buttonRows->RefreshLabels();
}
