#pragma once
#include "platform/Component.h"

class EntityController;
class EntityStats;
class SceneController;
class Tilemap;

// Finds ways over the tiles for whoever walks or flies. A tile has whole coordinates and its centre lies there; a place
// belongs to the tile that its rounded coordinates name.
//
// One step leads to any of the eight tiles around, if the line between the two centres is free. The cheapest way is taken,
// and of several equally cheap ones always the same: others count on the very tiles.
class FindPathing : public Component {
    DESCRIBED(FindPathing)

    struct PathInfo {
        List<Cell> path{newList};                       // from the first tile to the last, both included
        double cost = 0;
    };

    // What a search reached, with the way to each tile.
    class Reached {
    public:
        explicit Reached(Cell start);
        int Count() const { return int(steps_.size()); }
        bool Has(Cell tile) const { return Find(tile) >= 0; }
        PathInfo To(Cell tile) const;                   // without tiles if the search never came there

    private:
        friend class FindPathing;
        struct Step { Cell tile; int from; double cost; bool isLeft; int extraCost; };      // left: its neighbours have been looked at
        int Find(Cell tile) const;                      // its place in `steps_`, or -1
        int Add(Cell tile);
        std::size_t SlotOf(Cell tile) const;
        std::vector<Cell> WayTo(int step) const;
        std::vector<Step> steps_;
        std::vector<int> slots_;                        // places in `steps_`, scattered by their tiles; -1: empty
    };

    FIELD(Handle<Object>, testPrefab);                  // marks the spots that followers walk to, for developers
    FIELD(List<Vec2>, closedList, newList);             // the way found last, the walker's tile first; empty: there is none
    FIELD(List<std::string>, myAvoidanceTiles, newList);        // tiles that the last walker rather goes around, by name
    FIELD(int, timeOutLimit, 40);                       // set by others; no search looks at it
    FIELD(Handle<SceneController>, sceneController);

    // Leaves the way in `closedList`. With `nearMode` it ends beside the target. With `combatWeights` a step across a corner
    // costs hardly more than one to the side. Wards that hurt and tiles to avoid cost more, unless `overrideExtraCost`.
    // `testRun` and `maxDeviation` change nothing.
    void FindPath(bool testRun, Handle<EntityStats> entityStats, Vec3 characterPos, Vec2 mouseClickPos, List<std::string> avoidanceTiles = {},
                  List<Handle<Tilemap>> avoidanceTilemaps = {}, bool nearMode = false, int maxDeviation = 0, bool combatWeights = false,
                  bool overrideExtraCost = false);

    // Everywhere the walker can go. It ends as soon as all tiles of `stopAfter` are reached; each is taken off that list then.
    Reached FindAllPaths(Handle<EntityStats> entityStats, Cell startTile, List<Handle<Tilemap>> avoidanceTilemaps = {}, bool combatWeights = false,
                         bool overrideExtraCost = false, List<Cell> stopAfter = {});

    // The tiles that one step leads to. Which ground counts is still known from the last search.
    List<Cell> GetFreeSurroundingTiles(Cell startingTile, Handle<EntityStats> entityStats, Layers myMask) const;

    void Created() override { ReEnable(); }
    void ReEnable();                                    // in each new scene

private:
    struct Ground {                                     // a map that matters to the last walker, and where it lies
        Handle<Tilemap> map;
        Cell offset;
        bool HasOneOf(const List<std::string>& names, Cell tile) const;
    };
    struct Journey { const EntityController* walker; Layers mask; bool combatWeights, overrideExtraCost; };

    static std::vector<Ground> GroundOf(const List<Handle<Tilemap>>& maps);
    void GatherAllowedTiles(const EntityController* walker, const List<Handle<Tilemap>>& avoidanceTilemaps);
    Layers GetEntityMask(const EntityStats* entityStats) const;
    std::optional<std::vector<Cell>> InternalFindPath(Cell start, Cell end, const Journey& journey, bool nearMode, int tileLimit) const;
    template <class GoesOn> void Spread(Reached& reached, const Journey& journey, GoesOn&& goesOn) const;
    bool CanStep(Cell from, Cell to, const EntityController* walker, Layers mask) const;
    bool IsThisTilePermitted(Cell tile, const EntityController* walker) const;
    int GatherExtraTileCost(Cell tile, const EntityController* walker) const;

    std::vector<Ground> avoided_, adhered_, refused_;   // with tiles to go around, to stay on, never to enter
};
