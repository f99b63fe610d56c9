#pragma once
#include "combat/HitTiles.h"

// How combatants fall.
class HitDeaths : public HitTiles {
    DESCRIBED(HitDeaths, HitTiles)
    Routine InitiateDeath(Handle<Object> entityToKill);             // in lessons nobody dies
    void RemoveAllStatChanges(EntityStats& target, bool isFrozen);  // but the permanent ones

protected:
    static bool& UsingWard();                                       // the blow is a ward's
    static bool IsSpared(EntityStats& stats);                       // in a lesson. A point of life is left.

private:
    void TakeAlong(CombatController& fighter);
    void TellOfFall(CombatController& fighter);
    void LayDown(CombatController& fighter);
    void CountFallenHero(CombatController& fighter);
    void CountFallenEnemy(CombatController& fighter);
    void TurnToIce(CombatController& fighter);
    void ClearAway(CombatController& fighter);
};
