/*
 * Moves creatures about and checks where they end: by wandering, along a path around walls, on the
 * order of a script or after the leader. Each test starts with a fresh rat on (2, 2), starts a
 * movement by hand, steps a counted number of frames and compares PlaceOf with a whole tile.
 * Creatures walk 2.5 tiles a second here, so a tile takes 24 frames, and the counts leave some
 * room beyond that. The fields avoidanceTiles, refusalTiles and adherenceTiles, the walls and
 * other people decide whether a step is allowed at all.
 */
#include "combat/FollowerController.h"
#include "platform/Log.h"
#include "tests/world/Creature.h"
#include "world/DailyBehaviorController.h"
#include "world/SpawnEntites.h"
#include "world/TownsfolkPaths.h"

namespace {

struct EntityMovesTest : CreatureTest {
    EntityController& rat = Rat({2, 2});
    // A wandering step in that direction, so many tiles long.
    void Wander(Vec2 direction, int distance) {
        // MoveEntity takes a direction alone, so the length travels through this field. The
        // direction is one tile long: {1, 0} with a distance of 2 leads from (2, 2) to (4, 2).
        rat.walkDistance = distance;
        rat.pickAction = true;
        rat.actionOption = 3;
        rat.Run(rat.MoveEntity(direction));
    }
};

TEST_F(EntityMovesTest, WandersToATileNearby) {
    Choose(rat, 0, 2);
    Random::Next({3});                              // to the left
    // After 24 frames the rat is one tile to the left, on x = 1 and in the middle of its walk. Two
    // tiles need 48 frames, and the 26 that follow bring it to 50.
    game.Frames(24);
    EXPECT_NEAR(PlaceOf(rat).x, 1, 1e-4f);
    EXPECT_TRUE(rat.mySpriteRenderer->flipX);
    EXPECT_EQ(rat.anim->StateName(), "Walk");
    game.Frames(26);
    EXPECT_EQ(PlaceOf(rat), (Vec2{0, 2}));
    game.Frames(2);
    EXPECT_EQ(rat.anim->StateName(), "Stand");
}

TEST_F(EntityMovesTest, WandersOnlyWhereItMay) {
    Tilemap& ground = game.Add<Tilemap>("Water Map");
    ground.object.SetPosition({0.5f, 0.5f});
    const Ref<Tile> water = New<Tile>();
    // The lists below hold names, so the tile is recognised by this and needs no picture.
    water->name = "lake";
    ground.SetTile({3, 1}, water);                  // on (4, 2)
    rat.avoidanceTilemaps = {ground};
    const List<std::string> lake{"lake"}, nothing(newList);
    struct Case { const char* when; List<std::string> avoided, refused, needed; Vec2 goal; bool goes; };
    // Being avoided or being refused is each enough to close (4, 2). The third list works the
    // other way round: once it names a tile, a goal without that tile is closed, which keeps the
    // fish off (2, 4).
    for (const Case& c : {
        Case{"anything will do",     nothing, nothing, nothing, {4, 2}, true},
        Case{"it avoids water",      lake,    nothing, nothing, {4, 2}, false},
        Case{"it refuses water",     nothing, lake,    nothing, {4, 2}, false},
        Case{"and goes elsewhere",   lake,    lake,    nothing, {2, 4}, true},
        Case{"a fish in the water",  nothing, nothing, lake,    {4, 2}, true},
        Case{"a fish on dry land",   nothing, nothing, lake,    {2, 4}, false},
    }) {
        SCOPED_TRACE(c.when);
        // An earlier row may have ended on another tile, and the goals are reckoned from (2, 2),
        // so the rat is put back first.
        rat.object.SetPosition({2, 2, -1});
        rat.pos = rat.object.Position();
        rat.avoidanceTiles = c.avoided;
        rat.refusalTiles = c.refused;
        rat.adherenceTiles = c.needed;
        Wander((c.goal - Vec2{2, 2}) / 2, 2);
        game.Frames(60);
        EXPECT_EQ(PlaceOf(rat), c.goes ? c.goal : (Vec2{2, 2}));
    }
}

TEST_F(EntityMovesTest, PeopleLeaveEachOtherRoom) {
    EntityController &pell = Add("Townsfolk/farm_girl_1-1", {5, 2}), &odvar = Add("Townsfolk/farmer_1-1", {7, 2});
    // The two have to be in this list of the scene to take notice of each other.
    game.scene.allTownsfolk = {pell, odvar};
    const auto walkRight = [&] {
        pell.walkDistance = 2;
        pell.pickAction = true;
        pell.actionOption = 3;
        pell.Run(pell.MoveEntity({1, 0}));
        game.Frames(120);
    };
    // Two tiles to the right of (5, 2) is (7, 2), where Odvar stands, so Pell does not set out.
    // The same step succeeds once he is on (9, 2).
    walkRight();
    EXPECT_EQ(PlaceOf(pell), (Vec2{5, 2})) << "he stands there";
    odvar.object.SetPosition({9, 2, -1});
    odvar.pos = odvar.object.Position();
    walkRight();
    EXPECT_EQ(PlaceOf(pell), (Vec2{7, 2}));
    odvar.dbController->myPaths = {*Object::Make("an hour")->Add<TownsfolkPaths>()};
    // Odvar's target is Pell's own tile and he is put right on top of her. CheckDailyPosition then
    // treats him as arrived, and the distance of exactly 1 shows that one of them has moved a
    // whole tile.
    odvar.dbController->nextTargetLocation = PlaceOf(pell);
    odvar.object.SetPosition(pell.pos);
    odvar.pos = pell.pos;
    odvar.CheckDailyPosition();                     // his day has led him there
    game.Frames(60);
    EXPECT_EQ(Distance(PlaceOf(pell), PlaceOf(odvar)), 1) << "she makes room";
}

TEST_F(EntityMovesTest, AWallSendsItElsewhere) {
    Wall({3, 2});
    rat.waitCounter = 10;
    Wander({1, 0}, 1);
    // No frame has passed since the call, so the wall is found before the first step and not by
    // walking into it.
    EXPECT_EQ(PlaceOf(rat), (Vec2{2, 2}));
    EXPECT_TRUE(rat.pickAction) << "it tries again at once";
}

TEST_F(EntityMovesTest, GetsOutOfAWall) {
    // The offsets are tried in turn. Upwards the wall on (2, 3) is in the way, so the second one
    // is taken and x becomes 2 + 0.05.
    game.variables.directionTest1 = {{0, 0.05f}, {0.05f, 0}};
    Wall({2, 2});
    Wall({2, 3});
    Wander({1, 0}, 1);
    EXPECT_EQ(PlaceOf(rat), (Vec2{2.05f, 2}));
    const Handle<Object> marks = Object::Make("marks");
    game.scene.spawnEntities = marks->Add<SpawnEntites>();
    // The home is found by name: a child of the marks called like the creature. It goes before the
    // small offsets, for the rat lands exactly on (7, 7).
    Object::Make(rat.object.name, marks)->SetPosition({7, 7, -1});
    Wander({1, 0}, 1);
    EXPECT_EQ(PlaceOf(rat), (Vec2{7, 7})) << "home, if it has one";
}

TEST_F(EntityMovesTest, WalksStraightOrAround) {
    EXPECT_TRUE(rat.GoToLocation({4, 3}));
    // A clear way is a single point, the goal itself. A wall in between adds the corners to go
    // round.
    EXPECT_EQ(rat.movementList.Count(), 1);
    Wall({3, 2});
    EXPECT_TRUE(rat.GoToLocation({4, 2}));
    EXPECT_GT(rat.movementList.Count(), 1);
    game.Frames(120);
    EXPECT_EQ(PlaceOf(rat), (Vec2{4, 2}));
    EXPECT_FALSE(rat.currentlyMoving);

    Wall({8, 2});
    // A goal inside a wall is refused at once, and the rat stays where its last walk ended.
    EXPECT_FALSE(rat.GoToLocation({8, 2}));
    game.Frames(10);
    EXPECT_EQ(PlaceOf(rat), (Vec2{4, 2}));
}

TEST_F(EntityMovesTest, WalksAsAScriptWantsIt) {
    rat.TimelineMove({2.5f, -2.5f});
    EXPECT_EQ(rat.movementList[0], (Vec2{3, -3})) << "halves go outward";
    // Ends the first walk, so that the empty list below speaks for the walled goal alone.
    rat.StopMovement();
    Wall({5, 2});
    rat.TimelineMove({5, 2});
    EXPECT_TRUE(rat.movementList.IsEmpty());
}

TEST_F(EntityMovesTest, WhoCannotComeIsNotSeen) {
    Wall({5, 2});
    Wall({2, 3});
    rat.BeginMoveSpecialized({5, 2}, 0.5f, false);
    // 40 frames are longer than the half second given, so the time is over in both calls. The last
    // argument decides whether the rat vanishes then.
    game.Frames(40);
    EXPECT_TRUE(rat.mySpriteRenderer->IsEnabled());
    rat.object.Add<FollowerController>();
    // The handle turns false when the object ends, whereas the reference rat must not be used
    // after that.
    const Handle<Object> thing = rat.object;
    rat.BeginMoveSpecialized({5, 2}, 0.5f, true);
    game.Frames(40);
    EXPECT_FALSE(rat.mySpriteRenderer->IsEnabled());
    // Counted from the call this makes 160 frames. Half a second and two more are 150, so the
    // helper is gone by now.
    game.Frames(120);
    EXPECT_FALSE(thing) << "a summoned helper ends two seconds later";
}

TEST_F(EntityMovesTest, APetComesAfterTheLeader) {
    game.variables.petIdentifier = rat.object;
    rat.object.SetPosition({5, 0, -1});
    rat.pos = rat.object.Position();
    // Three walls in a column bar the straight line, which makes the way long enough for the
    // changes of speed below.
    for (float y = -1; y <= 1; ++y) Wall({3, y});
    rat.followXTimer = 0;
    rat.FollowPlayerX();
    EXPECT_EQ(rat.animalMoveSpeed, 3);
    const List<Vec2> way = rat.movementList;
    ASSERT_GT(way.Count(), 3);
    // Called again without a frame in between, so no time has passed and the list must be the same
    // one.
    rat.FollowPlayerX();
    EXPECT_TRUE(rat.movementList == way) << "it looks for a way ten times a second at the most";
    game.Frames(2);
    EXPECT_EQ(rat.animalMoveSpeed, 3);
    while (rat.walkCounter == way.Count() - 1) game.Frames();
    // walkCounter starts at the last index and runs down, falling below 0 on arrival. The pet sets
    // out at 3, speeds up to 4 once the first point of a long way is behind it, and ends at 2.
    EXPECT_EQ(rat.animalMoveSpeed, way.Count() >= 4 ? 4 : 2);
    while (rat.walkCounter >= 0) game.Frames();
    EXPECT_EQ(rat.animalMoveSpeed, 2);
}

}
