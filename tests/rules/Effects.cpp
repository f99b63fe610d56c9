/*
 * Checks effects from start to end: which of two with the same title stays, how stacked ones add
 * up, when they break or run out, what is drawn for them and how they hurt. Put fills in the
 * numbers, lists the effect globally and calls Created and Initiate, after which it has its place
 * on Kara or has yielded to a rival. The tests then drive it through CycleDown, DealDamage or
 * ReturnStatsToNormal. An effect is kept on several lists at once, and IsListed checks that they
 * agree. Random::Next fixes the coming rolls, so that outcomes can be foretold.
 */
#include "combat/CombatCycler.h"
#include "core/SpellBase.h"
#include "lifecycle/StatTracker.h"
#include "platform/Animator.h"
#include "platform/Content.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "presentation/DayNightController.h"
#include "presentation/ToggleLight.h"
#include "rules/BuffController.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "tests/Game.h"
#include "world/EntityState.h"

// A hero, and what works on her for a time.
struct Effects : Game {
    BuffController& buffs = Serve(tracker.buffController);
    ToggleLight& torch = Serve(tracker.toggleLight);
    DayNightController& clock = Serve(tracker.dayNightController);
    EntityStats& kara = AddHero("Kara");
    CombatController& body = *kara.entityController->combatController;

    Effects() { body.anim = kara.object.Add<Animator>(); }

    // The numbers go in before Created and Initiate, because there they are weighed against an
    // effect of the same title. The returned reference may be to an effect that lost and is off
    // the lists already; use it before the next frames, which destroy the loser.
    StatChange& Put(const std::string& title, float timer, const std::function<void(StatChangeBase&)>& fill = {}, bool canStack = false) {
        StatChange& change = *kara.object.Add<StatChange>();
        change.attachedTo = kara.object;
        change.buffController = buffs;
        change.canStack = canStack;
        change.SB->statChangeTitle = title;
        change.SB->statTimer = timer;
        if (fill) fill(*change.SB);
        variables.globalStatChangesList.Add(change);
        change.Created();
        change.Initiate();
        return change;
    }

    // Kara's own lists must agree with the BuffController's list and the global one. An effect
    // that is on her but missing from either of the other two, or gone from her but still there,
    // fails the test here, whatever the caller expects.
    bool IsListed(const StatChange& change) const {
        const Handle<StatChange> wanted = const_cast<StatChange&>(change);
        const bool onBearer = kara.statChange.Contains(wanted) && kara.statChangeBase.Contains(change.SB);
        EXPECT_EQ(onBearer, buffs.statList.Contains(wanted));
        EXPECT_EQ(onBearer, variables.globalStatChangesList.Contains(wanted));
        return onBearer;
    }
};

TEST(Effects, OfOneTitleTheStrongerStays) {
    struct Case { const char* when; float oldSTR, newSTR, oldDamage, newDamage; bool ongoing, newStays; };
    // Without ongoingEffect the strength decides, and a tie goes to the old one: -4 is not above
    // -1, so the first curse stays. With ongoingEffect the cases differ in damage per turn, and
    // there a tie goes to the new one: 4 against 4 keeps the second.
    for (const Case& c : {
        Case{"the new one is stronger",  2,  3, 0, 0, false, true},
        Case{"equal: the old one",       3,  3, 0, 0, false, false},
        Case{"a curse is no strength",  -1, -4, 0, 0, false, false},
        Case{"worse poison",             0,  0, 4, 5, true,  true},
        Case{"equal poison: the new",    0,  0, 4, 4, true,  true},
        Case{"weaker poison",            0,  0, 5, 4, true,  false},
    }) {
        SCOPED_TRACE(c.when);
        Effects game;
        const auto make = [&](float strength, float damage) -> StatChange& {
            return game.Put("Spell", 5, [&](StatChangeBase& change) { change.modSTR = strength; change.maxDamagePerTurn = damage; change.ongoingEffect = c.ongoing; });
        };
        StatChange& other = game.Put("Other", 5);
        StatChange& old = make(c.oldSTR, c.oldDamage);
        StatChange& fresh = make(c.newSTR, c.newDamage);
        EXPECT_TRUE(game.IsListed(other));
        EXPECT_EQ(game.IsListed(old), !c.newStays);
        EXPECT_EQ(game.IsListed(fresh), c.newStays);
        game.Frames();
        EXPECT_EQ(game.kara.object.GetAll<StatChange>().Count(), 2);
    }
}

TEST(Effects, TonicsAddUp) {
    Effects game;
    StatChange& first = game.Put("STR", 10, [](StatChangeBase& change) { change.modSTR = 2; change.modResistShock = 5; change.damageMultiplier = 1.5f; change.stunned = 1; });
    const auto more = [](StatChangeBase& change) { change.modSTR = 3; change.modResistAcid = 7; change.stunned = 1; };
    StatChange& second = game.Put("STR", 12, more, true);
    StatChange& third = game.Put("STR", 4, [&](StatChangeBase& change) { more(change); change.damageMultiplier = 2; }, true);
    EXPECT_TRUE(game.IsListed(first));
    EXPECT_FALSE(game.IsListed(second) || game.IsListed(third));
    // Both later tonics are absorbed into the first and not listed themselves. Bonuses are summed,
    // 2 + 3 + 3 here and 1.5 + 2 for the damage multiplier, which the second tonic leaves alone.
    // The stun stays at 1 although all three bring it, and the longest time wins, 12 out of 10, 12
    // and 4.
    EXPECT_EQ(first.SB->modSTR, 8);
    EXPECT_EQ(first.SB->modResistShock, 5);
    EXPECT_EQ(first.SB->modResistAcid, 14);
    EXPECT_EQ(first.SB->stunned, 1);
    EXPECT_EQ(first.SB->statTimer, 12);
    EXPECT_EQ(first.SB->damageMultiplier, 3.5f);

    // Nothing joins what lasts for ever.
    first.SB->permanent = true;
    game.Put("STR", 1, more, true);
    EXPECT_EQ(first.SB->modSTR, 8);
    // A permanent effect does not count down, so the timer keeps its 12.
    first.CycleDown();
    EXPECT_EQ(first.SB->statTimer, 12);
}

TEST(Effects, EndWhenTimeIsUpOrTheyBreak) {
    struct Case { const char* when; const char* title; const char* name; float timer; int roll; bool rain; float mired; int steps; float rooted; bool ongoing, lasts; };
    // A roll of 0 fails and 1 succeeds, so the limit lies between them. Rain has to add more than
    // 24 to lift a roll of -24 over it, and does so for OnFire but not for Mire. A roll of 50
    // would break an effect, but mired holds while moveLimit is 3, and a rooted one spends the
    // round on letting go.
    for (const Case& c : {
        Case{"time left",               "Slow",   "",              2, 0,   false, 0, 0, 0, false, true},
        Case{"time is up",              "Slow",   "",              1, 0,   false, 0, 0, 0, false, false},
        Case{"trails never run out",    "Trail",  "Trailing",      1, 0,   false, 0, 0, 0, false, true},
        Case{"roll falls short",        "Mire",   "",              9, 0,   false, 0, 0, 0, true,  true},
        Case{"roll just does",          "Mire",   "",              9, 1,   false, 0, 0, 0, true,  false},
        Case{"rain quenches",           "OnFire", "",              9, -24, true,  0, 0, 0, true,  false},
        Case{"but only fire",           "Mire",   "",              9, -24, true,  0, 0, 0, true,  true},
        Case{"a mire holds walkers",    "Mire",   "",              9, 50,  false, 1, 3, 0, true,  true},
        Case{"until they stand",        "Mire",   "",              9, 50,  false, 1, 0, 0, true,  false},
        Case{"roots let go first",      "Roots",  "grasp_1-1",     9, 50,  false, 0, 0, 1, true,  true},
    }) {
        SCOPED_TRACE(c.when);
        Effects game;
        game.clock.isRaining = c.rain;
        game.body.moveLimit = c.steps;
        StatChange& change = game.Put(c.title, c.timer, [&](StatChangeBase& numbers) {
            numbers.effectName = c.name;
            numbers.mired = c.mired;
            numbers.rooted = c.rooted;
            numbers.ongoingEffect = c.ongoing;
        });
        if (c.ongoing) Random::Next({double(c.roll)});
        change.CycleDown();
        EXPECT_EQ(game.IsListed(change), c.lasts);
        // Holds in the roots case too, where it starts at 1: the round that leaves the effect
        // standing takes away its grip.
        EXPECT_EQ(change.SB->rooted, 0);
    }
}

TEST(Effects, CountInTheBearersNumbers) {
    Effects game;
    game.kara.STR = 10;
    StatChange& ox = game.Put("Ox", 5, [](auto& change) { change.modSTR = 4; change.stunned = 1; });
    EXPECT_EQ(game.kara.totalSTR, 14);
    EXPECT_TRUE(game.kara.stunned);
    game.Put("Ox", 5, [](auto& change) { change.modSTR = 6; });
    // 16 and not 20: the weaker ox is replaced, and the stun it brought goes with it.
    EXPECT_EQ(game.kara.totalSTR, 16);
    EXPECT_FALSE(game.kara.stunned);
    EXPECT_FALSE(game.IsListed(ox));
}

TEST(Effects, MarksStayUntilTheLastOfThemEnds) {
    Effects game;
    StatChange& first = game.Put("Poisoned", 3);
    StatChange& chill = game.Put("Chilled", 3);
    game.body.animSpeed = 0.75f;
    game.body.poisoned = game.body.chilled = true;
    // A bare record with no StatChange behind it. Its title alone keeps the poisoned mark on when
    // the first effect ends, while the chilled mark has nothing left to hold it.
    const Ref<StatChangeBase> another = New<StatChangeBase>();
    another->statChangeTitle = "Poisoned";
    game.kara.statChangeBase.Add(another);

    first.ReturnStatsToNormal();
    EXPECT_TRUE(game.body.poisoned && game.body.chilled);
    EXPECT_EQ(game.torch.torchLightRangeAdd, 1);
    chill.ReturnStatsToNormal();
    EXPECT_FALSE(game.body.chilled);
    EXPECT_EQ(game.body.anim->speed, 0.75f);
}

// A loaded game gives an effect its numbers when it is on its bearer's list already.
TEST(Effects, RevivedOnesAreSavedAgain) {
    Effects game;
    const Ref<StatChangeBase> saved = New<StatChangeBase>();
    saved->statChangeTitle = "Acuity";
    StatChange& change = *game.kara.object.Add<StatChange>();
    // The saved record replaces the effect's own before Created and Initiate run. It must end up
    // on her list once, neither doubled nor exchanged for a new one.
    change.SB = saved;
    change.Created();
    change.Initiate();
    ASSERT_EQ(game.kara.statChangeBase.Count(), 1);
    EXPECT_EQ(game.kara.statChangeBase[0], saved);
    change.ReturnStatsToNormal();
    EXPECT_TRUE(game.kara.statChangeBase.IsEmpty());
}

TEST(Effects, OnWeaponsBelongToTheItem) {
    Effects game;
    ItemHolder& sword = game.Add<ItemHolder>("sword_1-1");
    sword.itemBase = New<ItemBase>();
    const auto bless = [&](float damage) -> StatChange& {
        StatChange& blessing = *sword.object.Add<StatChange>();
        blessing.itemHolderStats = sword;
        blessing.buffController = game.buffs;
        blessing.SB->statChangeTitle = "Blessing";
        blessing.SB->modHolyDamage = damage;
        blessing.SB->statTimer = 2;
        blessing.Initiate();
        return blessing;
    };
    bless(2);
    StatChange& better = bless(3);
    ASSERT_EQ(sword.itemBase->statChangeBase.Count(), 1);
    EXPECT_EQ(sword.itemBase->statChangeBase[0], better.SB);
    // Two rounds use up the statTimer of 2. The BuffController passes the tick on to the effects,
    // so the blessing is not called directly.
    game.buffs.CycleDown();
    game.buffs.CycleDown();
    EXPECT_TRUE(sword.itemBase->statChangeBase.IsEmpty() && sword.statChange.IsEmpty() && game.buffs.statList.IsEmpty());
}

// ---- What is seen

TEST(Effects, ShowIceThatMeltsFirst) {
    Effects game;
    if (Content::Folder() != contentFolder) Content::Open(contentFolder);
    Content::Complaints();
    game.kara.entityController->mySpriteRenderer = game.kara.object.Add<SpriteRenderer>();
    game.kara.entityController->mySpriteRenderer->sortingOrder = 7;
    StatChange& chill = game.Put("Chilled", 9, [](auto& change) {
        change.effectName = "chilled_1-1";
        change.visibleEffect = change.ongoingEffect = true;
        change.frozen = 2;
    });
    chill.spellBase = New<SpellBase>();
    chill.spellBase->freeze = true;
    game.body.anim->speed = 0;
    game.Frames();
    ASSERT_TRUE(chill.effect);
    EXPECT_TRUE(Content::Complaints().empty());
    EXPECT_EQ(chill.SB->m_EffectType, StatChangeBase::EffectType::Ice);
    const Handle<Object> shell = chill.effect->Child(2);
    EXPECT_TRUE(shell->IsActiveInScene());
    EXPECT_EQ(shell->Get<SpriteRenderer>()->sortingOrder, 12);

    // The first successful roll melts the ice alone: frozen falls to 0 and she moves again, but
    // the chill stays listed. It takes the second roll of 99 to end the effect.
    Random::Next({99});
    chill.CycleDown();
    EXPECT_TRUE(game.IsListed(chill));
    EXPECT_EQ(chill.SB->frozen, 0);
    EXPECT_EQ(game.body.anim->speed, 1);
    game.Frames(20, 0.1f);
    EXPECT_FALSE(shell->IsActive()) << "it fades away";

    Random::Next({99});
    chill.CycleDown();
    EXPECT_FALSE(game.IsListed(chill));
    game.Frames();
    EXPECT_FALSE(shell);
}

TEST(Effects, LeaveWallsBehindWalkers) {
    Effects game;
    if (Content::Folder() != contentFolder) Content::Open(contentFolder);
    // A difficulty of 500 keeps the trail from breaking in CycleDown before the walls are counted.
    StatChange& trail = game.Put("Trail", 1, [](auto& change) { change.effectName = "Trailing"; change.trailing = 2; change.ongoingEffect = true; change.difficultyToBreak = 500; });
    // She now stands at 4, 2.5, but the wall belongs where she came from: lastPos 2.5, 3.4 becomes
    // 2, 3.
    game.kara.object.SetPosition({4, 2.5f});
    game.body.lastPos = {2.5f, 3.4f};
    // Three rounds have steps and one has none, yet two walls are expected, the number given in
    // trailing.
    for (int steps : {1, 0, 1, 1}) {
        game.body.lastMoved = steps;
        trail.CycleDown();
    }
    ASSERT_EQ(trail.toDestroy.Count(), 2);
    const Handle<Object> wall = trail.toDestroy[0];
    EXPECT_EQ(wall->Position(), Vec3(2, 3));
    EXPECT_EQ(wall->Get<SpriteRenderer>()->sortingOrder, -220);
    trail.ReturnStatsToNormal();
    game.Frames();
    EXPECT_FALSE(wall);
}

// ---- Damage

TEST(Effects, HurtTickByTick) {
    struct Case { const char* when; std::function<void(StatChangeBase&)> fill; std::vector<int> rolls; std::vector<float> losses; };
    // Growing expects 5 and 6, the maximum of 4 after one and two increments. Half of 5 is 2.5 and
    // costs 2. Halving starts from the last damage, 8, and gives 4, 2 and 1. Wading hurts despite
    // rolls of 0: 2 times the 3 steps is 6, then 3 times 3 is 9.
    for (const Case& c : {
        Case{"from 2 to 4", [](auto& change) { change.minDamagePerTurn = 2; change.maxDamagePerTurn = 4; }, {2, 4}, {2, 4}},
        Case{"growing", [](auto& change) { change.minDamagePerTurn = 2; change.maxDamagePerTurn = 4; change.damageIncrement = 1; }, {5, 6}, {5, 6}},
        Case{"half resisted", [](auto& change) { change.minDamagePerTurn = change.maxDamagePerTurn = 5; change.vulnerabilityToDmg = 50; }, {5}, {2}},
        Case{"wholly resisted", [](auto& change) { change.minDamagePerTurn = change.maxDamagePerTurn = 5; change.vulnerabilityToDmg = 100; }, {5}, {0}},
        Case{"halving to the end", [](auto& change) { change.halveDamageEachRound = true; change.lastDamageDealt = 8; }, {0, 0, 0}, {4, 2, 1}},
        Case{"wading", [](auto& change) { change.mired = 2; }, {0, 0}, {6, 9}},
    }) {
        SCOPED_TRACE(c.when);
        Effects game;
        game.kara.hitPoints = game.kara.totalHitPoints = 100;
        game.body.lastMoved = 3;
        StatChange& poison = game.Put("Poison", 9, c.fill);
        for (std::size_t i = 0; i < c.losses.size(); ++i) {
            const float before = game.kara.hitPoints;
            Random::Next({double(c.rolls[i]), 0});      // life, mana
            poison.DealDamage();
            EXPECT_EQ(before - game.kara.hitPoints, c.losses[i]);
        }
        // Once the halving is spent, the effect's timer stands at 0 although it began at 9.
        if (poison.SB->halveDamageEachRound) EXPECT_EQ(poison.SB->statTimer, 0);
    }
}

TEST(Effects, HurtInPartsWhileABattleGoesRound) {
    Effects game;
    CombatCycler& battle = game.Add<CombatCycler>("battle");
    // The same hero four times: what counts is the number of entries, which sets how many parts
    // the damage of a round is cut into.
    for (int i = 0; i < 4; ++i) battle.allLivingEntitiesList.Add(game.kara.object);
    game.scene.combatCycler = battle;
    game.variables.damageColor.Resize(14);
    game.kara.hitPoints = game.kara.totalHitPoints = 100;
    StatChange& poison = game.Put("Poisoned", 9, [](auto& change) { change.cycleEveryTurn = true; change.minDamagePerTurn = change.maxDamagePerTurn = 5; });
    // 5 over 4 turns is 1.25, so three turns take 1 and the last takes the remaining 2.
    for (float loss : {1, 1, 1, 2}) {
        const float before = game.kara.hitPoints;
        poison.DealDamage();
        EXPECT_EQ(before - game.kara.hitPoints, loss);
    }

    // Her enemy's enchanted blade doubles what is told of the wound, not the wound.
    StatChange& blade = *game.Add<ItemHolder>("sword").object.Add<StatChange>();
    blade.SB->damageMultiplier = 2;
    poison.myEnhancer = blade;
    poison.SB->cycleEveryTurn = false;
    const float before = game.kara.hitPoints;
    poison.DealDamage();
    EXPECT_EQ(before - game.kara.hitPoints, 5);
    EXPECT_EQ(poison.SB->lastDamageDealt, 10);
}

TEST(Effects, KillOutsideOfBattles) {
    Effects game;
    game.torch.camping = true;                      // the fallen stay in sight there
    game.variables.allDied = true;
    game.kara.hitPoints = game.kara.totalHitPoints = 3;
    StatChange& fire = game.Put("OnFire", 9, [](auto& change) { change.minDamagePerTurn = change.maxDamagePerTurn = 5; });
    fire.DealDamage();
    // The first blow, 5 on 3 life, stopped at 0. This one falls on the dead and must not count
    // another death.
    fire.DealDamage();
    EXPECT_TRUE(game.body.isDead);
    EXPECT_TRUE(game.kara.entityController->entityState->dead) << "it has no duty in the camp any more";
    EXPECT_EQ(game.kara.hitPoints, 0);
    EXPECT_EQ(game.variables.myVariables->statTracker->deaths, 1);

    // The dead suffer nothing more.
    const Handle<StatChange> late = game.Put("Slow", 9);
    // Of the two effects laid on the dead, the permanent one is kept and the other is destroyed.
    StatChange& lasting = game.Put("Cursed", 9, [](auto& change) { change.permanent = true; });
    game.Frames();
    EXPECT_FALSE(late);
    EXPECT_TRUE(game.IsListed(lasting));
}
