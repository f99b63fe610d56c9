#pragma once
#include "platform/Component.h"

// The frame around what keys and pads would press.
class ButtonHighlighter : public Component {
    DESCRIBED(ButtonHighlighter)
    FIELD(Handle<Object>, myTarget);                // what it surrounds

    void AdaptToObjectSize(Handle<Object> adaptTo, bool constrict);     // moves there and fits; may pulse once
};
