/*
 * Checks how looking around lifts fog, tile by tile, along lines from the leader to the offsets
 * listed in the fixture. DetectFog runs spread over frames, so tests start it with Look() or by
 * walking, let frames pass and read the fog back with Row() or IsFoggy(). They share one fog
 * tilemap and the scene's list of uncovered cells.
 */
#include "core/SceneBase.h"
#include "tests/Game.h"
#include "platform/Time.h"

namespace {

// The leader stands at (0, 0); fog lies from x = 2 on.
struct PlayerFogTest : testing::Test {
    Game game;
    EntityStats& kara = game.AddHero("Kara");
    PlayerController& leader = game.AddLeader({0, 0});
    Handle<Object> grid = Object::Make("Grid");
    Tilemap& fog = Map("FogBlocker", "Fog");

    Tilemap& Map(const char* name, const char* layer) {
        Tilemap& map = game.Add<Tilemap>(name, grid);
        map.object.SetLocalPosition({0.5f, 0.5f});
        map.object.SetLayer(layer);
        map.object.Add<TileCollider>();
        return map;
    }
    // The map is shifted by half a tile and a cell's centre lies half a tile further, so world
    // tile (2, 0) is cell (1, -1); IsFoggy() subtracts in the same way.
    static void Cover(Tilemap& map, Vec2 tile) { map.SetTile({int(tile.x) - 1, int(tile.y) - 1}, New<Tile>()); }
    bool IsFoggy(int x, int y) const { return fog.HasTile({x - 1, y - 1}); }
    std::string Row(int y) const { std::string row; for (int x = 1; x <= 8; ++x) row += IsFoggy(x, y) ? '#' : '.'; return row; }

    PlayerFogTest() {
        game.scene.fogBlockerTilemap = fog;
        game.scene.thisScene = New<SceneBase>();
        for (int x = 2; x <= 8; ++x) for (int y = -8; y <= 8; ++y) Cover(fog, {float(x), float(y)});
        game.variables.fogRingTestLocationsDark = List<Cell>{{6, 0, 0}, {6, 6, 0}};
        game.variables.fogRingTestLocationsNight = List<Cell>{{6, 0, 0}};
        game.variables.fogRingTestLocationsDay = List<Cell>{{2, 0, 0}, {6, 1, 0}};
        game.Frames(7);                                     // until it may look again
    }
    void Look() { leader.Run(leader.DetectFog(3, 0, 0.05f, PlayerController::leadersTile)); }
};

TEST_F(PlayerFogTest, EachLineTakesTheFirstBitThatItMeets) {
    game.variables.fogReplacer = Object::Make("fading");
    EXPECT_EQ(Row(0), ".#######");
    // The lists take turns. The dark one lifts (2, 0) and (2, 2), the night one meets (3, 0) next,
    // and the day one finds its way to (2, 0) free but lifts (3, 1) on the line to (6, 1): four
    // tiles.
    Look();
    game.Frames(2);
    EXPECT_EQ(Row(0), "..######");
    EXPECT_FALSE(IsFoggy(2, 2)) << "across";
    game.Frames(4);
    EXPECT_EQ(Row(0), "...#####");
    game.Frames(4);
    EXPECT_EQ(Row(0), "...#####") << "the way to (2, 0) is free";
    EXPECT_EQ(Row(1), ".#.#####") << "the line to (6, 1) touches the lower edge of (3, 1)";
    EXPECT_THAT(game.scene.thisScene->Uncovered(), testing::SizeIs(4));
    EXPECT_EQ(game.scene.thisScene->Uncovered()[0], (Cell{1, -1}));
    // Four tiles left four copies of fogReplacer, so the fourth root from the end is the first of
    // them, at (2, 0).
    const Handle<Object> last = World::Roots()[World::Roots().Count() - 4];
    EXPECT_EQ(last->name, "fading");
    EXPECT_EQ(last->Position(), Vec3(2, 0, 0));
}

TEST_F(PlayerFogTest, TheRimOfRockIsSeenWithTheWallBelowIt) {
    Tilemap& rock = Map("Ceiling", "Ceiling");
    for (float y : {1.f, 2.f}) Cover(rock, {2, y});
    Look();
    game.Frames(2);
    EXPECT_FALSE(IsFoggy(2, 0));
    EXPECT_FALSE(IsFoggy(2, 1));
    EXPECT_TRUE(IsFoggy(3, 1));
}

TEST_F(PlayerFogTest, WaitsWhileTheWorldStandsAndAfterTheLastLook) {
    Time::scale = 0;
    Look();
    game.Frames(10);
    EXPECT_EQ(Row(0), ".#######");
    Time::scale = 1;
    game.Frames(20);
    EXPECT_NE(Row(0), ".#######");
    const std::string before = Row(0);
    leader.fogDamper = 0;
    game.Frames(3);
    Look();
    game.Frames(20);
    EXPECT_EQ(Row(0), before);
}

TEST_F(PlayerFogTest, LeavesTheNextSceneAlone) {
    Look();
    // The look is still under way when its scene goes. The new scene shares the fog map, so a tile
    // lifted by a leftover look would show.
    game.scene.object.DestroyNow();
    SceneController& next = game.Add<SceneController>("SceneManager");
    SceneController::sceneController = next;
    next.fogBlockerTilemap = fog;
    const std::string before = Row(0);
    for (int i = 0; i < 20; ++i) {
        leader.fogDamper = 0;                               // no look of its own
        game.Frames();
    }
    EXPECT_EQ(Row(0), before);
}

TEST_F(PlayerFogTest, UnderCeilingsItLiftsOnlyStraightAhead) {
    Tilemap& ceiling = Map("Ceiling", "Ceiling");
    // Ceiling lies over the whole field except (1, 0). The diagonal that lifted (2, 2) in the open
    // must lift nothing here.
    for (int x = 1; x <= 8; ++x) for (int y = -8; y <= 8; ++y) if (x > 1 || y != 0) Cover(ceiling, {float(x), float(y)});
    Look();
    game.Frames(2);
    EXPECT_FALSE(IsFoggy(2, 0));
    EXPECT_TRUE(IsFoggy(2, 2));
    EXPECT_THAT(game.scene.thisScene->Uncovered(), testing::SizeIs(1));
}

TEST_F(PlayerFogTest, LiftsOnTheWay) {
    leader.clickPointFloat = {1, 0};
    leader.GoToLocation(true);
    game.Frames(30);
    EXPECT_EQ(Row(0).substr(0, 4), "....");
}

} // namespace
