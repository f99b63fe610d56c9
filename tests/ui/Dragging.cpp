/*
 * Plays the bag with a real pointer or pad: things are dragged between bag, body, portraits and
 * satchel, and the tests check where they end up. Carry() stocks the bag, SlotOf() and InChest()
 * find the places on screen, and Drag() and Press() act on them. Two checks run through the tests:
 * Everything() sums what exists, to be compared before and after, and ExpectInStep() compares
 * records with scene objects. The last test makes random moves and applies both checks after every
 * one.
 */
#include "platform/Label.h"
#include "core/Services.h"
#include "platform/Random.h"
#include "platform/Sprite.h"
#include "platform/Widgets.h"
#include "rules/EntityStats.h"
#include "rules/ItemGeneration.h"
#include "rules/Things.h"
#include "tests/Chance.h"
#include "tests/Play.h"
#include "tests/input/Hands.h"
#include "ui/Bag.h"
#include "world/DisarmController.h"
#include "world/StashBase.h"
#include "world/StashController.h"
#include "world/TrapController.h"
#include <map>
#include <random>

// Things on their way between the bag, the hero, and what lies in a chest, as the player's hand moves them.
namespace {

using Place = EntityStats::Place;

struct Dragging : Play {
    // The stack size is written before the thing is sent, so it arrives complete. The blank object
    // that marked the free place is handed over as the target and must therefore live until the
    // sending is done.
    static void Carry(const char* name, const char* kind, int count = 1) {
        const Handle<Object> thing = Party().GenerateItem(name, std::string("Items/") + kind), place = Shown().Bags().FindBlankSlotInSharedInv(Party().inventoryHolder);
        Things::RecordOf(thing)->numberInStack = count;
        Shown().Bags().SendItemToSharedInventory(place, thing, Things::RecordOf(thing));
        place->Destroy();
    }
    void Press(const Handle<Object>& button) {
        // A failed ASSERT leaves this helper and not the test, so the press is skipped while the
        // test runs on with the failure recorded.
        ASSERT_TRUE(IsOn(button)) << (button ? button->name : "nothing") << " is not there to be pressed";
        Play::Press(*button);
    }
    void Drag(const Handle<Object>& from, const Handle<Object>& to) {
        ASSERT_TRUE(IsOn(from) && IsOn(to)) << (from ? from->name : "nothing") << " to " << (to ? to->name : "nothing");
        InputEvents::MovePointer(from->Position());
        InputEvents::Press(KeyCode::Mouse0);
        // The frames between the steps let the game see the press, the movement and the release
        // one after another. Without them all three could fall into one frame and no drag would
        // begin.
        stage.Frames(2);
        InputEvents::MovePointer(to->Position());
        stage.Frames(2);
        InputEvents::Release(KeyCode::Mouse0);
        stage.Frames(3);
    }

    // Looks at the page on show and gives the first match, or an empty handle if the thing is on
    // another page. Slots count from the start of the page: with itemStartNum at 15, record 17 is
    // slot 2.
    static Handle<Object> SlotOf(std::string_view name) {
        const int start = Party().itemStartNum, end = std::min(start + Shown().Bags().ItemInvSlot.Count(), Party().inventoryItems.Count());
        for (int i = start; i < end; ++i) if (Party().inventoryItems[i]->prefabName == name) return Shown().Bags().ItemInvSlot[i - start];
        return {};
    }
    static Handle<Object> FreeSlot(int more = 0) { return Shown().Bags().ItemInvSlot[Shown().Bags().FindBlankSlotInSharedInvNum() + more]; }
    // Places in the chest count from 0 and begin at index 14 of stashSlots, so place 5 is
    // stashSlots[19].
    static Handle<Object> InChest(int place) { return Shown().Bags().stashSlots[14 + place]->object.Child(0); }
    // Looked up anew on each call, so a test that saves and loads need not hold on to an old
    // object. It returns a reference and so throws when there is no satchel.
    static StashController& Satchel() {
        for (const Handle<Object>& thing : Party().inventoryHolder->Children()) if (thing->name == "satchel_1-1") return *thing->Get<StashController>();
        throw std::runtime_error("no satchel");
    }
    static std::string Held(int place) { return Satchel().stashBase->myItems[place]->prefabName; }
    static std::string Worn(int hero, int place) { return Party().allCharacterStats[hero]->myWornEquipmentIB[place]->prefabName; }

    // Everything that the party has, wherever it has it, and what lies in the chest it looks into
    static std::map<std::string, int> Everything() {
        std::map<std::string, int> things;
        // Stack sizes are summed by name, so splitting or joining stacks changes nothing: 7 and 3
        // apples are 10 either way. Blanks and natural weapons are left out, as they are not
        // possessions.
        const auto count = [&](const Ref<ItemBase>& item) { if (item && !Things::IsBlank(*item) && !item->charNaturalWeapon) things[item->prefabName] += item->numberInStack; };
        for (const Handle<Object>& thing : Party().inventoryHolder->Children()) {
            count(Things::RecordOf(thing));
            if (const Handle<StashController> chest = thing->Get<StashController>()) for (const Handle<Object>& inside : chest->itemContainer->Children()) count(Things::RecordOf(inside));
        }
        for (const Handle<EntityStats>& hero : Party().allCharacterStats) for (const Handle<Object>& worn : hero->equipmentHolder->Children()) count(Things::RecordOf(worn));
        if (Shown().Bags().currentStash && !Shown().Bags().currentStashC->dropStash) for (const Handle<Object>& thing : Shown().Bags().stashItems) if (thing) count(Things::RecordOf(thing));
        return things;
    }
    // Serves to notice that something has moved. Two things of the same name that change places
    // leave it as it was.
    static std::string Order() {
        std::string order;
        for (const Ref<ItemBase>& item : Party().inventoryItems) order += item->prefabName;
        return order;
    }
    // Records and things tell the same.
    static void ExpectInStep() {
        const PartyController& party = Party();
        // The counts are compared first because the loop uses one index for all three lists and
        // would run past the end of a shorter one.
        ASSERT_EQ(party.inventoryItems.Count(), party.inventoryHolder->ChildCount());
        ASSERT_EQ(party.inventoryItemsSB.Count(), party.inventoryHolder->ChildCount());
        for (int i = 0; i < party.inventoryItems.Count(); ++i) {
            const Handle<Object> thing = party.inventoryHolder->Child(i);
            ASSERT_EQ(party.inventoryItems[i], Things::RecordOf(thing)) << i << ": " << thing->name;
            const Handle<StashController> chest = thing->Get<StashController>();
            if (!chest) continue;
            // Compares identity and not content: a copy of the record would look the same at first
            // and then drift away from what the chest holds.
            ASSERT_EQ(party.inventoryItemsSB[i], chest->stashBase);
            for (int k = 0; k < chest->itemContainer->ChildCount(); ++k) ASSERT_EQ(chest->stashBase->myItems[k], Things::RecordOf(chest->itemContainer->Child(k))) << "in the satchel, " << k;
        }
    }
};

TEST_F(Dragging, LeadsFromTheBagToTheBodyAndToOtherHeroes) {
    Carry("helmet_1-1", "Armor");
    Carry("apple_1-1", "Food", 3);
    Carry("apple_1-1", "Food", 2);
    Press(Shown().ui_playerSlots[0]);
    const Handle<Object> slot = SlotOf("helmet_1-1"), head = Shown().Bags().bodySlots[Place::Head]->object;
    Drag(slot, Shown().Bags().bodySlots[Place::Feet]->object);
    EXPECT_EQ(SlotOf("helmet_1-1"), slot) << "it is no shoe";
    EXPECT_EQ(Shown().Bags().weaponNameBoxText->text, "Helmet") << "and the card tells what was dragged";
    Look("drag_refused");
    Drag(slot, head);
    EXPECT_EQ(Worn(0, Place::Head), "helmet_1-1");
    Drag(head, Shown().ui_playerSlots[2]);
    EXPECT_EQ(Worn(0, Place::Head), "blank_item");
    EXPECT_EQ(Worn(2, Place::Head), "helmet_1-1");
    EXPECT_EQ(Shown().Bags().characterNameBoxText->text, "Veriviv");
    Look("handed_over");

    const Handle<Object> apples = SlotOf("apple_1-1");
    // Counted instead of written as 5, so apples the party had before do not matter.
    const int count = Everything()["apple_1-1"];
    Drag(apples, Shown().Bags().ItemInvSlot[Shown().Bags().ItemInvSlot.IndexOf(apples) + 1]);
    EXPECT_EQ(Everything()["apple_1-1"], count);
    // The stacks of 3 and 2 lie side by side because they were carried in one after the other.
    // Dropping the first on the second leaves 5 there. The slot index can serve as the record
    // index because the first page is on show.
    EXPECT_EQ(Things::RecordOf(Party().inventoryHolder->Child(Shown().Bags().ItemInvSlot.IndexOf(apples) + 1))->numberInStack, 5);

    // To another page, in the second grid
    Press(Shown().statsLineUp.Last()->Child(1));
    // The second grid turns to page 1 while the first stays on page 0. A page has 15 places, so
    // slot 2 over there is record 17.
    Shown().Bags().ChangeDupInventoryRange(1);
    Drag(SlotOf("apple_1-1"), Shown().Bags().DupItemInvSlot[2]);
    EXPECT_EQ(Party().inventoryItems[17]->prefabName, "apple_1-1");
    Drag(Shown().Bags().DupItemInvSlot[2], Shown().Bags().ItemInvSlot[14]);
    EXPECT_EQ(Party().inventoryItems[14]->prefabName, "apple_1-1");
    ExpectInStep();
}

// There is no other.
TEST_F(Dragging, NobodyThrowsTheCodexAway) {
    const Handle<Object> trash = Shown().Bags().trashIcon;
    Carry("codex_1-1", "Book");
    Press(Shown().ui_playerSlots[0]);
    Press(SlotOf("codex_1-1"));
    EXPECT_FALSE(IsOn(trash));
    // Without the codex inside, the satchel may be thrown away. This shows that the icon's absence
    // at the end comes from the contents.
    Press(SlotOf("satchel_1-1"));
    EXPECT_TRUE(IsOn(trash));
    Drag(SlotOf("codex_1-1"), InChest(5));
    ASSERT_EQ(Held(5), "codex_1-1");
    Press(SlotOf("satchel_1-1"));
    EXPECT_FALSE(IsOn(trash)) << "nor with the satchel around it";
}

TEST_F(Dragging, FillsASatchel) {
    Carry("helmet_1-1", "Armor");
    Carry("apple_1-1", "Food", 3);
    Press(Shown().ui_playerSlots[0]);
    Press(SlotOf("satchel_1-1"));
    ASSERT_TRUE(Shown().stashIsOpen);
    Look("satchel");
    // Taken while the satchel still holds its first contents, and used down to the end of the
    // test. Each later move, the saved game included, must come back to the same totals.
    const std::map<std::string, int> before = Everything();
    Press(InChest(0));
    Look("satchel_card");
    EXPECT_TRUE(IsOn(Shown().Bags().itemStatsDisplay));
    Press(Shown().inventoryUIElements[0]->Child("Chest")->Child("Take All"));
    EXPECT_FALSE(Shown().stashIsOpen);
    for (int i = 0; i < 6; ++i) EXPECT_EQ(Held(i), "blank_item");
    EXPECT_EQ(Everything(), before);

    Press(SlotOf("satchel_1-1"));
    // The drags build on each other: the apples go to place 4, the helmet takes that place and
    // sends them back to the bag, then the helmet moves on to place 0 and the apples to place 2.
    Drag(SlotOf("apple_1-1"), InChest(4));
    EXPECT_EQ(Held(4), "apple_1-1");
    Drag(SlotOf("helmet_1-1"), InChest(4));
    EXPECT_EQ(Held(4), "helmet_1-1") << "they change places";
    Drag(InChest(4), InChest(0));
    EXPECT_EQ(Held(0), "helmet_1-1");
    Press(SlotOf("apple_1-1"));
    EXPECT_TRUE(Shown().stashIsOpen) << "a chosen thing can still be put in";
    Drag(SlotOf("apple_1-1"), InChest(2));
    Drag(SlotOf("satchel_1-1"), InChest(3));
    EXPECT_EQ(Held(3), "blank_item") << "not into itself";
    Look("satchel_filled");
    EXPECT_FALSE(Things::RecordOf(Satchel().object)->canBeSold);
    EXPECT_EQ(Everything(), before);
    ExpectInStep();

    Press(Shown().ui_playerSlots[0]);
    EXPECT_FALSE(Shown().stashIsOpen);
    // F5 saves and F9 loads. The 90 frames after each let the saving finish before the loading
    // begins.
    for (const KeyCode key : {KeyCode::F5, KeyCode::F9}) {
        InputEvents::Press(key);
        stage.Frames(2);
        InputEvents::Release(key);
        stage.Frames(90);
    }
    EXPECT_EQ(Everything(), before) << "nor does a saved game lose anything";
    EXPECT_EQ(Held(0), "helmet_1-1");
    EXPECT_EQ(Held(2), "apple_1-1");
    Press(Shown().ui_playerSlots[0]);
    Press(SlotOf("satchel_1-1"));
    Press(Shown().Bags().trashIcon);
    Look("satchel_away");
    // The question lists what would be lost with the satchel. A stack shows its size in brackets,
    // a single thing just its name.
    EXPECT_NE(Shown().Bags().trashText->text.find("Helmet, Apple (" + std::to_string(before.at("apple_1-1")) + ")"), std::string::npos) << Shown().Bags().trashText->text;
    Press(Shown().Bags().trashOptions->Child("No"));
    Press(InChest(2));
    Press(Shown().inventoryUIElements[0]->Child("Chest")->Child("Take"));
    EXPECT_EQ(Held(2), "blank_item");
    EXPECT_EQ(Everything(), before);
    ExpectInStep();
}

TEST_F(Dragging, LeavesAloneWhatAQuestionIsAbout) {
    EmptySatchel();
    Carry("helmet_1-1", "Armor");
    Press(Shown().ui_playerSlots[0]);
    Press(SlotOf("satchel_1-1"));
    Press(SlotOf("helmet_1-1"));
    Press(Shown().Bags().trashIcon);
    // Goes round the visibility check in Press(), since the button need not be in reach while the
    // question is open. If the press worked, the helmet would slip into the satchel and the answer
    // would concern something that has moved.
    PressBlindly(*Shown().Bags().putInButton);
    EXPECT_TRUE(SlotOf("helmet_1-1"));
    Press(Shown().Bags().trashOptions->Child("Yes"));
    EXPECT_FALSE(Everything().contains("helmet_1-1"));
    ExpectInStep();
}

// A pad carries a thing while its button is held.
TEST_F(Dragging, GoesWithAPadToo) {
    PadPlayer hands(stage);
    hands.OpenBags();
    hands.Press(*SlotOf("satchel_1-1"));
    ASSERT_TRUE(Shown().stashIsOpen);
    // A function and not a stored handle, because the highlight moves with each push.
    const auto target = [] { return Tracker::ST->buttonHighlighter->myTarget; };
    hands.Tap(PadButton::Left);
    ASSERT_EQ(target(), SlotOf("bread_loaf_1-1"));
    const std::map<std::string, int> before = Everything();
    InputEvents::Press(hands.Device(), PadButton::South);
    stage.Frames(2);
    // The button stays down during the pushes, which is what makes them carry the bread. The limit
    // of 6 ends the search if the highlight never reaches the chest.
    for (int pushes = 0; pushes < 6 && !target()->name.starts_with("ItemDrop"); ++pushes) hands.Tap(PadButton::Left);
    ASSERT_TRUE(target()->name.starts_with("ItemDrop")) << target()->name;
    // Slot names count from 1 and chest places from 0, so the slot numbered 3 is place 2.
    const int place = *Things::SlotNumber(target()->name) - 1;
    Look("carried_by_pad");
    InputEvents::Release(hands.Device(), PadButton::South);
    stage.Frames(3);
    EXPECT_EQ(Held(place), "bread_loaf_1-1");
    EXPECT_EQ(Everything(), before);
    hands.Back();
    EXPECT_FALSE(Shown().stashIsOpen);
}

// Nobody has to know that.
TEST_F(Dragging, HasAButtonForTheSatchel) {
    PadPlayer hands(stage);
    EmptySatchel();
    hands.OpenBags();
    hands.Press(*SlotOf("satchel_1-1"));
    const std::map<std::string, int> before = Everything();
    const Object& chest = *Shown().inventoryUIElements[0]->Child("Chest");
    EXPECT_FALSE(IsOn(chest.Child("Put In"))) << "not into itself";
    hands.Press(*SlotOf("bread_loaf_1-1"));
    hands.Press(*chest.Child("Put In"));
    Look("put_in");
    EXPECT_FALSE(SlotOf("bread_loaf_1-1"));
    // The bread was the chosen thing and has left the bag, so there is nothing more to put in.
    EXPECT_FALSE(IsOn(chest.Child("Put In")));
    EXPECT_EQ(Everything(), before);
    ExpectInStep();
}

TEST_F(Dragging, ShowsWithWhomAHeroWouldChangePlaces) {
    const auto color = [](int hero) { return Shown().ui_playerSlots[hero]->Get<Image>()->color; };
    const Color before = color(1);
    InputEvents::MovePointer(Shown().ui_playerSlots[0]->Position());
    InputEvents::Press(KeyCode::Mouse0);
    stage.Frames(2);
    // The button is held throughout. The round ends on portrait 0, where the drag began, so
    // neither of the other two may be marked there, and the release makes nobody change places.
    for (const int over : {2, 1, 0}) {
        InputEvents::MovePointer(Shown().ui_playerSlots[over]->Position());
        stage.Frames(2);
        for (const int hero : {1, 2}) EXPECT_EQ(color(hero).r < 0.1f, hero == over) << hero << ", with the pointer on " << over;
    }
    InputEvents::Release(KeyCode::Mouse0);
    stage.Frames(2);
    EXPECT_EQ(color(1), before);
}

TEST_F(Dragging, ShowsAGemAsItIsFound) {
    // Fixes the coming random results, so that the find does not hang on luck. It has to come
    // before the call that uses them.
    Random::Next({450, 0});
    GF::CheckForGemChange(50);
    stage.Frames(20);
    const Handle<Object> sign = Shown().mainCanvas->Child(0);
    EXPECT_EQ(sign->name, "Found");
    EXPECT_GT(sign->Child(0)->Get<Image>()->color.a, 0.9f);
    Look("gem");
    stage.Frames(200);
    // The handle turns false once its object is destroyed, so this checks that the sign is gone
    // and not merely faded.
    EXPECT_FALSE(sign);
}

// Found ones may be locked, and their clasps may bite.
TEST_F(Dragging, OpensGuardedSatchels) {
    StashBase& record = *Satchel().stashBase;
    const EntityStats& hero = *Party().allCharacterStats[0];
    const DisarmController& tools = *Shown().disarmController->Get<DisarmController>();
    EXPECT_FALSE(record.locked) << "the shepherd's own";
    record.locked = true;
    // The extremes take luck out of the test: no hero can pick 999, and none can fail at -999.
    record.lockDifficulty = 999;
    Press(Shown().ui_playerSlots[0]);
    Press(SlotOf("satchel_1-1"));
    EXPECT_FALSE(Shown().stashIsOpen);
    Look("satchel_locked");
    Press(tools.uiPickLockButton->object);
    EXPECT_TRUE(record.locked);
    EXPECT_TRUE(IsSaid("This lock is beyond my skill"));
    stage.Frames(150);
    // Low enough to be worth a try, which changes the answer from a refusal to a failed attempt.
    // The lock still holds because the earlier attempt has made it harder.
    record.lockDifficulty = 15;
    Press(tools.uiPickLockButton->object);
    EXPECT_TRUE(record.locked) << "it is harder for a while";
    EXPECT_TRUE(IsSaid("Failed")) << "but not beyond anybody's skill";
    record.lockDifficulty = -999;
    Press(tools.uiPickLockButton->object);
    EXPECT_TRUE(Shown().stashIsOpen);
    EXPECT_FALSE(IsOn(tools.uiPickLockButton->object));
    Press(Shown().inventoryUIElements[0]->Child("Chest")->Child("Close"));

    record.trapped = true;
    // An easy trap is noticed before the satchel opens, so the press leads to the choice of
    // disarming it.
    record.trapDifficulty = -999;
    Press(SlotOf("satchel_1-1"));
    EXPECT_FALSE(Shown().stashIsOpen) << "somebody has noticed";
    Look("satchel_trapped");
    // The trap controller has a difficulty of its own beside the one in the record. It is set here
    // so that the disarming succeeds.
    Satchel().trapController->difficulty = -999;
    Press(tools.uiDisarmButton->object);
    EXPECT_TRUE(Shown().stashIsOpen);
    EXPECT_EQ(hero.totalHitPoints, hero.totalMaxHP);
    Press(Shown().inventoryUIElements[0]->Child("Chest")->Child("Close"));

    record.trapped = true;
    // The trap was seen and disarmed above. Both marks must be cleared, or it would not strike
    // again.
    record.trapSeen = Satchel().trapController->disabled = false;
    // At 999 nobody notices the trap, so the satchel opens at once and the hero is hurt. The check
    // for full health above makes the loss measurable.
    record.trapDifficulty = Satchel().trapController->difficulty = 999;
    Press(SlotOf("satchel_1-1"));
    EXPECT_TRUE(Shown().stashIsOpen);
    EXPECT_LT(hero.totalHitPoints, hero.totalMaxHP);
    EXPECT_FALSE(record.trapped) << "it strikes once";
}

// Whatever the hand does over these windows, nothing is lost, doubled or made from nothing.
TEST_F(Dragging, KeepsTheCountOfEveryThing) {
    // The stacks give splitting and joining something to work on, above all the two of apples with
    // 7 and 3.
    for (const auto& [name, kind, count] : {std::tuple{"long_sword_1-1", "Weapon", 1}, {"wooden_buckler_1-1", "Shield", 1}, {"leather_armor_1-1", "Armor", 1}, {"arrows_1-1", "Arrow", 20},
                                            {"apple_1-1", "Food", 7}, {"apple_1-1", "Food", 3}, {"helmet_1-1", "Armor", 1}, {"healing_1-1", "Potion", 4}}) Carry(name, kind, count);
    // A fixed seed repeats the same choices on each run, so a failing step can be found again. The
    // plain remainder is used because the standard distributions may give different numbers in
    // different libraries.
    std::mt19937 chance(7);
    const auto any = [&](const auto& list) { return list[int(chance() % unsigned(list.Count()))]; };
    Press(Shown().ui_playerSlots[0]);
    const std::map<std::string, int> before = Everything();
    std::string order = Order();
    int moves = 0;
    // Stops at the first failure, since every later step would start from a broken state and
    // report it again.
    for (int step = 0; step < 600 && !HasFailure(); ++step) {
        UIState& shown = Shown();
        List<Handle<Object>> slots(newList), buttons(newList);
        slots.AddAll(shown.Bags().ItemInvSlot);
        for (const Handle<Image>& worn : shown.Bags().bodySlots) slots.Add(worn->object);
        if (shown.Bags().duplicateOpen) slots.AddAll(shown.Bags().DupItemInvSlot);
        // Each of the 6 places goes in four times. These 24 entries make a drop into the satchel
        // likely among the many slots of the bag.
        if (shown.stashIsOpen) for (int i = 0; i < 6; ++i) for (int often = 0; often < 4; ++often) slots.Add(InChest(i));
        for (int i = 0; i < 3; ++i) slots.Add(shown.ui_playerSlots[i]);
        for (const Handle<Object>& button : {Handle<Object>(shown.Bags().equipButton->object), Handle<Object>(shown.Bags().unequipButton->object), shown.Bags().collectItemsButton, shown.splitSetupGroup->Child("Split"), shown.Bags().wieldTwoHandedButton,
                                             shown.inventoryUIElements[0]->Child("Chest")->Child("Take"), shown.inventoryUIElements[0]->Child("Chest")->Child("Take All"), shown.statsLineUp.Last()->Child(1)})
            if (IsOn(button)) buttons.Add(button);
        List<Handle<Object>> full(newList);
        // A drag should start where there is something to take, so slots with no picture or the
        // blank one are passed over.
        for (const Handle<Object>& slot : slots) if (const Ref<Sprite> look = slot->Get<Image>()->sprite; look && look != shown.Bags().blankSlot) full.Add(slot);
        // Every twelfth step picks the satchel if it is on the page. That makes 50 of the 600
        // steps, enough to keep it opening.
        const Handle<Object> satchel = SlotOf("satchel_1-1"), from = step % 12 == 0 && satchel ? satchel : any(full), to = any(slots);
        // Values 0 to 5 drag, 6 and 7 press the chosen slot, 8 and 9 press a button. With no
        // button in sight the range ends at 7, so that nothing is drawn from an empty list.
        const unsigned what = buttons.IsEmpty() ? chance() % 8 : chance() % 10;
        const Handle<Object> button = what < 8 ? nullptr : any(buttons);
        SCOPED_TRACE(Log::Joined("step ", step, ": ", button ? button->name : from->name, what < 6 ? " onto " + to->name : ""));
        // The satchel is pressed and never dragged itself, though other things may be dropped on
        // it.
        if (from != satchel && what < 6) Drag(from, to);
        else PressBlindly(button ? *button : *from);        // a satchel lies over what is worn
        // A press may have closed the windows, and the next step needs slots it can see.
        if (!UIController::IsShown(shown.inventoryUIElements)) Press(shown.ui_playerSlots[0]);
        EXPECT_EQ(Everything(), before);
        ExpectInStep();
        // The exchange stores the new order and hands back the old one, so this compares the two
        // and adds 1 if they differ.
        moves += std::exchange(order, Order()) != order;
    }
    // Totals also stay the same when nothing moves, so without this the test would pass even if no
    // drag ever worked.
    EXPECT_GT(moves, 30) << "the hand has done something";
}

} // namespace
