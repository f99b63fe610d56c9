#pragma once
#include "input/Claim.h"
#include "platform/Component.h"

class Button;
class Image;
class InputField;
class TextGraphic;

// The one window in which the player types: names of heroes and items, words spoken aloud, numbers. The world stands still
// meanwhile. Whoever opened it finds the result in inputEntry and inputNum.
class InputController : public Component {
    DESCRIBED(InputController)
    enum class Purpose { Text, Character, Item, Speak, Number };

    FIELD(Handle<TextGraphic>, displayText);        // what is asked
    NEEDED(Handle<InputField>, inputField);         // its placeholder is the suggestion
    NEEDED(Handle<TextGraphic>, typedText);
    NEEDED(Handle<Object>, itemBackground);         // frame and picture of who or what is named
    NEEDED(Handle<Image>, itemImage);
    NEEDED(Handle<Button>, okButton);

    FIELD(Purpose, purpose);
    FIELD(bool, nameCharacter);                     // the hero to be named, and its place in the party or else among all heroes met
    FIELD(std::string, originalName);
    FIELD(int, characterInt);
    FIELD(bool, displayAlertMessage);               // its joining is announced afterwards
    FIELD(std::string, inputEntry);
    FIELD(float, inputNum);
    FIELD(bool, isHeard);                           // something has answered to the word spoken last

    // What it is for: "character", "item", "speak" or "makeInt"; else any text. The fifth argument changes nothing.
    void OpenInput(const std::string& inputText, bool displayImage, Handle<Object> objectName, std::string_view whatAmIDoing, int characterNum, bool displayAlert);
    void ApplyInputField();
    void CancelNativeTextInput();
    void ApplyStringToInput();                      // takes the magic word whose button was pressed
    void Enabled() override;
    void Update() override;

    // Nobody asks for these.
    FIELD(bool, inputOpen);

private:
    std::uint32_t openedIn_ = 0;                    // that frame
    bool isAnswered_ = false;                       // as soon as the key is let go
    void SuggestName(const Object& hero);
    void CloseInputWindow();
    void FinishSpeaking();
    Routine AwaitAnswer();
    void Allow(bool isAllowed) const;               // the text as it stands
    Handle<Object> named_;
    Held hands_;                                    // while a word is spoken
};
