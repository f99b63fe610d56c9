/*
 * Drives Leveler through one prepared hero and pins how experience, lessons, locks and checks move
 * her levels. Learning builds Kara, joins her to a skills holder and a message queue, and sets
 * four of her stats to 10. The tests then set levels and progress, call Leveler, and read the
 * outcome from her records or count messages with Told. Where a check needs chance, the roll must
 * be given to Random::Next before the call.
 */
#include "rules/Leveler.h"
#include "combat/CombatCycler.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "platform/AudioSource.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/Random.h"
#include "presentation/CombatTextRiser.h"
#include "presentation/DayNightController.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "tests/Game.h"

// A hero who learns.
struct Learning : Game {
    Leveler& leveler = Serve(tracker.leveler);
    MessageQueuer& messages = Serve(tracker.messageQueuer);
    DayNightController& clock = Serve(tracker.dayNightController);
    EntityStats& kara = AddHero("Kara");
    SkillsHolder& mind = *kara.object.Add<SkillsHolder>();

    Learning() {
        leveler.messageQueuer = messages;
        kara.skillsHolder = mind;
        mind.mySkills = kara.heroBase->mySkills;
        kara.STR = kara.SPI = kara.MND = kara.RES = kara.totalSTR = kara.totalSPI = kara.totalMND = kara.totalRES = 10;
        ui.ui_playerSlots.Add(Object::Make("slot"));
        const Handle<Object> popUp = Object::Make("pop-up");
        for (int i = 0; i < 4; ++i) Object::Make("style", popUp)->Add<Image>();
        variables.popUpGameObject = popUp->Add<CombatTextRiser>();
    }

    template <class T> T& Teach(const List<Ref<T>>& list, const std::string& name, float level, float progress = 0) {
        const Ref<T> record = New<T>();
        record->skillName = name;
        record->skill_Lvl = level;
        record->skill_Progress = progress;
        list.Add(record);
        return *record;
    }
    SkillBase& Stealth(float level, float progress = 0) {
        // Slot 11 must be the skill that Leveler finds as Stealth, since the tests name it in
        // their calls and read the outcome from this record.
        SkillBase& skill = *mind.mySkills[11];
        skill.skill_Lvl = level;
        skill.skill_Progress = progress;
        return skill;
    }
    // Counts lines, not occurrences. An empty part is found in every line, so asking for it counts
    // them all.
    int Told(const std::string& part) const {
        int count = 0;
        for (const std::string& line : messages.messageQueue) count += line.find(part) != std::string::npos;
        return count;
    }
};

// ---- Levels

TEST(Leveler, ExperienceBringsLevels) {
    Learning game;
    game.kara.hitPointBase = 20;
    game.kara.RES = game.kara.totalRES = 12;
    EXPECT_FALSE(game.leveler.UpdateLVL(game.kara.object, 6, true)) << "6.25 are needed";
    EXPECT_EQ(game.kara.experiencePoints, 6);
    EXPECT_EQ(game.Told(""), 0);

    // Level 6 begins at 156.25.
    game.kara.heroBase->sawAbilityPoints = true;
    // 6 and 151 make 157, enough for five levels at one go. The skill points fit thresholds of
    // 6.25 times the square of the levels gained, which are 6.25, 25, 56.25, 100 and 156.25: a
    // quarter of each step, rounded, is 2, 5, 8, 11 and 14.
    EXPECT_TRUE(game.leveler.UpdateLVL(game.kara.object, 151, true));
    EXPECT_EQ(game.kara.LVL, 6);
    EXPECT_EQ(game.Told("gained a Level"), 5);
    EXPECT_EQ(game.kara.maxHP, 22 * 6);
    EXPECT_EQ(game.kara.hitPoints, game.kara.maxHP);
    EXPECT_EQ(game.kara.abilityPoints, 1);
    EXPECT_EQ(game.kara.traitPoints, 2);
    EXPECT_FALSE(game.kara.heroBase->sawAbilityPoints);
    EXPECT_EQ(game.kara.skillPoints, 2 + 5 + 8 + 11 + 14) << "a quarter of the experience that each level took";

    // Lost experience costs no level.
    EXPECT_FALSE(game.leveler.UpdateLVL(game.kara.object, -150, false));
    EXPECT_EQ(game.kara.LVL, 6);
    EXPECT_EQ(game.leveler.PercentToNextLVL(game.kara.object), 0);
    // Not 157 - 150 = 7: the loss stops where level 6 begins, kept as a whole number.
    EXPECT_EQ(game.kara.experiencePoints, 156);
}

TEST(Leveler, AMonsterGrowsByWhatLasts) {
    Learning game;
    game.kara.isMonster = true;
    game.kara.hitPointBase = 10;
    game.kara.maxHP = 30;
    game.kara.enhancedRES = 2;
    game.kara.entityController->combatController->summoned = true;
    for (bool isPermanent : {true, false}) {
        StatChange& change = *game.kara.object.Add<StatChange>();
        change.SB->modSTR = 4;
        change.SB->permanent = isPermanent;
    }
    game.leveler.LevelUp(game.kara);
    // Of the two equal changes just the permanent one counts. Its modSTR of 4 is worth 2 hit
    // points, next to 10 from hitPointBase and 2 from enhancedRES; with both changes the sum would
    // be 46.
    EXPECT_EQ(game.kara.maxHP, 30 + 10 + 2 + 2);
    game.leveler.SetCharacterLvl(game.kara, game.kara.object, 4);
    EXPECT_EQ(game.kara.LVL, 4);
    EXPECT_EQ(game.Told(""), 0) << "summoned creatures keep silent";
}

TEST(Leveler, OneFanfareASecond) {
    Learning game;
    SoundRecorder heard;
    game.sounds.sfxPlayer = game.Add<AudioSource>();
    for (int i = 0; i < 12; ++i) game.sounds.menuSounds.Add(New<Clip>());
    // Each call brings enough experience for a new level, so the second is silent because no time
    // has passed, not for want of a level.
    const auto play = [&] { game.leveler.UpdateLVL(game.kara.object, 100, true); return int(heard.played.size()); };
    EXPECT_EQ(play(), 1);
    EXPECT_EQ(play(), 1);
    // Three frames of half a second pass while game time stands still, so the wait between
    // fanfares must not depend on the time scale.
    Time::scale = 0;
    game.Frames(3, 0.5f);
    EXPECT_EQ(play(), 2);
}

// ---- Progress

TEST(Leveler, SkillsLearnFromSuccess) {
    struct Case { const char* when; float level, progress; bool succeeded; float foe, newLevel, newProgress; };
    for (const Case& c : {
        // Level 2 begins at a progress of 4, level 3 at 16 and level 4 at 36. A success adds a
        // fifth of foe, but at least 1: 150 takes 3 to 33. Progress too low for its level is first
        // raised to where that level begins, so 2 at level 3 becomes 16 and then 17. A foe of 9999
        // changes nothing, not even a level that lags behind its progress.
        Case{"a first lesson",              1, 0,  true,  5,    1, 1},
        Case{"at least one point",          1, 3,  true,  0,    2, 4},
        Case{"two levels at once",          1, 3,  true,  150,  3, 33},
        Case{"starts where its level does", 3, 2,  true,  5,    3, 17},
        Case{"failure teaches nothing",     3, 2,  false, 5,    3, 2},
        Case{"but old progress counts",     1, 17, false, 5,    3, 17},
        Case{"nothing to learn",            1, 17, true,  9999, 1, 17},
    }) {
        SCOPED_TRACE(c.when);
        Learning game;
        SkillBase& stealth = game.Stealth(c.level, c.progress);
        game.leveler.UpdateSkillLVL(game.kara.object, "Stealth", c.succeeded, c.foe, 11, true);
        EXPECT_EQ(stealth.skill_Lvl, c.newLevel);
        EXPECT_EQ(stealth.skill_Progress, c.newProgress);
        EXPECT_EQ(game.Told("gained a Level in"), int(c.newLevel - c.level));
    }
}

TEST(Leveler, SpellsLearnUpToTheirCeiling) {
    Learning game;
    game.kara.totalMND = 20;
    SpellBase& missile = game.Teach(game.mind.mySpells, "MagicMissile", 1);
    SpellBase& seeking = game.Teach(game.mind.mySpells, "SeekingMissile", 1);
    SpellBase& fire = game.Teach(game.mind.mySpells, "Fireball", 1);
    fire.lockedBy = "MagicMissile";
    fire.isLocked = true;
    missile.max_Level = 2;
    missile.cappedLevel = 1;
    missile.percentLearned = 0.5f;
    const auto cast = [&](float lesson) { game.leveler.UpdateAbilityLVL(game.kara.object, "MagicMissile", false, lesson, 0, true); };

    // The lesson counts double here: 3 makes 6, past the 4 where level 2 begins. SeekingMissile
    // learns along without being cast, and the lock on Fireball opens.
    cast(3);
    EXPECT_EQ(missile.skill_Progress, 6);
    EXPECT_EQ(missile.skill_Lvl, 2);
    EXPECT_EQ(missile.cappedLevel, 2) << "it was not held back";
    EXPECT_EQ(seeking.skill_Lvl, 2);
    EXPECT_EQ(seeking.skill_Progress, 6);
    EXPECT_FALSE(fire.isLocked);

    cast(1);
    EXPECT_EQ(missile.skill_Progress, 6) << "as good as it gets";
    // Now below the level, so the cap no longer rises along with it. The lesson of 5 adds 10 to 6
    // and reaches 16, where level 3 begins, beyond max_Level.
    missile.cappedLevel = 1;
    cast(5);
    EXPECT_EQ(missile.skill_Lvl, 3) << "but for one great lesson";
    EXPECT_EQ(missile.cappedLevel, 1);
}

TEST(Leveler, LocksOpenForTheLearnedAndTheLent) {
    Learning game;
    SpellBase& key = game.Teach(game.mind.mySpells, "Spark", 1);
    SpellBase& locked = game.Teach(game.mind.mySpells, "Storm", 1);
    locked.lockedBy = "Spark";
    // Works the lock out anew each time, so it can close again: a worn item that lends the spell
    // opens it, and taking the item off shuts it until the key is learned.
    const auto isLocked = [&] { game.leveler.ReassessLocks(game.kara, game.mind.mySpells); return locked.isLocked; };
    key.percentLearned = 0.4f;
    EXPECT_TRUE(isLocked());
    const Ref<ItemBase> ring = New<ItemBase>();
    ring->itemAttributeModifiers.Add(New<ItemAttributeModifier>());
    ring->itemAttributeModifiers[0]->modExtraSpell = "Storm";
    // An empty place among the worn things must be stepped over.
    game.kara.myWornEquipmentIB.Add(nullptr);
    game.kara.myWornEquipmentIB.Add(ring);
    EXPECT_FALSE(isLocked());
    game.kara.myWornEquipmentIB.Clear();
    EXPECT_TRUE(isLocked());
    key.isLearned = true;
    EXPECT_FALSE(isLocked());
}

TEST(Leveler, TheLevelFollowsBoughtProgress) {
    Learning game;
    SkillBase& stealth = game.Stealth(3, 36);
    // Hands over a copy, so the new level has to reach her own record and not just the argument.
    game.leveler.SetSkillLvl(game.kara, game.kara.object, *DeepCopy(Ref<SkillBase>(&stealth)));
    EXPECT_EQ(stealth.skill_Lvl, 4);
    EXPECT_TRUE(stealth.doIHaveThisSkill);
    EXPECT_EQ(game.leveler.AmountToNextSkillLVL(game.kara, stealth, 4), 0);
    // Level 5 begins at 64, and she has 36.
    EXPECT_EQ(game.leveler.PointsToNextLevel(game.kara, stealth, 4), 28);
    EXPECT_EQ(game.leveler.AmountToNextSkillLVL2(nullptr, game.kara, "Stealth", false, false), 28);
    EXPECT_EQ(game.leveler.AmountToNexAbilitytLVL(game.kara.object, "Stealth"), 0);
    EXPECT_EQ(game.leveler.AmountToNexAbilitytLVL(game.kara.object, "Juggling"), 1);

    game.kara.lockedSkills = {"Stealth"};
    game.leveler.SetSkillLvl(game.kara, game.kara.object, stealth);
    EXPECT_EQ(stealth.skill_Lvl + stealth.skill_Progress, 0);
    EXPECT_FALSE(stealth.doIHaveThisSkill);
}

// ---- Checks

TEST(Leveler, SkillChecks) {
    // Roll and level together must be above the difficulty of 12: 10 + 2 is level with it and
    // fails, 11 + 2 passes. Progress starts at 4, where level 2 begins, so a rise can come just
    // from the lesson.
    struct Case { const char* when; const char* skill; float level; int roll; bool isMonster, succeeds, learns; };
    for (const Case& c : {
        Case{"the sum must be above", "Stealth", 2, 10, false, false, false},
        Case{"by one",                "Stealth", 2, 11, false, true,  true},
        Case{"monsters don't learn",  "Stealth", 2, 11, true,  true,  false},
    }) {
        SCOPED_TRACE(c.when);
        Learning game;
        SkillBase& stealth = game.Stealth(c.level, 4);
        stealth.helperStats = {"totalAGI"};
        game.kara.totalAGI = 10;
        game.kara.isMonster = c.isMonster;
        Random::Next({double(c.roll)});
        EXPECT_EQ(game.leveler.SkillCheck(game.kara.object, 12, c.skill, 5, false, true), c.succeeds);
        EXPECT_EQ(stealth.skill_Progress > 4, c.learns);
    }
}

TEST(Leveler, AbilityAndSpellChecks) {
    Learning game;
    AbilityBase& bash = game.Teach(game.mind.myAbilities, "Bash", 12);
    bash.cappedLevel = 8;
    SpellBase& spark = game.Teach(game.mind.mySpells, "Spark", 3, 16);
    spark.m_MagicType = SpellBase::MagicType::Destruction;
    game.kara.totalSPI = 20;
    // Sets the roll, then makes the check that takes it. For Bash the cappedLevel of 8 counts and
    // not the level of 12: 42 + 8 + 10 is no more than 60 and fails, 43 passes.
    const auto check = [&](const char* name, int roll, float difficulty, float bonus) {
        Random::Next({double(roll)});
        return game.leveler.AbilityCheck(game.kara.object, difficulty, name, bonus, 4, true);
    };
    EXPECT_FALSE(check("Bash", 42, 60, 10));
    EXPECT_TRUE(check("Bash", 43, 60, 10));
    EXPECT_FALSE(check("Spark", 14, 20, 0));
    EXPECT_EQ(spark.skill_Progress, 17) << "a failure teaches as well";
    game.kara.modDestructionMagic = 3;
    EXPECT_TRUE(check("Spark", 15, 20, 0));
    EXPECT_EQ(spark.skill_Progress, 20) << "her school decides how much";
    // She was never taught Juggle, so the 8 of Bash stands in: 12 + 8 only equals 20 and fails, 13
    // + 8 passes.
    EXPECT_FALSE(check("Juggle", 12, 20, 0)) << "as good as her first ability";
    EXPECT_TRUE(check("Juggle", 13, 20, 0));
}
