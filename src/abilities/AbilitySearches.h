#pragma once
#include "abilities/AbilityTargets.h"

// Searches that look farther than one tile. Combatants stand in each other's way while they last.
class AbilitySearches : public AbilityTargets {
    DESCRIBED(AbilitySearches, AbilityTargets)
    // Whom something reaches around a place, in the order of the offsets and up to so many of them; the sides are those of `cC`, who may have
    // fallen. With `getBlocked` whoever stands on the tiles, behind walls too; otherwise whom a straight line to them meets first.
    // `disableOnLocation`: whoever stands in the middle doesn't stop the lines.
    List<Handle<Object>> GetNearbyEntities(CombatController& cC, bool disableOnLocation, Vec3 attackerPos, int howManyTargets, bool getBlocked, bool getEnemies,
                                           bool getAllies, bool addToDefenders, const List<Vec3>& potentialTiles);

    // Where to walk to hit the target: in range, in sight, and not far to go. HitTiles::noTile if there is no such tile. Tiles out of range or
    // sight leave the list.
    Vec3 GetTileInRangeThatAllowsAttack(const List<Vec3>& tilesToCheck, Handle<Object> target, Handle<CombatController> cC, Layers checkMask, float maxRange);

    // The exit that somebody afraid runs to, rather not past what it fears; without one, where it stands.
    Vec3 FindClosestCombatExit(Vec2 retreatFrom);

    // Everywhere that so many steps lead to, the first tile included.
    List<Vec2> FindAccessable(EntityStats& entityStats, Layers myMask, int maxDistance, Vec2 startingTile) const;

private:
    std::vector<Handle<Object>> LookAround(Vec3 middle, bool disableOnLocation, bool getBlocked, const List<Vec3>& offsets);
};
