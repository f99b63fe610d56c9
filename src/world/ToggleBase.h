#pragma once
#include "platform/Describe.h"

// Anything that the party flips: a lever, a pot, a plant, a hatch.
class ToggleBase : public Record {
    DESCRIBED(ToggleBase)
    FIELD(std::string, toggleName);     // of its object
    FIELD(bool, buried);
    FIELD(bool, oneTime);               // spent after the first flip
    FIELD(bool, used);                  // and that has happened
    FIELD(bool, toggleState);           // on
    FIELD(bool, seen);
    FIELD(int, coins);                  // inside; rolled once
    FIELD(bool, addedToCallorPottery);  // counted for the achievement
};
