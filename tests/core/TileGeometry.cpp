/*
 * Checks the tile helpers in two halves: plain arithmetic on spirals, angles, distances and dice,
 * and searches that depend on colliders and path finding. Where chance is involved, the draws are
 * queued with Random::Next just before the call, so the outcome can be compared exactly. The later
 * tests share a fixture that builds a creature with its own pather and registers it with the
 * tracker; they put blocks on named layers in its way and look at which tiles remain.
 */
#include "tests/Game.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatCycler.h"
#include "core/FindPathing.h"
#include "core/TileGeometry.h"
#include "exploration/PlayerController.h"
#include "platform/Collider.h"
#include "platform/Log.h"
#include "platform/Random.h"

namespace {

// The points are strung together without a separator, so one string comparison covers both which
// tiles came back and in what order.
template <class Point> std::string Text(const List<Point>& points) {
    std::string text;
    for (const Point& point : points) text += Log::Joined(point);
    return text;
}

TEST(TileGeometry, SpiralsRingByRing) {
    const char* ring = "(6, 5)(6, 6)(5, 6)(4, 6)(4, 5)(4, 4)(5, 4)(6, 4)";
    // A reach of 1 gives the middle and the eight tiles around it, starting at the right and
    // turning by way of the top. The first flag leaves out the middle.
    EXPECT_EQ(Text(GF::GetSpiralNum(1, 5, 5, 0, false, false)), std::string("(5, 5)") + ring);
    EXPECT_EQ(Text(GF::GetSpiralNum(1, 5, 5, 0, true, false)), ring);
    // With the second flag the walk runs on into the next ring but stops at (4, 7), after 7 of
    // that ring's 16 tiles.
    EXPECT_EQ(Text(GF::GetSpiralNum(1, 5, 5, 0, true, true)), std::string(ring) + "(7, 4)(7, 5)(7, 6)(7, 7)(6, 7)(5, 7)(4, 7)");
    EXPECT_TRUE(GF::GetSpiralNum(0, 5, 5, 3, false, false).IsEmpty());
    EXPECT_TRUE(GF::GetSpiralNum(1, 5, 5, -1, true, true).IsEmpty());

    const List<Vec2> wide = GF::GetSpiralNum(10, 0, 0, 2, false, false);
    // The 10 and the 2 add up to a reach of 12, and 2 * 12 + 1 = 25 tiles to a side.
    ASSERT_EQ(wide.Count(), 25 * 25);
    for (int i = 0, ring = 0; i < wide.Count(); ++i) {
        // Ring r is complete after (2r + 1) squared tiles, so the ring number steps up at i = 1,
        // 9, 25 and so on.
        if (i == (2 * ring + 1) * (2 * ring + 1)) ++ring;
        ASSERT_EQ(std::max(std::abs(wide[i].x), std::abs(wide[i].y)), ring) << i;
        // IndexOf finds the first equal entry, so a tile that came twice would report a smaller
        // index than its own.
        ASSERT_EQ(wide.IndexOf(wide[i]), i) << "each tile once";
    }
}

TEST(TileGeometry, TellsAnglesFromAboveToTheLeft) {
    struct Case { Vec2 to; float angle; };
    // Angles grow from straight up towards the left. No offset at all counts as the right, 270,
    // and a lean of 0.001, about 0.06 degrees, still gives exactly 0.
    for (const Case& c : {Case{{0, 1}, 0}, Case{{-1, 0}, 90}, Case{{0, -1}, 180}, Case{{1, 0}, 270}, Case{{0, 0}, 270}, Case{{1, 1}, 315}, Case{{-0.001f, 1}, 0}, Case{{-3, -3}, 135}})
        EXPECT_EQ(GF::GetAngleBetweenPoints({2, 2}, Vec2{2, 2} + c.to), c.angle) << c.to.x << ", " << c.to.y;
    const Vec2 turned = GF::rotate({2, 0}, 90);
    EXPECT_NEAR(turned.x, 0, 1e-6);
    EXPECT_NEAR(turned.y, 2, 1e-6);
    EXPECT_EQ(GF::GetDirectionBetweenPoints({1, 1, 1}, {1, 1, -4}), Vec3(0, 0, -1));
    // A gap of 0.000005 is too short to have a direction, so the result is the zero vector and not
    // a unit one.
    EXPECT_EQ(GF::GetDirectionBetweenPoints({1, 1}, {1, 1.000005f}), Vec3());
}

TEST(TileGeometry, MeasuresInSteps) {
    // The arguments go x with x and y with y: the differences are 3 and 5, and the larger counts.
    // Read as two points they would give 8.
    EXPECT_EQ(GF::CalculateChebyshevDistance(0, 3, 0, -5), 5);
    EXPECT_EQ(GF::ManhattanDistance2D({1, 1, 9}, {-2, 3, 0}), 5);
    EXPECT_EQ(GF::ManhattanDistance3D({1, 1, 9}, {-2, 3, 0}), 14);
    // Height is ignored, so the second and third tiles are both 4 away and the earlier one wins.
    // The result carries -1 as its z, whatever the tile had.
    EXPECT_EQ(GF::GetNearestTileV2Distance({{9, 0, 3}, {0, 4, 50}, {4, 0, 0}}, {0, 0, 0}), Vec3(0, 4, -1));
    EXPECT_EQ(GF::GetNearestTileV2Distance({{1000, 0}}, {0, 0, 0}), Vec3(0, 0, -1));
}

TEST(TileGeometry, DrawsLots) {
    const List<Vec3> points{{0, 0}, {1, 0}, {2, 0}};
    // The draws fit a swap of place 0 with place 2, followed by two swaps of a place with itself,
    // which reverses the three. The list is shuffled in place, so even the const one shows the new
    // order.
    Random::Next({2, 1, 2});
    EXPECT_TRUE(GF::ShuffleVectorList(points) == points);
    EXPECT_EQ(Text(points), "(2, 0, 0)(1, 0, 0)(0, 0, 0)");
    Random::Next({1, 6, 3});
    EXPECT_EQ(GF::DiceRoll(3, 6), 10);
    EXPECT_EQ(GF::DiceRoll(-1, 6), 0);
    // One draw is taken for each axis, in the order x, y, z.
    Random::Next({4, 9, -1});
    EXPECT_EQ(GF::RandomPointInBounds({5, 8, 0}, {1, 1, 1}), Vec3(4, 9, -1));
}

// A leader on an open field, who looks for a way.
struct TileGeometryTest : testing::Test {
    Game game;
    EntityController& creature = *game.AddHero("Player").entityController;
    PlayerController& leader = *creature.object.Add<PlayerController>();
    FindPathing& paths = *creature.object.Add<FindPathing>();

    TileGeometryTest() {
        game.tracker.player = leader.object;
        game.tracker.testPather = game.Add<FindPathing>("test pather");
        leader.findPaths = paths;
        leader.myEntityController = creature;
    }
    BoxCollider& Block(Vec2 place, const char* layer, Vec2 size) {
        BoxCollider& block = game.Add<BoxCollider>("block");
        block.SetSize(size);
        block.object.SetLayer(layer);
        block.object.SetPosition(place);
        return block;
    }
};

TEST_F(TileGeometryTest, FindsFreeTilesAround) {
    EXPECT_EQ(Text(GF::GetAdjacentTiles(leader, {5, 5}, true)), "(5, 5)(4, 6)(5, 6)(6, 6)(4, 5)(6, 5)(4, 4)(5, 4)(6, 4)");
    // This block is 5 wide and covers the whole upper row, x from 2.5 to 7.5. The tiny gate is
    // enough to take (4, 4), while the HeroBlocker leaves (6, 4) free.
    Block({5, 6}, "MinorObstructions", {5, 1});
    Block({4, 4}, "Gates", {0.1f, 0.1f});
    Block({6, 4}, "HeroBlocker", {1, 1});
    EXPECT_EQ(Text(GF::GetAdjacentTiles(leader, {5, 5}, false)), "(4, 5)(6, 5)(5, 4)(6, 4)");
    EXPECT_TRUE(GF::GetAdjacentTiles(nullptr, {5, 5}, false).IsEmpty());
    EXPECT_TRUE(GF::GetAdjacentTiles(leader, {150, 5}, false).IsEmpty()) << "too far from the leader";

    // The four blocks cover the eight tiles around (25, 25): the wide ones reach from 23.25 to
    // 26.75, and the small ones fill the gaps left and right.
    Block({25, 24}, "Ceiling", {3.5f, 1});
    Block({25, 26}, "Ceiling", {3.5f, 1});
    Block({24, 25}, "Ceiling", {1, 1});
    Block({26, 25}, "Ceiling", {1, 1});
    EXPECT_TRUE(GF::GetSurroundingValidity({25, 25})) << "the middle alone is enough";
    Block({25, 25}, "TransparentFX", {0.1f, 0.1f});
    EXPECT_FALSE(GF::GetSurroundingValidity({25, 25}));
}

TEST_F(TileGeometryTest, KnowsWhetherThereIsAWay) {
    EXPECT_TRUE(GF::TestRun(true, {0, 0}, {2, 3}, creature, 99));
    EXPECT_FALSE(GF::TestRun(true, {0, 0}, {2.5f, 3}, creature, 99)) << "ways end at the centres of tiles";
    // The failed search still came as far as (2, 3), the last tile it closed.
    EXPECT_EQ(game.tracker.testPather->closedList.Last(), (Vec2{2, 3}));
    Block({4, 6}, "Obstructions", {1, 1});
    // The tiles are tried in the order of GetAdjacentTiles. The block takes (4, 6), so (5, 6) is
    // next.
    EXPECT_EQ(GF::GetNearestTile(leader, {5, 5}, false).Last(), (Vec2{5, 6})) << "the first free one that can be reached";
}

TEST_F(TileGeometryTest, PutsTheNearestFirst) {
    const List<Handle<Object>> things(newList);
    for (const Vec3 place : {Vec3{3, 0}, Vec3{150, 0}, Vec3{0, 1, 80}, Vec3{0, 3}}) {
        things.Add(Object::Make("thing"));
        things.Last()->SetPosition(place);
    }
    // Sorting empties the list it is given, so a copy is kept to tell which thing ended up where.
    const List<Handle<Object>> before = things.Copy();
    game.scene.inCombat = true;
    game.scene.combatCycler = game.Add<CombatCycler>();
    game.scene.combatCycler->combatAbilities = game.Add<CombatAbilities>();
    const List<Handle<Object>> sorted = GF::SortObjectsByDistance(things, {0, 0});
    EXPECT_TRUE(things.IsEmpty());
    ASSERT_EQ(sorted.Count(), 4);
    // The thing at z = 80 is only 1 away on the plane, so it comes before the two that are 3 away.
    EXPECT_EQ(before.IndexOf(sorted[0]), 2);
    EXPECT_EQ(before.IndexOf(sorted[1]), 0) << "of two equally far ones the first stays first";
    EXPECT_EQ(before.IndexOf(sorted[3]), 1) << "however far";
    EXPECT_EQ(game.scene.combatCycler->combatAbilities->distancesToTargets[3], 150);
}

} // namespace
