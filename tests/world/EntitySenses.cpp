/*
 * Checks how a creature notices the party and what it does next: pursue, flee, hide or sleep. The
 * fixture places a rat three tiles from the origin and lights the torch, and Notices feeds one
 * chosen roll into SpotCheck, so luck plays no part. The outcome is read from the flags in
 * EntityState, from the timers and from the mark over its head. Flags change at once in some cases
 * and after an animation or a delay in others, which is why many tests look twice with counted
 * frames between.
 */
#include "combat/FeatController.h"
#include "platform/AudioSource.h"
#include "platform/Material.h"
#include "presentation/DayNightController.h"
#include "presentation/EntityShadow.h"
#include "presentation/ToggleLight.h"
#include "rules/Leveler.h"
#include "tests/world/Creature.h"

namespace {

struct EntitySensesTest : CreatureTest {
    EntityController& rat = Rat({0, 3});
    EntityState& state = *rat.entityState;
    ToggleLight& torch = *game.tracker.toggleLight;

    EntitySensesTest() {
        game.Serve(game.tracker.leveler);
        rat.attackMask = Layers::Named({"Obstructions"});
        torch.torchStatus = true;
        // The rolls needed in the first test hold for this light. A much lower value makes the
        // party so hard to see that even a 20 fails.
        torch.torchLight = 10;
    }
    // 20 is the best roll. Called without an argument, a refusal is therefore due to sight or
    // circumstances and not to bad luck.
    bool Notices(int roll = 20) {
        Random::Next({double(roll)});
        const bool noticed = rat.SpotCheck(*leader.myEntityController);
        Random::Seed(1);                            // the roll was not taken if it could not even look
        return noticed;
    }
};

// The roll is 0 to 20.
TEST_F(EntitySensesTest, NoticesThePartyByLuckAndAttention) {
    bool nothing = false;
    // needs is the lowest roll that succeeds, and the loop tries it together with the one below.
    struct Case { const char* when; bool& flag; int needs; };
    for (const Case& c : {
        Case{"the leader stands still",         nothing,                                            12},
        Case{"the leader walks",                leader.currentlyMoving,                             10},
        Case{"it has seen somebody just now",   state.alerted,                                      7},
        Case{"it sleeps",                       state.sleeping,                                     22},
    }) {
        SCOPED_TRACE(c.when);
        const auto noticesWith = [&](int roll) {
            // Cleared before the row's own flag is raised, because noticing somebody alerts the
            // rat and would make the next roll easier. The order matters: in the third row both
            // names mean the same flag.
            state.alerted = false;
            c.flag = true;
            const bool noticed = Notices(roll);
            c.flag = false;
            return noticed;
        };
        if (c.needs <= 20) EXPECT_TRUE(noticesWith(c.needs));
        // For a sleeper 22 is needed, which no roll reaches, so the success is not tried and the
        // failure is tried with the best roll, 20. For the leader standing still it is 11.
        EXPECT_FALSE(noticesWith(std::min(c.needs - 1, 20)));
    }
    game.spells.etherwalkTimer = 0;
    torch.torchLight = -20;
    EXPECT_FALSE(Notices());
    // Nothing else changes between the two checks, so the body alone turns the failure into a
    // success.
    rat.combatController->featController->m_BodyType = FeatController::BodyType::Incorporeal;
    EXPECT_TRUE(Notices()) << "ghosts see into the ether";
}

TEST_F(EntitySensesTest, SeesOnlyWhatIsInSight) {
    game.sounds.sfxPlayer = game.Add<AudioSource>();
    game.sounds.alertSounds = {New<Clip>()};
    SoundRecorder heard;
    EXPECT_TRUE(Notices());
    EXPECT_EQ(rat.spotTimeOutTimer, 5.5f) << "it looks again soon";
    EXPECT_EQ(rat.alertTimer, 4);
    EXPECT_TRUE(Notices());
    // Two looks have succeeded, but the second found the rat already alerted and made no sound.
    EXPECT_EQ(heard.played.size(), 1u);

    Object& wall = Wall({0, 1});
    wall.name = "";
    EXPECT_FALSE(Notices());
    // After a failed look the timer is 1, after a successful one 5.5. Later checks use this to
    // tell how far SpotCheck came.
    EXPECT_EQ(rat.spotTimeOutTimer, 1);
    wall.SetActive(false);
    // Moves out to 4.5 tiles, near the edge of sight: with the torch this is still seen, without
    // it no longer.
    rat.object.SetPosition({0, 4.5f, -1});
    EXPECT_TRUE(Notices());
    torch.torchStatus = false;
    EXPECT_FALSE(Notices()) << "one tile less far in the dark";
    torch.torchStatus = true;
    rat.anim->SetBool("Working", true);
    // A value that neither outcome of a look would leave behind. Finding it unchanged shows that a
    // working rat turns back before the look begins.
    rat.spotTimeOutTimer = 3;
    EXPECT_FALSE(Notices());
    EXPECT_EQ(rat.spotTimeOutTimer, 3) << "it did not even look up";
}

TEST_F(EntitySensesTest, RunsAfterWhoIsNotTooStrong) {
    // Against a party of level 10 a gap of two levels is too much and a gap of one is not. The row
    // that pursues comes last, as the steps after the loop go on with the chase it started.
    for (const auto& [level, pursues] : {std::pair{8.f, false}, std::pair{9.f, true}}) {
        SCOPED_TRACE(level);
        game.party.allCharacterStats[0]->LVL = 10;
        rat.entityStats->LVL = level;
        rat.alertTimer = 4;
        rat.Run(rat.InitiatePursuitAttention("Attention2", false));
        EXPECT_EQ(rat.actionAlert->name, pursues ? "Attention2" : "Attention4");
        // Compares two truths: the timer has to be -10 exactly when the rat does not pursue.
        EXPECT_EQ(rat.spotTimeOutTimer == -10, !pursues);
        // The mark stands for about a second before the chase begins: nothing yet after 59 frames,
        // decided after 62.
        game.Frames(59);
        EXPECT_FALSE(state.pursuing);
        game.Frames(3);
        EXPECT_EQ(state.pursuing, pursues);
    }
    // Keeps a fight from breaking out when the rat comes close, so that its walk can be measured.
    leader.combatSafety = 100;
    rat.spotTimeOutTimer = -100;
    const float before = PlaceOf(rat).y;
    game.Frames(24);
    // In 24 frames, or 0.4 seconds, a walk of 2.5 tiles a second makes one tile and the chase one
    // and a half. The tolerance is about one frame of running.
    EXPECT_NEAR(before - PlaceOf(rat).y, 1.5f * 2.5f * 0.4f, 0.07f) << "half as fast again";

    leader.object.SetPosition({4, 3, -1});
    leader.pos = leader.object.Position();
    game.Frames(180);
    EXPECT_LT(Distance(PlaceOf(rat), {4, 3}), 0.01f) << "it follows wherever the leader goes";
    // The name of the wall matters here. It lies on the way to (8, 3), and meeting it ends the
    // chase.
    Wall({7, 3}, "TransparentFX").name = "MonsterBlockers";
    rat.InitiatePursuit({8, 3}, true);
    EXPECT_FALSE(state.pursuing) << "but not where the party is safe";
}

TEST_F(EntitySensesTest, LiesDownAndGetsUp) {
    rat.currentlyMoving = true;
    // A creature on the move does not lie down, so this first call has no effect.
    rat.PutToSleep();
    EXPECT_FALSE(rat.anim->GetBool("GoingToSleep"));
    rat.currentlyMoving = false;
    state.shadowWhileSleeping = false;
    rat.hideWhenAlseep = true;
    rat.PutToSleep();
    game.Frames(30);
    EXPECT_EQ(rat.anim->StateName(), "GoToSleep");
    // The flag follows the animation: while the rat is still lying down it counts as awake.
    // Getting up is the same, with the flag cleared by the time it stands.
    EXPECT_FALSE(state.sleeping);
    game.Frames(30);
    EXPECT_EQ(rat.anim->StateName(), "Sleep");
    EXPECT_TRUE(state.sleeping && state.unnoticed);
    EXPECT_FALSE(rat.myShadowSpriteRenderer->IsEnabled());
    rat.WakeUp();
    game.Frames(30);
    EXPECT_EQ(rat.anim->StateName(), "Wake");
    game.Frames(30);
    EXPECT_EQ(rat.anim->StateName(), "Stand");
    EXPECT_FALSE(state.sleeping);
    EXPECT_TRUE(rat.myShadowSpriteRenderer->IsEnabled());

    game.variables.myVariables->petName = rat.object.name;
    rat.PutToSleep();
    game.Frames();
    EXPECT_EQ(rat.anim->StateName(), "Stand") << "the party's pet stays awake";
}

TEST_F(EntitySensesTest, SleepsInItsOwnHours) {
    rat.randomSleepTime = rat.randomWakeTime = true;
    rat.sleepTime = 0.75f;
    rat.wakeTime = 0.25f;
    // The night wraps round the end of the day, from 0.75 up to 1 and on from 0 to 0.25. So 0.76
    // and 0.24 are both asleep, and a plain test for a time between the two bounds would fail.
    for (const auto& [time, sleeps] : {std::pair{0.5f, false}, {0.76f, true}, {0.24f, true}, {0.26f, false}}) {
        game.tracker.dayNightController->currentTimeOfDay = time;
        // Two seconds, enough to finish lying down or getting up before the flag is read.
        game.Frames(120);
        EXPECT_EQ(state.sleeping, sleeps) << time;
    }
}

TEST_F(EntitySensesTest, FleesFromWhoIsMuchStronger) {
    leader.SetEnabled(false);                       // it measures the fear of all in view anew
    game.party.allCharacterStats[0]->LVL = 12;
    // The leader is level 12. A gap of 9 gives no distance yet, a gap of 11 gives 2.
    for (const auto& [level, distance] : {std::pair{3.f, 0.f}, {1.f, 2.f}}) {
        rat.entityStats->LVL = level;
        rat.SetFleeLevels();
        EXPECT_EQ(rat.fleeBalance, distance);
    }
    rat.Run(rat.TemporaryFear(3, 1));
    rat.Run(rat.TemporaryFear(1, 2));
    // Fears add up: 2 from the levels, 3 for one second and 1 for two seconds. Each takes back its
    // own share when its time is over, so 6 falls to 3 and then to the lasting 2.
    EXPECT_EQ(rat.fleeBalance, 6);
    game.Frames(62);
    EXPECT_EQ(rat.fleeBalance, 3);
    game.Frames(60);
    EXPECT_EQ(rat.fleeBalance, 2);
    EXPECT_FALSE(state.fleeing);
    rat.canFlee = false;
    rat.SetFleeLevels();
    EXPECT_EQ(rat.fleeBalance, -1);
}

TEST_F(EntitySensesTest, Hides) {
    rat.ToggleStealth(false);
    EXPECT_TRUE(state.hidden && state.sneaking);
    // Sneaking goes at 0.7 of the usual 2.5. The flags and the speed change at once, while the
    // picture needs its frames to fade.
    EXPECT_EQ(rat.animalMoveSpeed, 1.75f);
    game.Frames(90);
    EXPECT_EQ(rat.mySpriteRenderer->OwnMaterial().GetFloat("_ShaderAlpha"), 0);
    rat.ToggleStealth(false);
    game.Frames(90);
    EXPECT_EQ(rat.mySpriteRenderer->OwnMaterial().GetFloat("_ShaderAlpha"), 1);
    EXPECT_EQ(rat.entityShadows->stealthMod, 1);
}

TEST_F(EntitySensesTest, TheSameMarkAgainTakesItAway) {
    const auto shown = [&](const char* mark) { rat.AddInterestMarker(mark); return rat.actionAlert ? rat.actionAlert->name : ""; };
    EXPECT_EQ(shown("Attention3"), "Attention3");
    EXPECT_EQ(shown("Attention3"), "");
    // In the test of the pursuit the same mark does appear, since alertTimer is set to 4 before.
    // Here no alert is running.
    EXPECT_EQ(shown("Attention2"), "") << "only in the first moment of an alert";
}

}
