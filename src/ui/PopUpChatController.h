#pragma once
#include "platform/Component.h"

// A bubble beside a portrait: it comes in the colour of a mood, can be read for four seconds, and goes again.
class PopUpChatController : public Component {
    DESCRIBED(PopUpChatController)
    NEEDED(Handle<class Image>, myImage);
    NEEDED(Handle<class TextGraphic>, myText);
    FIELD(Color, fadeColor);                        // of the mood
    FIELD(float, delay);                            // in real seconds, before it comes
    void Start() override { Run(BeginFade()); }

    static void CreatePopUpChat(int charIndex, const std::string& chatText, float delay, Color moodColor);      // whose place in the party it is

private:
    void Show(float alpha) const;
    Routine BeginFade();
};
