/*
 * Goes from the title into a game by buttons, typed text and keys, and checks what the screens
 * allow and what hero comes out. Title and sheet are looked up at each use, so the helpers still
 * work after Start has begun the program again. The longest test compares the choices made on the
 * sheet twice, once in the new game and once after a save, a restart and a load. The others cover
 * chance, keys, ways back and the question about lessons.
 */
#include "core/AbilityBase.h"
#include "core/HeroBase.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/TraitBase.h"
#include "input/BinaryChoiceController.h"
#include "input/UIJoystickController.h"
#include "platform/Interface.h"
#include "platform/Label.h"
#include "platform/Widgets.h"
#include "rules/EntityStats.h"
#include "tests/Play.h"
#include "tutorial/TutorialManager.h"

namespace {

// From the title to the first steps, by presses alone.
struct NewGame : AtTitle {
    Object& Title() { return *Object::FindActive("title_screen"); }
    Object& Sheet() { return *Shown().characterCreationUI; }
    using AtTitle::Press;
    void Open() {
        Press(*Title().Child("Menu")->Child("New Game"));
        WantNoLessons();
    }
    void WantNoLessons() { Press(*Tracker::ST->binaryChoiceController->noButton); }
    void Press(const char* button) { Press(*Sheet().Child(button)); }
    // Two frames down and two frames up, so that press and release are both seen before the next
    // key.
    void PressKey(KeyCode key) {
        InputEvents::Press(key);
        stage.Frames(2);
        InputEvents::Release(key);
        stage.Frames(2);
    }
    void Choose(const char* list, const char* name) { Press(*Sheet().Child(list)->Child(name)); }
    // Counts presses, not points: a press may cost several points or, with too few left, do
    // nothing.
    void Raise(const char* attribute, int times) { while (times-- > 0) Press(*Sheet().Child(attribute)->Child("More")); }
    std::string Free() { return Sheet().Child("Points")->Get<Label>()->text; }
    bool MayBegin() { return Sheet().Child("Accept")->Get<Button>()->interactable; }
    // The program ends and starts again between the two.
    void SaveStartAndLoad() {
        // FinishSaving comes before Start, so that the file is whole when the program ends. Button
        // 3 is pressed in both lists, so the game loaded is the one just saved.
        UI().ToggleSettings();
        stage.Frames(3);
        Press(*Shown().settingsUIElements[0]->Child("Menu")->Child("Save"));
        Press(*Shown().saveLoadButtons[3]);
        stage.Frames(30);
        Saved().FinishSaving();
        Start();
        PassTheStars();
        Press(*Title().Child("Menu")->Child("Load"));
        Look("title_load");
        Press(*Shown().saveLoadButtons[3]);
        stage.Frames(90);
    }
    static EntityStats& Hero() { return *Party().allCharacterStats[0]; }
};

TEST_F(NewGame, BeginsWithTheHeroWhomThePlayerShaped) {
    stage.Frames(60);
    Look("title");
    Open();
    Look("creation");
    Press("Other Look");
    Press("Name");
    InputEvents::Type("Mirabel");
    stage.Frames(2);
    // Of 24 points these presses cost 1+1+2+2+3+3 = 12 and take STR from 10 to 16. SPI uses the
    // other 12 the same way, so SPD stays at 10.
    Raise("STR", 6);                                            // 1, 1, 2, 2, 3, 3
    EXPECT_EQ(Free(), "12");
    Raise("SPI", 6);
    Raise("SPD", 1);                                            // nothing is left for it
    EXPECT_EQ(Free(), "0");
    // AGI falls from 10 to 9 and MND takes the freed point, rising to 11.
    Press(*Sheet().Child("AGI")->Child("Less"));       // gives back what it cost
    Raise("MND", 1);
    Choose("Traits", "BigBreakfast");
    Choose("Abilities", "Slam");
    EXPECT_FALSE(MayBegin());
    // Two abilities are needed before Accept opens. A third pushes out the earliest: Slam, Parry,
    // Focus leave Parry and Focus, in that order.
    Choose("Abilities", "Parry");
    Choose("Abilities", "Focus");                               // in the place of the first
    Look("creation_done");
    ASSERT_TRUE(MayBegin());
    Press("Accept");
    stage.Frames(90);
    Look("hill_road");
    EXPECT_EQ(Scene().sceneName, "outdoor_Hill_Road");
    EXPECT_EQ(Party().partyMembers.Count(), 1);
    Press(*Shown().object.Child("Skip"));
    stage.Frames(90);
    Look("begun");
    // The autosave must be complete before its file is looked for.
    Saved().FinishSaving();
    EXPECT_TRUE(Files::Exists(Saved().GetLoadPath(Database::autosave))) << "as after the way there";

    // The same checks run twice; a value that lives only in memory would differ in the second
    // round.
    for (const bool isNextDay : {false, true}) {
        SCOPED_TRACE(isNextDay ? "loaded on the next day" : "begun");
        if (isNextDay) SaveStartAndLoad();
        EXPECT_EQ(Scene().sceneName, "underground_Zezivarod_Caverns_lvl1");
        EXPECT_FALSE(Scene().disableAllClicking);
        EXPECT_EQ(Party().partyMembers.Count(), 3);
        EXPECT_EQ(Shown().statSliders.Count(), 3);
        EXPECT_EQ(Party().allCharacterStats[2]->LVL, 2) << "as if she had been met at the fire";
        EXPECT_FALSE(IsOn(Shown().object.Child("Skip")));
        const EntityStats& hero = Hero();
        EXPECT_EQ(hero.displayName, "Mirabel");
        EXPECT_EQ(std::vector({hero.STR, hero.AGI, hero.MND, hero.SPI, hero.RES, hero.SPD}), (std::vector<float>{16, 9, 11, 16, 10, 10}));
        EXPECT_EQ(hero.totalHitPoints, hero.maxHP + 4);
        const List<Ref<AbilityBase>>& abilities = hero.skillsHolder->myAbilities;
        ASSERT_EQ(abilities.Count(), 2);
        EXPECT_EQ(abilities[0]->skillName, "Parry");
        EXPECT_EQ(abilities[1]->skillName, "Focus");
        EXPECT_EQ(hero.myQuickChoices[1], "Focus");
        EXPECT_TRUE(Parser::FindTrait(hero.skillsHolder->myTraits, "BigBreakfast"));
        // The picture that one press on Other Look led to.
        EXPECT_EQ(Leader().mySprites[0]->name, "Reziri_atlas_2_0");
    }
    const Vec3 before = Leader().object.Position();
    // The click shows that control is back with the player; where exactly the leader ends does not
    // matter.
    ClickOn(Vec2(before) + Vec2(0, 3));
    stage.Frames(60);
    EXPECT_NE(Vec2(Leader().object.Position()), Vec2(before));
}

TEST_F(NewGame, ChanceMakesHeroesWhoMayBegin) {
    Open();
    // Chance decides, so one good result would say little: each of the eighty rounds must end in a
    // hero who may begin.
    for (int i = 0; i < 80; ++i) {
        Press("Distribute");
        EXPECT_EQ(Free(), "0");
        Press("Roll");
        EXPECT_TRUE(MayBegin());
        EXPECT_FALSE(Sheet().Child("Traits")->Child("StrongGrip")->Child("Mark")->IsActive()) << "three dice never give strength enough";
    }
    const auto about = [this] { return Sheet().Child("About")->Get<TextGraphic>()->text; };
    const std::string before = about();
    InputEvents::MovePointer(Sheet().Child("Traits")->Child("StrongGrip")->Position());
    stage.Frames(2);
    EXPECT_NE(about(), before) << "pointing tells";
    EXPECT_TRUE(MayBegin()) << "and chooses nothing";
    Press("Reset");
    EXPECT_EQ(Free(), "24");
    EXPECT_FALSE(MayBegin());
    Press("Back");
    EXPECT_FALSE(Sheet().IsActiveInScene());
}

// Whatever is pressed before there is a game opens nothing behind the title.
TEST_F(NewGame, TitleLeadsOnAndBack) {
    Object& menu = *Title().Child("Menu");
    EXPECT_FALSE(menu.Child("Load")->IsActiveInScene());        // nothing was saved yet
    // Return on the title does the same as a press on New Game.
    PressKey(KeyCode::Return);
    EXPECT_TRUE(Sheet().IsActiveInScene());
    WantNoLessons();
    Press("Back");
    for (const KeyCode key : {KeyCode::I, KeyCode::M, KeyCode::Escape, KeyCode::Space, KeyCode::C}) PressKey(key);
    EXPECT_FALSE(Shown().inventoryToggle || Shown().settingsToggle);
    Press(*menu.Child("Preferences"));
    Object& preferences = *Shown().settingsPreferencesElements[0];
    EXPECT_TRUE(preferences.IsActiveInScene());
    Look("title_preferences");
    Press(*preferences.Child("Close"));
    EXPECT_FALSE(preferences.IsActiveInScene());
    Press(*menu.Child("Credits"));
    EXPECT_TRUE(Shown().creditsUIElements[0]->IsActiveInScene());
    Press(*Shown().creditsUIElements[0]->Child("Close"));
    EXPECT_FALSE(Shown().creditsUIElements[0]->IsActiveInScene());
}

// Escape passes the stars; one press more must not begin a game.
TEST_F(NewGame, NoWayBackLeadsIntoTheLastGame) {
    // There must be a saved game, or a stray press would have nothing to load and the test would
    // prove nothing.
    Saved().SaveSlot(3);
    Saved().FinishSaving();
    Start();
    PassTheStars();
    for (const KeyCode key : {KeyCode::Escape, KeyCode::Mouse1, KeyCode::Escape}) PressKey(key);
    stage.Frames(30);
    EXPECT_TRUE(Scene().inMenu);
}

TEST_F(NewGame, ANameIsTypedByKeysAlone) {
    Open();
    const std::string free = Free();
    PressKey(KeyCode::Return);
    EXPECT_EQ(Free(), free) << "after the mouse it only shows where the next press would fall";
    Tracker::ST->uiJoystickController->SetNewHighlightTarget(Sheet().Child("Name"));
    PressKey(KeyCode::Return);
    InputEvents::Type("Mira");
    stage.Frames(2);
    // Cleared just before the Return that ends the typing, so that only this press could set it.
    // The sheet must also stay open, as Return may close the field but not press Accept.
    Tracker::ST->uiJoystickController->usedWASD = false;
    PressKey(KeyCode::Return);
    EXPECT_FALSE(Tracker::ST->uiJoystickController->usedWASD) << "whoever writes a name may play by mouse";
    EXPECT_EQ(Sheet().Child("Name")->Get<InputField>()->text, "Mira");
    EXPECT_TRUE(Sheet().IsActiveInScene());
}

// Whoever only looks at the sheet, and goes back, is taught on in his own game.
TEST_F(NewGame, AsksAboutLessonsForTheGameThatBegins) {
    TutorialManager::SetWanted(true);
    Press(*Title().Child("Menu")->Child("New Game"));
    EXPECT_TRUE(TutorialManager::IsWanted()) << "whoever ends the game now has not answered";
    WantNoLessons();
    EXPECT_FALSE(TutorialManager::IsWanted());
    // No game began, so the No is taken back and the earlier wish, set at the top, counts again.
    Press("Back");
    EXPECT_TRUE(TutorialManager::IsWanted());

    Press(*Title().Child("Menu")->Child("New Game"));
    Press(*Tracker::ST->binaryChoiceController->yesButton);
    stage.Frames(60);
    EXPECT_TRUE(TutorialManager::IsWanted());
    // Help asks through the same controller as the lessons did. Leaving it with Escape must not
    // count as an answer about them.
    Press("Help");
    PressKey(KeyCode::Escape);
    EXPECT_FALSE(Tracker::ST->binaryChoiceController->object.IsActive());
    EXPECT_TRUE(TutorialManager::IsWanted()) << "that question was about the sheet";
    Press(*Tracker::ST->tutorialManager->buttons->Child("Enough"));
    EXPECT_FALSE(TutorialManager::IsWanted()) << "nor on the road";
}

} // namespace
