/*
 * Plays the character sheet through the real screen: each test puts things in the bag, opens the
 * sheet with a portrait, presses buttons, and then reads both the game records and what is on
 * show. The fixture's helpers form that path, from making a thing, to finding its slot on the
 * current page, to pressing it only if it can be seen. The tests share the running game that the
 * fixture sets up, so they count on its starting party and bag as well as on what they add. Order
 * matters within a test, because a press in the bag chooses the thing that the later buttons act
 * on.
 */
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/SkillBase.h"
#include "core/SkillsHolder.h"
#include "platform/Label.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "presentation/DayNightController.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "tests/Play.h"
#include "rules/Things.h"
#include "ui/Bag.h"
#include "ui/TooltipController.h"

// The character sheet as players use it: on the screen, with the pointer.
namespace {

using Place = EntityStats::Place;

// Adds to Play the steps that sheet tests repeat. Worn reads the first hero alone, so tests that
// put things on must have portrait 0 on show.
struct HeroSheetOnScreen : Play {
    static Handle<Object> Portrait(int slot) { return Shown().ui_playerSlots[slot]; }
    static bool IsOpen() { return UIController::IsShown(Shown().inventoryUIElements); }

    // Insists that the button is on the screen before pressing it, so a hidden button fails the
    // test with its name. ASSERT_TRUE leaves this helper alone: the calling test goes on after the
    // failure.
    void Press(const Handle<Object>& button) {
        ASSERT_TRUE(IsOn(button)) << button->name << " is not there to be pressed";
        Play::Press(*button);
    }
    // Looks through the whole bag but presses a slot of the current page: the slot is the bag
    // index less itemStartNum. With itemStartNum at 15, the thing at index 17 is slot 2, while one
    // at index 3 would give -12. The page with the thing must therefore be on show before the
    // call. Of several things with the same name, the first is pressed.
    void PressThing(std::string_view name) {
        for (int i = 0; i < Party().inventoryItems.Count(); ++i) if (Party().inventoryItems[i]->prefabName == name) return Press(Shown().Bags().ItemInvSlot[i - Party().itemStartNum]);
        FAIL() << name << " is not in the bag";
    }
    static std::string Worn(int place) { return Party().allCharacterStats[0]->myWornEquipmentIB[place]->prefabName; }
    // Adds up the stacks rather than the places, so two stacks of two apples count as four. What
    // is worn is not in this list and does not count.
    static int Count(std::string_view name) {
        int count = 0;
        for (const Ref<ItemBase>& item : Party().inventoryItems) if (item->prefabName == name) count += item->numberInStack;
        return count;
    }
    // Puts a new thing straight into the bag, without the screen. The stack size is written to the
    // record before the thing is handed over, and the blank object whose place it takes is
    // destroyed last, since the transfer still needs it. Calling this twice makes two stacks of
    // one, not one stack of two, and the tests for collecting rely on that.
    static void Carry(const char* name, const char* kind, int count = 1) {
        const Handle<Object> thing = Party().GenerateItem(name, std::string("Items/") + kind), place = Shown().Bags().FindBlankSlotInSharedInv(Party().inventoryHolder);
        Things::RecordOf(thing)->numberInStack = count;
        Shown().Bags().SendItemToSharedInventory(place, thing, Things::RecordOf(thing));
        place->Destroy();
    }
};

TEST_F(HeroSheetOnScreen, OpensWithAPortraitAndClosesWithIt) {
    Press(Portrait(0));
    ASSERT_TRUE(IsOpen());
    EXPECT_EQ(Time::scale, 0) << "the world waits";
    EXPECT_EQ(Shown().Bags().characterNameBoxText->text, "Reziri");
    // The sheet is open, so another portrait changes the hero without closing it. A second press
    // on the same portrait, below, is what closes it.
    Press(Portrait(2));
    EXPECT_TRUE(IsOpen()) << "another hero comes on show";
    EXPECT_EQ(Shown().Bags().characterNameBoxText->text, "Veriviv");
    Press(Portrait(2));
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(Time::scale, 1);
    Press(Portrait(1));
    ASSERT_TRUE(IsOpen());
    Press(Shown().inventoryUIElements[0]->Child(1));        // its cross
    EXPECT_FALSE(IsOpen());
}

TEST_F(HeroSheetOnScreen, PutsThingsOnAndTakesThemOff) {
    // Given before the sheet opens, so the bag already holds the helmet when it is first drawn.
    Carry("helmet_1-1", "Armor");
    Press(Portrait(0));
    Look("opened");
    PressThing("helmet_1-1");
    EXPECT_TRUE(IsOn(Shown().Bags().itemStatsDisplay));
    Look("helmet");
    Press(Shown().Bags().equipButton->object);
    EXPECT_EQ(Worn(Place::Head), "helmet_1-1");
    EXPECT_EQ(Count("helmet_1-1"), 0);
    Look("worn");
    // Nothing is chosen anew between putting on and taking off: the helmet stays the chosen thing
    // while it moves between bag and body, so both buttons keep acting on it. The last part goes
    // the other way and chooses it by its body slot.
    Press(Shown().Bags().unequipButton->object);
    EXPECT_EQ(Worn(Place::Head), "blank_item");
    EXPECT_EQ(Count("helmet_1-1"), 1);
    Press(Shown().Bags().equipButton->object);                     // it is still the chosen one
    EXPECT_EQ(Worn(Place::Head), "helmet_1-1");
    Press(Shown().Bags().bodySlots[Place::Head]->object);
    Press(Shown().Bags().unequipButton->object);
    EXPECT_EQ(Worn(Place::Head), "blank_item");
}

TEST_F(HeroSheetOnScreen, EmptyHandsAreFists) {
    Press(Portrait(0));
    // The crook is not added by the test. It belongs to the starting bag, which must go on holding
    // it.
    PressThing("shepherds_crook_1-1");
    Press(Shown().Bags().equipButton->object);
    EXPECT_EQ(Worn(Place::Weapon), "shepherds_crook_1-1");
    Look("crook");
    Press(Shown().Bags().unequipButton->object);
    // An empty weapon place holds bare_hands_1-1, where an empty head holds blank_item. Code that
    // looks for an empty weapon place by the blank name would miss it. Fists never reach the bag
    // and offer no button for taking them off.
    EXPECT_EQ(Worn(Place::Weapon), "bare_hands_1-1");
    EXPECT_EQ(Count("bare_hands_1-1"), 0) << "nobody can carry fists";
    Press(Shown().Bags().bodySlots[Place::Weapon]->object);
    EXPECT_FALSE(IsOn(Shown().Bags().unequipButton->object));
}

TEST_F(HeroSheetOnScreen, HealsWithAPotion) {
    Carry("healing_1-1", "Potion");
    Carry("healing_1-1", "Potion");
    EntityStats& hero = *Party().allCharacterStats[0];
    // The hero must be hurt first, or a potion that did nothing would pass the check for full hit
    // points.
    hero.hitPoints = 1;
    Press(Portrait(0));
    PressThing("healing_1-1");
    // The two potions lie in separate stacks of one. Collecting joins them into the chosen stack,
    // which makes 2, and drinking then leaves 1.
    Press(Shown().Bags().collectItemsButton);
    EXPECT_EQ(Shown().Bags().currentItemBase->numberInStack, 2);
    Look("potion");
    Press(Shown().Bags().consumeButton);
    EXPECT_EQ(hero.totalHitPoints, hero.totalMaxHP);
    EXPECT_EQ(Count("healing_1-1"), 1);
    EXPECT_TRUE(IsOpen());
    EXPECT_EQ(Time::scale, 0) << "the sheet is still open";
}

TEST_F(HeroSheetOnScreen, PartsStacksAndThrowsThemAway) {
    for (int i = 0; i < 4; ++i) Carry("apple_1-1", "Food");
    Press(Portrait(0));
    PressThing("apple_1-1");
    Press(Shown().Bags().collectItemsButton);
    EXPECT_EQ(Shown().Bags().currentItemBase->numberInStack, 4);
    Look("stack");
    // The chosen stack of 4 becomes 2 and the other 2 go to a stack of their own, so the total in
    // the bag stays 4. The chosen one remains chosen, which the trash steps below need.
    Press(Shown().splitSetupGroup->Child("Split"));         // half of them
    EXPECT_EQ(Shown().Bags().currentItemBase->numberInStack, 2);
    EXPECT_EQ(Count("apple_1-1"), 4);
    EXPECT_TRUE(IsOn(Shown().Bags().itemHighlighter));
    Press(Shown().Bags().trashIcon);
    Look("question");
    Press(Shown().Bags().trashOptions->Child("No"));
    EXPECT_EQ(Count("apple_1-1"), 4);
    Press(Shown().Bags().trashIcon);
    // Each Yes throws away one apple of the chosen stack, not the whole stack. The total goes from
    // 4 to 3 to 2. After the second the chosen stack is used up, so its details leave the screen,
    // and the 2 that remain are the other half.
    Press(Shown().Bags().trashOptions->Child("Yes"));
    EXPECT_EQ(Count("apple_1-1"), 3) << "one of the two";
    Press(Shown().Bags().trashIcon);
    Press(Shown().Bags().trashOptions->Child("Yes"));
    EXPECT_EQ(Count("apple_1-1"), 2);
    EXPECT_FALSE(IsOn(Shown().Bags().itemStatsDisplay));
}

TEST_F(HeroSheetOnScreen, FindsOutWhatThingsAre) {
    Carry("helmet_1-1", "Armor");
    // Counts on the helmet landing at index 3, right behind what the bag starts with. A change to
    // the starting bag would make this another thing. The reference is to the record itself and is
    // still used after the helmet has moved to the head.
    ItemBase& helmet = *Party().inventoryItems[3];
    helmet.needsIdentification = true;
    // So high that the attempt must fail. The -9999 further down makes sure in the same way that
    // the second attempt succeeds, so neither result hangs on chance.
    helmet.identifyDifficulty = 9999;
    Press(Portrait(0));
    PressThing("helmet_1-1");
    Look("unknown");
    Press(Shown().Bags().identifyButton);
    EXPECT_FALSE(helmet.identified);
    const auto isSecret = [] { return Shown().Bags().unifiedInfoBox->text.find("secret") != std::string::npos; };
    EXPECT_TRUE(isSecret());
    Look("unidentified");
    // The notice of failure lasts for more than 16 but not more than about 32 of play time. The
    // first round adds 16 and still expects the word, the second adds 16 more and expects it gone.
    // The two frames let the sheet notice that the clock has moved.
    for (const bool isOver : {false, true}) {
        Clock().playTime += 16;
        stage.Frames(2);
        EXPECT_NE(isSecret(), isOver);
    }

    // What is worn helps as soon as it is known.
    EntityStats& hero = *Party().allCharacterStats[0];
    // Without a need for strength the hero can put the helmet on, whatever it asked for before.
    helmet.strReq = 0;
    helmet.itemAttributeModifiers[0]->modMND = 4;
    Press(Shown().Bags().equipButton->object);
    // Taken while the helmet is worn but still unknown. Identifying it must then add exactly the 4
    // of modMND, which shows that an unknown thing gives no bonus and that the totals are worked
    // out again without taking it off.
    const float before = hero.totalMND;
    Press(Shown().Bags().bodySlots[Place::Head]->object);
    helmet.identifyDifficulty = -9999;
    Press(Shown().Bags().identifyButton);
    EXPECT_TRUE(helmet.identified);
    EXPECT_EQ(hero.totalMND, before + 4);
    EXPECT_FALSE(IsOn(Shown().Bags().identifyButton));
}

TEST_F(HeroSheetOnScreen, ABookTeachesOnce) {
    Carry("lore_slime_1-1", "LoreBook");
    EntityStats& hero = *Party().allCharacterStats[0];
    const auto lore = [&] { return Parser::GetSkillBase(hero.skillsHolder->mySkills, "MonsterLore")->skill_Progress; };
    // The lesson is written on the carried copy: 20 points of MonsterLore. Fixing the number here
    // keeps the check apart from what the book's own data says.
    for (const Ref<ItemBase>& item : Party().inventoryItems) if (item->prefabName == "lore_slime_1-1") item->invokeOnGenerate = "LearnSkill_MonsterLore_20";
    Press(Portrait(0));
    PressThing("lore_slime_1-1");
    Look("book");
    const float before = lore();
    Press(Shown().readButton);
    EXPECT_EQ(lore(), before + 20);
    // Called directly, so it does not matter whether the button is still offered. The second
    // reading must leave the skill at 20 above its start, not 40.
    Shown().Bags().ReadNote();
    EXPECT_EQ(lore(), before + 20);
}

TEST_F(HeroSheetOnScreen, ACodexNoticesNewSpellBooks) {
    Carry("codex_1-1", "Book");
    Carry("spellbook_apprentice_1-1", "SpellBook");
    Press(Portrait(0));
    bool isNoticed = false;
    // Comparison and && bind before |=, so this becomes true if some spell book by that name has
    // been seen. No slot was pressed: opening the sheet with a codex in the bag is enough.
    for (const Ref<ItemBase>& item : Party().inventoryItems) isNoticed |= item->prefabName == "spellbook_apprentice_1-1" && item->seenInInv;
    EXPECT_TRUE(isNoticed);
}

TEST_F(HeroSheetOnScreen, ShowsEveryPage) {
    // The first pair is spelled out so that the type of the whole list can be deduced. The others
    // then need only braces.
    for (const auto& [name, kind] : {std::pair{"long_sword_1-1", "Weapon"}, {"wooden_buckler_1-1", "Shield"}, {"leather_armor_1-1", "Armor"}, {"arrows_1-1", "Arrow"}, {"apple_1-1", "Food"}, {"codex_1-1", "Book"}}) Carry(name, kind);
    Press(Portrait(0));
    Press(Shown().Bags().charStatsDisplay->Child(Shown().Bags().charStatsDisplay->ChildCount() - 1));
    EXPECT_TRUE(IsOn(Shown().Bags().charResistDisplay));
    Look("resistances");
    PressThing("long_sword_1-1");
    Look("sword");
    Press(Shown().inventoryUIElements[0]->Child("Sort"));
    Look("sorting");
    Press(Shown().Bags().sortingMenu->Child("New"));
    const Image& sizes = *Shown().statsLineUp.Last()->Child(0)->Get<Image>();
    // Keeps the picture that the size button shows while the grid has 15 slots. The reference to
    // the image stays live, so it can be compared after each change: different at 40 slots, the
    // same again at 15.
    const Ref<Sprite> offersSmall = sizes.sprite;
    Press(Shown().statsLineUp.Last()->Child(0));
    EXPECT_EQ(Shown().Bags().ItemInvSlot.Count(), 40);
    EXPECT_NE(sizes.sprite, offersSmall);
    Look("large");
    Press(Shown().statsLineUp.Last()->Child(1));
    EXPECT_TRUE(Shown().Bags().duplicateOpen);
    Look("two");
    // Turns the second grid and chooses a thing there before the first grid changes its size.
    // Changing size looks for the chosen thing, and one chosen in the other grid must not move the
    // first away from its start at 0.
    Shown().Bags().ChangeDupInventoryRange(1);
    Press(Shown().Bags().DupItemInvSlot[0]);
    Press(Shown().statsLineUp.Last()->Child(0));
    EXPECT_EQ(Party().itemStartNum, 0) << "a press in the second grid turns no page of the first";
    EXPECT_EQ(sizes.sprite, offersSmall);
    Press(Portrait(0));
    EXPECT_FALSE(IsOpen());
    EXPECT_FALSE(Shown().Bags().duplicateOpen);
}

TEST_F(HeroSheetOnScreen, StacksArePartedUntilOneIsLeft) {
    Carry("apple_1-1", "Food", 4);
    Press(Portrait(0));
    PressThing("apple_1-1");
    // Leaves the page on which the chosen stack lies, so the splitting below works on a thing that
    // no slot on show stands for.
    Shown().Bags().ChangeInventoryRange(1);
    // The button is looked up and tested anew in each round, because it goes away when there is
    // nothing left to part. Halving 4 gives 2 and then 1, so five rounds are more than enough to
    // reach the end. A split that went on too far would leave a stack of 0, which the check below
    // catches.
    for (int i = 0; i < 5; ++i) if (const Handle<Object> split = Shown().splitSetupGroup->Child("Split"); IsOn(split)) Press(split);
    int apples = 0;
    for (const Ref<ItemBase>& item : Party().inventoryItems) {
        if (item->prefabName != "apple_1-1") continue;
        EXPECT_GE(item->numberInStack, 1);
        apples += item->numberInStack;
    }
    EXPECT_EQ(apples, 4);
    Press(Shown().statsLineUp.Last()->Child(0));
    Look("pages");
    EXPECT_NE(Shown().Bags().ItemInvSlot[0]->Get<Image>()->sprite, Shown().Bags().blankSlot) << "the page is drawn";
}

TEST_F(HeroSheetOnScreen, ShowsTheHeroWhoseFaceWasPressed) {
    Carry("helmet_1-1", "Armor");
    Press(Portrait(0));
    PressThing("helmet_1-1");
    Press(Portrait(2));
    Look("other_hero");
    EXPECT_EQ(Shown().Bags().characterNameBoxText->text, "Veriviv");
    EXPECT_TRUE(IsOn(Shown().Bags().itemStatsDisplay)) << "the same thing, in other hands";
    Press(Shown().statsLineUp.Last()->Child(1));
    Press(Portrait(1));
    EXPECT_EQ(Shown().Bags().characterNameBoxText->text, "Zezu");
    EXPECT_TRUE(Shown().Bags().duplicateOpen);
    Look("two_grids");

    // The wheel turns the grid below the pointer.
    InputEvents::MovePointer(Shown().Bags().DupItemInvSlot[4]->Position());
    InputEvents::TurnWheel(-1);
    stage.Frames(3);
    EXPECT_EQ(Party().dupItemStartNum, 15);
    EXPECT_EQ(Party().itemStartNum, 0);
    InputEvents::MovePointer(Shown().Bags().ItemInvSlot[4]->Position());
    InputEvents::TurnWheel(-1);
    stage.Frames(3);
    EXPECT_EQ(Party().itemStartNum, 15);

    // What is open can be closed, whatever happens.
    Scene().disableAllClicking = true;
    InputEvents::Press(KeyCode::Escape);
    stage.Frames(2);
    InputEvents::Release(KeyCode::Escape);
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(Time::scale, 1);
}

TEST_F(HeroSheetOnScreen, WhatIsTakenOffNoLongerCounts) {
    Carry("helmet_1-1", "Armor");
    Press(Portrait(0));
    PressThing("helmet_1-1");
    Shown().Bags().currentItemBase->itemAttributeModifiers[0]->modSTR = 3;
    const EntityStats& hero = *Party().allCharacterStats[0];
    // Read before the helmet is put on, as the same number must come back once it is taken off.
    const float strength = hero.totalSTR;
    Press(Shown().Bags().equipButton->object);
    EXPECT_EQ(hero.totalSTR, strength + 3);
    // Drawing the boxes again must replace the bonus icon, not add another. After three more calls
    // there is still one icon, and its note has a single line.
    for (int i = 0; i < 3; ++i) Shown().Bags().FillStatBoxes();
    const Handle<Object> icons = Shown().Bags().characterSTRBoxText->object.Child(0);
    ASSERT_EQ(icons->ChildCount(), 1);
    EXPECT_EQ(icons->Child(0)->Get<TooltipController>()->tooltipNote.find('\n'), std::string::npos);
    Shown().Bags().ToggleShowStats();
    Look("icons");
    Press(Shown().Bags().bodySlots[EntityStats::Place::Head]->object);
    Press(Shown().Bags().unequipButton->object);
    EXPECT_EQ(hero.totalSTR, strength);
    EXPECT_EQ(icons->ChildCount(), 0);
}

TEST_F(HeroSheetOnScreen, ShowsThingsAfterALoad) {
    Press(Portrait(0));
    Look("before_load");
    Press(Shown().statsLineUp.Last()->Child(0));
    // The page is turned as well as the size changed, so that the load has to deal with both. The
    // size must survive, while the bag must open on its first page.
    Press(Shown().inventoryUIElements[0]->Child("Turn")->Child("On"));
    Press(Portrait(0));
    // F9 loads what F5 has saved, so the order is fixed. Each key is held for two frames to be
    // noticed, and the 90 frames after it give the scene time to come back.
    for (const KeyCode key : {KeyCode::F5, KeyCode::F9}) {
        InputEvents::Press(key);
        stage.Frames(2);
        InputEvents::Release(key);
        stage.Frames(90);
    }
    Press(Portrait(0));
    EXPECT_EQ(Shown().Bags().ItemInvSlot.Count(), 40) << "as large as the player left it";
    // PressThing subtracts itemStartNum, so this works only if the page went back to the start:
    // were it still 40, the satchel's slot number would be negative.
    PressThing("satchel_1-1");                              // on the first page
    Look("after_load");
}

} // namespace
