/*
 * Checks resting in a camp or an inn: how far the clock moves, what ends a rest, which buttons
 * show, what an inn charges and when music leaves a bonus. A test starts a rest on the controller,
 * runs frames until timeAdvancing falls, and compares the clock, the coins or the party before and
 * after. The rests that wait for an event are ended by changing the clock's flags or dials by
 * hand.
 */
#include "presentation/TimeController.h"
#include "core/Named.h"
#include "core/VariableBase.h"
#include "exploration/RandomEffectController.h"
#include "platform/Random.h"
#include "presentation/DayNightController.h"
#include "presentation/RotationController.h"
#include "presentation/ToggleLight.h"
#include "rules/BuffController.h"
#include "rules/Leveler.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "tests/world/Visit.h"
#include "ui/Bag.h"
#include "ui/ScreenFade.h"

namespace {

// A camp in a meadow, with all its buttons.
struct TimeControllerTest : VisitTest {
    DayNightController& clock = *game.tracker.dayNightController;
    TimeController& rest = game.Serve(game.tracker.timeController);
    EntityController& kara = *game.party.allCharacterControllers[0];
    TimeControllerTest() {
        game.Need(game.tracker.leveler).messageQueuer = game.Need(game.tracker.messageQueuer);
        game.Need(game.tracker.randomEffectController);
        game.Need(game.tracker.screenFade);
        // Stop is the last button of the row, so every CampRow index used below finds an object.
        for (int i = 0; i <= CampRow::Stop; ++i) game.ui.campingButtonLineUp.Add(Object::Make("button " + std::to_string(i), game.tracker.object));
        for (int i = 0; i < 7; ++i) game.ui.buttonLineUp.Add(Object::Make("action " + std::to_string(i), game.tracker.object));
        Enter();
        game.tracker.toggleLight->camping = true;
        // A tired party and a wounded Kara give a rest something to do; one without need of
        // healing ends almost at once.
        game.variables.myVariables->tiredness = 1;
        kara.entityStats->hitPoints = 1;
    }
    // A rest changes the time scale, and a test that fails halfway could leave it changed for the
    // others.
    ~TimeControllerTest() override { Time::scale = 1; }
    bool IsShown(int button) { return game.ui.campingButtonLineUp[button]->IsActive(); }
    // Returns how many days went by. The loop stops after 3000 frames, so a rest that never ends
    // fails the check below instead of hanging. The times are subtracted as doubles and only then
    // narrowed, so a long-running clock doesn't cost precision.
    float Rest(const std::function<void()>& begin) {
        const double before = clock.globalTime;
        begin();
        for (int i = 0; i < 3000 && rest.timeAdvancing; ++i) game.Frames();
        EXPECT_FALSE(rest.timeAdvancing);
        EXPECT_EQ(Time::scale, 1);
        return float(clock.globalTime - before);
    }
};

TEST_F(TimeControllerTest, HoursPass) {
    struct Case { void (TimeController::*begin)(); float days; };
    // In days, an hour is 1 / 24, about 0.0417, and four hours are 0.1668. The tolerance of 0.02
    // is nearly half an hour, for a rest ends on a frame and not on the exact minute.
    for (const Case& c : {Case{&TimeController::AdvanceTime1H, 0.0417f}, Case{&TimeController::AdvanceTime4H, 0.1668f}, Case{&TimeController::AdvanceTime24H, 1}}) {
        SCOPED_TRACE(c.days);
        EXPECT_NEAR(Rest([&] { (rest.*c.begin)(); }), c.days, 0.02f);
        EXPECT_FALSE(kara.entityState->sleeping);
    }
}

TEST_F(TimeControllerTest, UntilSomethingHappens) {
    clock.dayTime = true;
    clock.nightTime = false;
    rest.RestUntilNight();
    EXPECT_TRUE(kara.entityState->sleeping);
    EXPECT_FALSE(IsShown(CampRow::UntilHealed));
    EXPECT_TRUE(IsShown(CampRow::Stop)) << "the button that ends it";
    game.Frames(30);
    EXPECT_TRUE(rest.timeAdvancing);
    // Nightfall by hand: the rest must notice the change within one frame.
    clock.dayTime = false;
    clock.nightTime = true;
    game.Frames();
    EXPECT_FALSE(rest.timeAdvancing);
    EXPECT_FALSE(IsShown(CampRow::UntilNight)) << "it is night";
    EXPECT_TRUE(IsShown(CampRow::UntilMorning));
    EXPECT_FALSE(IsShown(CampRow::Stop));

    for (int i = 0; i < 3; ++i) clock.rotationControllers.Add(game.Add<RotationController>("dial " + std::to_string(i)));
    // Switched off, so a dial doesn't turn by itself and north changes only where the test sets
    // it.
    for (const Handle<RotationController>& dial : clock.rotationControllers) dial->SetEnabled(false);
    // The first dial is the sun and the second a moon that has already risen. Neither may end the
    // wait; only the third, rising later, does.
    clock.rotationControllers[0]->north = clock.rotationControllers[1]->north = true;
    rest.RestUntilMoonRise();
    game.Frames(30);
    EXPECT_TRUE(rest.timeAdvancing) << "neither the sun nor a moon that was up already";
    clock.rotationControllers[2]->north = true;
    game.Frames();
    EXPECT_FALSE(rest.timeAdvancing);

    game.variables.myVariables->tiredness = 0;
    EXPECT_LT(Rest([&] { rest.RestUntilHealed(); }), 0.01f);
}

TEST_F(TimeControllerTest, AnInnWantsItsPriceOnce) {
    Scene().innCost = 10;
    // One coin short: no rest begins and nothing is taken.
    game.party.goldCoins = 9;
    game.tracker.toggleLight->ChooseDays(3);
    rest.AdvanceTimeXDays();
    EXPECT_FALSE(rest.timeAdvancing);
    EXPECT_EQ(game.party.goldCoins, 9);
    game.party.goldCoins = 25;
    const float hour = clock.currentTimeOfDay;
    EXPECT_NEAR(Rest([&] { rest.AdvanceTimeXDays(); }), 3, 0.001f);
    // 25 - 10: the price is for the whole stay, not for each of the three days.
    EXPECT_EQ(game.party.goldCoins, 15);
    EXPECT_EQ(clock.currentTimeOfDay, hour);
    clock.nightTime = true;
    clock.currentTimeOfDay = 22 / 24.f;
    // From 22:00 another 10 hours are added to the three days, so the guests leave at 8:00 and not
    // in the night.
    EXPECT_NEAR(Rest([&] { rest.AdvanceTimeXDays(); }), 3 + 10 / 24.f, 0.001f) << "in the middle of the night no keeper is in his shop";
    EXPECT_EQ(kara.entityStats->hitPoints, kara.entityStats->maxHP);
}

TEST_F(TimeControllerTest, MusicLiftsThePartyAfterAGoodRest) {
    game.Need(game.tracker.buffController);
    CombatController& body = *kara.combatController;
    body.mySpriteRenderer = kara.mySpriteRenderer;
    body.buffHolder = Object::Make("buffs", kara.object);
    body.buffLocations = {{0, 1}, {1, 1}};
    game.ui.musicPlayer = kara.object;
    game.tracker.randomEffectController->campingEffects = {"modSTR"};
    Named::Last(kara.entityStats->skillsHolder->mySkills, &SkillBase::skillName, "Music")->skill_Lvl = 30;
    rest.PlayMusicCharacter(kara.object, true);
    const auto effects = [&] {
        int count = 0;
        // The handle is tested before it is followed, since the list may hold empty ones. The
        // result counts as 0 or 1.
        for (const Handle<StatChange>& effect : kara.entityStats->statChange) count += effect && effect->SB->statChangeTitle == "CampMusicEnhancement";
        return count;
    };
    // Too short a rest gives nothing, and half a day is enough. The third stop must not add a
    // second bonus to the first, and the player goes on playing after each stop.
    for (const auto& [spent, expected] : {std::pair{0.3f, 0}, std::pair{0.5f, 1}, std::pair{0.9f, 1}}) {
        SCOPED_TRACE(spent);
        rest.timeSpentResting = spent;
        rest.StopAdvance();
        game.Frames(10);
        EXPECT_EQ(effects(), expected);
        EXPECT_TRUE(kara.entityState->playingMusic);
    }
}

} // namespace
