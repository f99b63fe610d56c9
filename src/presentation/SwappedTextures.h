#pragma once
#include "platform/Component.h"

// Gives a character or thing the colours of its variant.
class SwappedTextures : public Component {
    DESCRIBED(SwappedTextures)
    void Start() override;              // also called again when the variant has changed
};
