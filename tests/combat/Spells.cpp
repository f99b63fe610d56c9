/*
 * Works out by hand what a spell does to its target, with the throws of chance fixed in advance.
 * Damage sets the rat as the target, lets Cast throw and measures the life that is lost, and Cast
 * also checks that the given throws were used up. Kara, the rat and the flame are shared within a
 * test, so life is restored wherever several casts would wear it down. The last test leaves the
 * battle aside and checks how levels are scaled and capped.
 */
#include "combat/GFLevels.h"
#include "core/SpellBase.h"
#include "core/TraitBase.h"
#include "platform/Log.h"
#include "presentation/DayNightController.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "tests/Battle.h"

namespace {

// Kara casts a spell of fire at a rat. Her throw of 100 overcomes it, one of 0 does not; then comes the throw for the damage.
struct Spells : testing::Test {
    Battle battle;
    // These refer to fighters inside the battle, which has to be declared above them, as members
    // are made in that order.
    EntityStats &kara = battle.AddHero("Kara", {0, 0}), &rat = battle.AddEnemy("rat", {3, 0});
    CombatCalculator& hits = battle.calculator;
    const Ref<SpellBase> flame = New<SpellBase>();

    Spells() {
        flame->skillName = "Flame";
        flame->skill_Lvl = 3;
        flame->fireDmg = 10;
        flame->fireMult = 0.5f;
        // Kara holds the same spell as the fixture, not a copy, so a test can change the flame and
        // she casts it changed.
        kara.skillsHolder->mySpells.Add(flame);
        battle.BeginTurn(kara);
        rat.defense = 0;
        rat.hitPoints = rat.totalHitPoints = rat.maxHP = rat.totalMaxHP = 100;
    }
    void Cast(std::initializer_list<double> draws, bool deathBlow = false, float override = 0) {
        hits.attackers = {kara.object};
        Random::Next(draws);
        hits.AttemptMagic({flame}, false, "", false, 1, false, deathBlow, override, 0, false);
        // A throw too many would mean that the cast went another way than the test assumes, and
        // the numbers would fit by accident.
        EXPECT_EQ(Random::DrawsLeft(), 0);
    }
    float Damage(std::initializer_list<double> draws, bool deathBlow = false, float override = 0) {
        hits.defenders = {rat.object};
        const float before = rat.totalHitPoints;
        Cast(draws, deathBlow, override);
        return before - rat.totalHitPoints;
    }
};

}

TEST_F(Spells, HurtWithTheirLevelAndTheMoons) {
    struct Case { const char* when; float resistFire, moon, spirit; double roll; float damage; };
    // Where resistance, weakness or the moon differ, the thrown number is the damage, so their
    // effect is already in the throw. The strong mind acts on top of it: 20 * 15 / 10 = 30.
    for (const Case& c : {
        Case{"level 3 does twice as much", 0,   1,    10, 20, 20},
        Case{"at least half",              0,   1,    10, 10, 10},
        Case{"resisted",                   50,  1,    10, 10, 10},
        Case{"a weak spot",                -50, 1,    10, 30, 30},
        Case{"under Gammon",               0,   1.5f, 10, 30, 30},
        Case{"a strong mind",              0,   1,    15, 20, 30},
    }) {
        SCOPED_TRACE(c.when);
        // The cases share one rat, and without this it would run out of life before the last.
        rat.hitPoints = rat.totalHitPoints = 100;
        rat.resistFire = c.resistFire;
        battle.clock.gammonFireMult = c.moon;
        kara.totalSPI = c.spirit;
        EXPECT_EQ(Damage({100, c.roll}), c.damage);
    }
    EXPECT_EQ(hits.lastDamageDealt, 30);
    battle.Frames(5, 0.1f);
    EXPECT_TRUE(hits.finished);
}

TEST_F(Spells, ThatAreResistedTakeHalf) {
    // The first throw of 0 fails to overcome the rat, and a further one is made before the damage.
    // Of 20 thrown, 10 are dealt.
    EXPECT_EQ(Damage({0, 0, 20}), 10);
    EXPECT_EQ(Damage({0, 0, 15}), 8) << "7.5";
    // Life is now below its maximum of 100, yet the quarter is taken from the maximum: 25 and not
    // 20. That leaves 80 - 25 = 55, which is all that the last cast can take, however great its
    // number.
    rat.hitPoints = rat.totalHitPoints = 80;
    EXPECT_EQ(Damage({0, 0, 20}, true), 25) << "a quarter of all life";
    EXPECT_EQ(Damage({0, 0, 20}, true, 999999), 55) << "to the death";
}

TEST_F(Spells, AimedTwiceAtOneHitItOnce) {
    EntityStats& bat = battle.AddEnemy("bat", {3, 1});
    bat.defense = 0;
    bat.hitPoints = bat.totalHitPoints = 100;
    hits.multipleCheck = true;
    // The rat is aimed at twice but gets one pair of throws, a damage of 20 + 1 and that twice
    // over. The bat is aimed at once and gets 20 + 4.
    hits.dividedDamages = {1, 4};
    hits.defenders = {rat.object, bat.object, rat.object};
    Cast({100, 20, 100, 20});
    EXPECT_EQ(rat.hitPoints, 100 - 2 * 21);
    EXPECT_EQ(bat.hitPoints, 100 - 24);
    // The second mention of the rat is gone from the list, so there is one message for each of the
    // two.
    EXPECT_EQ(hits.defenders.Count(), 2);
    EXPECT_EQ(battle.tracker.messageQueuer->logBook.Count(), 2);
}

// As the first deed of a battle, and whoever was struck before.
TEST_F(Spells, BanishThoseWhoWereSummoned) {
    Log::Collector log;
    const Ref<TraitBase> banisher = New<TraitBase>();
    banisher->m_ImplimentTime = TraitBase::ImplimentTime::preAttack;
    banisher->invokeFunction = "DamageToSummons";
    // Half as much again for the summoned: 20 becomes 30.
    banisher->traitValue = 0.5f;
    FeatController& feats = *Battle::Fighter(kara).featController;
    feats.combatCycler = battle.cycler;
    feats.allTraits.Add(banisher);
    // Summoned comes again after a round without it, so a bonus that stuck or was spent would
    // show. The rat ends with 100 - 30 - 20 - 30 = 20 and lives through all three.
    for (const bool isSummoned : {true, false, true}) {
        Battle::Fighter(rat).summoned = isSummoned;
        EXPECT_EQ(Damage({100, 20}), isSummoned ? 30 : 20);
    }
    EXPECT_THAT(log.errors, testing::IsEmpty());
}

TEST_F(Spells, PoisonFindsNoWeakness) {
    flame->fireDmg = 0;
    flame->poisonDmg = 10;
    rat.resistPoison = -50;
    // With fire, a resistance of -50 goes with 30 points of damage. Here the 10 that are thrown
    // stay 10.
    EXPECT_EQ(Damage({100, 10}), 10);
    EXPECT_EQ(Battle::Fighter(rat).lastDamageType.Last(), "Poison");
}

TEST(Levels, Grow) {
    // These three fit a power that is held between two bounds: 1.25 to the fourth is about 2.44
    // and gives 2, to the power of 0 it gives 1, and 2 to the hundredth is cut to 5.
    EXPECT_EQ(GF::GetLevelingCurve(1.25f, 4, 1, 9999), 2);
    EXPECT_EQ(GF::GetLevelingCurve(1.25f, 0, 1, 9999), 1);
    EXPECT_EQ(GF::GetLevelingCurve(2, 100, 1, 5), 5);
    EXPECT_EQ(GF::LevelScaleMultiplier(5, 10, 100), 70);
    EXPECT_EQ(GF::LevelScaleMultiplier(10, 10, 100), 100);

    Game game;
    EntityStats& kara = game.AddHero("Kara");
    kara.modMaxSpellLvl = 1.5f;
    SpellBase spell;
    spell.skill_Lvl = 7;
    spell.bonusLevels = 2;
    spell.cappedLevel = 12;
    spell.max_Level = 8;
    // 7 learned and 2 bonus levels make 9, which is above max_Level but within the cap of 12. Once
    // the cap is 5, it has the last word.
    EXPECT_EQ(GF::ReturnMaxCastingLevel(spell, kara), 9);
    spell.cappedLevel = 5;
    EXPECT_EQ(GF::ReturnMaxCastingLevel(spell, kara), 5);
}
