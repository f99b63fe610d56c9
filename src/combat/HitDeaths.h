#pragma once
#include "combat/HitTiles.h"

// What a blow leaves behind: the noise, the marks, and the dead.
class HitDeaths : public HitTiles {
    DESCRIBED(HitDeaths, HitTiles)
    // The end of every attempt: `finished` tells when it is over.
    Routine DetectDeath(bool shakeCamera);
    Routine InitiateDeath(Handle<Object> entityToKill);
    int CheckForMarks() const;                                      // how strong a mark of the void the attacker's gear leaves
    void RemoveAllStatChanges(EntityStats& target, bool isFrozen);
};
