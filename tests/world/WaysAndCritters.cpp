/*
 * Sets up map dots, fog tiles, room covers and catchable critters by hand, steps a few frames and
 * checks what is left. Removal is mostly seen through handles taken beforehand, which test false
 * once their object is gone. The critter tests build their own game with a small bag instead of
 * using the shared fixture.
 */
#include "core/SceneBase.h"
#include "lifecycle/AchievementController.h"
#include "presentation/FadeToNothing.h"
#include "tests/ui/Carrying.h"
#include "tests/world/Creature.h"
#include "ui/MapController.h"
#include "world/FleeController.h"
#include "world/FogInteractionController.h"
#include "world/HideArea.h"
#include "world/WaypointChecker.h"

namespace {

// The dots stand at heights 8, 6, 4, 2 and 0. With the leader at 5, dots 1 to 4 fade and dot 0
// stays as it was.
TEST_F(CreatureTest, ADotOnTheWayFadesWithAllBehindIt) {
    MapController& map = *game.tracker.mapController;
    for (int i = 0; i < 5; ++i) {
        WaypointChecker& dot = game.Add<WaypointChecker>("dot");
        dot.ftn = dot.object.Add<FadeToNothing>();
        dot.ftn->SetEnabled(false);
        dot.map = dot.canCheck = true;
        dot.myIndex = i;
        dot.object.SetPosition({0, 8 - 2 * float(i)});
        map.wayPointList.Add(dot);
    }
    // The map drops dot 1 from its own list, which would shift the indices; the copy keeps dots[i]
    // the dot made with index i.
    const List<Handle<WaypointChecker>> dots = map.wayPointList.Copy();
    leader.object.SetPosition({0, 5});              // near the second
    game.Frames(2);
    EXPECT_FALSE(dots[2]->activated) << "it looks ten times a second";
    game.Frames(2);
    for (int i = 0; i < 5; ++i) EXPECT_EQ(dots[i]->activated && dots[i]->ftn->IsEnabled(), i >= 1) << i;
    EXPECT_EQ(map.wayPointList.Count(), 4);
    EXPECT_FALSE(map.wayPointList.Contains(dots[1]));
}

// The row holds tiles -3 to 2. With the leader at x 0.6, tiles 0 and 1 go, which reads "###..#"
// from left to right.
TEST_F(CreatureTest, FogLiftsWhereTheLeaderTouchesIt) {
    Tilemap& fog = game.Add<Tilemap>("fog");
    for (int x = -3; x < 3; ++x) fog.SetTile({x, 0}, New<Tile>());
    fog.object.Add<TileCollider>();
    fog.object.Add<FogInteractionController>();
    leader.object.SetPosition({0.6f, 0.5f});
    // No frame runs in this test, so the leader's stored position is set by hand, and Start and
    // Update are called directly.
    leader.pos = leader.object.Position();
    fog.object.Get<FogInteractionController>()->Start();
    fog.object.Get<FogInteractionController>()->Update();
    std::string left;
    for (int x = -3; x < 3; ++x) left += fog.HasTile({x, 0}) ? '#' : '.';
    EXPECT_EQ(left, "###..#");
}

TEST_F(CreatureTest, TheRoomOfThePartyIsNotHidden) {
    // Lays a floor of 4 by 4 tiles starting at column x and returns a handle to its cover, so
    // room(-2) spans columns -2 to 1 and room(5) columns 5 to 8.
    const auto room = [&](int x) {
        Tilemap& floor = game.Add<Tilemap>("room");
        floor.object.SetLayer("Holding");
        for (int y = -2; y < 2; ++y) for (int i = x; i < x + 4; ++i) floor.SetTile({i, y}, New<Tile>());
        HideArea& cover = game.Add<HideArea>("cover");
        cover.thisRoomCollider = floor.object.Add<TileCollider>();
        return Handle<Object>(cover.object);
    };
    const Handle<Object> here = room(-2), there = room(5);
    game.Frames();
    EXPECT_FALSE(here);
    EXPECT_TRUE(there);
}

// A bag of seven slots with one apple in the first, and a critter that a test releases with Fly.
// The comma expression adds the hero before the leader.
struct Meadow : Carrying {
    PlayerController& leader = (AddHero("Kara"), AddLeader());
    FleeController* critter = nullptr;
    Meadow() : Carrying({"apple_1-1", "", "", "", "", "", ""}) { Serve(tracker.achievementController); }

    void Fly(Vec2 place, const char* becomes) {
        critter = &Add<FleeController>("critter");
        critter->object.SetPosition(place);
        critter->destPos = {place.x + 1, place.y};
        critter->speed = 3;
        critter->catchable = true;
        critter->giveItemName = becomes;
    }
};

// Ten frames at speed 3 cover 0.5, or 0.05 a frame. The goal lies 1 away, so 21 frames, worth
// 1.05, are enough to reach it and be gone.
TEST(FleeController, FliesOffAndIsGone) {
    Meadow game;
    game.Fly({0, 0}, "");
    const Handle<Object> thing = game.critter->object;
    game.Frames(10);
    EXPECT_NEAR(thing->Position().x, 0.5f, 1e-4f);
    game.Frames(11);
    EXPECT_FALSE(thing);
}

TEST(FleeController, WhoCatchesItHasIt) {
    Meadow game;
    // Clicks the critter, runs one frame and tells whether it is gone. The handle is taken first
    // because the click may end the object.
    const auto press = [&] {
        const Handle<Object> thing = game.critter->object;
        game.critter->OnMouseDown();
        game.Frames();
        return !thing;
    };
    game.Fly({1.7f, 0}, "Food/apple_1-1");
    EXPECT_FALSE(press()) << "out of reach";
    // A missed critter flies on during the frame, so it is put back at a set distance: 1.5 is
    // within reach, 1.7 was not.
    game.critter->object.SetPosition({1.5f, 0});
    game.critter->catchable = false;
    EXPECT_FALSE(press());
    game.critter->catchable = true;
    EXPECT_TRUE(press());
    // The caught apple joins the stack in the first slot, while the cheese below takes the next
    // free one.
    EXPECT_EQ(game.At(0).numberInStack, 2);
    game.Fly({1, 0}, "Food/cheese_1-1");
    EXPECT_TRUE(press());
    EXPECT_EQ(game.Order(), "apple_1-1 cheese_1-1 - - - - -");
    // An unknown item name still uses up the critter, but the bag stays as it was.
    game.Fly({1, 0}, "Food/unheard_of");
    EXPECT_TRUE(press());
    EXPECT_EQ(game.Order(), "apple_1-1 cheese_1-1 - - - - -");
}

}
