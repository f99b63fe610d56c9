#pragma once
#include "combat/HitDeaths.h"

// What a blow leaves behind: the noise, the marks, and the dead.
class HitAftermath : public HitDeaths {
    DESCRIBED(HitAftermath, HitDeaths)
    // The end of every attempt: `finished` tells when it is over.
    Routine DetectDeath(bool shakeCamera);
    int CheckForMarks() const;                                      // how strong a mark of the void the attacker's gear leaves

private:
    void FeelBlow();
    bool MarkVictim();                                              // true: something happened that takes a moment
    void FindDead();
    void Thaw(EntityStats& stats);
    void RememberVictim();
};
