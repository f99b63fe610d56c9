/*
 * Lays out keys from rows of text and writes what is pressed into the input field in focus.
 * SetActiveFocus has to come first, as it sets the field that Fill and IsNumber read without a
 * check. Fill builds the keys and ends in Dress, which only colours them. Screen keys, the eraser
 * and a real keyboard all meet in Write, which judges the whole new text before the field gets it.
 * Update shows the field's text and hides the keyboard once the field is gone or inactive.
 */
#include "input/OnScreenKeyboard.h"
#include "platform/Graphic.h"
#include "platform/Input.h"
#include "platform/Label.h"
#include "platform/Preferences.h"
#include "platform/Unicode.h"
#include "platform/Widgets.h"
#include "story/InputController.h"

DESCRIBE(OnScreenKeyboard, WriteKey, WriteAccentKey, Erase, SwitchCaps, SetKeyboardType, NextLook, ConfirmInputController);

void OnScreenKeyboard::SetActiveFocus(Handle<InputField> field) {
    focus = field;
    pendingAccent.clear();
    areSignsShown_ = false;
    // An empty field starts with capitals that last for one letter; a field with text in it starts
    // with small letters.
    capsEnabled = isFirstLetter_ = field->text.empty();
    object.SetSiblingIndex(object.Parent()->ChildCount());      // above the window that asks
    object.SetActive(true);
    Fill();
}

// ---- Its keys

void OnScreenKeyboard::Fill() {
    keyHolder->DestroyChildren();
    for (const char* key : {"Capitals", "Signs", "Dots", "Acute", "Blank"}) object.Child(key)->SetActive(!IsNumber());
    const List<std::string> rows = IsNumber() ? List<std::string>{"123", "456", "789", "0"} : areSignsShown_ ? signs : letters;
    for (int row = 0; row < rows.Count(); ++row) {
        const std::u32string keys = Unicode::Characters(rows[row]);
        for (std::size_t i = 0; i < keys.size(); ++i) {
            const Handle<Object> key = keyTemplate->Copy(keyHolder);
            const std::string letter = Unicode::Text(std::u32string(1, capsEnabled ? Unicode::ToUpper(keys[i]) : keys[i]));
            key->name = "Key " + letter;
            // Each row is centred on its holder: ten keys at a spacing of 88 run from -396 to 396,
            // and the next row lies 88 lower.
            key->Get<Element>()->anchoredPosition = {(float(i) - float(keys.size() - 1) / 2) * spacing, -float(row) * spacing};
            key->GetInChildren<TextGraphic>()->text = letter;
            // The key keeps its letter in the case it was built with, so a change of case has to
            // build the keys anew.
            key->Get<Button>()->listeners.push_back([self = Handle<OnScreenKeyboard>(*this), letter] { if (self) self->WriteKey(letter); });
            key->SetActive(true);
        }
    }
    Dress();
}

struct Look { Color board, keys, others, letters; };
static constexpr Look looks[] = {
    {{1, 1, 1, 1},             {1, 1, 1, 1},             {1, 1, 1, 1},             {0.95f, 0.9f, 0.78f, 1}},
    {{1, 1, 1, 1},             {1, 1, 1, 1},             {0.55f, 0.9f, 1, 1},      {0.95f, 0.9f, 0.78f, 1}},
    {{1, 1, 1, 1},             {1, 1, 1, 1},             {0.7f, 1, 0.6f, 1},       {0.95f, 0.9f, 0.78f, 1}},
    {{0.35f, 0.35f, 0.4f, 1},  {0.5f, 0.55f, 0.75f, 1},  {0.35f, 0.4f, 0.6f, 1},   {1, 1, 1, 1}},
};

static constexpr Color lit{1, 0.75f, 0.2f, 1};

void OnScreenKeyboard::Dress() const {
    // A stored number out of range still finds a look: 7 gives the last, -1 the first.
    const Look& look = looks[std::size_t(Clamp(Preferences::GetInt("KeyboardLook"), 0, int(std::size(looks)) - 1))];
    object.Get<Image>()->color = look.board;
    for (const Handle<Button>& key : object.GetAll<Button>(true)) {
        const Handle<TextGraphic> label = key->object.GetInChildren<TextGraphic>();
        const bool waitsForLetter = label && !pendingAccent.empty() && label->text == pendingAccent;
        if (label) label->color = waitsForLetter ? lit : look.letters;
        key->Get<Image>()->color = waitsForLetter ? lit : key->object.Parent() == keyHolder ? look.keys : look.others;
    }
}

void OnScreenKeyboard::NextLook() {
    Preferences::SetInt("KeyboardLook", (Preferences::GetInt("KeyboardLook") + 1) % int(std::size(looks)));
    Preferences::FlushLater();
    Dress();
}

void OnScreenKeyboard::SwitchCaps() {
    capsEnabled = !capsEnabled;
    // Whoever switches by hand keeps that case: WriteKey no longer switches back after the next
    // letter.
    isFirstLetter_ = false;
    Fill();
}

void OnScreenKeyboard::SetKeyboardType() {
    areSignsShown_ = !areSignsShown_;
    Fill();
}

// ---- Writing

struct Accented { const char* letter; const char* dots; const char* acute; };
static constexpr Accented accented[] = {
    {"a", "ä", "á"}, {"e", "ë", "é"}, {"i", "ï", "í"}, {"o", "ö", "ó"}, {"u", "ü", "ú"}, {"y", "ÿ", "ý"},
    {"A", "Ä", "Á"}, {"E", "Ë", "É"}, {"I", "Ï", "Í"}, {"O", "Ö", "Ó"}, {"U", "Ü", "Ú"}, {"Y", "Ÿ", "Ý"},
};

// Where there is no such letter, the accent stands before it.
std::string OnScreenKeyboard::ApplyAccent(const std::string& key, const std::string& accent) {
    // "a" with "¨" gives "ä", while "n" gives "¨n". Without an accent the key comes back
    // unchanged.
    if (key.empty()) return key;
    for (const Accented& letter : accented) {
        if (key.front() != letter.letter[0]) continue;
        if (accent == "¨") return letter.dots;
        if (accent == "´") return letter.acute;
    }
    return accent + key;
}

void OnScreenKeyboard::WriteKey(const std::string& letter) {
    if (!focus) return;
    // The accent is taken away before the text is written, so it is used up even if Write refuses
    // the letter.
    Write(focus->text + ApplyAccent(letter, std::exchange(pendingAccent, "")));
    // SwitchCaps builds and colours the keys anew; otherwise Dress alone puts out the accent's
    // light.
    if (std::exchange(isFirstLetter_, false) && capsEnabled) SwitchCaps();
    else Dress();
}

void OnScreenKeyboard::WriteAccentKey(const std::string& accent) {
    pendingAccent = accent == pendingAccent ? "" : accent;
    Dress();
}

bool OnScreenKeyboard::IsNumber() const { return focus->validation == InputField::Validation::Integer; }

void OnScreenKeyboard::Write(std::string text) {
    if (IsNumber()) {
        std::erase_if(text, [](char sign) { return sign < '0' || sign > '9'; });
        // "007" becomes "7". Zeros alone leave nothing, as the search then finds no end and the
        // whole length is cut.
        text.erase(0, std::min(text.find_first_not_of('0'), text.size()));
    }
    // Characters count here, not bytes. Text that is too long is refused whole and the field keeps
    // what it had; a limit of 0 means none.
    if (focus->characterLimit > 0 && Unicode::Count(text) > focus->characterLimit) return;
    focus->SetText(std::move(text));
}

void OnScreenKeyboard::Erase() {
    if (!focus || focus->text.empty()) return;
    // Taken apart into characters first, since a letter such as "ö" fills more than one byte.
    std::u32string left = Unicode::Characters(focus->text);
    left.pop_back();
    Write(Unicode::Text(left));
}

void OnScreenKeyboard::Update() {
    if (!focus || !focus->object.IsActiveInScene()) return object.SetActive(false);
    for (const Keystroke& stroke : Input::Keystrokes()) {
        // Typed text goes in as it comes, past the waiting accent and the capitals.
        if (!stroke.text.empty()) Write(focus->text + stroke.text);
        else if (stroke.key == Key::Backspace) Erase();
    }
    written->text = focus->text;
}

void OnScreenKeyboard::CloseOSK() {
    pendingAccent.clear();
    object.SetActive(false);
}

// As if Return were pressed in the field.
void OnScreenKeyboard::ConfirmInputController() {
    // Hidden first, so that it closes even when the field is gone.
    object.SetActive(false);
    if (!focus) return;
    Interface::Select(focus->object);
    focus->Activate();
    focus->Deactivate();
    if (const Handle<InputController> window = focus->object.GetInParents<InputController>()) window->ApplyInputField();
}
