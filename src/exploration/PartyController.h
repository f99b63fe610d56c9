#pragma once
#include "exploration/PartyTraining.h"

// The party and what it does together. Each family of its operations has a header of its own.
class PartyController : public PartyTraining {
    DESCRIBED(PartyController, PartyTraining)
};
