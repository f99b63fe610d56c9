#pragma once
#include "platform/Component.h"

class TextGraphic;

// Asks whether a hero is really to leave the party.
class DismissController : public Component {
    DESCRIBED(DismissController)
    FIELD(Handle<TextGraphic>, titleText);
};
