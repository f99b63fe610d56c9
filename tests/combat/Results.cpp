/*
 * Checks what a won fight leaves behind: pages and lessons for the bestiary, the tally of kills,
 * the loot and the free places around it. The fixture hands the cycler a database, a loot holder
 * and a stash, and Fallen puts slain monsters on the cycler's list. BattleEnd works on these
 * shared objects, and the tests then read the results from them.
 */
#include "tests/Battle.h"
#include "combat/BattleEnd.h"
#include "core/MonsterBase.h"
#include "core/TraitBase.h"
#include "ui/Bag.h"
#include "world/StashBase.h"

namespace {

struct Results : testing::Test {
    Battle battle;
    Results() {
        battle.AddHero("Kara", {-1, 0});
        battle.cycler.database = battle.database;
        // Cycler and bag are given the same holder, so loot that one of them receives is seen by
        // the other.
        battle.cycler.combatItems = battle.ui.Bags().combatItemsHolder = Object::Make("Loot");
        battle.cycler.combatStash = New<StashBase>();
    }
    // Adds a monster with one species trait and one creature type, which is where the counts of 1
    // on its page come from. It is put on the list of the dead without a fight.
    EntityStats& Fallen(const std::string& kind, float level = 4) {
        EntityStats& monster = battle.AddEnemy(kind, {1, 0});
        monster.isMonster = true;
        monster.LVL = level;
        monster.startingLVL = int(level);
        FeatController& feats = *monster.object.Get<FeatController>();
        feats.myPrefabName = kind;
        feats.m_CreatureType = FeatController::CreatureType::Goblinoid;
        feats.allTraits = newList;
        const Ref<TraitBase> trait = New<TraitBase>();
        trait->actualName = "Sneaky";
        trait->speciesTrait = true;
        feats.allTraits.Add(trait);
        battle.cycler.deadEnemiesList.Add(monster.object);
        return monster;
    }
    // Changes the first hero only, and does nothing if she has no skill called MonsterLore.
    void LearnLore(float level) { for (const Ref<SkillBase>& skill : battle.party.allCharacterStats[0]->skillsHolder->mySkills) if (skill->skillName == "MonsterLore") skill->skill_Lvl = level; }
    MonsterBase& Page(int number = 0) { return *battle.database._knownMonsters[number]; }
};

TEST_F(Results, AFirstMeetingOpensAPageAndTheNextOneTeaches) {
    LearnLore(10);
    Fallen("goblin_1-1");
    battle.cycler.Get<BattleEnd>()->AddNewEnemiesToLore();
    ASSERT_EQ(battle.database._knownMonsters.Count(), 1);
    EXPECT_EQ(Page().monsterName, "goblin_1-1");
    EXPECT_EQ(Page().monsterType.Count(), 1);
    ASSERT_EQ(Page().monsterTraits.Count(), 1);
    EXPECT_EQ(Page().monsterTraits[0]->amountKnown, 0) << "nobody had time to look at it";
    EXPECT_FALSE(Page().knowHP);

    // The list of the dead is not emptied in between, so the first goblin counts again: 1 + 3 = 4.
    for (int i = 0; i < 3; ++i) Fallen("goblin_1-1");
    battle.cycler.Get<BattleEnd>()->TallyMonsterKills();
    EXPECT_EQ(Page().kills, 4);
    // Just short of known, so that the next lesson completes it. The name has a page already, and
    // the number of pages has to stay at 1.
    Page().monsterTraits[0]->amountKnown = 0.9f;
    battle.cycler.Get<BattleEnd>()->AddNewEnemiesToLore();
    EXPECT_EQ(battle.database._knownMonsters.Count(), 1);
    EXPECT_EQ(Page().monsterTraits[0]->amountKnown, 999);
    EXPECT_TRUE(Page().knowHP && Page().knowCompanions);
}

TEST_F(Results, NobodyWithoutTheSkillLearnsAnything) {
    EntityStats& goblin = Fallen("goblin_1-1");
    EXPECT_EQ(battle.cycler.Get<BattleEnd>()->AssessLoreLearning(goblin), 0);
    // The same goblin teaches something once the skill is there, so the zero above is due to the
    // missing skill.
    LearnLore(8);
    EXPECT_GT(battle.cycler.Get<BattleEnd>()->AssessLoreLearning(goblin), 0);
}

TEST_F(Results, FreePlacesFillUpTheRows) {
    struct Case { int things, places; };
    // The totals fit rows of four, three more than the things fill completely: 5 things fill one
    // row, and 1 + 3 rows make 16 places. Even without loot there are 12.
    for (const Case& c : {Case{0, 12}, {5, 16}, {8, 20}}) {
        // A new holder for each case, or the places of the last one would be counted as things.
        const Handle<Object> loot = battle.cycler.combatItems = Object::Make("Loot");
        for (int i = 0; i < c.things; ++i) Battle::Thing(Battle::Item("apple"), loot);
        battle.cycler.Get<BattleEnd>()->GenerateItemFill();
        EXPECT_EQ(loot->ChildCount(), c.places) << c.things;
    }
}

TEST_F(Results, OnlyThingsAreLeftBehind) {
    EntityStats& goblin = Fallen("goblin_1-1", 0);
    goblin.extraGoldCarried = 2;
    goblin.uncommonItemDrops = goblin.rareItemDrops = newList;          // what only luck would add
    // A natural weapon is part of the body and must not be dropped. Below, the same weapon without
    // this mark does reach the stash.
    Battle::Fighter(goblin).weaponIB->charNaturalWeapon = true;
    goblin.equipmentHolder = Object::Make("Equipment");
    Battle::Thing(Battle::Item("", "blank_item"), goblin.equipmentHolder);
    battle.cycler.Get<BattleEnd>()->GenerateLootDrop(goblin.object, 1);
    EXPECT_EQ(battle.cycler.combatStash->goldCoins, 2);         // 2.5 goes to the even number
    EXPECT_EQ(battle.cycler.combatItems->ChildCount(), 0) << "claws and free places stay";

    Battle::Fighter(goblin).weaponIB->charNaturalWeapon = false;
    battle.cycler.Get<BattleEnd>()->GenerateLootDrop(goblin.object, 1);
    EXPECT_EQ(battle.cycler.combatStash->myItems.Count(), 1);
}

} // namespace
