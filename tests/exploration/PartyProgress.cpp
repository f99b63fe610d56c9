/*
 * Checks what the party makes of its members together: shared skills, levels, experience and
 * rewards. Join builds a party from a list of levels and Fell takes a hero's life, so most tests
 * are tables of small parties with the numbers expected of them. Averages that end in a half go to
 * the even number, which decides several of the results. The last test follows items from a
 * townsman or a template into the party's inventory.
 */
#include "platform/Log.h"
#include "presentation/DayNightController.h"
#include "rules/Leveler.h"
#include "tests/Game.h"
#include "ui/Bag.h"
#include "world/StashBase.h"

namespace {

struct Party : Game {
    // Kept in the order of joining, so an index here means the same hero as the slot in the party.
    List<Handle<EntityStats>> heroes{newList};

    void Join(std::initializer_list<float> levels) {
        for (const float level : levels) {
            heroes.Add(AddHero("Hero " + std::to_string(heroes.Count())));
            heroes.Last()->LVL = level;
            // Skills get the hero's level too, so one list of numbers serves the tests of levels
            // and those of skills.
            for (const Ref<SkillBase>& skill : heroes.Last()->skillsHolder->mySkills) skill->skill_Lvl = level;
        }
    }
    Handle<Object> Hero(int slot) const { return party.partyMembers[slot]; }
    // Just the hit points are set to zero, without a dead flag, so the party has to recognise the
    // fallen by their life.
    void Fell(int slot) { party.allCharacterStats[slot]->hitPoints = 0; }
};

} // namespace

TEST(PartyProgress, OneLeadsAndTheOthersHelp) {
    struct Case { const char* when; std::initializer_list<float> levels; int hero, fallen; bool includeDead; float together; };
    // The leader's skill is added to the rounded average of the helpers: 2 and 3 make 2.5, which
    // counts as 2, and 4 + 2 = 6. With the fallen included, 2 and 7 make 4.5, which counts as 4,
    // and the result is 8. When the leader has fallen, the average of the others is what remains.
    for (const Case& c : {
        Case{"everybody helps",             {4, 2, 3}, 0,  -1, false, 6},
        Case{"the fallen do not",           {4, 2, 3}, 0,  2,  false, 6},
        Case{"unless they are asked",       {4, 2, 7}, 0,  2,  true,  8},
        Case{"nobody leads: their average", {2, 3},    -1, -1, false, 2},
        Case{"halves go to the even",       {3, 4},    -1, -1, false, 4},
        Case{"alone",                       {5},       -1, -1, false, 5},
        Case{"the leader has fallen",       {4, 2, 3}, 0,  0,  false, 2},
    }) {
        SCOPED_TRACE(c.when);
        Party game;
        game.Join(c.levels);
        if (c.fallen >= 0) game.Fell(c.fallen);
        EXPECT_EQ(game.party.GetSharedSkill(c.hero < 0 ? nullptr : game.Hero(c.hero), "Survival", false, c.includeDead), c.together);
    }
}

TEST(PartyProgress, KnowsItsLevel) {
    struct Case { std::initializer_list<float> levels; int fallen, average, standing, sum; };
    // Fractions count before rounding: 2.5 and 3.9 give 6, where cutting each down first would
    // give 5. The fallen remain in the first average and in the sum but not in the second average:
    // 1, 1 and 7 make 9 / 3 = 3, yet 1 for those who stand. If nobody stands the answer is 0.
    for (const Case& c : {
        Case{{3, 4, 4},    -1, 4, 4, 11},
        Case{{3, 4},       -1, 4, 4, 7},
        Case{{2, 3},       -1, 2, 2, 5},
        Case{{2.5f, 3.9f}, -1, 3, 3, 6},
        Case{{1, 1, 7},    2,  3, 1, 9},
        Case{{5},          0,  5, 0, 5},
    }) {
        Party game;
        game.Join(c.levels);
        if (c.fallen >= 0) game.Fell(c.fallen);
        EXPECT_EQ(game.party.AssessPartyLevel(true), c.average);
        EXPECT_EQ(game.party.AssessPartyLevel(false), c.standing);
        EXPECT_EQ(game.party.AssessPartyLevelTotal(), c.sum);
    }
}

TEST(PartyProgress, TheBestAreThoseWhomNobodyBeats) {
    Party game;
    // Two heroes share the highest level, and both count as the best.
    game.Join({3, 1, 3});
    EXPECT_TRUE(game.party.GetHighestSkill(game.Hero(0), "Survival"));
    EXPECT_FALSE(game.party.GetHighestSkill(game.Hero(1), "Survival"));
    EXPECT_TRUE(game.party.GetHighestSkill(game.Hero(2), "Survival"));
    // The entry at index 7 has to be Survival for this to work. All three heroes are now at 1, and
    // being unbeaten is not enough at that level.
    game.heroes[0]->skillsHolder->mySkills[7]->skill_Lvl = game.heroes[2]->skillsHolder->mySkills[7]->skill_Lvl = 1;
    for (int i = 0; i < 3; ++i) EXPECT_FALSE(game.party.GetHighestSkill(game.Hero(i), "Survival")) << "beginners are never good";
    // Both values fit half the distance from 10: (14 - 10) / 2 = 2 and (7 - 10) / 2 = -1.5, so the
    // bonus may be negative and keeps its half.
    EXPECT_EQ(game.party.GetStatBonus(14), 2);
    EXPECT_EQ(game.party.GetStatBonus(7), -1.5f);
    game.heroes[0]->totalMND = 15;
    EXPECT_EQ(game.party.GetSkillBonuses(*game.heroes[0], "Survival"), 1.5f);
}

TEST(PartyProgress, EverybodyGetsAllOfTheExperience) {
    Party game;
    game.Join({1, 1, 1, 1});
    game.AddLeader();
    game.Serve(game.tracker.leveler).messageQueuer = game.Need(game.tracker.messageQueuer);
    // The 12 points are not divided by four. A split would leave 3 for each hero.
    game.party.EXPTrigger(12, 0);
    for (const Handle<EntityStats>& hero : game.heroes) EXPECT_EQ(hero->experiencePoints, 12);
}

TEST(PartyProgress, RewardsAreHandedOverOrMade) {
    Party game;
    game.Join({1});
    game.Serve(game.tracker.dayNightController);
    game.party.inventoryHolder = Object::Make("Inventory");
    // This sets the size of the inventory. It still has 8 entries after the rewards, because new
    // items take the place of blanks.
    game.variables.myVariables->inventoryItemCount = 8;
    game.party.GenerateSharedItems();
    game.ui.Bags().blankItem = Content::Template("Prefabs/Items/Blank/blank_item");
    game.ui.Bags().combatItemsHolder = Object::Make("on the way");

    EntityStats& smith = *Content::Template("Prefabs/Game/hero")->Copy(Vec3())->Get<EntityStats>();
    smith.object.name = "smith";
    smith.initialItems = {"Food/apple_1-1/Default/Carried/5", "Weapon/dagger_1-1/Silver/Carried"};
    // The record has to exist first, since the next call fills the smith's holder from the list
    // kept in it.
    game.party.AddHeroToDatabase(smith.object);
    game.party.GenerateTownsfolkItems(smith, smith.heroBase->myCarriedItems);
    // Held on to so that the test can tell the very same dagger from a new one of its kind.
    const Ref<ItemBase> dagger = smith.heroBase->myCarriedItems[1];
    game.ui.currentTalker = smith.object;

    Log::Collector log;
    // The smith has the dagger and gives away his own. He has no axe, so one is made from the
    // template with the given material and number. The third name has no template and yields
    // nothing, and the last is not a path at all and is reported in the log.
    game.party.GiveRewards({"Weapon/dagger_1-1", "Weapon/hand_axe_1-1/Corundum/3", "Weapon/no_such_thing", "nonsense"});
    game.Frames();
    EXPECT_EQ(log.Count("There is no reward \"nonsense\"."), 1);
    ASSERT_EQ(game.party.inventoryHolder->ChildCount(), 8);
    EXPECT_EQ(game.party.inventoryItems[0], dagger);
    EXPECT_EQ(game.party.inventoryHolder->Child(0)->Get<ItemHolder>()->itemBase, dagger);
    EXPECT_EQ(game.party.inventoryItems[1]->m_MaterialType, ItemBase::MaterialType::Corundum);
    EXPECT_EQ(game.party.inventoryItems[1]->numberInStack, 3);
    EXPECT_EQ(game.party.inventoryItems[2]->prefabName, "blank_item");
    // Only the apples are left, both in the record and in the holder, so the dagger does not exist
    // twice.
    EXPECT_EQ(smith.heroBase->myCarriedItems.Count(), 1);
    EXPECT_EQ(smith.myCarriedHolder->ChildCount(), 1);
    EXPECT_EQ(game.party.imagesToDisplay.Count(), 2);

    // The first cheese takes the first blank, in slot 2, and the second is added to it, so slot 3
    // stays blank.
    game.party.GiveRewards({"Food/cheese_1-1", "Food/cheese_1-1"});
    EXPECT_EQ(game.party.inventoryItems[2]->numberInStack, 2) << "onto what the party has";
    EXPECT_EQ(game.party.inventoryItems[3]->prefabName, "blank_item");
    EXPECT_EQ(game.ui.Bags().combatItemsHolder->ChildCount(), 0);
}
