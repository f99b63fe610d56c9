#pragma once
#include "platform/Describe.h"

// A mark that only magic reveals.
class ArcaneBase : public Record {
    DESCRIBED(ArcaneBase)
    FIELD(std::string, arcaneName);     // of its object
    FIELD(bool, hidden);                // not yet revealed for good
    FIELD(bool, found);                 // seen while it was revealed
    FIELD(bool, triggered);             // it has had its effect
    FIELD(bool, destroyed);
    FIELD(bool, disabled);
    FIELD(bool, temp);                  // fades away again
};
