/*
 * Checks how a townsperson follows a timetable: where it stands when the party comes, how it walks
 * and works, when it is seen and how it goes to bed. The test lays out the places and sets the
 * clock, then PartyComes wakes the farmer, who picks his step from the time of day. From then on,
 * moving the clock and letting frames pass is what drives him. Places can be changed at any time
 * by index, for the hour is the index.
 */
#include "presentation/LayerPositionMatcher.h"
#include "presentation/DayNightController.h"
#include "tests/world/Creature.h"
#include "world/DailyBehaviorController.h"
#include "world/TownsfolkPaths.h"

namespace {

using Kind = TownsfolkPaths::LocationState;

// A farmer whose day has forty hours and as many places, one more for midnight. The party comes when the test says so.
struct DailyBehaviorTest : CreatureTest {
    DayNightController& clock = *game.tracker.dayNightController;
    std::vector<TownsfolkPaths*> places;
    EntityController* farmer = nullptr;
    DailyBehaviorController* day = nullptr;

    DailyBehaviorTest() {
        game.Serve(game.tracker.testPather);
        game.scene.townsfolkPathHolder = Object::Make("paths");
        const Handle<Object> group = Object::Make("Day of farmer_1-1", game.scene.townsfolkPathHolder);
        // Indices 0 to 39 are the hours and 40 is midnight. Even places lie at x = -4 and odd ones
        // at 4, so that from one hour to the next the way is eight tiles long.
        for (int i = 0; i < 41; ++i) {
            places.push_back(&game.Add<TownsfolkPaths>("place", group));
            Place(i, {float(i % 2 ? 4 : -4), 2});
        }
    }
    void Place(int hour, Vec2 where) { places[std::size_t(hour)]->thisLocation = where; }
    // The clock runs from 0 to 1: hour 10 is 0.25, and hour 40 is 1.
    void Hour(float hour) { clock.currentTimeOfDay = hour / 40; }
    // The clock must be set before, because the farmer takes his place for the hour as he wakes.
    void PartyComes() {
        farmer = &Add("Townsfolk/farmer_1-1", {0, 2}, [](EntityController& it) {
            it.dailyBehaviors = true;
            it.Get<DailyBehaviorController>()->bedColor = "blue";
            it.Get<DailyBehaviorController>()->bedLocation = {-4, 3, -1};
        });
        day = &*farmer->dbController;
    }
    // Hidden means neither drawn nor clickable, so both must be on.
    bool IsSeen() const { return farmer->mySpriteRenderer->IsEnabled() && farmer->myCollider->IsEnabled(); }
};

TEST_F(DailyBehaviorTest, IsWhereItShouldBeWhenThePartyComes) {
    struct Case { float hour; int step, before; Vec2 place; };
    for (const Case& c : {
        Case{20,     20, 19, {4, 2}},               // about to leave the place before
        Case{20.75f, 20, 19, {0, 2}},               // four tiles on the way
        Case{39.6f,  39, 38, {-3, 2}},
        Case{0,      0,  40, {4, 2}},
    }) {
        SCOPED_TRACE(c.hour);
        Hour(c.hour);
        PartyComes();
        EXPECT_EQ(day->currentTimeStep, c.step);
        EXPECT_EQ(day->previousTimeStep, c.before);
        EXPECT_LT(Distance(PlaceOf(*farmer), c.place), 0.1f);
        farmer->object.Destroy();
    }
}

TEST_F(DailyBehaviorTest, WalksToItsNextPlaceAndWorksThere) {
    places[11]->performWork = true;
    Place(11, {1, 2});
    Hour(10);
    PartyComes();
    // The object and pos are kept apart, so both are moved. From -4 to 1 he has five tiles to
    // walk, which takes him more than 100 frames but less than 250.
    farmer->object.SetPosition({-4, 2, -1});
    farmer->pos = farmer->object.Position();
    Hour(11);
    game.Frames(100);
    EXPECT_EQ(farmer->anim->StateName(), "Walk");
    game.Frames(150);
    EXPECT_EQ(PlaceOf(*farmer), (Vec2{1, 2}));
    EXPECT_TRUE(day->completedAction);
    EXPECT_EQ(farmer->anim->StateName(), "Work");

    for (int i = 0; i < 2; ++i) {                   // the way is too far for one hour
        Hour(float(12 + i));
        game.Frames(30);
    }
    // At 12 he sets out for -4 and at 13 for 4. He cannot get there in 30 frames, so at 13 he is
    // put at -4 and starts from there, and after 30 more frames he is still close to it.
    EXPECT_LT(Distance(PlaceOf(*farmer), {-4, 2}), 1.1f) << "a new hour finds it where the last one wanted it";
}

TEST_F(DailyBehaviorTest, IsSeenOnlyWhereItsPlaceIs) {
    places[21]->m_locationState = Kind::Indoor;
    Hour(20);
    PartyComes();
    Hour(21);
    game.Frames();                                  // the first change after the party came is not seen
    Hour(22);
    game.Frames(2);
    EXPECT_TRUE(IsSeen());
    places[23]->m_locationState = Kind::Indoor;
    Hour(23);
    game.Frames(2);
    EXPECT_FALSE(IsSeen());
    // Asked separately, since IsSeen is already false when only the picture is off.
    EXPECT_FALSE(farmer->myCollider->IsEnabled());
    Hour(24);
    game.Frames(2);
    EXPECT_TRUE(IsSeen());
}

TEST_F(DailyBehaviorTest, GoesToBed) {
    game.scene.m_locationState = SceneController::LocationState::Indoor;
    // The farmer wants a blue bed. The red one comes first in the list, so taking just the first
    // would be noticed.
    for (const char* color : {"red", "blue"}) {
        const Handle<Object> bed = Object::Make(color);
        for (const char* part : {"sleeper", "blanket"}) Object::Make(part, bed)->Add<LayerPositionMatcher>()->SetEnabled(false);
        game.scene.availableBeds.Add(bed);
    }
    for (TownsfolkPaths* place : places) place->m_locationState = Kind::Indoor;
    // Hours 38 and 39 both say to go to bed at the same spot. The second must leave the sleeper in
    // the bed he has.
    places[38]->enterBed = places[39]->enterBed = true;
    places[40]->exitBed = true;
    Place(39, {-4, 2});
    Hour(38);
    PartyComes();
    game.Frames(3);
    ASSERT_TRUE(day->myBed);
    // The bed taken is named after its sleeper, moved to bedLocation and mirrored.
    EXPECT_EQ(day->myBed->name, "farmer_1-1bed");
    EXPECT_EQ(Vec2(day->myBed->Position()), (Vec2{-4, 3}));
    EXPECT_EQ(day->myBed->LocalScale().x, -1);
    EXPECT_TRUE(day->myBed->Child(1)->Get<LayerPositionMatcher>()->IsEnabled());
    EXPECT_TRUE(farmer->entityState->sleeping);
    EXPECT_FALSE(IsSeen());
    Hour(39);
    game.Frames(3);
    EXPECT_TRUE(day->myBed) << "it sleeps on";

    Place(40, {-4, 2});
    // The end of the day, 1, is step 40, the place where he gets up.
    clock.currentTimeOfDay = 1;
    game.Frames(3);
    EXPECT_FALSE(farmer->entityState->sleeping);
    EXPECT_TRUE(IsSeen());
    EXPECT_FALSE(day->myBed);
}

TEST_F(DailyBehaviorTest, AShortDayWillDo) {
    // The places are destroyed at once, so that the farmer finds only three when he wakes, far
    // fewer than the hours of the day.
    while (places.size() > 3) { places.back()->object.DestroyNow(); places.pop_back(); }
    Hour(0);
    PartyComes();
    EXPECT_EQ(day->myPaths.Count(), 3);
    EXPECT_TRUE(IsSeen());
}

}
