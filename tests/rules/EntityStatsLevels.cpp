/*
 * Checks how an EntityStats gains levels, hit points, spotting skills, skill points and traits.
 * Each test builds its own Lair, which puts the catalogues and a battle where the rules look for
 * them; AddMonster or AddHero then gives a creature to work on, and the test calls the levelling
 * method itself. The state of the battle has to be set before LevelMonster, because the result
 * depends on it.
 */
#include "abilities/CombatAbilities.h"
#include "combat/CombatCycler.h"
#include "combat/FeatController.h"
#include "combat/TraitHolder.h"
#include "core/ParserRecords.h"
#include "core/TraitBase.h"
#include "rules/Leveler.h"
#include "tests/Game.h"

// A monster that has just been counted, but not yet levelled; the game's own catalogues.
struct Lair : Game {
    // Fetched without Copy, so this is the template's own component: a write through it would
    // reach the template.
    SkillsHolder& skills = *Content::Template("Prefabs/Game/skills")->Get<SkillsHolder>();
    TraitHolder& traits = Add<TraitHolder>();
    CombatCycler& battle = Add<CombatCycler>();

    Lair() {
        database.defaultSkillsHolder = skills;
        database.traitHolder = traits;
        battle.combatAbilities = Add<CombatAbilities>();
    }

    // Copies the template and gives it the fixed base numbers that the expectations are worked out
    // from. Setting LVL only states the level; hit points and attributes grow when a levelling
    // method is called. The bonuses come last, from the attributes just set.
    EntityStats& AddMonster(float level, const std::string& name = "rat_1-1/a") {
        const Handle<Object> body = Content::Template("Prefabs/Game/monster")->Copy(Vec3());
        body->name = name;
        EntityStats& rat = *body->Get<EntityStats>();
        rat.LVL = level;
        rat.hitPointBase = 10;
        rat.hitPointModifier = 1.5f;
        rat.STR = 14;
        rat.AGI = 10;
        rat.RES = 12;
        rat.SPD = 9;
        rat.CalculateEquipmentBonuses();
        return rat;
    }
    void BeginBattle(float difficulty) {
        scene.inCombat = true;
        scene.combatCycler = battle;
        settings.directDifficultyScale = difficulty;
    }
};

TEST(EntityStatsLevels, MonstersGrow) {
    struct Case { const char* name; float level, difficulty; bool inBattle; float maxHP, strength, speed; };
    for (const Case& c : {
        // Hit points at level 8 are (10 + 7 * 14) * 1.5 = 162, which the vascatar gets; the rat
        // ends 8 higher. Difficulty 1.5 turns 170 into 255, STR 15 into 22.5, expected as 22, and
        // SPD 9 into 13.5, expected as 14: halves go to the even number. Level 2.5 gains two
        // levels, (10 + 2 * 14) * 1.5 = 57. Level 0.5 gains none but is still multiplied, 10 * 1.5
        // = 15, while level 1 keeps its plain 10.
        Case{"rat_1-1",      8,    1,    false, 170, 15, 9},
        Case{"rat_1-1",      8,    1.5f, true,  255, 22, 14},
        Case{"rat_1-1",      1,    1,    false, 10,  14, 9},
        Case{"rat_1-1",      2.5f, 1,    false, 57,  14, 9},      // half a level counts as one
        Case{"rat_1-1",      0.5f, 1,    false, 15,  14, 9},
        Case{"vascatar_1-1", 8,    1,    false, 162, 14, 9},
    }) {
        SCOPED_TRACE(std::string(c.name) + " " + std::to_string(c.level));
        Lair game;
        EntityStats& monster = game.AddMonster(c.level, c.name);
        EXPECT_EQ(monster.hitPointLeveler, 14);
        if (c.inBattle) game.BeginBattle(c.difficulty);
        monster.LevelMonster();
        EXPECT_EQ(monster.maxHP, c.maxHP);
        EXPECT_EQ(monster.hitPoints, c.maxHP);
        EXPECT_EQ(monster.STR, c.strength);
        EXPECT_EQ(monster.SPD, c.speed);
        monster.CalculateEquipmentBonuses();
        EXPECT_EQ(monster.movementRate, 3) << "difficulty makes no longer steps";
    }
}

TEST(EntityStatsLevels, SomeMonstersStayAsTheyAre) {
    struct Case { const char* when; const char* name; bool summoned, heroSummoned, heroesTurn; float level; bool usedDifficulty; };
    for (const Case& c : {
        // All start at level 2 under a scene minimum of 6. Minimum and difficulty are separate
        // questions: a summoned monster is raised without difficulty, a slime drop gets difficulty
        // without being raised, a hero's creature gets neither.
        Case{"an ordinary one",    "rat_1-1",        false, false, false, 6, true},
        Case{"a hero has the turn", "rat_1-1",       false, false, true,  6, false},
        Case{"summoned",           "rat_1-1",        true,  false, false, 6, false},
        Case{"a hero's creature",  "rat_1-1",        true,  true,  false, 2, false},
        Case{"a drop of slime",    "slime_drop_1-1", false, false, false, 2, true},
    }) {
        SCOPED_TRACE(c.when);
        Lair game;
        EntityStats& monster = game.AddMonster(2, c.name);
        game.BeginBattle(1.5f);
        game.scene.minimumMonsterLVL = 6;
        CombatController& fighter = *monster.entityController->combatController;
        fighter.summoned = c.summoned;
        fighter.heroSummoned = c.heroSummoned;
        if (c.heroesTurn) game.battle.currentEntity = game.AddHero("Kara").object;
        monster.LevelMonster();
        EXPECT_EQ(monster.LVL, c.level);
        EXPECT_EQ(monster.usedDifficulty, c.usedDifficulty);

        game.battle.combatAbilities->activelySummoning = true;
        // Back below the minimum of 6, so a level that stays at 1 shows that LevelMonster leaves
        // it alone during a summoning.
        monster.LVL = 1;
        monster.LevelMonster();
        EXPECT_EQ(monster.LVL, 1) << "the summoner sees to it";
    }
}

// The levels go by place, whoever stands there.
TEST(EntityStatsLevels, MonstersLearnToSpot) {
    for (const bool knowsEvasion : {false, true}) {
        Lair game;
        EntityStats& monster = game.AddMonster(10);
        const List<Ref<SkillBase>>& skills = monster.skillsHolder->mySkills;
        // An Evasion that is already there counts as one of the three skills and is not added
        // again. With it in front, place 1 holds Awareness instead of Stealth, yet gets the same
        // 15.
        if (knowsEvasion) {
            skills.Add(New<SkillBase>());
            skills[0]->skillName = "Evasion";
        }
        monster.AddSpot();
        ASSERT_EQ(skills.Count(), 3);
        EXPECT_EQ(skills[1]->skillName, knowsEvasion ? "Awareness" : "Stealth");
        EXPECT_EQ(skills[0]->skill_Lvl, 10);
        EXPECT_EQ(skills[1]->skill_Lvl, 15);
        EXPECT_EQ(skills[2]->skill_Lvl, 10);
        EXPECT_EQ(game.skills.mySkills[1]->skill_Lvl, 1) << "the catalogue learns nothing";
    }
}

TEST(EntityStatsLevels, TraitsGrantExtraLevels) {
    Lair game;
    EntityStats& monster = game.AddMonster(3);
    monster.LevelMonster();
    const float life = monster.maxHP;
    monster.alternateLVLMod = 2;
    // Two more levels are worth 2 * 14 * 1.5 = 42 hit points.
    monster.LevelExtra();
    EXPECT_EQ(monster.LVL, 5);
    EXPECT_EQ(monster.hitPoints, life + 42);
}

// ---- Recruits

TEST(EntityStatsLevels, RecruitsSpreadTheirPoints) {
    // The number behind the underscore is a percentage. Of 5 points, 30 and 70 percent are 1.5 and
    // 3.5; the expected 1 and 4 still add up to 5, so no point is lost or made up.
    for (const auto& [points, stealth, evasion] : {std::tuple(10, 3, 7), std::tuple(5, 1, 4)}) {
        Lair game;
        EntityStats& kara = game.AddHero("Kara");
        kara.skillPoints = points;
        kara.myStartingSkillValues = {"Stealth_30", "Evasion_70"};
        GF::DistributeSkillPoints(kara, points);
        EXPECT_EQ(kara.skillsHolder->mySkills[11]->skill_Progress, stealth);
        EXPECT_EQ(kara.skillsHolder->mySkills[2]->skill_Progress, evasion);
        EXPECT_EQ(kara.skillPoints, 0);
    }
}

TEST(EntityStatsLevels, RecruitsKeepThePointsOfTheirLastLevels) {
    Lair game;
    game.Serve(game.tracker.leveler).messageQueuer = game.Serve(game.tracker.messageQueuer);
    EntityStats& kara = game.AddHero("Kara");
    kara.startingLVL = 5;
    kara.myStartingSkillValues = {"Stealth_100"};
    // The level reached is startingLVL, 5, not the 3 passed in. Stealth has the whole share, so
    // what is left in skillPoints was held back and not meant for another skill.
    kara.LevelCharacter(3);
    EXPECT_EQ(kara.LVL, 5);
    EXPECT_GT(kara.skillsHolder->mySkills[11]->skill_Progress, 0);
    EXPECT_GT(kara.skillPoints, 0);
}

// ---- Traits

TEST(EntityStatsLevels, EverybodyGetsTheTraitsOfTheirKindOnce) {
    Lair game;
    const auto add = [](const List<Ref<TraitBase>>& list, const char* identifier, const char* name) {
        list.Add(New<TraitBase>());
        list.Last()->assignmentIdentifier = identifier;
        list.Last()->actualName = name;
    };
    add(game.traits.typeTraits, "Vermin", "Skittish");
    add(game.traits.typeTraits, "Animal", "Furry");
    add(game.traits.typeTraits, "Undead", "Cold");
    add(game.traits.bodyTraits, "Fire", "Hot");
    add(game.traits.speciesTraits, "rat", "Pack");
    add(game.traits.speciesTraits, "bat", "Ears");
    const auto dress = [](EntityStats& stats) -> FeatController& {
        FeatController& feats = *stats.entityController->combatController->featController;
        feats.m_CreatureType = FeatController::CreatureType::Vermin;
        // The same kind twice, and AssignTraits twice as well: two ways for a trait to come in
        // double.
        feats.m_CreatureTypeSecondary = FeatController::CreatureTypeSecondary::Vermin;
        feats.m_BodyType = FeatController::BodyType::Fire;
        stats.AssignTraits();
        stats.AssignTraits();
        return feats;
    };
    const auto namesOf = [](const List<Ref<TraitBase>>& list) {
        std::string names;
        for (const Ref<TraitBase>& trait : list) names += trait->actualName + " ";
        return names;
    };
    EntityStats& monster = game.AddMonster(1);
    EXPECT_EQ(namesOf(dress(monster).allTraits), "Skittish Hot Pack ");

    // Heroes have them among what they know, and what their record says works too.
    EntityStats& kara = game.AddHero("Kara");
    kara.entityController->combatController->featController = kara.object.Add<FeatController>();
    add(kara.heroBase->myTraits, "", "Brave");
    EXPECT_EQ(namesOf(dress(kara).allTraits), "Brave ");
    // No species trait here: "rat" fits the monster's name, and neither species fits Kara.
    EXPECT_EQ(namesOf(kara.skillsHolder->myTraits), "Skittish Hot ");

    game.traits.typeTraits[0]->traitValue = 7;
    kara.AssignTraits();
    EXPECT_EQ(kara.skillsHolder->myTraits[0]->traitValue, 7) << "they follow the catalogue";
}
