#pragma once
#include "platform/Component.h"

// The rim of light around a figure.
class FakeRimLighting : public Component {
    DESCRIBED(FakeRimLighting)
};
