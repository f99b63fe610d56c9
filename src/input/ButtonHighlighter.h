#pragma once
#include "platform/Component.h"

// The frame around what keys and pads would press.
class ButtonHighlighter : public Component {
    DESCRIBED(ButtonHighlighter)
};
