#include "tests/Game.h"

// 60 frames a second: a walker whose speed is 3 goes 0.05 in each.
TEST(PlayerWalk, GoesWhereThePlayerClicks) {
    Game game;
    game.AddHero("Kara");
    PlayerController& leader = game.AddLeader({2, 3});
    game.Frames(2);
    InputEvents::Click(game.OnScreen({5, 3}));
    game.Frames(21);
    EXPECT_NEAR(leader.object.Position().x, 3, 0.001f);
    game.Frames(60);
    EXPECT_EQ(Vec2(leader.object.Position()), (Vec2{5, 3}));
}
