/*
 * Keeps which key gives which command: it answers whether a key is held, pressed or let go, saves
 * and restores the bindings, and writes them on the labels of the controls page. The bindings are
 * reached by reflection, so a field's name is also its name in the preferences and the name of its
 * label. Created has to run before StartKeyBindings, because it copies the first keys before saved
 * ones overwrite them; SetKeybaordDefaults goes back to that copy, then saves and relabels.
 */
#include "input/KeyMapperController.h"
#include "platform/Input.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/Preferences.h"
#include "platform/Time.h"
#include "platform/Unicode.h"
#include "text/LocalizationHelper.h"

// ---- Held and pressed

bool KeyMapperController::Hears() const { return int(Time::frameNumber) > ignoreKeyboardInputThroughFrame; }
// Keys are ignored up to and including the frame in ignoreKeyboardInputThroughFrame: with 101
// there, frame 101 is still deaf and 102 hears again.
bool KeyMapperController::GetKey(KeyCode code) const { return Hears() && Input::IsHeld(code); }
bool KeyMapperController::GetKeyDown(KeyCode code) const { return Hears() && Input::WasPressed(code); }
bool KeyMapperController::GetKeyUp(KeyCode code) const { return Hears() && Input::WasReleased(code); }

// ---- Remembered

template <class Visit> static void EachBinding(const ClassInfo& info, Visit visit) {
    // Fields of an enumerated type are taken for bindings. The visitors read them as KeyCode
    // without a test, so a field of another enumeration must not be added to this class.
    for (const Field& field : info.fields) if (field.type->kind == Kind::Choice) visit(std::string(field.name));
}

// The copies carry no names, just the order of the visit, so they fit as long as the fields are
// walked in the same order.
void KeyMapperController::Created() { EachBinding(StaticInfo(), [&](const std::string& name) { firstKeys_.push_back(*FieldOf<KeyCode>(*this, name)); }); }

void KeyMapperController::SetPlayerPrefs() const {
    EachBinding(StaticInfo(), [&](const std::string& name) { Preferences::SetText(name, NameOf(*FieldOf<KeyCode>(*this, name))); });
}

void KeyMapperController::StartKeyBindings() {
    EachBinding(StaticInfo(), [&](const std::string& name) {
        KeyCode& code = *FieldOf<KeyCode>(*this, name);
        // A saved text that names no key leaves the field alone; the text itself stays until the
        // next SetPlayerPrefs.
        if (!Preferences::Has(name)) Preferences::SetText(name, NameOf(code));
        else if (const auto saved = ValueOf<KeyCode>(Preferences::GetText(name))) code = *saved;
    });
}

// Those of the pad stay.
void KeyMapperController::SetKeybaordDefaults() {
    std::size_t place = 0;
    EachBinding(StaticInfo(), [&](const std::string& name) {
        // The place moves on for the pad's buttons too, since Created stored them as well; without
        // that, fields after them would get a wrong key.
        const KeyCode first = firstKeys_.at(place++);
        if (!name.starts_with("joyB")) *FieldOf<KeyCode>(*this, name) = first;
    });
    SetPlayerPrefs();
    SetKeyboardText();
}

// ---- Shown

struct NamedKey { Key key; const char* name; const char* side; };
// Left and right share one translated word: the right Shift looks up "KeyboardKey_Shift" and then
// gets " (R)" behind it.
static constexpr NamedKey translated[] = {
    {Key::Space, "Space", ""},           {Key::Enter, "Enter", ""},             {Key::Tab, "Tab", ""},
    {Key::LeftShift, "Shift", " (L)"},   {Key::RightShift, "Shift", " (R)"},    {Key::LeftAlt, "Alt", " (L)"},
    {Key::RightAlt, "Alt", " (R)"},      {Key::LeftCtrl, "Ctrl", " (L)"},       {Key::RightCtrl, "Ctrl", " (R)"},
    {Key::Escape, "Escape", ""},         {Key::LeftArrow, "LeftArrow", ""},     {Key::RightArrow, "RightArrow", ""},
    {Key::UpArrow, "UpArrow", ""},       {Key::DownArrow, "DownArrow", ""},     {Key::Backspace, "Backspace", ""},
    {Key::PageDown, "PageDown", ""},     {Key::PageUp, "PageUp", ""},           {Key::Home, "Home", ""},
    {Key::End, "End", ""},               {Key::Insert, "Insert", ""},           {Key::Delete, "Delete", ""},
    {Key::CapsLock, "CapsLock", ""},     {Key::NumLock, "NumLock", ""},
};

static const NamedKey* Find(Key key) {
    for (const NamedKey& named : translated) if (named.key == key) return &named;
    return nullptr;
}

std::string KeyMapperController::GetSpecialKeyLocalizationKey(Key key) {
    const NamedKey* named = Find(key);
    return named ? std::string("KeyboardKey_") + named->name : "";
}

// Keyboards of many countries have a key of their own in the place of the right Alt.
static bool IsAltOfItsOwn(const std::string& label) {
    const std::string low = Unicode::ToLower(label);
    return low.find("altgr") != low.npos || low.find("alt gr") != low.npos || low.find("option") != low.npos;
}

std::string KeyMapperController::GetKeyboardDisplayName(KeyCode code) {
    if (code == KeyCode::None) return "---";
    const Key key = KeyOf(code);
    std::string label = NameOf(code);
    if (key == Key::None) return label;
    if (const std::string printed(Unicode::Trimmed(Input::LabelOf(key))); !printed.empty()) label = printed;
    // This comes before the table, which would turn such a label into the translated "Alt" with
    // its side.
    if ((key == Key::LeftAlt || key == Key::RightAlt) && IsAltOfItsOwn(label)) return label;
    if (const NamedKey* named = Find(key)) return LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", GetSpecialKeyLocalizationKey(key), label) + named->side;
    return label == "j" ? "J" : label;
}

void KeyMapperController::SetKeyboardText() const {
    const auto keyOf = [&](const Handle<TextGraphic>& label) { return FieldOf<KeyCode>(*this, label->object.name); };
    for (const Handle<TextGraphic>& label : textForKeyboardReassignment) {
        const KeyCode* code = keyOf(label);
        if (!code) { Log::Warning("No keyboard KeyCode field exists for text label '", label->object.name, "'."); continue; }
        label->text = GetKeyboardDisplayName(*code);
        // The label counts itself, so a key of its own gives 1 and a shared one 2 or more.
        int sharing = 0;
        for (const Handle<TextGraphic>& other : textForKeyboardReassignment) if (const KeyCode* its = keyOf(other)) sharing += *its == *code;
        label->isBold = sharing > 1 && *code != KeyCode::None;
        label->color = label->isBold ? Color{1, 0.55f, 0.35f, 1} : Color{0.95f, 0.9f, 0.78f, 1};
    }
}
