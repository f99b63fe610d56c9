/*
 * Checks rounding, clamping, stepping and turning at the values where floats or borders could
 * betray them.
 */
#include "platform/Values.h"
#include <gtest/gtest.h>

TEST(Values, RoundingAndClampKeepTheRules) {
    EXPECT_EQ(HalfEven(2.5f), 2);
    EXPECT_EQ(HalfEven(3.5f), 4);
    EXPECT_EQ(HalfEven(-0.5f), 0);
    EXPECT_EQ(HalfAway(2.5f), 3);
    EXPECT_EQ(Clamp(0, 0, -1), 0) << "an empty range gives its lower bound";
    EXPECT_EQ(Clamp(5, 1, 3), 3);
}

TEST(Values, MovingLandsExactly) {
    Vec3 at{0.1f, 0.7f, -1};
    const Vec3 goal{3, 5, -1};
    // The way is about 5.19 long, so 141 steps suffice; the last is shorter than 0.037 and must
    // land on the goal itself, or the loop runs on to 1000.
    for (int i = 0; i < 1000 && at != goal; ++i) at = MoveTowards(at, goal, 0.037f);
    EXPECT_EQ(at, goal);
    EXPECT_EQ(MoveTowards(goal, goal, 0), goal);
}

TEST(Values, TurnsGoThereAndBack) {
    const Vec3 p = Turn::Degrees(90) * Vec3{1, 0, 0};
    EXPECT_NEAR(p.x, 0, 1e-6f);
    EXPECT_NEAR(p.y, 1, 1e-6f);
    // Angles come back between 0 and 360, so -90 reads as 270.
    EXPECT_NEAR(Turn::Degrees(-90).Angles().z, 270, 1e-3f);
    for (Vec3 angles : {Vec3{10, 20, 30}, Vec3{350, 100, 5}}) {
        const Vec3 back = Turn::Degrees(angles).Angles();
        EXPECT_NEAR(back.x, angles.x, 1e-2f);
        EXPECT_NEAR(back.y, angles.y, 1e-2f);
        EXPECT_NEAR(back.z, angles.z, 1e-2f);
    }
}
