/*
 * Checks how the party regains life and mana, step by step through HealStats and in one stroke
 * through SetPartyHealth, and how timed changes to its attributes run out. The tests set pools,
 * states and camp flags by hand, call a party method and read the results back from the heroes and
 * the shared variables. Whole points and their fractions are kept apart, so a gain of 1.25 shows
 * up as one point and a remainder of 0.25. Several tests call the party more than once, and the
 * later calls build on what the earlier ones left.
 */
#include "core/SceneBase.h"
#include "lifecycle/StatTracker.h"
#include "presentation/ToggleLight.h"
#include "rules/BuffController.h"
#include "rules/Leveler.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "tests/Game.h"
#include "world/EntityState.h"

namespace {

// Kara and Brom of level 4, with 40 life and 40 mana at most. There is room for 0.5 points of the least gain.
struct Party : Game {
    // Members are built in the order they are declared, so the camp is served and both heroes
    // exist before the constructor body runs.
    ToggleLight& camp = Serve(tracker.toggleLight);
    EntityStats &kara = Make("Kara"), &brom = Make("Brom");

    Party() {
        Serve(tracker.buffController);
        Serve(tracker.leveler).messageQueuer = Serve(tracker.messageQueuer);
        scene.thisScene = New<SceneBase>();
        settings.tiredValue = 0;
    }
    EntityStats& Make(const char* name) {
        EntityStats& hero = AddHero(name);
        hero.LVL = 4;
        hero.hitPointBase = hero.magicPointBase = 4;
        hero.totalMaxHP = hero.totalMaxMP = hero.maxHP = hero.maxMP = 40;
        SetPools(hero, 10);
        return hero;
    }
    // Sets the current and total pools alike but leaves the maximums as they are, so a test can
    // change either side by itself.
    static void SetPools(EntityStats& hero, float points) { hero.hitPoints = hero.totalHitPoints = hero.manaPoints = hero.totalManaPoints = points; }
    EntityState& StateOf(const EntityStats& hero) { return *hero.entityController->entityState; }
};

} // namespace

TEST(PartyHealing, AMagicFireIsFeltInItsOwnGame) {
    Party game;
    game.kara.totalMaxMP = 400;
    game.StateOf(game.kara).sleeping = true;
    // Going back to 0 after 1 shows that nothing of the fire lingers. A sleeper gains 2.5 life and
    // 6 mana without it, and 1.25 life and 11 mana with it.
    for (const int fire : {0, 1, 0}) {
        SCOPED_TRACE(fire);
        game.SetPools(game.kara, 10);
        // The checks add the remainder to the whole points, so a fraction left from the round
        // before would spoil the sum.
        game.kara.hitPointsRemainder = game.kara.manaPointsRemainder = 0;
        // The object itself is replaced, not just its value. A party that held on to the former
        // one would go on reading the old campfireState.
        game.variables.myVariables = New<VariableBase>();               // another game has been loaded
        game.variables.myVariables->campfireState = fire;
        game.party.HealStats();
        EXPECT_EQ(game.kara.hitPoints + game.kara.hitPointsRemainder, fire == 1 ? 11.25f : 12.5f);
        EXPECT_EQ(game.kara.manaPoints + game.kara.manaPointsRemainder, fire == 1 ? 21 : 16);
    }
}

TEST(PartyHealing, TimeHealsTheStanding) {
    struct Case { const char* when; float tired, tiredness; bool camps, sleeps, atInn; float life, lifeLeft; };
    // The plain gain is 1.25, so 10 becomes 11 with 0.25 left over. Sleep doubles it to 2.5, and a
    // tiredness of 0.5 halves that again to 1.25 unless the party is at an inn. With tiredValue at
    // 2 and a tiredness of 0 there is no gain on the way, but the plain 1.25 at an inn.
    for (const Case& c : {
        Case{"on the way",                           0, 0,    false, false, false, 11, 0.25f},
        Case{"asleep it goes twice as fast",         0, 0,    true,  true,  false, 12, 0.5f},
        Case{"weariness halves it in camp",          2, 0.5f, true,  true,  false, 11, 0.25f},
        Case{"but not at an inn",                    2, 0.5f, true,  true,  true,  12, 0.5f},
        Case{"the rested gain nothing",              2, 0,    false, false, false, 10, 0},
        Case{"except at an inn",                     2, 0,    false, false, true,  11, 0.25f},
    }) {
        SCOPED_TRACE(c.when);
        Party game;
        game.settings.tiredValue = c.tired;
        game.variables.myVariables->tiredness = c.tiredness;
        game.camp.camping = c.camps;
        game.StateOf(game.kara).sleeping = c.sleeps;
        if (c.atInn) game.scene.thisScene->m_CampStatus = SceneBase::CampStatus::Inn;
        game.party.HealStats();
        EXPECT_EQ(game.kara.hitPoints, c.life);
        EXPECT_EQ(game.kara.hitPointsRemainder, c.lifeLeft);
        EXPECT_EQ(game.kara.totalManaPoints > 10, c.life > 10);         // at least one point in each step
        // Tiredness falls by 0.01 in just those cases where life rises, for example from 0.5 to
        // 0.49. It does not stop at zero: a start of 0 is expected to end at -0.01.
        EXPECT_NEAR(game.variables.myVariables->tiredness, c.tiredness - (c.life > 10 ? 0.01f : 0), 0.0001f);
    }
}

TEST(PartyHealing, TheFallenNeedACampAndAHelper) {
    Party game;
    Party::SetPools(game.brom, 0);
    const CombatController& fighter = *game.brom.entityController->combatController;
    game.brom.entityController->SetDead(true);
    // Three whole points wait in the remainder. They must not raise the dead in the first call,
    // nor be added in the second, which ends at 1 and not at 4.
    game.brom.hitPointsRemainder = 3;
    game.party.HealStats();
    EXPECT_EQ(game.brom.totalHitPoints, 0);
    EXPECT_EQ(game.brom.totalManaPoints, 0);

    // Both conditions are met from here on: the party camps, and Kara is the helper with FirstAid
    // at 5.
    game.camp.camping = true;
    game.ui.firstAider = game.kara.object;
    for (const Ref<SkillBase>& skill : game.kara.skillsHolder->mySkills) if (skill->skillName == "FirstAid") skill->skill_Lvl = 5;
    game.party.HealStats();
    EXPECT_EQ(game.party.firstAidBonus, 5);
    EXPECT_EQ(game.brom.totalHitPoints, 1);
    EXPECT_FALSE(fighter.isDead || game.StateOf(game.brom).dead);
    EXPECT_EQ(game.variables.myVariables->statTracker->resuscitations, 1);
}

TEST(PartyHealing, SumsOverTheParty) {
    Party game;
    // Kara now has 60 of 40. The first sum counts her up to her maximum, 40 + 10 = 50, while the
    // second follows hitPoints, which are still 10 for each hero, and gives 20.
    game.kara.totalHitPoints = 60;                  // some of it lent
    game.party.AssessMaxDrainStats();
    EXPECT_EQ(game.party.totalPartyMaxHealth, 80);
    EXPECT_EQ(game.party.totalPartyHealth, 50);
    game.party.AssessDrainStats();
    EXPECT_EQ(game.party.totalPartyHealth, 20);
    EXPECT_EQ(game.party.totalPartyMaxHealth, 80);
    game.StateOf(game.brom).petrified = true;
    game.party.AssessMaxDrainStats();
    EXPECT_EQ(game.party.totalPartyMaxHealth, 40) << "nobody waits for a stone to get well";
}

TEST(PartyHealing, HealsEverybodyAtOnce) {
    Party game;
    game.kara.totalMaxHP = game.brom.totalMaxHP = 10;
    Party::SetPools(game.kara, 1);
    Party::SetPools(game.brom, 0);
    game.brom.entityController->combatController->isDead = game.StateOf(game.brom).petrified = true;
    game.AddLeader({5, 5});
    EXPECT_FALSE(game.brom.object.IsActive());
    // A quarter of 10 is 2.5 and gives 2 points, so Kara goes from 1 to 3 and Brom from 0 to 2.
    // Mana stays as it was because the second argument is false, and the third one lets Brom
    // return from stone.
    game.party.SetPartyHealth(0.25f, false, true, false);
    EXPECT_TRUE(game.brom.object.IsActive()) << "and comes along again";
    EXPECT_EQ(game.kara.hitPoints, 3) << "2.5 counts as 2";
    EXPECT_EQ(game.kara.manaPoints, 1);
    EXPECT_EQ(game.brom.hitPoints, 2);
    EXPECT_FALSE(game.brom.entityController->combatController->isDead || game.StateOf(game.brom).petrified);
    // One hundredth of 10 would be 0.1, which is raised to a whole point. This time the second
    // argument is true, so mana gains its point too.
    game.party.SetPartyHealth(0.01f, true, false, false);
    EXPECT_EQ(game.kara.hitPoints, 4) << "1 at least";
    EXPECT_EQ(game.kara.manaPoints, 2);
    // Just petrified is set here, not isDead. Without the third argument even full healing has to
    // leave him dead.
    game.StateOf(game.brom).petrified = true;
    game.party.SetPartyHealth(1, true, false, false);
    EXPECT_TRUE(game.brom.entityController->combatController->isDead) << "no bed wakes a stone";
}

TEST(PartyHealing, WhatWorkedGoesOnAfterLoading) {
    Party game;
    // Hands the party a change as a saved game would hold it, with title, time left and strength,
    // and returns the same object so that the caller can see what was filled in.
    const auto suffer = [&](const char* title, float timer) {
        const Ref<StatChangeBase> payload = New<StatChangeBase>();
        payload->statChangeTitle = title;
        payload->statTimer = timer;
        payload->modSTR = 3;
        game.party.RegenerateStatChanges(game.kara, {}, payload);
        return payload;
    };
    suffer("Might", 2);
    // The test never sets modCriticalRate, so the value must have been worked out from the title.
    EXPECT_EQ(suffer("Acuity", 9)->modCriticalRate, 0.02f);
    EXPECT_EQ(game.kara.statChange.Count(), 2);
    EXPECT_EQ(game.kara.statChangeBase.Count(), 2);
    // Both changes add 3 to a strength of 10. When Might ends, 13 remains.
    EXPECT_EQ(game.kara.totalSTR, 16);
    // Might has a timer of 2 and is gone after the third call, while Acuity with 9 stays in the
    // hero's list and in the global one.
    for (int step = 0; step < 2; ++step) { game.party.CycleDownEffects(); game.Frames(); }
    game.party.CycleDownEffects();
    EXPECT_EQ(game.kara.statChange.Count(), 1);
    EXPECT_EQ(game.kara.totalSTR, 13);
    EXPECT_EQ(game.variables.globalStatChangesList.Count(), 1);
}
