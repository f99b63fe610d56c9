#pragma once
#include "platform/Describe.h"

// A door or gate as it was left, or a passage that a pickaxe opens.
class DoorBase : public Record {
    DESCRIBED(DoorBase)
    FIELD(std::string, doorName);       // of its object
    FIELD(bool, open);
    FIELD(bool, locked);
    FIELD(bool, closesItself);              // saved, and read by nobody
    FIELD(bool, discovered);            // seen: only then is it on the map
    FIELD(bool, hidden);
    FIELD(bool, destroyed);             // open for good
    FIELD(bool, destroyOnOpen);
    FIELD(bool, secret);
    FIELD(bool, attempted);
    FIELD(bool, showOnMap, true);
    FIELD(std::string, keyName);        // the item that opens it
    FIELD(int, positionX);              // its tile
    FIELD(int, positionY);
    FIELD(bool, pickAxeDestructible);   // opening breaks it
    FIELD(bool, requiresPickAxe);
    FIELD(float, unlockCounter);        // how much harder the lock has become by failing
    FIELD(float, unlockTimeLog);        // play time of the last failure
};
