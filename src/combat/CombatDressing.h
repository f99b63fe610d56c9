#pragma once
#include "combat/CombatLight.h"

// Makes every battle in one arena look different.
class CombatDressing : public CombatLight {
    DESCRIBED(CombatDressing, CombatLight)
    void PanTileStrips();
    void RandomizeProps();                              // where nobody has to walk
    void DisableTempBlockers();
};
