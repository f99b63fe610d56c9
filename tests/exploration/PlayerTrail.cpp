/*
 * Checks what a walk leaves behind: the tiles, tiredness and achievement tally it adds, and the
 * trail of points in followList along which the others come after the leader. Both tests move the
 * leader through Walk, which runs frames until he has arrived. The fixture's references point into
 * game, so game has to stay its first member.
 */
#include "tests/Game.h"
#include "exploration/LoadNewArea.h"
#include "lifecycle/AchievementBase.h"
#include "lifecycle/StatTracker.h"

namespace {

struct PlayerTrailTest : testing::Test {
    Game game;
    EntityStats& first = game.AddHero("Kara");
    EntityStats& second = game.AddHero("Bodo");
    EntityStats& third = game.AddHero("Ada");
    PlayerController& leader = game.AddLeader({0, 0});
    VariableBase& progress = *game.variables.myVariables;

    // The loop ends on arrival, so the target must be a place the leader can reach.
    void Walk(Vec2 to) {
        leader.clickPointFloat = to;
        leader.GoToLocation(true);
        while (Vec2(leader.object.Position()) != to) game.Frames();
    }
};

TEST_F(PlayerTrailTest, TheWayTiresAndCounts) {
    game.Frames();
    const Ref<AchievementBase> wanderer = New<AchievementBase>(), done = New<AchievementBase>();
    done->completed = true;
    progress.allAchievements = List<Ref<AchievementBase>>{wanderer, done};
    const float tired = progress.tiredness;
    Walk({10, 0});
    EXPECT_NEAR(progress.statTracker->tilesTraversed, 10, 0.001f);
    // Ten tiles cost 0.02, so one tile costs 0.002.
    EXPECT_NEAR(progress.tiredness - tired, 0.02f, 0.00001f);
    EXPECT_NEAR(wanderer->tallyRecieved, 10, 0.001f);
    EXPECT_EQ(done->tallyRecieved, 0);

    // An exit within the scene carries it 30 units further.
    LoadNewArea& exit = game.Add<LoadNewArea>("Exit");
    exit.playerNewLocX = 40;
    exit.OnMouseDown();
    game.Frames(5);
    EXPECT_EQ(Vec2(leader.object.Position()), (Vec2{40, 0}));
    // The jump from 10 to 40 counts neither as way nor as effort.
    EXPECT_NEAR(progress.statTracker->tilesTraversed, 10, 0.001f);
    EXPECT_NEAR(progress.tiredness - tired, 0.02f, 0.00001f);
}

TEST_F(PlayerTrailTest, OthersWalkTheLastTwentyFivePoints) {
    game.Frames();
    leader.followList.Clear();
    Walk({1.1f, 0});
    // A point is left every quarter of a tile, the newest first: 1, 0.75, 0.5 and 0.25.
    ASSERT_EQ(leader.followList.Count(), 4);
    for (int i = 0; i < 4; ++i) EXPECT_NEAR(leader.followList[i].x, 1 - 0.25f * float(i), 0.001f);
    Walk({11, 0});
    EXPECT_EQ(leader.followList.Count(), 25);
    EXPECT_GT(leader.followList[0].x, 10.7f);
    for (int i = 1; i < 25; ++i) EXPECT_LE(leader.followList[i].x, leader.followList[i - 1].x);
    EXPECT_LT(second.object.Position().x, 10.5f);
    EXPECT_LT(third.object.Position().x, second.object.Position().x);

    leader.closeRanks = 100;                                // after a battle they stand close
    Walk({12, 0});
    // At a quarter apart, point 12 would lie 3 behind, near 9; while closeRanks lasts the points
    // lie closer together.
    EXPECT_GT(leader.followList[12].x, 11.3f);
}

} // namespace
