#pragma once
#include "combat/CombatPlacement.h"

// Brings the party, its allies and its enemies into the arena and rolls who moves first.
class CombatGeneration : public CombatPlacement {
    DESCRIBED(CombatGeneration, CombatPlacement)
    void GeneratePartyAssets();
    void GenerateAlliedAssets();
    void GenerateEnemiesAssets();
    void DetermineInitiativeOrder();

    // Brutes are larger only to the eye: while a frame is worked out they stand on their tile like others.
    void MakeBrutesSmall();
    void MakeBrutesBig();
};
