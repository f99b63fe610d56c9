#pragma once
#include "platform/Component.h"

class TextGraphic;

// Shows what is written on a note of the inventory. What it teaches, the party knows from then on.
class NoteController : public Component {
    DESCRIBED(NoteController)
    NEEDED(Handle<TextGraphic>, displayText);
    void OpenScroll();                              // the note chosen in the inventory
    void CloseScroll();
    void Update() override;                         // it goes with the inventory

private:
    static std::string WithMagicWords(const std::string& text);
};
