/*
 * Follows a hero's growth through the pages for skills, abilities, traits and spells. The fixture
 * hands out points and opens the inventory at its learning pages; a test then turns to a tab,
 * finds a row by its title and presses the page's buttons. What was spent or learned is read from
 * the hero's own records, not only from the labels. Quick choices are changed by dragging icons or
 * by a button, and Bar gives them as one string to compare.
 */
#include "core/HeroBase.h"
#include "core/MonsterBase.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/TraitBase.h"
#include "platform/Label.h"
#include "platform/NumberText.h"
#include "platform/Widgets.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/Things.h"
#include "tests/Play.h"
#include "ui/Bag.h"
#include "ui/HeroGrowth.h"
#include "ui/HeroPages.h"
#include "ui/SkillBar.h"

namespace {

// A hero with points to spend, and the pages on which they are spent.
struct Learning : Play {
    EntityStats& hero = *Party().allCharacterStats[0];
    // The points are set before the inventory opens, so the pages are first drawn with them.
    Learning() {
        hero.skillPoints = 12;
        hero.abilityPoints = 2;
        hero.traitPoints = 1;
        Shown().Bags().ToggleInventory();
        stage.Frames(20);
        Press(*Shown().inventoryUIElements[0]->Child("Learning"));
        stage.Frames(5);
    }
    static Object& Growth() { return *Shown().combatSkillsDisplay; }
    // Despite its name it presses nothing and only looks the page up. Tests of other pages than
    // the skills turn to the tab first.
    template <class Page> static Page& Open() { return *Growth().GetInChildren<Page>(); }
    void Turn(const char* tab) {
        Press(*Growth().Child(tab));
        stage.Frames(3);
    }
    // Part of a title is enough, so "Stunning" finds a longer name; the first active row that fits
    // wins. A reference has to be returned, so a missing row throws, which GoogleTest reports as a
    // failure of the test.
    Object& Row(const ListPage& page, std::string_view title) {
        for (const Handle<Object>& row : page.rows->Children()) if (row->IsActive() && row->Child("Name")->Get<TextGraphic>()->text.find(title) != std::string::npos) return *row;
        throw std::runtime_error("no row " + std::string(title));
    }
    void Drag(const Object& from, Vec2 to, bool byFinger = false) {
        const Vec2 start = from.Position();
        if (byFinger) InputEvents::Touch(0, start);
        else InputEvents::MovePointer(start), InputEvents::Press(KeyCode::Mouse0);
        stage.Frames(2);
        // The pointer goes 40 to the side first and then to the goal, with frames at both stops,
        // so that the movement is seen as a drag and not as a single jump.
        for (const Vec2 way : {start + Vec2{40, 0}, to}) {
            if (byFinger) InputEvents::Drag(0, way);
            else InputEvents::MovePointer(way);
            stage.Frames(2);
        }
        Look("dragged");
        if (byFinger) InputEvents::Lift(0);
        else InputEvents::Release(KeyCode::Mouse0);
        stage.Frames(3);
    }
    // Each of the four names is followed by a space, also the last, so expected strings must end
    // with one.
    std::string Bar() const {
        std::string all;
        for (int i = 0; i < 4; ++i) all += hero.myQuickChoices[i] + " ";
        return all;
    }
};

TEST_F(Learning, MarksSpellsThatAThingHasBrought) {
    const Object& mark = *Growth().Child("Spells")->Child("New");
    EXPECT_FALSE(mark.IsActive());
    // An item lends the spell: the modifier is added to the worn weapon, and the inventory has to
    // be filled again before the mark appears. Turning to the spells counts as having seen it and
    // clears the mark.
    const Ref<ItemAttributeModifier> lends = New<ItemAttributeModifier>();
    lends->modExtraSpell = "Heal";
    hero.myWornEquipmentIB[EntityStats::Place::Weapon]->itemAttributeModifiers.Add(lends);
    Shown().Bags().PopulatePersonalInventory();
    stage.Frames(2);
    EXPECT_TRUE(mark.IsActive());
    Turn("Spells");
    EXPECT_FALSE(mark.IsActive());
}

// A level of 4 points, and the next of 12
TEST_F(Learning, SpendsSkillPointsWhenThePlayerSaysSo) {
    const SkillPage& page = Open<SkillPage>();
    const Ref<SkillBase> skill = hero.skillsHolder->mySkills[0];
    const Object& amount = *page.increaseSkillMenuGroup;
    // Three up and one down leave 2. The choice itself costs nothing; only the confirmation takes
    // the points, 12 - 2 = 10. Level 1 stays, as 2 of its 4 points are still lacking.
    for (int i = 0; i < 3; ++i) Press(*amount.Child("More"));
    Press(*amount.Child("Fewer"));
    EXPECT_EQ(page.skillAmountDisplayBox->text, "2");
    EXPECT_EQ(hero.skillPoints, 12);
    Press(page.confirmButton->object);
    EXPECT_EQ(hero.skillPoints, 10);
    EXPECT_EQ(skill->skill_Lvl, 1);

    InputEvents::MovePointer(amount.Child("More")->Position());         // held, it goes on as far as there are points
    InputEvents::Press(KeyCode::Mouse0);
    stage.Frames(10);
    EXPECT_EQ(page.skillAmountDisplayBox->text, "1");
    stage.Frames(60);
    Look("skills");
    InputEvents::Release(KeyCode::Mouse0);
    stage.Frames(3);
    EXPECT_EQ(page.skillAmountDisplayBox->text, "10");
    // The preview already names level 2: the 2 points paid and the 10 chosen make 12, of which 4
    // complete this level, and the other 8 fall short of the 12 for the next.
    EXPECT_NE(page.skillIncreaseTextBox->text.find(">2<"), std::string::npos);
    EXPECT_EQ(hero.skillPoints, 10);

    // This button takes just what the level lacks, 4 - 2 = 2, and not the 10 chosen above, so 8
    // remain.
    Press(page.actButton->object);                                      // the rest of this level
    EXPECT_EQ(hero.skillPoints, 8);
    EXPECT_EQ(skill->skill_Lvl, 2);
    Press(page.actButton->object);                                      // the next one is too dear
    EXPECT_EQ(hero.skillPoints, 8);
    EXPECT_TRUE(hero.heroBase->sawSkillPoints);
    EXPECT_EQ(Shown().Bags().characterToHitBoxText->text, NumberText(hero.toHit)) << "the sheet beside it follows";
}

TEST_F(Learning, LearnsAbilitiesAndPutsThemOnTheBar) {
    Turn("Abilities");
    const AbilityPage& page = Open<AbilityPage>();
    EXPECT_TRUE(Parser::FindAbility(hero.skillsHolder->myAbilities, "StunningBlow")) << "comes with Slam";
    Look("abilities");
    Press(page.newTab->object);
    Press(Row(page, "Parry"));
    Look("abilities new");
    Press(page.actButton->object);
    stage.Frames(3);
    EXPECT_EQ(hero.abilityPoints, 1);
    ASSERT_TRUE(Parser::FindAbility(hero.skillsHolder->myAbilities, "Parry"));
    // A newly learned ability goes to the first blank place by itself, here the one after Slam.
    EXPECT_EQ(Bar(), "Slam Parry Blank Blank ");
    Press(Row(page, "Parry"));                              // the list of what is new stays open
    Press(page.ownTab->object);

    const SkillBar& bar = *page.bar;
    // Looked up at each call, so a place is where it is at that moment.
    const auto place = [&](int number) { return Vec2(bar.places[number]->Position()); };
    // An ability stands on the bar only once: dropped on the last place, Parry leaves its old one
    // blank.
    Drag(*Row(page, "Parry").Child("Icon"), place(3));
    EXPECT_EQ(Bar(), "Slam Blank Blank Parry ");
    // From place to place the two change over, so Slam goes to where Parry was. This drag is done
    // by finger, the others by mouse.
    Drag(*bar.places[3]->Child("Icon"), place(0), true);
    EXPECT_EQ(Bar(), "Parry Blank Blank Slam ");
    Drag(*Row(page, "Stunning").Child("Icon"), place(1));
    EXPECT_EQ(Bar(), "Parry Blank Blank Slam ") << "not before Slam is mastered";
    // Let go 200 away from its place, it is taken off the bar.
    Drag(*bar.places[0]->Child("Icon"), place(0) + Vec2{0, 200});
    EXPECT_EQ(Bar(), "Blank Blank Blank Slam ");
    Press(Row(page, "Parry"));
    // The same button puts the chosen ability on the first blank place and, pressed again, takes
    // it off.
    Press(page.barButton->object);
    EXPECT_EQ(Bar(), "Parry Blank Blank Slam ");
    Press(page.barButton->object);
    EXPECT_EQ(Bar(), "Blank Blank Blank Slam ");

    // Closed and opened again, to see that the learning pages do not stay in front.
    Shown().Bags().ToggleInventory();
    stage.Frames(10);
    Shown().Bags().ToggleInventory();
    stage.Frames(10);
    EXPECT_FALSE(Growth().IsActive());                  // the inventory opens with its things
    Press(*Shown().inventoryUIElements[0]->Child("Learning"));
    Press(Shown().Bags().bodySlots[3]->object);
    EXPECT_FALSE(Growth().IsActive());                  // the card of a thing can be read
    EXPECT_TRUE(IsOn(Shown().Bags().itemStatsDisplay));
}

TEST_F(Learning, TakesTraitsThatItMayHave) {
    const Ref<MonsterBase> rat = New<MonsterBase>();
    // Ratcatcher depends on this record: a known rat whose species trait has not been learned
    // about yet. It is refused at first and offered once amountKnown is 1.
    rat->monsterName = "cave_rat_1-1";
    rat->monsterTraits.Add(New<TraitBase>());
    rat->monsterTraits[0]->speciesTrait = true;
    Saved()._knownMonsters.Add(rat);
    Turn("Traits");
    TraitPage& page = Open<TraitPage>();
    Press(page.newTab->object);
    struct Case { const char *trait; bool isOffered; };
    for (const Case& c : {Case{"Acuity", true}, Case{"Strong Grip", false}, Case{"Keen Nose", false}, Case{"Ratcatcher", false}}) {
        // The list is drawn anew for each case, and Choose acts on the row selected just before
        // it. The button is on view only for a trait that the hero may take.
        page.ShowNew();
        Interface::Select(Row(page, c.trait));
        page.Choose();
        EXPECT_EQ(page.actButton->object.IsActive(), c.isOffered) << c.trait;
    }
    Look("traits");
    rat->monsterTraits[0]->amountKnown = 1;
    page.ShowNew();
    Interface::Select(Row(page, "Ratcatcher"));
    page.Choose();
    Press(page.actButton->object);
    EXPECT_EQ(hero.traitPoints, 0);
    EXPECT_TRUE(Parser::FindTrait(hero.skillsHolder->myTraits, "Ratcatcher"));
    Look("traits own");
}

TEST_F(Learning, UsesSpellsAtTheLevelThatThePlayerWants) {
    Press(*Shown().ui_playerSlots[2]);
    stage.Frames(5);
    // Changing the hero may or may not leave the learning pages open, so they are opened only when
    // they are not.
    if (!Growth().IsActive()) Press(*Shown().inventoryUIElements[0]->Child("Learning"));
    EntityStats& caster = *Party().allCharacterStats[2];
    const Ref<SpellBase> missile = Parser::GetSpellBase(caster.skillsHolder->mySpells, "MagicMissile");
    // Level and spirit are set before the tab is turned, because the page is drawn from them and
    // must start at the full level 3.
    missile->skill_Lvl = 3;
    caster.totalSPI = 20;
    Turn("Spells");
    const SpellPage& page = Open<SpellPage>();
    EXPECT_EQ(missile->cappedLevel, 3);
    Look("spells");
    // Takes the sixth line from the end, wherever that falls: with 10 lines it is index 4. It
    // reads the text anew at each call, so the same lambda serves before and after a change of
    // level.
    const auto strength = [&] { return page.lines->Child(page.lines->ChildCount() - 6)->Child("Text")->Get<TextGraphic>()->text; };
    const std::string full = strength();
    Press(*page.spellLevelSetup->Child("Lower"));
    EXPECT_EQ(missile->cappedLevel, 2);
    EXPECT_NE(strength(), full);
    Press(*page.spellLevelSetup->Child("Higher"));
    // The second press finds the level at its limit already: 2 goes to 3 and stays there.
    Press(*page.spellLevelSetup->Child("Higher"));
    EXPECT_EQ(missile->cappedLevel, 3);
    EXPECT_EQ(strength(), full);
}

// The spells of a book open one after the other.
TEST_F(Learning, ReadsSpellBooks) {
    EntityStats& caster = *Party().allCharacterStats[2];
    // Book and staff are filled before the page is opened, so that it lists the spells of both.
    Things::RecordOf(caster.equipmentHolder->Child(EntityStats::Place::SpellBook))->attributeList = List<std::string>{"Ignite", "FireBall", "WaveOfFire"};
    const Ref<ItemAttributeModifier> ofStaff = New<ItemAttributeModifier>();
    ofStaff->modExtraSpell = "Dehumidify";
    Things::RecordOf(caster.equipmentHolder->Child(EntityStats::Place::Weapon))->itemAttributeModifiers.Add(ofStaff);
    Press(*Shown().ui_playerSlots[2]);
    stage.Frames(5);
    if (!Growth().IsActive()) Press(*Shown().inventoryUIElements[0]->Child("Learning"));
    Turn("Spells");
    SpellPage& page = Open<SpellPage>();
    const SkillBar& bar = *page.bar;
    Look("book");
    // Called only for its exception: the last spell of the book must have a row even though it
    // cannot be used yet.
    Row(page, "Wave of Fire");
    const auto isFromBook = [&](const char* title) { return Row(page, title).Child("Note")->Get<TextGraphic>()->text.starts_with("From a book"); };
    EXPECT_TRUE(isFromBook("Ignite"));
    EXPECT_FALSE(isFromBook("Dehumidify")) << "a staff lends it";
    EXPECT_TRUE(bar.CanThisBeDragged("Ignite"));
    // The third spell stays shut until the one before it, FireBall, has been learned far enough;
    // setting that to 0.5 below opens it after the list is shown again.
    EXPECT_FALSE(bar.CanThisBeDragged("WaveOfFire"));
    Parser::GetSpellBase(caster.skillsHolder->mySpells, "FireBall")->percentLearned = 0.5f;
    page.ShowOwn();
    EXPECT_TRUE(bar.CanThisBeDragged("WaveOfFire"));
}

}
