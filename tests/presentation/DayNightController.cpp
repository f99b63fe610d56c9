/*
 * Checks the clock of the game and what hangs on it: steps of the day, sleep, rain, shops,
 * sunlight and moons. The fixtures enter a small scene and switch the clock on; the tests then set
 * an hour, run frames or call a single method, and compare with worked values. Hour is the way to
 * jump without counting the time between as passed. Where a test sets haltTime, the clock stands
 * still, so only the changes made by the test itself count. MoonsTest adds the dials, whose order
 * in the list the tests rely on.
 */
#include "tests/world/Visit.h"
#include "platform/Element.h"
#include "platform/Widgets.h"
#include "presentation/CameraController.h"
#include "presentation/DayNightController.h"
#include "core/VariableBase.h"
#include "economy/ShopController.h"
#include "platform/ParticleSystem.h"
#include "platform/Random.h"
#include "presentation/GradientGenerator.h"
#include "presentation/RotationController.h"
#include "presentation/ToggleLight.h"

namespace {

// A meadow in which time passes.
struct DayNightTest : VisitTest {
    DayNightController& clock = *game.tracker.dayNightController;
    VariableBase& progress = *game.variables.myVariables;
    ToggleLight& torch = *game.tracker.toggleLight;
    DayNightTest() {
        Enter();
        // The clock is switched on only after the scene is there, and one frame runs before a test
        // begins.
        clock.SetEnabled(true);
        game.Frames();
    }
    // A day has 48 steps of half an hour. The step counter is set along with the time, or the next
    // frame would take the jump for time passed. Noon, 0.5, gives step 24; a half is rounded to
    // the even number, so 25.5 gives 26.
    void Hour(float time) {
        clock.currentTimeOfDay = time;
        clock.previousTimeTracker = int(HalfEven(time * 48));
    }
    static Ref<GradientKey> Key(float time, Color color) {
        const Ref<GradientKey> key = New<GradientKey>();
        key->time = time;
        key->color = color;
        return key;
    }
};

TEST_F(DayNightTest, PassesWhileThePartyExplores) {
    Hour(0.5f);
    const double before = clock.globalTime;
    // 450 frames are 7.5 seconds, and 7.5 / 450 is the 1/60 of a day expected for both the hour
    // and globalTime.
    game.Frames(450);                               // 7.5 of 450 seconds
    EXPECT_NEAR(clock.currentTimeOfDay, 0.5f + 1.f / 60, 0.0001f);
    EXPECT_NEAR(clock.globalTime - before, 1. / 60, 0.0001);
    // Each of the four must stop the clock by itself, so each is set alone and taken back before
    // the next.
    for (bool* stands : {&torch.camping, &Scene().dialogueOpen, &Scene().inCombat, &Scene().haltTime}) {
        *stands = true;
        const float now = clock.currentTimeOfDay;
        game.Frames(10);
        EXPECT_EQ(clock.currentTimeOfDay, now);
        *stands = false;
    }
    // A clock that has become infinite has to find back to a finite time near the old one within a
    // single frame.
    clock.globalTime = std::numeric_limits<double>::infinity();
    game.Frames();
    EXPECT_NEAR(clock.globalTime, before, 0.1);
}

TEST_F(DayNightTest, CountsEveryStepOfTheDay) {
    EntityStats& kara = *game.party.allCharacterStats[0];
    kara.totalHitPoints = kara.manaPoints = 1000;                   // whoever gets better, gets fresher too
    progress.tiredness = 0.5f;
    // Serves as a counter: it grows by one with each step the party goes through, and is set to 0
    // before each case.
    float& stepsSeen = game.party.allCharacterControllers[0]->consecutiveTimeSlept;         // the party heals in each
    struct Case { const char* when; float from, to; bool camps; int steps; float tiredness; };
    // The cases build on each other, as tiredness is carried along from 0.5. A frame that moves
    // the step counter on adds 0.01 however many steps it makes up: from 10 to 13 there are three
    // steps, but tiredness goes only from 0.51 to 0.52. The camp adds none.
    for (const Case& c : {
        Case{"one",                10, 11,    false, 1, 0.51f},
        Case{"three at a time",    10, 13,    false, 3, 0.52f},
        Case{"half of one",        10, 10.5f, false, 0, 0.52f},
        Case{"halves go to even",  24, 25.5f, false, 2, 0.53f},
        Case{"over midnight",      47.6f, 48, false, 0, 0.54f},
        Case{"in camp",            10, 11,    true,  1, 0.54f},
    }) {
        SCOPED_TRACE(c.when);
        torch.camping = c.camps;
        stepsSeen = 0;
        Hour(c.from / 48);
        // Without this the frame would add its own time to the jump that is set below.
        Scene().haltTime = true;
        clock.currentTimeOfDay = c.to / 48;
        game.Frames();
        EXPECT_EQ(stepsSeen, c.steps);
        EXPECT_NEAR(progress.tiredness, c.tiredness, 0.0001f);
    }
}

TEST_F(DayNightTest, TellsDayFromNight) {
    Scene().haltTime = true;
    struct Case { float time; const char* phase; float mornings; };
    // Day lies strictly between 0.2 and 0.8; both ends are still night. The order matters: the
    // number of days goes up once, on the change from night to day at 0.2001, and stays at 2 when
    // night returns.
    for (const Case& c : {Case{0.8f, "Night", 1}, Case{0.2f, "Night", 1}, Case{0.2001f, "Day", 2}, Case{0.7999f, "Day", 2}, Case{0.9f, "Night", 2}}) {
        SCOPED_TRACE(c.time);
        Hour(c.time);
        game.Frames();
        EXPECT_EQ(clock.dayNightLog, c.phase);
        EXPECT_EQ(clock.dayTime, clock.dayNightLog == "Day");
        EXPECT_EQ(clock.nightTime, !clock.dayTime);
        EXPECT_EQ(clock.daysPassed, c.mornings);
    }
}

TEST_F(DayNightTest, SendsCreaturesToBedByTheirRule) {
    struct Case { int rule; bool isUnderGround, sleepsByDay, sleepsByNight; };
    // By rule 3 the rat sleeps by day in the open but not underground, so the same rule is tried
    // in both kinds of scene. Rule 4 has it asleep in both phases, rule 0 in neither.
    for (const Case& c : {Case{0, false, false, false}, Case{2, false, true, false}, Case{3, false, true, false}, Case{3, true, false, false}, Case{4, false, true, true}}) {
        SCOPED_TRACE(Log::Joined("rule ", c.rule, c.isUnderGround ? " underground" : ""));
        marks = {{"cave_rat_1-1/a", {5, 3}}};
        Enter(Log::Joined("den ", c.rule, c.isUnderGround));
        clock.SetSceneType(c.isUnderGround ? "Underground" : "Outdoor");
        EntityController& rat = *Find("cave_rat_1-1/a");
        rat.entityState->dayNightSleepWake = c.rule;
        for (const char* phase : {"Day", "Night"}) {
            clock.dayNightLog = phase;
            clock.WakeSleepEntities();
            // On its way to sleep or asleep already. A rat that is being woken may still bear one
            // of these marks, so the check below asks for "Waking" as well.
            const bool isSent = rat.anim->GetBool("GoingToSleep") || rat.entityState->sleeping;
            EXPECT_EQ(isSent && !rat.anim->GetBool("Waking"), clock.dayNightLog == "Day" ? c.sleepsByDay : c.sleepsByNight) << phase;
            // Ends the falling asleep at once, so that the night begins with a rat that really
            // sleeps.
            if (isSent) rat.EndOfGoToSleep();
        }
    }
}

TEST_F(DayNightTest, ItRainsByChance) {
    struct Case { const char* when; float chance; int draw, length; float before, after; };
    // The first number drawn decides: with a chance of 5, a 5 brings rain and a 6 doesn't. The
    // second is the length, added to what is left: 350 and 399 would make 749 but stop at 400.
    // From -50 a length of 200 gives 200, so a debt counts as 0.
    for (const Case& c : {Case{"luck", 5, 5, 250, 0, 250}, Case{"none", 5, 6, 0, 100, 100}, Case{"no longer than 400", 5, 0, 399, 350, 400}, Case{"where it hardly ever does", 0, 0, 200, -50, 200}}) {
        SCOPED_TRACE(c.when);
        Scene().rainChance = c.chance;
        progress.rainTime = c.before;
        // Without luck only one number may be drawn, so only one is laid out. DrawsLeft shows that
        // none was left over; the length 0 in the table marks this case.
        if (c.length) Random::Next({double(c.draw), double(c.length)});
        else Random::Next({double(c.draw)});
        clock.SetRain();
        EXPECT_EQ(progress.rainTime, c.after);
        EXPECT_EQ(Random::DrawsLeft(), 0);
    }
}

TEST_F(DayNightTest, RainSwellsAndDimsTheSun) {
    ParticleSystem& drops = game.Add<ParticleSystem>("rain", game.tracker.object);
    leader.camController->rainParticles = drops;
    drops.rate = 0;
    progress.rainTime = 2;
    Scene().canRain = true;
    game.Frames(60);
    // One second of rain brings the rate from 0 to about 20.
    EXPECT_NEAR(drops.rate, 20, 0.5f);
    EXPECT_TRUE(clock.isRaining);
    drops.rate = 1000;
    game.Frames();
    // At a rate of 1000 the sun keeps half its strength.
    EXPECT_NEAR(clock.rainModulator, 0.5f, 0.001f);
    drops.rate = 5;
    progress.rainTime = 0;
    game.Frames(30);
    // Half a second would take away more than 5, so the rate has to stop at 0 and not go below.
    EXPECT_EQ(drops.rate, 0);
    EXPECT_FALSE(clock.isRaining);
}

TEST_F(DayNightTest, ShopsWaitForTheirTurn) {
    ShopController &open = *game.AddCreature("open", {}).object.Add<ShopController>(), &closed = *game.AddCreature("closed", {}).object.Add<ShopController>();
    game.Frames(5);
    open.offersGoods = true;
    // The empty handle stands for a shop that is gone and must be passed over; the one that offers
    // no goods must not be queued.
    Scene().activeShops = {open, closed, {}};
    Scene().generatingItems = true;
    // Two steps pass, from 11 to 12 and from 12 to 13, yet the open shop may wait only once. While
    // items are being generated, it can't have its turn.
    for (int step : {11, 12}) { clock.currentTimeOfDay = float(step) / 48; game.Frames(); Hour(float(step) / 48); clock.currentTimeOfDay = float(step + 1) / 48; game.Frames(); }
    EXPECT_EQ(clock.waitingShops.Count(), 1);
    Scene().generatingItems = false;
    // What another shop has left must be cleared away when the waiting one gets its turn.
    Scene().itemsToGenerate.Add("left over");
    game.Frames();
    EXPECT_EQ(clock.waitingShops.Count(), 0);
    EXPECT_EQ(Scene().itemsToGenerate.Count(), 0);
}

TEST_F(DayNightTest, TheSunFollowsTheHour) {
    Scene().haltTime = true;
    clock.SetSceneType("Outdoor");
    PointLight &sun = game.Add<PointLight>("sun"), &near = game.Add<PointLight>("torchlight");
    clock.sun = sun;
    clock.shadowingLight = near;
    clock.sunGradient = game.Add<GradientGenerator>("gradients", game.tracker.object);
    // The red part of these keys is the strength of the sun. Between two keys it changes evenly,
    // so 0.25 gives 0.5.
    clock.sunGradient->sunIntensityGradientTest = {Key(0, {0, 0, 0, 1}), Key(0.5f, {1, 0, 0, 1}), Key(1, {0, 0, 0, 1})};
    clock.sunGradient->sunColorGradientTest = {Key(0, {0, 0, 1, 1}), Key(0.5f, {1, 1, 1, 1})};
    clock.sunGradient->sunIndoorColorGradient = {Key(0, {0.2f, 0.2f, 0.2f, 1})};
    torch.lightEnhancement = 0.5f;
    clock.mainLightVariance = 2;
    struct Case { float time, rotation, strength; Color color; };
    for (const Case& c : {Case{0.5f, 0, 1, {1, 1, 1, 1}}, Case{0.25f, 0.704f, 0.5f, {0.5f, 0.5f, 1, 1}}, Case{0, 0.996f, 0, {0, 0, 1, 1}}}) {
        SCOPED_TRACE(c.time);
        Hour(c.time);
        game.Frames(2);
        clock.SetLight();
        EXPECT_NEAR(clock.sunRotation, c.rotation, 0.001f);
        EXPECT_NEAR(sun.intensity, c.strength, 0.001f);
        EXPECT_EQ(sun.color, c.color);
        // The near light makes up for a weak sun. At 0.25 that is 0.704 * 2 = 1.408 and (4.5 - 3 -
        // 0.296) * 0.5 = 0.602, together 2.01. The 2 is mainLightVariance and the 0.5
        // lightEnhancement.
        EXPECT_NEAR(near.intensity, c.rotation * 2 + (4.5f - c.strength * 6 - (1 - c.rotation)) * 0.5f, 0.01f);
    }
    game.variables.curseMode = true;
    game.Frames();
    // The hour is still midnight, where the gradient gives 0, so the 1 comes from the curse.
    EXPECT_EQ(sun.intensity, 1);
    clock.SetSceneType("Indoor");
    clock.SetLight();
    EXPECT_EQ(sun.color, (Color{0.2f, 0.2f, 0.2f, 1}));
    clock.SetSceneType("Underground");
    clock.SetSunColor();
    // Underground the sun is black outside of battle; in battle it takes a dim blue scaled by
    // lightMult.
    EXPECT_EQ(sun.color, (Color{0, 0, 0, 1}));
    Scene().inCombat = true;
    Scene().lightMult = 1;
    clock.SetSunColor();
    EXPECT_EQ(sun.color, (Color{0.125f, 0.125f, 1 / 6.f, 1}));
    // Etherwalk goes before the rest: its grey replaces the colour of the battle, which is still
    // on.
    game.spells.etherwalkTimer = 0.5f;
    clock.SetLight();
    EXPECT_EQ(sun.color, (Color{0.08f, 0.08f, 0.08f, 1}));
}

TEST_F(DayNightTest, ScriptsShiftTheHourWithoutTheNight) {
    Scene().haltTime = true;
    Hour(0.9f);
    clock.Run(clock.RapidTimeShift(0.3f, 10));
    float lowest = 1;
    for (int i = 0; i < 600 && clock.currentTimeOfDay != 0.3f; ++i) { game.Frames(); lowest = std::min(lowest, clock.currentTimeOfDay); }
    EXPECT_EQ(clock.currentTimeOfDay, 0.3f);
    // Going forward from 0.9 would lead over midnight and through hours near 0. That the lowest is
    // 0.3 shows that the hour went straight back.
    EXPECT_EQ(lowest, 0.3f);
    Scene().haltTime = false;
    game.Frames(120);
    EXPECT_GT(clock.currentTimeOfDay, 0.3f) << "nothing holds the hour any longer";

    PointLight& sun = game.Add<PointLight>("sun");
    clock.sun = sun;
    clock.Run(clock.TransitionSunColor({0, 0, 0, 1}, 1));
    game.Frames(30);
    EXPECT_NEAR(sun.color.r, 0.5f, 0.03f);
    // 70 frames in all, more than the one second asked for, so the change is complete and stays at
    // its end.
    game.Frames(40);
    EXPECT_NEAR(sun.color.r, 0, 0.0001f);
}

// ---- Moons

struct MoonsTest : DayNightTest {
    MoonsTest() {
        Scene().haltTime = true;
        // The order gives the places that Dial takes: 0 for the sun, 1 for Tethrys, 2 for Gammon
        // and 3 for Miala.
        for (const char* name : {"SunDial", "MoonDialTethrys", "MoonDialGammon", "MoonDialMiala"}) {
            const Handle<Object> dial = Object::Make(name, game.tracker.object);
            RotationController& mark = *dial->Add<RotationController>();
            mark.rotaterImagePos = *Object::Make("mark", dial)->Add<Element>();
            mark.fixer = 18;
            mark.moonstoneScaler = mark.percentToDist = 1;
            clock.rotationControllers.Add(mark);
        }
    }
    RotationController& Dial(int place) { return *clock.rotationControllers[place]; }
    // The frames let the dial find its direction and the clock take its multipliers from it.
    void Turn(int place, float angle) { Dial(place).rotaterRotateAngle = angle; game.Frames(3); }
};

TEST_F(MoonsTest, LendTheirPowerByTheirPlace) {
    constexpr float quarter = 1.5707963f;
    struct Case { float angle; bool north, east, south, west; };
    // Angles are in radians and start at the top: 0 is north, a quarter turn east, half a turn
    // south. Halfway between two directions none counts, and the multipliers stay at 1.
    for (const Case& c : {Case{0, true, false, false, false}, Case{quarter, false, true, false, false}, Case{2 * quarter, false, false, true, false}, Case{3 * quarter, false, false, false, true},
                          Case{quarter / 2, false, false, false, false}}) {
        SCOPED_TRACE(c.angle);
        Turn(2, c.angle);
        const RotationController& gammon = Dial(2);
        EXPECT_EQ(std::vector({gammon.north, gammon.east, gammon.south, gammon.west}), std::vector({c.north, c.east, c.south, c.west}));
        EXPECT_EQ(gammon.neutral, !c.north && !c.east && !c.south && !c.west);
        EXPECT_EQ(clock.gammonFireMult, c.north ? 1.25f : 1);
        EXPECT_EQ(clock.gammonIceMult, c.south ? 1.25f : 1);
        EXPECT_EQ(clock.gammonHorizonMult, c.east || c.west ? 1.25f : 1);
    }
    Turn(2, 0.5f);                                  // 17.6 above the centre
    EXPECT_FALSE(Dial(2).north);
    // The dial isn't moved, so only the stones can turn the same angle into north.
    progress.moonstoneCount = 20;
    game.Frames();
    EXPECT_TRUE(Dial(2).north) << "moonstones widen the directions";
    // 2 lies beyond the quarter turn of 1.57, so the moon is down and lends nothing; at 1 it is
    // still up.
    Turn(3, 2);
    EXPECT_EQ(clock.mialaMagicMult, 1);
    Turn(3, 1);
    EXPECT_EQ(clock.mialaMagicMult, 1.25f);
}

TEST_F(MoonsTest, ShowTheirGemsWhileTheyAreUp) {
    for (int i = 0; i < 3; ++i) clock.moonGems.Add(Object::Make("gem"));
    // Dial 1 belongs to the last gem, number 2. At 3 it is almost half a turn round and down; at 0
    // it stands at the top.
    Turn(1, 3);
    EXPECT_FALSE(clock.moonGems[2]->IsActive());
    Turn(1, 0);
    EXPECT_TRUE(clock.moonGems[2]->IsActive());

    game.settings.simplerUI = true;
    clock.sunDialDistance = 20;
    // Called directly, so no frame moves the dial or resets sunDialDistance before the check.
    Dial(1).SetVisibility();
    EXPECT_FALSE(clock.moonGems[2]->IsActive()) << "small screens have room for them only beside the big panels";
    game.ui.inventoryToggle = true;
    Dial(1).SetVisibility();
    EXPECT_TRUE(clock.moonGems[2]->IsActive());
}

} // namespace
