/*
 * Checks what use does to skills: mana spent, mastery and learning gained, alerts raised when a
 * threshold is crossed, and how timed stat effects are limited. The fixture gives Kara the turn
 * with 20 mana, and the tests then push named skills through CalculateMPLoss. That call changes
 * the skill in place, so results are read back from the same references and from the alerts list,
 * which keeps growing within a test.
 */
#include "tests/Battle.h"
#include "core/SpellBase.h"
#include "lifecycle/AchievementController.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"

namespace {

struct Growth : testing::Test {
    // Has to stay the first member, because the references below are initialised from it in
    // declaration order.
    Battle battle;
    EntityStats &kara = battle.AddHero("Kara", {0, 0}), &rat = battle.AddEnemy("rat", {1, 0});
    CombatAbilities& abilities = battle.abilities;
    const List<std::string>& alerts = battle.cycler.endAlerts;
    Growth() {
        battle.Need(battle.tracker.achievementController);
        battle.BeginTurn(kara);
        kara.totalMND = 30;
        kara.manaPoints = kara.totalManaPoints = 20;
    }
    SpellBase& Spell(const std::string& name, float known) {
        const Ref<SpellBase> spell = New<SpellBase>();
        spell->skillName = name;
        spell->percentLearned = known;
        kara.skillsHolder->mySpells.Add(spell);
        return *spell;
    }
};

}

TEST_F(Growth, UseMakesMasters) {
    AbilityBase& slam = battle.Ability(kara, "Slam", 3);
    slam.skill_Cost = 4;
    slam.skill_CostMultiplier = 0.5f;
    battle.Ability(kara, "Quake").lockedBy = "Slam";
    slam.mastery = 0.9f;
    // Mana goes 20, 12, 4 and then 0, not -4, so the last use is paid with what is left. Mastery
    // goes 0.99, 1.08, 1.17: it passes 1 on the second use, and the third raises no further alert.
    for (int i = 0; i < 3; ++i) abilities.CalculateMPLoss(kara, kara.skillsHolder->myAbilities, {}, "Slam");
    EXPECT_EQ(kara.manaPoints, 0);                              // 8 each
    EXPECT_FLOAT_EQ(slam.mastery, 0.9f + 3 * 0.09f);
    ASSERT_EQ(alerts.Count(), 2) << "told once";
    EXPECT_EQ(alerts[0], "Kara/Mastered/Slam");
    EXPECT_EQ(alerts[1], "Kara/Unlocked2/Quake");
    EXPECT_EQ(battle.tracker.messageQueuer->logBook.Count(), 2);

    battle.BeginTurn(rat);
    rat.totalMND = 30;
    rat.manaPoints = rat.totalManaPoints = 20;
    AbilityBase& bite = battle.Ability(rat, "Bite", 9);
    bite.skill_Cost = 4;
    bite.skill_CostMultiplier = 0.5f;
    bite.mastery = 1;
    // The multiplier that doubled Slam's price does nothing here: 20 - 4 = 16 at level 9. Bite
    // ends up mastered, yet the alerts stay at Kara's two.
    abilities.CalculateMPLoss(rat, rat.skillsHolder->myAbilities, {}, "Bite");
    EXPECT_EQ(rat.manaPoints, 16) << "monsters pay the same at every level";
    EXPECT_TRUE(bite.isMastered);
    EXPECT_EQ(alerts.Count(), 2);
}

TEST_F(Growth, SpellsOpenOthersHalfway) {
    using School = SpellBase::MagicType;
    struct Case { const char* when; float before; School school; std::vector<std::string> told; };
    // One cast from 0.45 reaches one half and opens Storm. From 0.5 that line is already behind
    // it, so nothing is told, and from 0.75 the news is Memorized alone.
    for (const Case& c : {
        Case{"half learned",            0.45f, School::Destruction, {"Kara/Unlocked1/Storm"}},
        Case{"known to be half learned", 0.5f, School::Destruction, {}},
        Case{"memorised",               0.75f, School::Destruction, {"Kara/Memorized/Spark"}},
        Case{"helped by the school",    0.2f,  School::Binding,     {"Kara/Unlocked1/Storm"}},
        Case{"not helped",              0.1f,  School::Destruction, {}},
    }) {
        SCOPED_TRACE(c.when);
        // Spell() appends, so without this an older Spark would still answer to the same name.
        kara.skillsHolder->mySpells.Clear();
        alerts.Clear();
        kara.modBindingMagic = kara.modDestructionMagic = 10;
        SpellBase& spark = Spell("Spark", c.before);
        spark.m_MagicType = c.school;
        Spell("Storm", 0).lockedBy = "Spark";
        abilities.CalculateMPLoss(kara, {}, kara.skillsHolder->mySpells, "Spark");
        ASSERT_EQ(alerts.Count(), int(c.told.size()));
        for (int i = 0; i < alerts.Count(); ++i) EXPECT_EQ(alerts[i], c.told[std::size_t(i)]);
    }
    // The party's price replaces the spell's own cost of 2: 20 - 7 = 13.
    battle.party.summoningManaCost = 7;
    kara.manaPoints = kara.totalManaPoints = 20;
    Spell("SummonVermin", 0).skill_Cost = 2;
    abilities.CalculateMPLoss(kara, {}, kara.skillsHolder->mySpells, "SummonVermin");
    EXPECT_EQ(kara.manaPoints, 13);
}

TEST_F(Growth, EffectsKeepTheirBounds) {
    struct Case { int level; float amount, low, high, override, value, turns; };
    // The amount is held between low and high, so -30 becomes -20 and 5 becomes 3. An override
    // other than 0 passes the bounds: 8 stands although high is 3. Where low lies above high, low
    // wins: 2 between 5 and 1 gives 5. Levels 0 and 1 last 2 turns, 4 lasts 3 and 9 lasts 4.
    for (const Case& c : {Case{1, -30, -20, 0, 0, -20, 2}, Case{4, 5, 1, 3, 0, 3, 3}, Case{9, 5, 1, 3, 8, 8, 4}, Case{0, 2, 5, 1, 0, 5, 2}}) {
        StatChange& change = abilities.CalculateStatChanges(rat.object, {.level = c.level, .title = "Slowness", .icon = "debuff_speed", .field = "modSPD", .twin = "modDodge",
                                                                         .amount = c.amount, .low = c.low, .high = c.high, .override = c.override});
        EXPECT_EQ(change.SB->modSPD, c.value);
        EXPECT_EQ(change.SB->modDodge, c.value);
        EXPECT_EQ(change.SB->statTimer, c.turns);
        EXPECT_TRUE(battle.variables.globalStatChangesList.Contains(change));
        change.ReturnStatsToNormal();
        battle.Frames();
    }
    const Handle<Object> sword = Battle::Fighter(kara).myWeapon;
    EXPECT_EQ(abilities.CalculateStatChanges(*sword, {.title = "Sharp", .icon = "buff_damage", .field = "extraDamage", .amount = 2, .low = 0, .high = 9}).itemHolderStats->object.name, sword->name);
}
