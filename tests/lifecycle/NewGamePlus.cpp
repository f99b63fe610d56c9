/*
 * Takes a hero through the end of one story and into the next, and checks what goes along and what
 * starts over. TellStory builds a finished game, has it saved the way the ending does, and starts
 * the program again at the title. The test then presses its way through title, slots and sheet and
 * compares the hero with the numbers that TellStory set.
 */
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/MonsterBase.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "input/BinaryChoiceController.h"
#include "core/VariableBase.h"
#include "platform/Label.h"
#include "platform/Sprite.h"
#include "platform/Widgets.h"
#include "rules/EntityStats.h"
#include "story/Invoker.h"
#include "tests/Play.h"

namespace {

// The story has been told, and begins once more.
struct NewGamePlus : AtTitle {
    static EntityStats& Hero() { return *Party().allCharacterStats[0]; }
    Object& Title() { return *Object::FindActive("title_screen"); }
    // The values are there to be recognised later: the 3 added strength returns as "+3" on the
    // sheet and in totalSTR, the 1239 coins shrink to 61, and level 9 goes back to 1.
    void TellStory() {
        Saved().NewGame();
        stage.Frames(60);
        Hero().enhancedSTR = 3;
        Hero().LVL = 9;
        Hero().heroBase->renamedName = "Mirabel";
        Hero().heroBase->myTextureIndex = 2;
        Hero().heroBase->sawSkillPoints = Hero().heroBase->sawTraitPoints = true;
        Party().AddAbilitiesToHero(0, {"Gouge", "Wallop", "Hurry", "Hamstring"});
        Party().goldCoins = 1239;
        const Ref<MonsterBase> rat = New<MonsterBase>();
        rat->monsterName = "cave_rat_1-1";
        Saved()._knownMonsters.Add(rat);
        // What the ending does in its talk.
        Invoker& ending = *Tracker::ST->invoker->object.Copy(Vec3())->Get<Invoker>();
        // Function and number are in place before the copy is activated and the frames run. The 12
        // matters later: the new game must get index 13, so that this one is not overwritten.
        ending.functionToInvoke = "SaveGame";
        ending.indexNum = 12;
        ending.object.SetActive(true);
        stage.Frames(10);
        Saved().FinishSaving();
        Start();
        PassTheStars();
    }
};

TEST_F(NewGamePlus, KeepsWhatMadeTheHeroesStrong) {
    // Before a story is finished the entry is hidden; TellStory is what makes it appear.
    EXPECT_FALSE(Title().Child("Menu")->Child("New Game+")->IsActive());
    TellStory();
    const Object& again = *Title().Child("Menu")->Child("New Game+");
    Press(again);
    Look("again_title");
    Press(*again.Child("Options")->Child("Begin Again"));
    Look("again_slots");
    Press(*Shown().saveLoadButtons[0]);
    Object& sheet = *Shown().characterCreationUI;
    ASSERT_TRUE(sheet.IsActiveInScene());
    Press(*Tracker::ST->binaryChoiceController->noButton);          // lessons
    EXPECT_EQ(sheet.Child("STR")->Child("Carried")->Get<Label>()->text, "+3");
    EXPECT_EQ(sheet.Child("Points")->Get<Label>()->text, "0");
    EXPECT_FALSE(sheet.Child("Traits")->Child("Acuity"));
    Press(*sheet.Child("Traits")->Child("Ratcatcher"));
    Press(*sheet.Child("Abilities")->Child("Parry"));
    Press(*sheet.Child("Abilities")->Child("Focus"));
    Look("again_sheet");
    Press(*sheet.Child("Accept"));
    stage.Frames(60);
    EXPECT_EQ(Scene().sceneName, "underground_Zezivarod_Caverns_lvl1");
    EXPECT_GT(Leader().object.Position().y, 70) << "behind the brass door";
    EXPECT_TRUE(Progress().newGamePlus);
    EXPECT_EQ(Saved()._savedIndex, 13) << "the game whose heroes begin again is still there";
    EXPECT_EQ(Party().goldCoins, 61);
    EXPECT_EQ(Hero().LVL, 1);
    EXPECT_EQ(Hero().displayName, "Mirabel");
    EXPECT_EQ(Leader().mySprites[0]->name, "Reziri_atlas_2_0");
    EXPECT_EQ(Hero().enhancedSTR, 3);
    EXPECT_EQ(Hero().totalSTR, Hero().STR + 3);
    EXPECT_GT(Hero().hitPoints, 5);
    EXPECT_EQ(Hero().skillPoints, 100);
    EXPECT_EQ(Hero().traitPoints, 2);
    // Both marks must be lit, although TellStory had marked the points as seen in the old game.
    for (const Handle<Object>& mark : {Shown().ui_skillIndicators[0], Shown().ui_traitIndicators[0]}) EXPECT_TRUE(IsOn(mark)) << mark->name;
    for (const char* ability : {"Parry", "Focus", "Gouge"}) EXPECT_TRUE(Parser::FindAbility(Hero().skillsHolder->myAbilities, ability)) << ability;
    EXPECT_FALSE(Parser::FindAbility(Hero().skillsHolder->myAbilities, "Hamstring")) << "the fifth, and never mastered";
    Look("again_begun");
}

} // namespace
