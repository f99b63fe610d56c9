#pragma once
#include "platform/Component.h"

// The book in which conversations are held and books are read.
class BookController : public Component {
    DESCRIBED(BookController)
    FIELD(Handle<Object>, lastWordClicked);         // the topic asked about last
    void DialogueButtonSetup(bool changeTarget);    // keys and pads reach its buttons
};
