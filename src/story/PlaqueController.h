#pragma once
#include "platform/Component.h"

// A sign or board that can be read.
class PlaqueController : public Component {
    DESCRIBED(PlaqueController)
    FIELD(std::string, townsfolkName);              // who stands guard there; empty: nobody
};
