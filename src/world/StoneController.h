#pragma once
#include "platform/Component.h"

class StoneBase;

// A summoning stone, between which the party travels.
class StoneController : public Component {
    DESCRIBED(StoneController)
    FIELD(Ref<StoneBase>, thisStone);
};
