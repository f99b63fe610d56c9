#pragma once
#include "platform/Component.h"

// Tells what a stay costs at the inn where the party sits.
class InnOffer : public Component {
    DESCRIBED(InnOffer)
    void Enabled() override;

    static std::string Words();                 // in the player's language
};
