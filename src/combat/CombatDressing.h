#pragma once
#include "combat/CombatLight.h"
#include <vector>

// Makes every battle in one arena look different.
class CombatDressing : public CombatLight {
    DESCRIBED(CombatDressing, CombatLight)
    void PanTileStrips();                               // bands of ground move sideways, or are not there at all
    void RandomizeProps();                              // things stand where nobody has to walk
    void DisableTempBlockers();

private:
    void FindFreeSpots();
    std::vector<Handle<Object>> Scatter(const Handle<Object>& models, int count) const;
    void RemoveHiddenProps(const std::vector<Handle<Object>>& placed) const;
};
