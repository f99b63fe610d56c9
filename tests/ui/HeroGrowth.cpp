#include "core/GameVariables.h"
#include "core/MonsterBase.h"
#include "core/ParserRecords.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "lifecycle/Database.h"
#include "platform/Label.h"
#include "platform/Widgets.h"
#include "rules/EntityStats.h"
#include "tests/Play.h"
#include "ui/HeroGrowth.h"

namespace {

// A hero with points to spend, and the page on which they are spent.
struct Learning : Play {
    EntityStats& hero = *Party().allCharacterStats[0];
    Learning() {
        hero.skillPoints = 400;
        hero.abilityPoints = 2;
        hero.traitPoints = 1;
        Shown().ToggleInventory();
        stage.Frames(20);
        Press(*Page().object.Parent()->Child("Learning"));
        stage.Frames(5);
    }
    static HeroGrowth& Page() { return *Shown().inventoryUIElements[0]->Child("Growth")->Get<HeroGrowth>(); }
    Object& Row(std::string_view title) {
        for (const Handle<Object>& row : Page().rows->Children()) if (row->Child("Name")->Get<TextGraphic>()->text == title) return *row;
        throw std::runtime_error("no row " + std::string(title));
    }
};

TEST_F(Learning, SpendsPoints) {
    Look("skills");
    const Ref<SkillBase> skill = hero.skillsHolder->mySkills[0];
    const float before = skill->skill_Lvl;
    Press(*Page().object.Child("Learn"));
    EXPECT_LT(hero.skillPoints, 400);
    EXPECT_GT(skill->skill_Lvl, before);

    Press(*Page().object.Child("Abilities"));
    Press(Row("Parry"));
    Look("abilities");
    Press(*Page().object.Child("Learn"));
    EXPECT_EQ(hero.abilityPoints, 1);
    ASSERT_TRUE(Parser::FindAbility(hero.skillsHolder->myAbilities, "Parry"));

    Press(*Page().quickBar->Child("Place_5"));
    EXPECT_EQ(hero.myQuickChoices[5], "Parry");
    Look("learned");

    Press(*Page().object.Child("Traits"));
    Look("traits");
    Press(*Page().object.Child("Spells"));
    Look("spells");
    Shown().ToggleInventory();
    stage.Frames(10);
    Shown().ToggleInventory();
    stage.Frames(10);
    EXPECT_FALSE(Page().object.IsActive());             // the inventory opens with its things
}

// What the party knows, on three pages
TEST_F(Play, KeepsAJournal) {
    const Ref<MonsterBase> page = New<MonsterBase>();
    page->monsterName = "cave_rat_1-1";
    page->monsterLvl = 1;
    page->knowHP = true;
    Tracker::ST->database->_knownMonsters.Add(page);
    const auto count = [&](const List<Handle<Object>>& panel, const char* picture) {
        stage.Frames(10);
        Look(picture);
        return panel[0]->GetInChildren<ListPage>()->rows->ChildCount();
    };
    Shown().ToggleMonsterStatistics();
    EXPECT_EQ(count(Shown().monsterStatisticsUIElements, "bestiary"), 1);
    Shown().ToggleQuests();
    EXPECT_EQ(count(Shown().questUIElements, "quests"), Tracker::ST->gameVariables->myQuests.Count());
    Shown().ToggleRecipes();
    EXPECT_EQ(count(Shown().recipeUIElements, "recipes"), Tracker::ST->gameVariables->myRecipes.Count());
}

// It is there after the first steps, and its options open the pages.
TEST_F(Play, FindsItsBook) {
    const Handle<Object> book = Shown().upperLeftButtons[1];
    EXPECT_FALSE(book->IsActive());
    ClickOn({23, -33});
    stage.Frames(300);
    ASSERT_TRUE(book->IsActive());
    Press(*book);
    stage.Frames(10);
    Look("book");
    Press(*book->Child(1)->Child(0)->Child(0)->Child(2));
    stage.Frames(10);
    Look("book_quests");
    EXPECT_TRUE(Shown().questUIElements[0]->IsActiveInScene());
}

}
