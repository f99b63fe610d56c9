/*
 * Drives the leader by mouse, keys and stick over a small field and checks after a counted number
 * of frames where he stands. The input is fed through InputEvents and takes effect when frames
 * run, so the numbers of frames are part of what is tested. Walls are put up with Block, either as
 * a plain tile or as a named box with a size. The last tests send him to an exit with SendLeader
 * and watch WalksToAct, which tells whether he still means to press it on arrival.
 */
#include "tests/Game.h"
#include "exploration/LoadNewArea.h"
#include "platform/InputEvents.h"
#include "platform/Log.h"
#include "platform/Time.h"
#include "world/EntityState.h"

namespace {

// 60 frames a second: whose speed is 3 goes 0.05 in each, from the frame after the press on, or with keys at once.
struct PlayerWalkTest : testing::Test {
    Game game;
    EntityStats& kara = game.AddHero("Kara");
    PlayerController& leader = game.AddLeader({2, 3});
    // The two frames run before a test begins, so the frame counts in the tests start from a
    // leader who is already standing at (2, 3).
    PlayerWalkTest() { game.Frames(2); }

    void ExpectAt(Vec2 place) const {
        EXPECT_NEAR(leader.object.Position().x, place.x, 0.001f);
        EXPECT_NEAR(leader.object.Position().y, place.y, 0.001f);
    }
    void Click(Vec2 place) { InputEvents::Click(game.OnScreen(place)); }
};

TEST_F(PlayerWalkTest, SpeedFollowsQuicknessStealthAndSpells) {
    // The speeds fit 3, or 1.75 when sneaking, plus a tenth for each point of quickness above 10:
    // 16 gives 3 + 0.6 = 3.6, and 1.75 + 0.6 = 2.35. The gain ends at 1.5, or at 1 when sneaking.
    // Longstride is added and slowDown taken off: 3 + 1 - 0.5 = 3.5. While clicking is off, none
    // of these count.
    struct Case { const char* when; float quickness; bool sneaks, clickingOff; float slowDown, longstride, speed; };
    for (const Case& c : {
        Case{"quick",                  16, false, false, 0,    0, 3.6f},
        Case{"quick and sneaking",     16, true,  false, 0,    0, 2.35f},
        Case{"clicking is off",        16, false, true,  0.5f, 1, 3},
        Case{"slow heroes lose nothing", 4, false, false, 0,   0, 3},
        Case{"nobody is quicker",      40, false, false, 0,    0, 4.5f},
        Case{"nor when sneaking",      40, true,  false, 0,    0, 2.75f},
        Case{"burdened, with a spell", 10, false, false, 0.5f, 1, 3.5f},
    }) {
        SCOPED_TRACE(c.when);
        kara.totalSPD = c.quickness;
        leader.myEntityController->entityState->sneaking = c.sneaks;
        leader.baseSpeed = c.sneaks ? 1.75f : 3.5f;
        game.scene.disableAllClicking = c.clickingOff;
        leader.slowDown = c.slowDown;
        game.spells.longstrideSpeed = c.longstride;
        game.Frames();
        EXPECT_FLOAT_EQ(leader.moveSpeed, c.speed);
        // The animation keeps step with the feet: it runs at its own pace when the speed is 3.5.
        EXPECT_FLOAT_EQ(leader.anim->speed, c.speed / 3.5f);
    }
}

TEST_F(PlayerWalkTest, GoesStraightWhereTheWayIsClear) {
    Click({5.2f, 3.1f});
    game.Frames(1);
    EXPECT_EQ(leader.pos, Vec3(leader.clickPointFloat, -1)) << "to the very point while the button is held";
    game.Frames(1);
    EXPECT_EQ(leader.pos, Vec3(5, 3, -1)) << "to the middle of the tile once it is let go";
    // Of the 21 frames so far the first moved nothing, and 20 times 0.05 is one tile. The two
    // tiles left take 40 of the 60 frames below.
    game.Frames(19);
    EXPECT_NEAR(leader.object.Position().x, 3, 0.001f);
    EXPECT_TRUE(leader.currentlyMoving);
    game.Frames(60);
    EXPECT_EQ(leader.object.Position(), Vec3(5, 3, -1));
    EXPECT_FALSE(leader.currentlyMoving);
    EXPECT_EQ(leader.walkCounter, -2);
}

TEST_F(PlayerWalkTest, GoesAroundWalls) {
    game.Block({4, 3});
    game.Block({4, 4});
    Click({6, 3});
    game.Frames(2);
    // The list runs backwards, with the goal at 0 and the next step at the end. Slanting steps are
    // allowed, so the way below the walls takes four steps, as many as the straight one would.
    ASSERT_EQ(leader.movementList.Count(), 4);
    EXPECT_EQ(leader.movementList[0], (Vec2{6, 3}));
    EXPECT_EQ(leader.movementList[3], (Vec2{3, 2}));
    game.Frames(120);
    EXPECT_EQ(Vec2(leader.object.Position()), (Vec2{6, 3}));
}

TEST_F(PlayerWalkTest, StaysWhereNoWayLeads) {
    Log::Collector log;
    game.Block({5, 3});
    Click({5, 3});
    game.Frames(30);
    ExpectAt({2, 3});
    EXPECT_TRUE(log.Has("Nobody can walk to (5, 3)."));

    // The ring of eight leaves its middle free. So the goal itself could be walked on, and it is
    // the search for a way that fails, with another message than for a blocked goal.
    for (int i = -1; i <= 1; ++i) for (int j = -1; j <= 1; ++j) if (i || j) game.Block({-6 + float(i), 3 + float(j)});
    Click({-6, 3});
    game.Frames(30);
    ExpectAt({2, 3});
    EXPECT_TRUE(log.Has("There is no way to (-6, 3)."));
    // A refused click must leave nothing behind that hinders the next one.
    Click({2, 5});
    game.Frames(60);
    ExpectAt({2, 5});
}

TEST_F(PlayerWalkTest, HoldingLeadsOn) {
    InputEvents::MovePointer(game.OnScreen({5, 3}));
    InputEvents::Press(KeyCode::Mouse0);
    game.Frames(21);
    ExpectAt({3, 3});
    // The button is still down, so moving the pointer is enough to change the goal. Forty frames
    // are worth 2 tiles at most, and 4.5 leaves some room for the turn.
    InputEvents::MovePointer(game.OnScreen({3, 8}));
    game.Frames(40);
    EXPECT_GT(leader.object.Position().y, 4.5f);
    EXPECT_LT(leader.object.Position().x, 3.3f);
}

TEST_F(PlayerWalkTest, KeysWalkUntilTheyAreLetGo) {
    InputEvents::Press(KeyCode::D);
    game.Frames(20);
    ExpectAt({3, 3});
    // Opposite keys cancel each other, whichever came first.
    InputEvents::Press(KeyCode::A);
    game.Frames(10);
    ExpectAt({3, 3});
    InputEvents::Release(KeyCode::A);
    InputEvents::Release(KeyCode::D);
    InputEvents::Press(KeyCode::UpArrow);
    game.Frames(10);
    ExpectAt({3, 3.5f});
    InputEvents::Release(KeyCode::UpArrow);
    game.Frames(20);
    // Unlike a click, keys may leave the leader between two tiles; he isn't drawn to the middle of
    // one.
    ExpectAt({3, 3.5f});
    EXPECT_FALSE(leader.currentlyMoving);
    EXPECT_FALSE(leader.keyboardMovement);
}

TEST_F(PlayerWalkTest, TheFartherTheStickThePartyTheQuicker) {
    const std::shared_ptr<Pad> pad = InputEvents::Attach();
    struct Case { float tilt; bool sneaks; float speed; };
    for (const Case& c : {Case{1, false, 3}, Case{0.5f, false, 2.5f}, Case{1, true, 1.75f}}) {
        SCOPED_TRACE(c.tilt);
        leader.myEntityController->entityState->sneaking = c.sneaks;
        InputEvents::Tilt(pad, PadButton::LeftStick, {c.tilt, 0});
        game.Frames(2);
        // The pad is asked how far it is tilted, because what it reports may differ from what was
        // set. The speed is five times that, within 0.1 and the walking speed: a full tilt gives
        // 5, cut to 3, or to 1.75 when sneaking.
        const float from = leader.object.Position().x, pushed = pad->Tilt(PadButton::LeftStick).x;
        game.Frames(12);
        const float speed = Clamp(pushed * 5, 0.1f, c.sneaks ? 1.75f : 3);
        EXPECT_FLOAT_EQ(leader.moveSpeed, speed);
        if (c.tilt == 1) EXPECT_FLOAT_EQ(speed, c.speed);
        // Twelve frames are a fifth of a second.
        EXPECT_NEAR(leader.object.Position().x - from, speed / 5, 0.001f);
    }
    InputEvents::Tilt(pad, PadButton::LeftStick, {});
    game.Frames(1);
    const Vec3 here = leader.object.Position();
    game.Frames(20);
    EXPECT_EQ(leader.object.Position(), here);
    // The last case sneaks. The speed of the stick must not have found its way into baseSpeed.
    EXPECT_EQ(leader.baseSpeed, 1.75f);
}

TEST_F(PlayerWalkTest, SlidesAlongWallsButNotThroughThem) {
    game.Block({4, 5}, "Gates", {1, 5});                    // from 2.5 upwards
    InputEvents::Press(KeyCode::D);
    for (int i = 0; i < 120; ++i) {
        game.Frames();
        // Asked after each frame, as a leader who slips through a corner for a moment would look
        // right at the end.
        ASSERT_FALSE(Physics::At(leader.object.Position(), leader.joyMask)) << i;
    }
    EXPECT_GT(leader.object.Position().x, 5);
    // This wall reaches 25 up and down from its middle, and 200 frames are worth 10 tiles, so he
    // can't slide to its end. He has to come to rest, without trembling.
    game.Block({leader.object.Position().x + 2, 3}, "Gates", {1, 50});
    game.Frames(200);
    const Vec3 here = leader.object.Position();
    game.Frames(60);
    EXPECT_EQ(leader.object.Position(), here);
}

TEST_F(PlayerWalkTest, GetsOutOfAWallThatItStandsIn) {
    // The box reaches a quarter of a tile to each side of the leader, who stands in its middle. A
    // check that merely forbids steps into walls would hold him there for good.
    game.Block({2, 3}, "Gates", {0.5f, 0.5f});
    InputEvents::Press(KeyCode::W);
    game.Frames(2);
    EXPECT_FALSE(Physics::At(leader.object.Position(), leader.joyMask));
    game.Frames(20);
    EXPECT_GT(leader.object.Position().y, 3.3f);
}

TEST_F(PlayerWalkTest, StopsAtOnceOrOnTheMiddleOfATile) {
    struct Case { float x; bool cameraToo; float ends; };
    // With cameraToo he ends on the middle of a tile, and halves go to the even one: 2.5 becomes 2
    // and 3.5 becomes 4. Without it he stays where he is.
    for (const Case& c : {Case{2.5f, true, 2}, Case{3.5f, true, 4}, Case{3.3f, false, 3.3f}}) {
        SCOPED_TRACE(c.x);
        leader.object.SetPosition({c.x, 3, -1});
        leader.StopPlayerMovement(c.cameraToo, false);
        game.Frames(30);
        ExpectAt({c.ends, 3});
    }
}

// ---- To somebody or something

// What it does when it is pressed, is counted.
struct Visited : PlayerWalkTest {
    LoadNewArea& exit = *game.Add<BoxCollider>("Exit").object.Add<LoadNewArea>();
    // The exit is moved first and the leader sent after that, so that he sets out for its new
    // place.
    void GoFor(Vec2 place) {
        exit.object.SetPosition(place);
        exit.SendLeader();
    }
};

TEST_F(Visited, IsPressedOnceWhenTheLeaderComes) {
    exit.playerNewLocX = 20;
    exit.playerNewLocY = 10;
    GoFor({6, 3});
    // Three tiles at 0.05 a frame take just these 60 frames, so he has arrived but the exit hasn't
    // acted yet.
    game.Frames(60);
    ExpectAt({5, 3});                                       // one unit before it
    EXPECT_TRUE(leader.WalksToAct());
    game.Frames(3);
    ExpectAt({20, 10});
    EXPECT_FALSE(leader.WalksToAct());
}

TEST_F(Visited, IsLeftAloneWhenTheLeaderTurnsAway) {
    GoFor({6, 3});
    game.Frames(20);
    // Two things make him give up the errand: a key, and further down a click on other ground.
    // After the click its place is the goal of the new way.
    InputEvents::Press(KeyCode::A);
    game.Frames(10);
    EXPECT_FALSE(leader.WalksToAct());
    InputEvents::Release(KeyCode::A);
    GoFor({6, 3});
    game.Frames(2);
    Click({3, 8});
    game.Frames(2);
    EXPECT_FALSE(leader.WalksToAct());
    EXPECT_EQ(leader.movementList[0], (Vec2{3, 8}));
}

TEST_F(Visited, MayBeGoneByThen) {
    Log::Collector log;
    GoFor({6, 3});
    game.Frames(20);
    // The exit goes while he is still under way. That is noted in the log but is no error, and he
    // can be sent elsewhere afterwards.
    exit.object.Destroy();
    game.Frames(60);
    EXPECT_FALSE(leader.WalksToAct());
    EXPECT_TRUE(log.Has("What the leader went for is gone."));
    EXPECT_TRUE(log.errors.empty());
    Click({5, 6});
    game.Frames(90);
    ExpectAt({5, 6});
}

} // namespace
