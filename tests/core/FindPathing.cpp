/*
 * Runs the pathfinder over an open field of unit tiles and compares the routes it picks with
 * strings of tile coordinates. A fixture sets up one walker, and its helpers put colliders, ground
 * maps and wards in the way. FindPath leaves its route in paths.closedList, where Found picks it
 * up, while FindAllPaths hands back a result that is asked for cost and path per tile. Time comes
 * from a counter that the tests control, so running out of patience needs no waiting.
 */
#include "tests/Game.h"
#include "combat/CombatCycler.h"
#include "combat/WardController.h"
#include "combat/WardMasterController.h"
#include "core/FindPathing.h"
#include "platform/Collider.h"
#include "platform/Log.h"

namespace {

using Tiles = std::vector<Cell>;

// Puts no separator between tiles, so (0,0) and (1,0) give "(0,0)(1,0)". A list without tiles
// gives "", which the tests read as no way found.
std::string Text(const Tiles& tiles) {
    std::string text;
    for (const Cell& tile : tiles) text += Log::Joined("(", tile.x, ",", tile.y, ")");
    return text;
}

// An open field without end, and someone who walks there.
struct FindPathingTest : testing::Test {
    // Must stay the first member: the references below are initialised from it in the order of
    // declaration.
    Game game;
    SceneController& scene = game.scene;
    WardMasterController& wards = game.Serve(game.tracker.wardMasterController);
    EntityStats& stats = game.AddHero("walker");
    EntityController& walker = *stats.entityController;
    FindPathing& paths = *walker.object.Add<FindPathing>();

    // Static so that the lambda given to Time can reach them without a capture. With perLook at 0
    // time stands still and no search can run out of it.
    static inline std::int64_t now, perLook;            // a clock that goes on whenever someone looks at it

    // The statics outlive a test, so both go back to zero before the clock is put in.
    FindPathingTest() {
        now = perLook = 0;
        Time::SetMilliseconds([] { return now += perLook; });
    }
    ~FindPathingTest() override { Time::SetMilliseconds(nullptr); }

    // The box is centred on its place, so the default size fills exactly one tile. Tests keep the
    // returned object to change its layer or switch it off later.
    Object& Block(Vec2 place, const char* layer = "Obstructions", float size = 1) {
        BoxCollider& block = game.Add<BoxCollider>("block");
        block.SetSize({size, size});
        block.object.SetLayer(layer);
        block.object.SetPosition(place);
        return block.object;
    }
    // Walls around the open tiles from -reach to reach.
    void Enclose(Vec2 centre, int reach) {
        // The ring lies one tile beyond reach, leaving (2 * reach + 1) squared tiles open: 25 for
        // a reach of 2, 121 for 5. Corners get two blocks, one from a row and one from a column.
        for (int i = -reach - 1; i <= reach + 1; ++i)
            for (const Vec2 side : {Vec2{float(i), float(-reach - 1)}, Vec2{float(i), float(reach + 1)}, Vec2{float(-reach - 1), float(i)}, Vec2{float(reach + 1), float(i)}})
                Block(centre + side);
    }
    // Ground as scenes lay it: tile (x, y) is cell (x - 1, y - 1).
    Tilemap& Ground(const char* tileName, Tiles tiles, Vec3 gridAt = {}) {
        // The map hangs below a grid of its own, so its place is the sum of both. For tile (24, 3)
        // with the grid at (20, 3) the cell is (3, -1). The grid needs whole coordinates, since
        // int() drops fractions.
        const Handle<Object> grid = Object::Make("grid");
        grid->SetPosition(gridAt);
        Tilemap& map = game.Add<Tilemap>("ground", grid);
        map.object.SetLocalPosition({0.5f, 0.5f});
        const Ref<Tile> laid = New<Tile>();
        laid->name = tileName;
        for (const Cell& tile : tiles) map.SetTile({tile.x - 1 - int(gridAt.x), tile.y - 1 - int(gridAt.y)}, laid);
        return map;
    }
    // The half tile shift puts the centre of a cell on a whole coordinate: carrier (10, 0) with
    // cell (1, 0) covers tile (11, 0).
    void Ward(WardController::WardType type, Vec2 carrier, Cell cell) {
        Tilemap& map = game.Add<Tilemap>("ward");
        map.object.SetPosition(carrier - Vec2{0.5f, 0.5f});
        map.SetTile(cell, New<Tile>());
        WardController& ward = *map.object.Add<WardController>();
        ward.m_WardType = type;
        wards.allWards.Add(map);
        wards.wardControllers.Add(ward);
    }

    // Shows the latest FindPath call, so it has to be read before the next one.
    std::string Found() const {
        Tiles tiles;
        for (const Vec2& place : paths.closedList) tiles.push_back({int(place.x), int(place.y)});
        return Text(tiles);
    }
    std::string Way(Vec2 from, Vec2 to) {
        paths.FindPath(false, stats, from, to);
        return Found();
    }
};

TEST_F(FindPathingTest, TakesTheSameOneOfEqualWays) {
    // Both orders of one diagonal and two straight steps cost the same. The diagonal comes first
    // on the side where the search began, hence last in this route and first in those found from
    // the walker.
    EXPECT_EQ(Way({0, 0}, {3, 1}), "(0,0)(1,0)(2,0)(3,1)") << "found from the target's side";
    EXPECT_EQ(Way({0, 0}, {4, 2}), "(0,0)(1,1)(2,2)(3,2)(4,2)") << "too far for that: found from the walker's";
    EXPECT_EQ(Way({0.4f, -0.4f}, {2.5f, 0.5f}), "(0,0)(1,0)(2,0)") << "places belong to the nearest tile, halves to the even one";
    // Standing on the target gives a route of one tile, which keeps it apart from the empty route
    // of a failure.
    EXPECT_EQ(Way({5, 5}, {5, 5}), "(5,5)");
    walker.isTownsfolk = true;
    EXPECT_EQ(Way({0, 0}, {3, 1}), "(0,0)(1,1)(2,1)(3,1)") << "townspeople only look from where they stand";
    walker.isTownsfolk = false;
    scene.inCombat = true;
    EXPECT_EQ(Way({0, 0}, {3, 1}), "(0,0)(1,1)(2,1)(3,1)") << "and so does everyone in a battle";
}

// The way to (2, 0) leads straight on unless something on (1, 0) is in the way.
TEST_F(FindPathingTest, IsStoppedByWhatStandsInItsWay) {
    // stoppedBy is compared as a whole string, so its layers must follow the order of the loop
    // below, with a space after each.
    struct Case { const char* who; bool flies, isMonster, inCombat, isWithHeroes; const char* stoppedBy; const char* name = "walker"; };
    CombatCycler& battle = game.Add<CombatCycler>("battle");
    Object& block = Block({1, 0});
    for (const Case& c : {
        Case{"someone walking",            false, false, false, false, "Obstructions Ceiling Gates MinorObstructions "},
        Case{"someone flying",             true,  false, false, false, "Obstructions Ceiling Gates "},
        Case{"a monster",                  false, true,  false, false, "Obstructions Ceiling Gates MinorObstructions TransparentFX MonsterBlocker "},
        Case{"a flying monster",           true,  true,  false, false, "Obstructions Ceiling Gates TransparentFX MonsterBlocker "},
        Case{"the leader",                 false, false, false, false, "Obstructions Ceiling Gates MinorObstructions MonsterBlocker ", "Player"},
        Case{"a hero in battle",           false, false, true,  true,  "Obstructions Ceiling Gates MinorObstructions HeroBlocker "},
        Case{"a flying ally in battle",    true,  true,  true,  true,  "Obstructions Ceiling Gates HeroBlocker "},
        Case{"a monster in battle",        false, true,  true,  false, "Obstructions Ceiling Gates MinorObstructions MonsterBlocker "},
        Case{"a flying monster in battle", true,  true,  true,  false, "Obstructions Ceiling Gates MonsterBlocker "},
    }) {
        SCOPED_TRACE(c.who);
        stats.isFlying = c.flies;
        stats.isMonster = c.isMonster;
        scene.inCombat = c.inCombat;
        walker.object.name = c.name;
        game.ui.combatCycler = c.inCombat ? Handle<CombatCycler>(battle) : nullptr;
        battle.heroesList.Clear();
        // In battle this list decides the side, not isMonster: the flying ally is a monster too,
        // yet HeroBlocker stops it and MonsterBlocker does not.
        if (c.isWithHeroes) battle.heroesList.Add(stats.object);
        std::string stoppedBy;
        for (const char* layer : {"Obstructions", "Ceiling", "Gates", "MinorObstructions", "TransparentFX", "HeroBlocker", "MonsterBlocker", "Holding"}) {
            block.SetLayer(layer);
            // Any other route counts as stopped, since the open field leaves room for a detour.
            // "Holding" appears in no expectation: it stops nobody.
            if (Way({0, 0}, {2, 0}) != "(0,0)(1,0)(2,0)") stoppedBy += std::string(layer) + " ";
        }
        EXPECT_EQ(stoppedBy, c.stoppedBy);
    }
}

TEST_F(FindPathingTest, CutsCornersOnlyBetweenSmallThings) {
    Object& one = Block({1, 0}, "Obstructions", 0.8f);
    Object& other = Block({0, 1}, "Obstructions", 0.8f);
    EXPECT_EQ(Way({0, 0}, {1, 1}), "(0,0)(1,1)");
    // At size 0.8 the nearest corner is (0.6, 0.4), just off the diagonal. At size 1 it is (0.5,
    // 0.5), right on it.
    one.Get<BoxCollider>()->SetSize({1, 1});
    EXPECT_NE(Way({0, 0}, {1, 1}), "(0,0)(1,1)") << "its corner touches the line";
    other.SetActive(false);
    one.SetActive(false);
    EXPECT_EQ(Way({0, 0}, {1, 1}), "(0,0)(1,1)") << "at once";
}

TEST_F(FindPathingTest, GoesAroundWhatCostsMore) {
    using enum WardController::WardType;
    // The detour is two diagonals, about 2.83 against 2, so a tile must cost over 0.83 extra
    // before it is avoided.
    const std::string straight = "(0,0)(1,0)(2,0)", around = "(0,0)(1,1)(2,0)";
    Ward(Fire, {0, 0}, {1, 0});
    EXPECT_EQ(Way({0, 0}, {2, 0}), around);
    paths.FindPath(false, stats, {0, 0}, {2, 0}, {}, {}, false, 0, false, true);
    EXPECT_EQ(Found(), straight) << "whoever does not mind the cost";

    // Fire was avoided without being listed; Slow matters once the walker names it in
    // avoidanceTypes.
    wards.wardControllers[0]->m_WardType = Slow;
    EXPECT_EQ(Way({0, 0}, {2, 0}), straight);
    walker.avoidanceTypes.Add("Slow");
    EXPECT_EQ(Way({0, 0}, {2, 0}), around);
    EXPECT_EQ(Way({10, 0}, {12, 0}), "(10,0)(11,0)(12,0)");
    Ward(Poison, {10, 0}, {1, 0});
    EXPECT_EQ(Way({10, 0}, {12, 0}), "(10,0)(11,1)(12,0)") << "a ward lies around whoever carries it";

    const List<Handle<Tilemap>> ground{Ground("mud", {{21, 0}}), Ground("moss", {{24, 3}}, {20, 3})};
    paths.FindPath(false, stats, {20, 0}, {22, 0}, {"mud", "moss"}, ground);
    EXPECT_EQ(Found(), "(20,0)(21,1)(22,0)");
    paths.FindPath(false, stats, {23, 3}, {25, 3}, {"mud", "moss"}, ground);
    EXPECT_EQ(Found(), "(23,3)(24,4)(25,3)") << "maps are placed by their parents too";
    // Asks for the cost of a single step onto the mud tile, so an extra charge shows directly.
    const auto cost = [&] { return paths.FindAllPaths(stats, {20, 0}, ground, false, false, {{21, 0}}).To({21, 0}).cost; };
    const double forOneReason = cost();
    Ward(Fire, {0, 0}, {21, 0});
    EXPECT_EQ(cost(), forOneReason) << "two cost no more";
}

TEST_F(FindPathingTest, KeepsToItsGround) {
    Enclose({0, 0}, 2);
    const auto reached = [&] { return paths.FindAllPaths(stats, {0, 0}).Count(); };
    // Has no effect until the scene has avoidanceTilemaps, then limits the walker to tiles of that
    // name.
    walker.adherenceTiles.Add("water");
    EXPECT_EQ(reached(), 25) << "a scene without such maps is open to everyone";
    scene.avoidanceTilemaps = {Ground("grass", {{0, 0}, {1, 0}, {2, 0}, {0, 1}}), Ground("water", {{0, 0}, {1, 0}, {1, 1}})};
    EXPECT_EQ(reached(), 3);
    walker.refusalTiles.Add("water");
    EXPECT_EQ(reached(), 3) << "who must stay on it does not refuse it";
    // Eight open tiles lie around (1, 1), yet two count, so the limit to water holds here too.
    EXPECT_EQ(paths.GetFreeSurroundingTiles({1, 1}, stats, {}).Count(), 2);
    // Without adherence the refusal takes hold: of 25 tiles, water at (1, 0) and (1, 1) drops out.
    walker.adherenceTiles.Clear();
    EXPECT_EQ(reached(), 23) << "(0, 0), where it stands, and all others but two";
    const Handle<Object> lake = Object::Make("lake");
    // Index 1 is the water map. Moving its grandparent carries the water 30 tiles up, beyond the
    // walls.
    scene.avoidanceTilemaps[1]->object.Parent()->SetParent(lake);
    lake->SetPosition({0, 30});
    EXPECT_EQ(reached(), 25) << "a dry field keeps its water out of sight";
}

TEST_F(FindPathingTest, EndsBesideTheTargetWhenNearIsEnough) {
    Block({4, 0});
    paths.FindPath(false, stats, {0, 0}, {4, 0}, {}, {}, true);
    EXPECT_EQ(Found(), "(0,0)(1,0)(2,0)(3,0)");
    // A diagonal neighbour is near enough, so no step is taken.
    paths.FindPath(false, stats, {3, 1}, {4, 0}, {}, {}, true);
    EXPECT_EQ(Found(), "(3,1)") << "already there";
}

TEST_F(FindPathingTest, GivesUp) {
    perLook = 1;
    Enclose({20, 0}, 3);
    EXPECT_EQ(Way({0, 0}, {20, 0}), "");
    // The enclosure holds 49 tiles, and at 1 per look the search ends in fewer than 60 looks. From
    // the walker's side the field would have no end.
    EXPECT_LT(now, 60) << "a small closed place is found out from the inside";
    Enclose({20, 40}, 4);
    now = 0;
    EXPECT_EQ(Way({0, 0}, {20, 40}), "");
    EXPECT_GT(now, 1000) << "a larger one is looked for as long as patience lasts";
    perLook = 20;
    EXPECT_EQ(Way({0, 0}, {0, 12}), "") << "too late, though there is a way";
    // Has to exist before the search to catch its message. Unlike FindPath, which comes back empty
    // when time is up, FindAllPaths keeps what it has reached.
    Log::Collector log;
    EXPECT_GT(paths.FindAllPaths(stats, {0, 0}).Count(), 100) << "what was found until then";
    EXPECT_TRUE(log.Has("Pathfinding Timed Out - Still Searching After 2 Seconds: walker (Returning Found Paths)"));
}

TEST_F(FindPathingTest, FindsEveryWay) {
    // The search strikes reached cells from the caller's own list, even through const, and a
    // duplicate goes with its twin. The clock stands still, so an emptied list is what ends this
    // search.
    const List<Cell> wanted{{4, 4}, {4, 0}, {4, 4}};
    const FindPathing::Reached all = paths.FindAllPaths(stats, {0, 0}, {}, false, false, wanted);
    EXPECT_TRUE(wanted.IsEmpty());
    // Four diagonal steps of the square root of 2. In battle a diagonal costs 1.01, hence 4.04
    // below.
    EXPECT_NEAR(all.To({4, 4}).cost, 5.6568542, 1e-6);
    EXPECT_EQ(all.To({4, 0}).cost, 4);
    // The path includes the starting tile: four steps, five tiles.
    EXPECT_EQ(all.To({4, 4}).path.Count(), 5);
    EXPECT_TRUE(all.To({40, 4}).path.IsEmpty());
    EXPECT_NEAR(paths.FindAllPaths(stats, {0, 0}, {}, true, false, {{4, 4}}).To({4, 4}).cost, 4.04, 1e-9) << "in a battle";

    Enclose({0, 0}, 5);
    // (9, 9) lies behind the walls and is never struck off, so the search goes on until the 11 by
    // 11 tiles inside are used up.
    const List<Cell> outside{{2, 2}, {9, 9}};
    const FindPathing::Reached inside = paths.FindAllPaths(stats, {0, 0}, {}, false, false, outside);
    EXPECT_EQ(inside.Count(), 121);
    EXPECT_FALSE(inside.Has({9, 9}));
    EXPECT_EQ(outside.Count(), 1) << "what was not reached stays";
}

} // namespace
