/*
 * Checks who gets a logged line and at what cost, through collectors and listeners that live as
 * long as their variables. Text passed as a function is built when somebody listens, and listeners
 * may log, throw or go away while they are being told.
 */
#include "platform/Log.h"
#include <gmock/gmock.h>
#include <optional>

using testing::ElementsAre;

TEST(Log, LinesArePutTogetherOnlyForListeners) {
    int built = 0;
    const auto route = [&] { ++built; return std::string("north"); };
    Log::ShowLines(false);
    Log::Line("Route: ", route);
    EXPECT_EQ(built, 0);
    Log::Collector log;
    Log::Line("Route: ", route);
    Log::Line(std::string("Level "), 3, ' ', 0.1f, ' ', 100000.f, ' ', 2.0, ' ', true);
    Log::Warning("low on oil");
    Log::Error("no such door");
    EXPECT_EQ(built, 1);
    EXPECT_THAT(log.lines, ElementsAre("Route: north", "Level 3 0.1 100000 2 True"));
    EXPECT_THAT(log.warnings, ElementsAre("low on oil"));
    EXPECT_THAT(log.errors, ElementsAre("no such door"));
}

TEST(Log, ListenersMayLogFailAndLeaveWhileTheyListen) {
    Log::Collector log;
    std::optional<Log::Listener> leaving, left;
    Log::Listener talking([](auto, auto& text) { Log::Line("heard ", text); });
    Log::Listener failing([](auto, auto&) { throw std::runtime_error("deaf"); });
    // left goes first: once leaving is reset, this function and what it captured may no longer
    // exist.
    leaving.emplace([&](auto, auto&) { left.reset(); leaving.reset(); });
    left.emplace([](auto, auto&) { ADD_FAILURE() << "was gone already"; });
    testing::internal::CaptureStderr();
    Log::Line("a");
    Log::Line("b");
    EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr("deaf"));
    // The line logged from inside the listener reaches the collector but not that listener again,
    // or "heard" would go on without end.
    EXPECT_THAT(log.lines, ElementsAre("a", "heard a", "b", "heard b"));
}
