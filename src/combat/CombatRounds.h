#pragma once
#include "combat/CombatDecisions.h"

// The first turn of a battle, and what comes after the last.
class CombatRounds : public CombatDecisions {
    DESCRIBED(CombatRounds, CombatDecisions)
    void BeginFirstRound();                             // once everybody has come in
    void ShowFallen() const;                            // among the results
    void QuickLoad();                                   // leaves the battle for the game saved quickly

private:
    void ShowKnownSliders();
    void OfferTutorial() const;
    void ShowFrozen(const CombatController& fallen, Object& picture) const;
    void ClearScreen() const;
    void DisbandParty() const;
};
