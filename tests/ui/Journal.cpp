/*
 * Opens the pages of quests, recipes and monsters in the running game and checks what they list,
 * partly by calling the interface and partly by pointer and keys. A test first changes the saved
 * knowledge, then opens a panel, waits some frames, and reads the texts of the page found inside
 * it. Changing a record does not redraw an open page, so tests that do so afterwards ask for the
 * sort again. The later tests open the same pages during and after a battle and check that what
 * lay below them comes back when they close.
 */
#include "core/GameVariables.h"
#include "core/MonsterBase.h"
#include "core/ParserQuests.h"
#include "core/Services.h"
#include "core/TraitBase.h"
#include "core/VariableBase.h"
#include "economy/RecipeHolder.h"
#include "economy/RecipeList.h"
#include "input/ButtonHighlighter.h"
#include "magic/SpellDetails.h"
#include "platform/Label.h"
#include "platform/Sprite.h"
#include "platform/Widgets.h"
#include "story/QuestBase.h"
#include "story/QuestHolder.h"
#include "tests/combat/Caverns.h"
#include "ui/Bag.h"
#include "ui/BattleControls.h"
#include "ui/Journal.h"
#include "ui/SkillBar.h"

namespace {

struct JournalTest : Play {
    // Expects the panel to have been toggled already. It lets ten frames pass so that the page is
    // laid out before the picture is taken, then finds the page below the panel's first element.
    template <class Page> Page& Open(const List<Handle<Object>>& panel, const char* pictureName) {
        stage.Frames(10);
        Look(pictureName);
        return *panel[0]->GetInChildren<Page>();
    }
    // Joins the visible lines with a bar behind each, so a test can search them as one text. Child
    // 0 is passed over, and hidden lines do not count.
    static std::string Text(const ListPage& page) {
        std::string all;
        for (int i = 1; i < page.lines->ChildCount(); ++i) if (page.lines->Child(i)->IsActive()) all += page.lines->Child(i)->Child("Text")->Get<TextGraphic>()->text + "|";
        return all;
    }
};

TEST_F(JournalTest, TellsOfQuests) {
    const List<Ref<QuestBase>>& quests = Variables().myQuests;
    // A deep copy, so that changing its progress and state leaves the default quests as they were.
    const Ref<QuestBase> beetles = DeepCopy(Parser::GetQuest(Saved().defaultQuestHolder->myQuests, "Beetles In The Beans"));
    // The page shows what is done, not what is left: of 5 beetles 2 remain, so it must read "3/5".
    beetles->phases[0]->remainingNumber = 2;
    quests.Add(beetles);
    UI().ToggleQuests();
    QuestPage& page = Open<QuestPage>(Shown().questUIElements, "quests");
    EXPECT_EQ(page.rows->ChildCount(), 2);
    EXPECT_EQ(page.count->text, "1 / 2");
    Press(*page.rows->Child(1));
    Look("quest");
    EXPECT_TRUE(beetles->seen);
    EXPECT_NE(Text(page).find("3/5"), std::string::npos) << Text(page);

    // What is ticked, and how many quests it leaves
    beetles->completed = true;
    const auto press = [&](const Handle<Toggle>& filter) {
        Press(filter->object);
        return page.rows->ChildCount();
    };
    // The quest was marked as done behind the page's back, so the list is drawn again by hand.
    // Done quests are hidden at first, which leaves 1 of 2.
    page.SetQuestSortType();
    stage.Frames(2);
    EXPECT_EQ(page.rows->ChildCount(), 1);
    EXPECT_EQ(page.count->text, "1 / 1");
    // Each press switches one filter and leaves the earlier ones as they are, so these lines
    // depend on their order: with done quests 2, without the rest 1, among leads 0, with kills 1
    // again.
    EXPECT_EQ(press(page.showDoneQuests), 2);
    EXPECT_EQ(press(page.showAllQuests), 1) << "done ones alone";
    EXPECT_EQ(press(page.showLeadQuests), 0);
    EXPECT_EQ(press(page.showKillQuests), 1);
}

// The list hides what is done: nobody could ever read it, and the book in the corner would shine for good.
TEST_F(JournalTest, HasNothingNewOfWhatIsDone) {
    const List<Ref<QuestBase>>& quests = Variables().myQuests;
    for (const Ref<QuestBase>& quest : quests) {
        quest->completed = true;
        quest->seen = false;
    }
    // Makes sure that the quests count as unseen news by themselves. Without this, the change of
    // colour below would prove nothing.
    ASSERT_TRUE(Parser::CheckQuestAlerts(quests));
    Progress().loreEnabled = true;
    Journal::CheckQuestAlerts();
    const Image& book = *Shown().loreDropdown->Get<Image>();
    // A copy of the colour while the book shines, whereas book is a reference and shows the later
    // state. It has to be taken after the alert check and before the page opens.
    const Color shines = book.color;
    UI().ToggleQuests();
    stage.Frames(3);
    EXPECT_NE(book.color, shines);
}

TEST_F(JournalTest, TellsWhatARecipeNeeds) {
    Variables().myRecipes.AddAll(Saved().defaultRecipeHolder->potionRecipes);
    UI().ToggleRecipes();
    const RecipePage& page = Open<RecipePage>(Shown().recipeUIElements, "recipes");
    EXPECT_EQ(page.rows->ChildCount(), Variables().myRecipes.Count());
    EXPECT_FALSE(page.fillButton->object.IsActive()) << "there is no kettle here";
    // Opening the page already marks the first recipe as seen, without a press on its row.
    EXPECT_TRUE(Variables().myRecipes[0]->seen);
    Press(*page.object.Parent()->Child("Close"));
    EXPECT_FALSE(Shown().recipesToggle);
}

TEST_F(JournalTest, StudiesMonsters) {
    const Ref<MonsterBase> rat = New<MonsterBase>();
    rat->monsterName = "cave_rat_1-1";
    // Hit points are the one thing known, so one fact must be readable and the next must still be
    // question marks.
    rat->knowHP = true;
    Saved()._knownMonsters.Add(rat);
    UI().ToggleMonsterStatistics();
    BestiaryPage& page = Open<BestiaryPage>(Shown().monsterStatisticsUIElements, "bestiary");
    ASSERT_EQ(page.rows->ChildCount(), 1);
    const auto fact = [&](int number) { return page.facts->Child(number)->Get<TextGraphic>()->text; };
    EXPECT_EQ(fact(0).find("???"), std::string::npos);
    EXPECT_NE(fact(1).find("???"), std::string::npos);
    // The test gives the monster no traits itself, so they must have been filled in by the time
    // the page is open. The loop below needs them.
    ASSERT_FALSE(rat->monsterTraits.IsEmpty()) << "what was seen can be studied";

    const std::string before = Text(page);
    // Knowing something of each trait must make the text longer, but not before the page is drawn
    // again, which the sort call does.
    for (const Ref<TraitBase>& trait : rat->monsterTraits) trait->amountKnown = 1;
    page.SetMonsterSortType();
    stage.Frames(2);
    EXPECT_GT(Text(page).size(), before.size());
    Look("bestiary known");
}

// Whichever page was asked for stays open, also when the frame comes into the window.
TEST_F(JournalTest, PortraitsLeadToPages) {
    for (const Handle<Object>& kind : Content::Templates("Prefabs/Monsters")) {         // keys find only those who are known
        const Ref<MonsterBase> known = New<MonsterBase>();
        known->monsterName = kind->name;
        // Lets the page name the companions, which the check of fact 10 relies on.
        known->knowCompanions = true;
        Saved()._knownMonsters.Add(known);
    }
    UI().ToggleMonsterStatistics();
    const BestiaryPage& page = Open<BestiaryPage>(Shown().monsterStatisticsUIElements, "bestiary");
    Press(*Shown().monsterStatisticsUIElements[0]->Child("Portraits"));
    stage.Frames(10);
    Look("portraits");
    const auto press = [&](KeyCode key) {
        InputEvents::Press(key);
        stage.Frames(2);
        InputEvents::Release(key);
        stage.Frames(10);
    };
    // Looks at the name of the portrait's first child and compares just its end, so something may
    // stand before the monster's name. Portraits without a child are passed over.
    const auto isSkeleton = [](const Handle<Object>& portrait) { return portrait && portrait->ChildCount() > 0 && portrait->Child(0)->name.ends_with("skeleton_1-1"); };
    // A reference to the highlighter's own target, so it follows each key press. goal is a copy of
    // a handle and stays on the skeleton's portrait.
    const Handle<Object>& at = Tracker::ST->buttonHighlighter->myTarget;
    ASSERT_TRUE(at);
    Handle<Object> goal;
    for (const Handle<Object>& portrait : at->Parent()->Children()) if (isSkeleton(portrait)) goal = portrait;
    ASSERT_TRUE(goal);
    // Walks there as a player would, first sideways until the columns match to within 1, then up
    // or down, where a greater y is higher. If the goal is 120 to the right and 80 below, it
    // presses Right until x fits and then Down. Thirty presses are the limit, so a highlight that
    // gets stuck fails the test instead of hanging it.
    for (int i = 0; i < 30 && !isSkeleton(at); ++i) {
        const Vec3 way = goal->Position() - at->Position();
        press(way.x > 1 ? KeyCode::RightArrow : way.x < -1 ? KeyCode::LeftArrow : way.y > 0 ? KeyCode::UpArrow : KeyCode::DownArrow);
    }
    ASSERT_TRUE(isSkeleton(at));
    press(KeyCode::Return);
    Look("portrait chosen");
    EXPECT_EQ(page.nameText->text, "Skeleton");
    EXPECT_NE(page.facts->Child(10)->Get<TextGraphic>()->text.find("Skeleton, Zombie"), std::string::npos);
    const Object& window = *Shown().monsterStatisticsUIElements[0];
    Press(*window.Child("Portraits"));
    Press(*window.Child("Close"));
    EXPECT_FALSE(Shown().charSelectMenu->IsActive()) << "without the window, a portrait would call for a fight";
}

// The fallen lie among the spoils: a press opens their page. And a bar that was changed during the battle is used in it.
struct InBattle : Caverns {};
TEST_F(InBattle, SheetAndBestiaryCanBeRead) {
    Meet({"cave_rat_1-1"});
    ASSERT_TRUE(AwaitHero());
    EntityStats& hero = *Acting().entityStats;
    // Slots and hero stats share their numbering, so the index of the acting hero's stats finds
    // the right portrait.
    Press(*Shown().ui_playerSlots[Party().allCharacterStats.IndexOf(hero)]);
    stage.Frames(20);
    Press(*Shown().inventoryUIElements[0]->Child("Learning"));
    SkillBar& bar = *Shown().combatSkillsDisplay->GetInChildren<SkillBar>();
    // Copied before the swap. The choice from slot 0 must turn up at slot 5 of the battle's own
    // bar, which shows that the bar takes over changes made during the fight.
    const std::string first = hero.myQuickChoices[0];
    bar.SwapQuickBarSlots(0, 5);
    Look("sheet in battle");
    Shown().Bags().CloseInventory();
    stage.Frames(20);
    Look("back in battle");
    EXPECT_EQ(Fight().quickSlots->Child(5)->Get<Image>()->sprite->name, first);

    // Only whose turn it is can do something with things.
    for (int i = 0; i < Party().partyMembers.Count(); ++i) {
        // The sheet was closed before the loop, so the first portrait opens it and the others
        // change the hero. No portrait is pressed twice, which would close it.
        Press(*Shown().ui_playerSlots[i]);
        stage.Frames(20);
        // If the skills are on show, the same button turns back to the equipment, whose slots are
        // pressed next.
        if (IsOn(Shown().combatSkillsDisplay)) Press(*Shown().inventoryUIElements[0]->Child("Learning"));
        Press(Shown().Bags().bodySlots[EntityStats::Place::Weapon]->object);
        EXPECT_EQ(Shown().Bags().unequipButton->interactable, Party().partyMembers[i] == Fight().currentEntity) << i;
    }
    Shown().Bags().CloseInventory();
    stage.Frames(20);

    Fight().KillAll();
    // Gives the battle time to end and the spoils to appear. Their panel must be there before a
    // fallen enemy can be pressed.
    stage.Frames(600);
    ASSERT_TRUE(UIController::IsShown(Shown().combatResolutionUIElements));
    Press(*Shown().InBattle().cascadingEnemiesHolder->Child(0));
    stage.Frames(5);
    Look("fallen");
    ASSERT_TRUE(UIController::IsShown(Shown().monsterStatisticsUIElements));
    EXPECT_EQ(Shown().monsterStatisticsUIElements[0]->GetInChildren<BestiaryPage>()->nameText->text, "Cave Rat");
    Press(*Shown().monsterStatisticsUIElements[0]->Child("Close"));
    stage.Frames(5);
    EXPECT_FALSE(UIController::IsShown(Shown().monsterStatisticsUIElements));
    EXPECT_TRUE(UIController::IsShown(Shown().combatResolutionUIElements));
}

// Behind a panel an aim waits, and the bar with it.
TEST_F(InBattle, AnAimOutlastsTheJournal) {
    ClickOn({23, -33});                                 // where the book is found
    stage.Frames(300);
    Meet({"cave_rat_1-1"});
    // Waits for this hero in particular, because the second slot of her bar is expected to start
    // an aim. The button for cancelling serves as the sign that the aim is on.
    ASSERT_TRUE(AwaitTurnOf("Veriviv"));
    const Handle<Object> cancel = Tracker::ST->spellDetails->cancelCastingButton;
    Press(*Fight().quickSlots->Child(1));
    stage.Frames(10);
    ASSERT_TRUE(IsOn(cancel));
    const Handle<Object> book = Shown().upperLeftButtons[1];
    Press(*book);
    stage.Frames(10);
    // The point is put together from two things: the column of the first portrait and the height
    // of the list's third entry. The list hangs over the portrait there, so the click must reach
    // the entry and open the quests, without a tooltip for the portrait beneath.
    InputEvents::Click({Shown().ui_playerSlots[0]->Position().x, book->Child(1)->Child(0)->Child(0)->Child(2)->Position().y});
    stage.Frames(100);
    EXPECT_TRUE(Shown().questsToggle);
    EXPECT_FALSE(IsOn(Tracker::ST->floatingToolTip2)) << "nobody has pointed at the portrait below the list";
    UI().ToggleQuests();
    stage.Frames(10);
    // The aim comes back as it was when the page closes, with the bar still hidden. The bar
    // returns only once the aim is cancelled.
    EXPECT_TRUE(IsOn(cancel));
    EXPECT_FALSE(Fight().quickSlots->IsActive());
    Press(*cancel);
    stage.Frames(10);
    EXPECT_TRUE(Fight().quickSlots->IsActive());
}

// What lies on top is closed first.
TEST_F(InBattle, TheBookIsReadOverTheSpoils) {
    // The book is found before the fight, as its button is not active until the hero has walked
    // here.
    ClickOn({23, -33});
    stage.Frames(300);
    Meet({"cave_rat_1-1"});
    ASSERT_TRUE(AwaitHero());
    Fight().KillAll();
    stage.Frames(600);
    EXPECT_FALSE(IsOn(Shown().combatTooltipButton)) << "there is nothing left to be taught";
    const Handle<Object> book = Shown().upperLeftButtons[1];
    Press(*book);
    stage.Frames(10);
    // The second entry leads to the monsters, while the third, used in the other tests, leads to
    // the quests.
    Press(*book->Child(1)->Child(0)->Child(0)->Child(1));
    stage.Frames(10);
    Look("lore over spoils");
    ASSERT_TRUE(IsOn(Shown().monsterStatisticsUIElements[0]));
    // One press of Escape may close one layer: the page goes and the spoils below it stay.
    InputEvents::Press(KeyCode::Escape);
    stage.Frames(10);
    InputEvents::Release(KeyCode::Escape);
    EXPECT_FALSE(IsOn(Shown().monsterStatisticsUIElements[0]));
    EXPECT_TRUE(IsOn(Shown().combatResolutionUIElements[0]));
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
    // The entries lie several levels below the button. The path goes by child numbers, so a change
    // to how the list is built must be followed here and in the battle tests above.
    Press(*book->Child(1)->Child(0)->Child(0)->Child(2));
    stage.Frames(10);
    Look("book_quests");
    EXPECT_TRUE(Shown().questUIElements[0]->IsActiveInScene());
}

}
