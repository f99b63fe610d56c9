#pragma once
#include "combat/HitSigns.h"

class EntityController;

// Where on the field somebody may stand or be sent to. A tile is named by its middle. Combatants stand in the way only while
// their blockers are on.
class HitTiles : public HitSigns {
    DESCRIBED(HitTiles, HitSigns)
    static constexpr Vec3 noTile{-100, -100, -100};

    // Those around a place that nothing on the mask's layers covers or hides; the fallen don't count. `toggleBuffers` puts the living
    // in the way. The creature changes nothing.
    List<Vec3> GetFreeTiles(Vec3 targetPos, Handle<EntityController> checkerEC, Layers checkMask, bool toggleBuffers);
    List<Vec3> GetFreeTilesLimitedScope(Vec3 targetPos, Handle<EntityController> checkerEC, Layers checkMask, bool toggleBuffers,
                                        float minX, float maxX, float minY, float maxY);                // and within these bounds

    // One of a list, or noTile
    Vec3 GetClosestTile(Vec3 startPos, const List<Vec3>& availableTiles) const;
    Vec3 GetFurthestTile(Vec3 awayFrom, Vec3 startPos, const List<Vec3>& availableTiles, Layers checkMask) const;      // a free one, far from `awayFrom`
    // Behind the middle point as seen from the start, if it lies on the same row or column; else a free one far from the start.
    Vec3 GetOppositeTile(Vec3 startPos, Vec3 middlePoint, const List<Vec3>& availableTiles, Layers checkMask) const;

    void EnableEntityBuffers(bool skipMine, bool skipDead);         // those of the living; "mine": of whose turn it is
    void DisableAllEntityBuffers(bool skipMine);
    bool CheckForClearPath(Vec3 startPos, Vec3 endPos, Handle<EntityController> entityEC, Layers useMask) const;
    void CheckForEnemiesInPath(Vec3 startPos, Vec3 endPos);         // they become the defenders, the nearest first
};
