#pragma once
#include "platform/Component.h"

// The book of help cards.
class CardController : public Component {
    DESCRIBED(CardController)
};
