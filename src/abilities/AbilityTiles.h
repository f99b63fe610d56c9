#pragma once
#include "abilities/CombatantOutlines.h"

class EntityController;

// Who stands where, and where there is room. A tile is named by its middle.
class AbilityTiles : public CombatantOutlines {
    DESCRIBED(AbilityTiles, CombatantOutlines)
    Handle<CombatController> GetEntityAtLocation(Vec3 getPosition);         // also a body that still lies in the way

    // True: the target is not valid, and the ability waits for another one. `testHighlighted` allows only those who were offered.
    bool TestTargetValidity(const std::string& resetName, bool testHighlighted);

    // Whole rings of tiles around the target, taken or not, from the nearest to the farthest. Without a target: where the combatant stands.
    List<Vec3> GetFreeTilesInRange(Handle<Object> target, Handle<CombatController> cC, int minRange, int maxRange, Layers checkMask);

    // Each takes tiles off the list that it is given, and gives that list back.
    List<Vec3> ReduceOccupiedPositions(const List<Vec3>& positions) const;          // those of others
    List<Vec3> StripListOfPLayerLocs(const List<Vec3>& toStrip) const;              // everybody's
    List<Vec3> ReduceAvoidAndAdherePositions(Handle<CombatController> moveChecker, const List<Vec3>& positions) const;      // they become last resorts

    List<Vec2> GetFreeTilesFromExisting(Vec2 startPos, const List<Vec2>& startingPositions, int range, Layers checkMask) const;    // in a clear line

    // Of the tiles around the target, those that are free and near enough to the creature; `lineOfSight` asks for a clear line instead.
    List<Vec3> GetTeleportTile(Vec3 targetPos, const EntityController& checkerEC, float moveRange, bool lineOfSight, Layers checkMask, const List<Vec3>& tilesToCheck);
    List<Vec3> GetBehindTile(Vec3 targetPos, const EntityController& checkerEC, float moveRange, bool lineOfSight, Layers checkMask, const List<Vec3>& tilesToCheck);
    List<Vec3> GetRandomSurroundingTles(EntityController& entityController, int numberToGet, bool freeSpacesOnly);

    Handle<Object> CheckForCrevice(Vec2 targetLocation) const;      // the crack in the ground there, if there is one
    float DistanceFromNearestLight(const Object& entity) const;     // at most 15
    float DistanceFromTorch(const Object& entity) const;            // or from the camp's fire

private:
    template <class Fits> List<Vec3> FindAround(Vec3 middle, const EntityController& walker, float range, bool lineOfSight, Layers mask, const List<Vec3>& offsets, Fits&& fits);
};
