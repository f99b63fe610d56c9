#pragma once
#include "combat/CombatCyclerState.h"
#include <vector>

// Where everybody comes onto the field, and where they end up. The party's side lies left of x = 0, that of its enemies right of it.
class CombatPlacement : public CombatCyclerState {
    DESCRIBED(CombatPlacement, CombatCyclerState)
    static constexpr Vec3 noSpot{9999, 9999, 9999};

    // Both give the place where it comes in, and set where it goes; `noSpot`: there is no room.
    Vec3 GatherFormationInfo(CombatController& entityToPlace);
    Vec3 SetRandomLocation(CombatController& entityToPlace, const Tilemap& areaToPlace);

    // Gives it a free tile at its destination or near it, with a way there from its side of the field. False: there is none.
    bool TestDestination(CombatController& cController, EntityController& eController);

    Vec3 TestValidityOfZero(EntityController& eController, Vec3 zeroPos) const;     // or the next tile to the right that it would walk on
    bool TestTileEmpty(Vec2 testPosition, bool blockMinor) const;                   // minor things only stop walkers
    bool IsAlly(const CombatController& fighter) const;                             // came along with the party

private:
    std::vector<Vec2> SpotsOf(const Tilemap& area) const;
    bool IsOpen(const CombatController& fighter, Vec3 spot) const;
    Vec3 EntryPoint(const CombatController& fighter) const;
    List<Vec3> FindCandidates(const CombatController& fighter) const;
    bool TryDestination(CombatController& fighter, EntityController& body, Vec3 tile, Vec3 zero);
    void KeepLastWayFree() const;
};
