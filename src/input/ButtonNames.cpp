/*
 * Turns commands and the names that texts put in braces into what is written on the key or pad
 * button. FillIn hands each name to the Of with one argument, which finds its pair in a table and
 * passes it to the Of with two. That one goes by Saved().usingController at the moment of the
 * call, so a text filled in earlier keeps the names of the device used then.
 */
#include "input/ButtonNames.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "input/KeyMapperController.h"
#include "input/UIJoystickController.h"
#include "lifecycle/Database.h"
#include "platform/Content.h"
#include "text/LocalizationHelper.h"

// A command that is a field of Keys() gives the key bound to it now. Other text is taken as the
// name of a key itself, as "Escape" is.
static std::string OfKey(const std::string& command) {
    if (command.empty()) return "";
    const KeyCode* key = FieldOf<KeyCode>(Keys(), command);
    return KeyMapperController::GetKeyboardDisplayName(key ? *key : CodeNamed(command));
}

std::string ButtonNames::Of(const std::string& command, const std::string& padAction) {
    if (!Saved().usingController) return OfKey(command);
    // "Cancel/Back+RightTrigger" is cut at 11, and both labels are joined by " + ". The halves
    // need no command, since the keyboard has been answered above.
    if (const std::size_t held = padAction.find('+'); held != padAction.npos) return Of("", padAction.substr(0, held)) + " + " + Of("", padAction.substr(held + 1));
    ActionMap* actions = Tracker::ST->uiJoystickController->Actions();
    const Action* action = actions && !padAction.empty() ? actions->Find(padAction) : nullptr;
    return action ? action->bindings.front().Label() : "";
}

struct Named { const char* name; const char* command; const char* padAction; };
// The first row with the name counts. An empty command makes the name vanish from texts on the
// keyboard.
static constexpr Named names[] = {
    {"use",       "interact",     "Interact"},      {"confirm",  "Return",   "Confirm"},
    {"back",      "Escape",       "Cancel/Back"},   {"menu",     "Escape",   "Start"},
    {"bags",      "inventoryKey", "Inventory"},     {"near",     "skip",     "LeftTrigger"},
    {"page back", "PageUp",       "LeftShoulder"},  {"page on",  "PageDown", "RightShoulder"},
    {"tab back",  "",             "LeftTrigger"},   {"tab on",   "",         "RightTrigger"},
    {"nearer",    "PageUp",       "RightTrigger"},  {"farther",  "PageDown", "LeftTrigger"},
    {"skills",    "Tab",          "Select"},        {"spells",   "actionKey", "RightTrigger"},
    {"end turn",  "skip",         "Cancel/Back+RightTrigger"},
};

std::string ButtonNames::Of(const std::string& name) {
    const bool usesPad = Saved().usingController;
    if (name == "walk") return usesPad ? LocalizationHelper::Say("the left stick") : OfKey("upKey") + ", " + OfKey("leftKey") + ", " + OfKey("downKey") + ", " + OfKey("rightKey");
    if (name == "buttons") return usesPad ? LocalizationHelper::Say("the cross") : OfKey("Tab");
    for (const Named& one : names) if (name == one.name) return Of(one.command, one.padAction);
    // An unknown name comes back as it is, so in a text it merely loses its braces.
    return name;
}

std::string ButtonNames::FillIn(std::string text) {
    for (std::size_t from = text.find('{'); from != text.npos; from = text.find('{', from)) {
        const std::size_t end = text.find('}', from);
        if (end == text.npos) break;
        const std::string name = Of(text.substr(from + 1, end - from - 1));
        text.replace(from, end + 1 - from, name);
        // Goes on behind what was put in, so a brace in a label is not read again. In "Press
        // {use}." five characters from 6 become "F", and the search resumes at 7. A brace that is
        // never closed ends the loop and stays.
        from += name.size();
    }
    return text;
}
