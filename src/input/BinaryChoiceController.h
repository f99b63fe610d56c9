#pragma once
#include "platform/Component.h"

// Asks yes or no.
class BinaryChoiceController : public Component {
    DESCRIBED(BinaryChoiceController)
    FIELD(bool, choiceActive);
    FIELD(Handle<class TextGraphic>, questionText);
    FIELD(Handle<Object>, noButton);
    void NoButton();
};
