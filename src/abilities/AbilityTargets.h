#pragma once
#include "abilities/AbilityTiles.h"

// What the player sees of an ability's reach. What is offered here counts: `highlightedOpponents` and the marks on tiles are what an
// ability later accepts.
class AbilityTargets : public AbilityTiles {
    DESCRIBED(AbilityTargets, AbilityTiles)
    void EmptyHighlightHolder();                            // marks on tiles
    void EmptySecondaryHighlightHolder();                   // marks of targets and ways, and whom they offered

    // ---- Whom it may be meant for, seen from a place. Each takes back what was offered before. Combatants in range and in sight are offered;
    // what they must not be hidden by is the walls.

    // The opponents of whose turn it is, or everybody who lives. With both flags, wherever they stand. An empty type allows all; "Summoned"
    // whoever came in during the battle. Nothing happens between two turns.
    void ShowAttackOptions(Vec2 fromThisPosition, Handle<CombatController> cC, bool showHighlighters, bool ignoreLOS, bool highlightAllLiving, const std::string& creatureType);
    void ShowAttackOptionsWTargets(Vec2 fromThisPosition, Handle<CombatController> cC, bool showHighlighters, bool ignoreLOS, bool highlightAllLiving,
                                   const std::string& creatureType, const List<Handle<Object>>& myTargets);
    // Of its own side. The last flag offers them wherever they stand.
    void ShowAlliedEntities(Vec2 fromThisPosition, Handle<CombatController> cC, bool showHighlighters, bool ignoreLOS, bool highlightAllLiving);
    void ShowDeadEntities(Vec2 fromThisPosition, Handle<CombatController> cC, bool showHighlighters, bool ignoreLOS, bool highlightAllDead);
    void ShowPetrifiedEntities(Vec2 fromThisPosition, Handle<CombatController> cC, bool showHighlighters, bool ignoreLOS, bool highlightAllLiving);

    // ---- Which tiles

    void ShowEnemyPositions(bool enemies, bool allies, bool inRange);
    // Marks and gives those that the entity can be sent to: with `linearPath` in a straight line. A limit of 99 is none. With `throughEnemies`
    // the way may cross combatants, but none may stand on the tile.
    List<Vec2> ShowAvailablePositions(const Object& entity, const List<Vec3>& positions, float distanceLimit, bool entitiesBlock, bool throughEnemies,
                                     bool linearPath, bool ignoreMinor);
    List<Vec3> GetHighlightedPositions() const;             // with z -1
    List<Vec3> GetHighlightedPositions2() const;            // of the other marks
    bool CheckIfHighlightedTile(Vec2 toCheck) const;

    // ---- Range and steps

    void PlaceRangeRing(Vec3 ringLoc, float range, Color newColor);             // only for heroes whom the player leads
    void PlaceInnerRangeRing(Vec3 ringLoc, float range, Color newColor);
    Routine ShowAvailableMoves(Handle<CombatController> cC, int moveCountOffset);
    void DropMovementHighlighter(Vec2 fromThisPosition);                        // where a second press would send the hero
    void DropFinalMovementHighlighter(Vec2 fromThisPosition);                   // where it goes

private:
    struct Offer;
    void Present(const Offer& offer, const List<Handle<Object>>& candidates);
    bool IsReached(const Offer& offer, Object& candidate) const;
    List<Handle<Object>> OwnSide(const List<Handle<Object>>& ofEnemies, const List<Handle<Object>>& ofHeroes) const;
    void PlaceRing(Handle<class CircleProjector> ring, Vec3 place, float range, Color color) const;
    void FramePadTile(const CombatController& fighter) const;
    void LetPadBegin() const;
};
