/*
 * Springs traps in two ways. The first test builds a small game, fixes the dice and compares the
 * exact damage of a saved or failed throw. The others travel through real places on foot, where
 * clicks lead the party into a trap, to its disarming or to a trapped chest, and measure harm
 * through the running total of damage taken. They set difficulties far too high or too low so that
 * the outcome does not hang on a throw.
 */
#include "combat/CombatController.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "lifecycle/StatTracker.h"
#include "platform/Random.h"
#include "rules/EntityStats.h"
#include "story/TriggerController.h"
#include "tests/Game.h"
#include "tests/world/OnFoot.h"
#include "world/SecretBase.h"
#include "world/SecretController.h"
#include "world/StashBase.h"
#include "world/StashController.h"
#include "world/TrapController.h"

namespace {

TEST(Traps, StrikeWhoeverDoesNotSaveInTime) {
    struct Case { const char* when; bool seen, half; int roll; int lost; };
    // A save needs roll + reflex to reach the difficulty: 4 + 5 = 9 fails against 10, and 5 + 5 =
    // 10 holds. Unseen, the trap needs 10 more, so 14 + 5 = 19 fails and 15 + 5 = 20 holds. A
    // quarter of 30 is 7.5 and costs 8; a save halves it to 4 or, without half damage, takes
    // nothing.
    for (const Case& c : {
        Case{"too slow",                    true,  true,  4,  8},
        Case{"just in time",                true,  true,  5,  4},
        Case{"in time, and free",           true,  false, 5,  0},
        Case{"nobody had seen it",          false, true,  14, 8},
        Case{"nobody had, but by luck",     false, true,  15, 4},
    }) {
        SCOPED_TRACE(c.when);
        Game game;
        EntityStats& kara = game.AddHero("Kara");
        game.AddLeader();
        kara.totalMaxHP = kara.maxHP = kara.hitPoints = kara.totalHitPoints = 30;
        kara.reflex = 5;
        const Handle<Object> holder = Content::Template("Prefabs/Traps/loose_stones")->Copy();
        TrapController& trap = *holder->Child("Trap")->Get<TrapController>();
        holder->Get<SecretController>()->thisSecret->found = c.seen;
        trap.numberToDamage = 5;                                // more than there are
        trap.difficulty = 10;
        trap.dmgPercent = 0.25f;
        trap.halfDamageOnSave = c.half;
        trap.m_DamageType = TrapController::DamageType::None;
        // The values are used up in this order, so a draw added or moved inside ActivateTrap would
        // shift the save to another number.
        Random::Next({0, 0, double(c.roll), 2});                // the sound, the victim, the save, the damage that the percentage replaces
        trap.ActivateTrap(false);
        EXPECT_EQ(30 - kara.hitPoints, c.lost);
        EXPECT_FALSE(holder->IsActive()) << "it strikes once";
        // Goes back to seeded numbers, so the fixed ones do not reach into the next case.
        Random::Seed(1);
    }
}

struct OnTheWay : OnFoot {
    static int Harm() { return Progress().statTracker->damageTaken; }
};

TEST_F(OnTheWay, LooseStonesFallOnWhoeverOverlooksThem) {
    Travel("underground_Zezivarod_Caverns_lvl1", {41, -33});
    SecretController& secret = Find<SecretController>("Loose stones");
    secret.thisSecret->attempted = true;
    secret.recheckTime = 1e6f;                                  // nobody looks
    secret.object.Child("Trap")->Get<TrapController>()->difficulty = 99;
    const int before = Harm();
    // The handle is taken before the walk, so the trap can still be asked about after it has
    // struck.
    const Handle<Object> trap = secret.object;
    ClickOn({48, -33});
    EXPECT_FALSE(trap->IsActive());
    EXPECT_GT(Harm(), before);
    Travel("underground_Zezivarod_Caverns_lvl1", {48, -33});
    EXPECT_FALSE(Object::FindActive("Loose stones")) << "they have fallen";
}

TEST_F(OnTheWay, SeenTrapsAreDisarmed) {
    Travel("underground_Zezivarod_Caverns_lvl1", {41, -33});
    SecretController& secret = Find<SecretController>("Loose stones");
    secret.object.Child("Trap")->Get<TrapController>()->difficulty = 1;
    // Noticing depends on throws made over time, so the test waits up to 6000 frames for it.
    ASSERT_TRUE(WaitFor(6000, [&] { return secret.thisSecret->found; })) << "sooner or later somebody sees them";
    stage.Frames(30);
    Look("trap_seen");
    const Handle<Object> trap = secret.object;
    ClickOn(*trap);
    ASSERT_TRUE(IsOn(Shown().disarmController)) << "the leader stops before the wire";
    EXPECT_TRUE(trap->IsActive());
    Look("trap_panel");
    const int before = Harm();
    Press("Lock/Disarm");
    EXPECT_TRUE(IsSaid("Disarmed"));
    Look("trap_gone");
    EXPECT_FALSE(trap->IsActive());
    EXPECT_EQ(Harm(), before);
    EXPECT_FALSE(IsOn(Shown().disarmController));
    // The same spot that brought the stones down on the party in the test before; with the trap
    // gone the leader gets all the way there.
    ClickOn({48, -33});
    EXPECT_EQ(Vec2(Leader().object.Position()), (Vec2{48, -33}));
}

TEST_F(OnTheWay, ANeedleWaitsInTheLock) {
    Travel("underground_RenaultsShelter", {36, 21});
    StashController& chest = Find<StashController>("Chest behind the drain");
    Find<SecretController>("Needle").recheckTime = 1e6f;
    Find<SecretController>("Needle").thisSecret->attempted = true;
    // The lock is easy and the needle cannot be withstood, so one attempt both opens the chest and
    // springs the trap.
    chest.lockDifficulty = 1;
    chest.trapController->difficulty = 99;
    const int before = Harm();
    ClickOn(chest.object);
    Press("Lock/Pick");
    stage.Frames(70);
    EXPECT_TRUE(Shown().stashIsOpen);
    EXPECT_GT(Harm(), before);
    EXPECT_FALSE(Party().allCharacterStats[0]->statChange.IsEmpty()) << "its poison works on whoever leads, too";
    EXPECT_TRUE(chest.trapController->disabled);
    Look("needle");
    Press("Container/Close");
    // Read after the first blow, so further harm has to come from the poison.
    const int struck = Harm();
    EXPECT_TRUE(WaitFor(6000, [&] { return Harm() > struck + 1; })) << "and takes life for a while";

    // The last of the party opens it.
    for (const Handle<EntityStats>& hero : Party().allCharacterStats) hero->hitPoints = hero->totalHitPoints = 1;
    TrapController& trap = *chest.trapController;
    // The needle is armed again by hand. The lock has been picked already, so a click is enough,
    // and 50 damage to up to 6 heroes with 1 hit point each leaves nobody standing before the
    // chest can open.
    trap.disabled = false;
    trap.numberToDamage = 6;
    trap.dmgMin = trap.dmgMax = 50;
    ClickOn(chest.object);
    stage.Frames(10);
    EXPECT_FALSE(Shown().stashIsOpen) << "nobody is left to look into it";
}

}
