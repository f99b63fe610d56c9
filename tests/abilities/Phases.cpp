/*
 * Checks how an ability is started by name, continued in a second phase, given up and ended. Kicks
 * is a small family made for this; callAbilityFunction puts it on the cycler's object, and its
 * counters show which methods really ran. The cycler's activeAbilityName and its waiting flags
 * carry the state between phases, so a test's calls depend on the ones before them. The later
 * tests let time pass between a cast and its end, and change whose turn it is meanwhile.
 */
#include "tests/Battle.h"
#include "abilities/AbilityFamily.h"
#include "input/BinaryChoiceController.h"
#include "platform/Log.h"

// Whatever a family describes is there.
class Kicks : public AbilityFamily {
    DESCRIBED(Kicks, AbilityFamily)
    FIELD(int, stomps);
    FIELD(int, hits);
    // Leaves the battle waiting with opponents offered, which is the state that a second phase or
    // a repeated call starts from.
    void Stomp() { ++stomps; OfferOpponents(); Battle().waitingForResponse = true; }
    void Stomp_Phase2() { hits += Hits().defenders.Count(); }
    Routine SlowKick() {
        co_await Seconds(0.5f);
        // Adds 1 if the caster is still the first controller, which is Kara since the fixture adds
        // her first. It is asked after the wait, when another fighter may have the turn.
        hits += &Caster() == &*Battle().allCombatController[0];
        End(0);
    }
};
DESCRIBE(Kicks, Stomp, Stomp_Phase2, SlowKick);

namespace {

struct Phases : testing::Test {
    Battle battle;
    EntityStats &kara = battle.AddHero("Kara", {0, 0}), &rat = battle.AddEnemy("rat", {1, 0});
    CombatAbilities& abilities = battle.abilities;
    CombatCycler& cycler = battle.cycler;
    CombatCalculator& hits = battle.calculator;
    Phases() {
        battle.BeginTurn(kara);
        // Both ranges begin at 1, so a range changed for an ability can be seen to return to the
        // weapon's.
        Battle::Fighter(kara).weaponController->weaponMaxRange = cycler.tempMaxRange = 1;
        battle.Need(battle.tracker.keyMapperController);
        battle.Need(battle.tracker.uiJoystickController);
        battle.Need(battle.tracker.binaryChoiceController);
    }
    // Empty until an ability of the family has been called, hence the ASSERT_TRUE before its first
    // use.
    Handle<Kicks> Family() { return cycler.object.Get<Kicks>(); }
};

}

TEST_F(Phases, AreFoundByTheirNames) {
    hits.defenders = {rat.object};
    abilities.addToHitMod = 3;
    abilities.splashMod = 0.5f;
    // Starting clears the defenders and addToHitMod left from before, but splashMod survives.
    abilities.callAbilityFunction("Stomp", kara);
    ASSERT_TRUE(Family());
    EXPECT_EQ(Family()->stomps, 1);
    EXPECT_EQ(cycler.activeAbilityName, "Stomp");
    EXPECT_TRUE(hits.defenders.IsEmpty());
    EXPECT_EQ(abilities.addToHitMod, 0);
    EXPECT_EQ(abilities.splashMod, 0.5f);

    // Kara goes first on purpose. She is not among the offered opponents, so the phase does not
    // run, hits stays 0 and Stomp remains active. The rat then brings hits to 1.
    for (EntityStats* pressed : {&kara, &rat}) {
        hits.defenders = {pressed->object};
        abilities.callAbilityFunction("Stomp_Phase2", kara);
        EXPECT_EQ(Family()->hits, pressed == &rat) << "only whom it offers";
        EXPECT_EQ(cycler.activeAbilityName, pressed == &rat ? "Stomp_Phase2" : "Stomp");
    }
    EXPECT_EQ(cycler.object.GetAll<Kicks>().Count(), 1);

    Log::Collector log;
    abilities.callAbilityFunction("Unheard", kara);
    EXPECT_EQ(cycler.activeAbilityName, "") << "it keeps nobody waiting";
    EXPECT_TRUE(log.errors.empty());
}

TEST_F(Phases, TheSameAgainGivesItUp) {
    abilities.callAbilityFunction("Stomp", kara);
    cycler.moveAbility = cycler.castingSpell = true;
    cycler.tempMaxRange = 7;
    // Calling the active ability again cancels it instead of running it: stomps stays 1, the flags
    // fall and the range drops from 7 to the weapon's 1. The rat, one tile away, is on offer
    // again.
    abilities.callAbilityFunction("Stomp", kara);
    EXPECT_EQ(Family()->stomps, 1);
    EXPECT_EQ(cycler.activeAbilityName, "");
    EXPECT_FALSE(cycler.waitingForResponse || cycler.moveAbility || cycler.castingSpell);
    EXPECT_EQ(cycler.tempMaxRange, 1);
    EXPECT_TRUE(cycler.highlightedOpponents.Contains(rat.object)) << "her weapon may strike again";
}

TEST_F(Phases, OnlyWhomThePlayerLeadsGetsOptionsBack) {
    struct Case { const char* when; bool isRat, isDead, isBack; };
    for (const Case& c : {Case{"a hero", false, false, true}, Case{"a monster", true, false, false}, Case{"a fallen hero", false, true, false}}) {
        SCOPED_TRACE(c.when);
        battle.BeginTurn(c.isRat ? rat : kara);
        cycler.currentEntityController->isDead = c.isDead;
        cycler.showAvailableMoves = false;
        abilities.ResetButton(true);
        EXPECT_EQ(cycler.showAvailableMoves, c.isBack);
        // The bool counts as a number here: exactly one opponent, the rat, or none.
        EXPECT_EQ(cycler.highlightedOpponents.Count(), c.isBack);
    }
}

TEST_F(Phases, ATurnEndsOnce) {
    struct Case { const char* when; bool ends, isNextOne; int order; };
    // In the last row the rat's turn begins while the ending still waits. The order must then stay
    // at 0, or the rat would lose a turn that has just begun.
    for (const Case& c : {Case{"goes on", false, false, 0}, Case{"ends", true, false, 1}, Case{"the blow has ended it before", true, true, 0}}) {
        SCOPED_TRACE(c.when);
        battle.BeginTurn(kara);
        Battle::Fighter(kara).numberOfActionsLeft = 1;
        cycler.entityCycleNum = 0;
        cycler.turnCycleStarted = false;
        abilities.executingAbilityOrSpell = cycler.castingSpell = true;
        abilities.Run(abilities.EndSpellCasting(0.45f, c.ends));
        // 0.2 of the 0.45 seconds have passed, so the spell still counts as being cast. Three more
        // frames make 0.5.
        battle.Frames(2, 0.1f);
        EXPECT_TRUE(abilities.executingAbilityOrSpell);
        if (c.isNextOne) battle.BeginTurn(rat);
        battle.Frames(3, 0.1f);
        EXPECT_FALSE(abilities.executingAbilityOrSpell || cycler.castingSpell);
        EXPECT_EQ(cycler.entityCycleNum, c.order);
        cycler.combatCycler.Stop();
    }
}

// Its caster has died of it, say, and the next one moves.
TEST_F(Phases, WhatComesTooLateIsStillItsCastersAndEndsNobodysTurn) {
    for (const bool isLate : {false, true}) {
        battle.BeginTurn(kara);
        // Each has one action left, so an end charged to the wrong fighter would show as a change
        // in entityCycleNum.
        Battle::Fighter(kara).numberOfActionsLeft = Battle::Fighter(rat).numberOfActionsLeft = 1;
        cycler.entityCycleNum = 0;
        cycler.turnCycleStarted = false;
        abilities.callAbilityFunction("SlowKick", kara);
        battle.Frames(2, 0.1f);
        // Changes the turn after 0.2 seconds, before SlowKick wakes at 0.5.
        if (isLate) {
            ++cycler.turnNumber;
            battle.BeginTurn(rat);
        }
        battle.Frames(8, 0.1f);
        // The counter is carried over from the first pass: 1 on time, then 2. The second point is
        // Kara's as well, although the rat has the turn by then.
        EXPECT_EQ(Family()->hits, isLate ? 2 : 1);
        EXPECT_EQ(cycler.entityCycleNum, !isLate);
        cycler.combatCycler.Stop();
        // Leaves no ability active, since calling SlowKick while it was still active would give it
        // up instead of starting it.
        abilities.ResetButton(false);
    }
}
