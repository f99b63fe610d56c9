#pragma once
#include "platform/Component.h"

class Image;
class TextGraphic;

// Asks yes or no. A yes runs an operation of the floating trigger.
class BinaryChoiceController : public Component {
    DESCRIBED(BinaryChoiceController)
    NEEDED(Handle<Object>, yesButton);
    NEEDED(Handle<Object>, noButton);
    NEEDED(Handle<TextGraphic>, questionText);
    FIELD(std::string, triggerToCall);              // the name of that operation
    FIELD(bool, choiceActive);                      // until the end of the frame in which the player answers

    bool isAboutAllLessons = false;                 // whoever says no to this question is taught nothing, on the road either

    void Enabled() override { choiceActive = true; isAboutAllLessons = false; }
    void Ask(const std::string& question, const std::string& operation);
    void YesButton();
    void NoButton();

    // Nobody asks for these.
    FIELD(Handle<Image>, tutorialImage);

private:
    void Close();
};
