#pragma once
#include "platform/Component.h"

class InputField;
class TextGraphic;

// Keys on the screen, to write with a pad or a finger into a field. A real keyboard writes along.
class OnScreenKeyboard : public Component {
    DESCRIBED(OnScreenKeyboard)
    FIELD(Handle<InputField>, focus);               // what is written into
    NEEDED(Handle<TextGraphic>, written);
    NEEDED(Handle<Object>, keyTemplate);
    NEEDED(Handle<Object>, keyHolder);
    NEEDED(List<std::string>, letters, newList);    // a text for each row
    NEEDED(List<std::string>, signs, newList);      // the other page
    FIELD(float, spacing, 88);
    FIELD(bool, capsEnabled);
    FIELD(std::string, pendingAccent);              // for the next letter

    void SetActiveFocus(Handle<InputField> field);
    void WriteKey(const std::string& letter);
    void WriteAccentKey(const std::string& accent); // lit until its letter comes, or until it is pressed again
    void Erase();                                   // the last letter
    void SwitchCaps();
    void SetKeyboardType();
    void NextLook();                                // there are four
    void ConfirmInputController();
    void CloseOSK();                                // back to the question, which is not answered yet
    void Update() override;

    static std::string ApplyAccent(const std::string& key, const std::string& accent);

private:
    void Fill();
    bool IsNumber() const;                          // it asks for one: digits are enough
    void Dress() const;
    void Write(std::string text);
    bool areSignsShown_ = false;
    bool isFirstLetter_ = false;                    // names begin with a capital
};
