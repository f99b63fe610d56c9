#pragma once
#include "exploration/PartyModel.h"

// The party and what it does together.
class PartyController : public PartyModel {
    DESCRIBED(PartyController, PartyModel)
};
