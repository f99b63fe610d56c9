#pragma once
#include "platform/Component.h"

// Gives a hero the look that the player chose for it.
class SwappedTextures : public Component {
    DESCRIBED(SwappedTextures)
    void Start() override;              // also called again when another look was chosen
};
