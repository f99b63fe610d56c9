/*
 * Draws many numbers and compares what turns up with the bounds asked for, then fixes the draws
 * with a seed or a script. Both belong to Random itself and not to an object, so what one call
 * sets is there for the next.
 */
#include "platform/Random.h"
#include <climits>
#include <gtest/gtest.h>
#include <set>

TEST(Random, WholeNumbersLeaveOutTheUpperBound) {
    struct Case { const char* when; int a, b; std::set<int> results; };
    for (const Case& c : {
        Case{"three numbers", -1, 2, {-1, 0, 1}},
        Case{"one number", 4, 5, {4}},
        Case{"equal bounds", 7, 7, {7}},
        Case{"wrong order", 3, 1, {1, 2}},
        Case{"the largest", INT_MAX, INT_MAX, {INT_MAX}},
    }) {
        SCOPED_TRACE(c.when);
        std::set<int> seen;
        // Of three numbers, a given one stays away for 200 draws with a chance of (2/3)^200, so
        // the set is complete in practice.
        for (int i = 0; i < 200; ++i) seen.insert(Random::Whole(c.a, c.b));
        EXPECT_EQ(seen, c.results);
    }
    bool low = false, high = false;
    for (int i = 0; i < 100; ++i) (Random::Whole(INT_MIN, INT_MAX) < 0 ? low : high) = true;
    EXPECT_TRUE(low && high);
}

TEST(Random, RealNumbersStayWithinTheirBounds) {
    float least = 9, most = -9;
    for (int i = 0; i < 10000; ++i) {
        const float x = Random::Real(2, -2);
        least = std::min(least, x);
        most = std::max(most, x);
    }
    EXPECT_GE(least, -2);
    EXPECT_LE(most, 2);
    // The outer 0.01 is 1/400 of the range, so about 25 of the 10000 draws land there.
    EXPECT_LT(least, -1.99f);
    EXPECT_GT(most, 1.99f);
    EXPECT_EQ(Random::Real(0.3f, 0.3f), 0.3f);
}

TEST(Random, TheSameSeedGivesTheSameGame) {
    const auto draw = [] { return std::pair(Random::Whole(0, 1000000), Random::Real(0, 1)); };
    Random::Seed(42);
    const auto first = draw(), second = draw();
    Random::Seed(42);
    EXPECT_EQ(draw(), first);
    EXPECT_EQ(draw(), second);
    EXPECT_NE(first, second);
}

TEST(Random, ScriptedDrawsComeInOrder) {
    Random::Next({99, 0.5});
    Random::Next({3});
    EXPECT_EQ(Random::Whole(0, 100), 99);
    EXPECT_EQ(Random::Real(0, 1), 0.5f);
    EXPECT_EQ(Random::DrawsLeft(), 1);
    EXPECT_EQ(Random::Whole(3, 3), 3);
    EXPECT_EQ(Random::DrawsLeft(), 0);
    Random::Next({100});
    EXPECT_DEATH(Random::Whole(0, 100), "draw 100 does not fit");
    // The death test drew in a child process, so the 100 still waits here. Seed has to drop it, or
    // the next failure would be about 100 and not about 0.5.
    Random::Seed(1);
    Random::Next({0.5});
    EXPECT_DEATH(Random::Whole(0, 100), "whole number from 0 to 99");
}
