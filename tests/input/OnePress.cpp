/*
 * Drives the game through simulated pad, keyboard, mouse and touch input and checks that a press
 * does what it is meant to do, and nothing more. A test usually loads a scene, puts the leader
 * somewhere, turns it by walking, and then presses. After that it reads the shared game state
 * through Shown(), Party(), Scene() or Tracker::ST. Input takes effect as the stage runs frames,
 * so presses, waits and checks must keep their order. Much of it turns on the frame, the
 * highlighter's present target, which Framed() returns and the next South press acts on. One test
 * starts from the title screen with a fixture of its own and so cannot use these helpers.
 */
#include "exploration/LoadNewArea.h"
#include "core/HeroBase.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "input/BinaryChoiceController.h"
#include "input/ControlsWindow.h"
#include "input/DismissController.h"
#include "input/InteractionJoystick.h"
#include "input/OnScreenKeyboard.h"
#include "lifecycle/AchievementController.h"
#include "lifecycle/CharacterCreation.h"
#include "lifecycle/Database.h"
#include "magic/SpellDetails.h"
#include "platform/Files.h"
#include "platform/Label.h"
#include "platform/Screen.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "rules/Things.h"
#include "story/AlertController.h"
#include "story/DialogueGraph.h"
#include "story/InputController.h"
#include "tests/Chance.h"
#include "tests/input/Hands.h"
#include "ui/Bag.h"
#include "ui/CampRoles.h"
#include "ui/HeroGrowth.h"
#include "ui/ListPage.h"
#include "world/DoorBase.h"
#include "world/DoorController.h"
#include "world/EntityController.h"
#include "world/StoneController.h"

namespace {

// What one press does, and what a held one does.
struct OnePress : Play {
    PadPlayer pad{stage};
    // Asks the highlighter anew at each call, so a handle kept from before a press can be compared
    // with the one after it. It can be empty when the frame is on nothing; callers that cannot
    // rule that out test it before reading the name.
    static Handle<Object> Framed() { return Tracker::ST->buttonHighlighter->myTarget; }
    // Presses without letting go, so the game sees one long press instead of many taps. The three
    // frames after the release let the game take notice of it before the caller checks anything or
    // presses again.
    void Hold(PadButton button, int frames) {
        InputEvents::Press(pad.Device(), button);
        stage.Frames(frames);
        InputEvents::Release(pad.Device(), button);
        stage.Frames(3);
    }
    // Sets the object first and then copies its position back into the controller's pos, so that
    // both agree on where the leader is. The ten frames let the surroundings react. It does not
    // turn the leader; a short Walk afterwards does that.
    void StandAt(Vec2 place) {
        Leader().object.SetPosition(place);
        Leader().pos = Leader().object.Position();
        stage.Frames(10);
    }
    // Follows the window's children by name and dereferences each step, so the trade window must
    // have all of them when this is called.
    static const Object& Services() { return *Shown().mainCanvas->Child("Windows")->Child("Trade")->Child("Services"); }
    // Leaves the test inside the keeper's trade window. ASSERT_TRUE leaves by a plain return,
    // which is why this returns void, and it ends only this helper: the calling test still runs on
    // after a failure here.
    void TradeInTownWith(const char* keeper) {
        GoTo("town_Dizaruz_indoors", {2, 17});
        // The leader is put 1.2 below the keeper and then walks upwards, which turns it to the
        // keeper before the press.
        StandAt(Vec2(Object::FindActive(keeper)->Position()) + Vec2{0, -1.2f});
        pad.Walk({0, 1}, 3);
        pad.Use();
        ASSERT_TRUE(Shown().talking);
        pad.Press(*Shown().dialogueBook->Child("Trade"));
    }
};

// Three taps of the same button: the first opens the sign, the second closes it, the third opens
// it again. The middle check shows that the closing press is used up by closing and does not also
// count as a new use of the sign.
TEST_F(OnePress, CloseSignsForGood) {
    GoTo("outdoor_Zezivarod_Vale", {24, 6});
    StandAt(Vec2(Object::FindActive("Signpost")->Position()) + Vec2{0, -1});
    pad.Walk({0, 1}, 2);
    pad.Tap(PadButton::South);
    ASSERT_TRUE(Shown().alertController->alertOpen);
    // Twenty frames lie between opening and closing, so the second tap meets a notice that has
    // been open for a while.
    stage.Frames(20);
    pad.Tap(PadButton::South);
    EXPECT_FALSE(Shown().alertController->alertOpen) << "the same press does not read it again";
    pad.Tap(PadButton::South);
    EXPECT_TRUE(Shown().alertController->alertOpen);
}

// Beside the leader, it turns by itself; behind its back nothing is meant.
TEST_F(OnePress, UseWhatIsBeside) {
    GoTo("outdoor_Zezivarod_Vale", {24, 6});
    const Vec2 sign = Object::FindActive("Signpost")->Position();
    // The leader stands 0.9 to the right of the sign and 0.1 below it. The walk that follows turns
    // it upwards, so the sign is beside it and not in front; only the press itself can make it
    // face left, which flipX shows.
    StandAt(sign + Vec2{0.9f, -0.1f});
    pad.Walk({0, 1}, 1);
    SendButterfliesAway();
    pad.Use();
    EXPECT_TRUE(Shown().alertController->alertOpen);
    EXPECT_TRUE(Leader().mySpriteRenderer->flipX) << "it looks at the sign";
}

// Whoever stands on the way out leaves, wherever it looks; and so does who walks on.
TEST_F(OnePress, LeaveThroughAPassage) {
    // Runs up to 200 frames one at a time and stops as soon as the scene has changed, then reports
    // whether it did. A scene that never changes makes it return false instead of hanging.
    const auto isOut = [this] {
        for (int i = 0; i < 200 && Scene().sceneName != "outdoor_Zezivarod_Vale"; ++i) stage.Frames();
        return Scene().sceneName == "outdoor_Zezivarod_Vale";
    };
    // Down, up and to the left. Each round loads the cottage again, because the round before ended
    // outside it.
    for (const Vec2 look : {Vec2{0, -1}, {0, 1}, {-1, 0}}) {
        GoTo("indoor_Zezivarod_Cottage", {6, 4});
        stage.Frames(60);
        pad.Walk(look, 1);
        // Comes after the walk, so that of the walk only the direction remains and each round
        // presses from exactly the same place.
        StandAt({6, 2.4f});
        pad.Use();
        EXPECT_TRUE(isOut()) << look.x << " " << look.y;
    }
    GoTo("indoor_Zezivarod_Cottage", {6, 5});
    stage.Frames(60);
    // The key is held from y = 5 until the scene has changed, so it is still down when the new
    // scene begins.
    InputEvents::Press(KeyCode::S);
    EXPECT_TRUE(isOut());
    InputEvents::Release(KeyCode::S);
    // Another 60 frames show that whoever has walked out is not taken straight back in through the
    // same passage.
    stage.Frames(60);
    EXPECT_EQ(Scene().sceneName, "outdoor_Zezivarod_Vale");
}

// Holding a button repeats it for turning pages and for moving the frame, and for nothing else.
// Three long presses check one case each.
TEST_F(OnePress, RepeatOnlyWhereThatHelps) {
    GoTo("underground_Zezivarod_Caverns_lvl1", {15, -35});
    pad.OpenBags();
    const Object& bag = *Shown().inventoryUIElements[0];
    pad.Press(*bag.Child("Turn")->Child("On"));
    // Read after the first press on the button, so only the pages turned by the long press are
    // counted.
    const int before = Party().itemStartNum;
    Hold(PadButton::South, 60);
    // More than two pages' worth of slots must have gone by. With 20 slots and a start at 20, for
    // example, the number must be above 60, which a single turn of the page cannot reach.
    EXPECT_GT(Party().itemStartNum, before + 2 * Shown().Bags().ItemInvSlot.Count()) << "pages turn on";
    pad.Press(*bag.Child("Learning"));
    const Handle<Object> first = Framed();
    // Makes sure that the frame is on something before its name is read below.
    ASSERT_TRUE(first);
    Hold(PadButton::Down, 60);
    // Skips the four characters of "Row_" and reads the number behind them: "Row_12" gives 12.
    // Text that is no number gives 0 and so fails the check.
    EXPECT_GE(std::atoi(Framed()->name.c_str() + 4), 4) << "so does a direction";
    pad.Press(*Shown().combatSkillsDisplay->Child("Back"));
    // Held for 90 frames, longer than the two holds above, so a repeat would have had time to show
    // itself.
    Hold(PadButton::South, 90);
    EXPECT_TRUE(Shown().displayInventory) << "but nothing else";
}

// On the open map the same button sets the flag and takes it away. The three presses expect a
// flag, none, and a flag again, so the last one also shows that a removed flag can be set anew.
TEST_F(OnePress, SetTheFlagAndTakeItAway) {
    const MapController& map = *Tracker::ST->mapController;
    pad.Tap(PadButton::Select);
    ASSERT_TRUE(map.inMap);
    pad.Walk({1, 0}, 3);
    for (const bool isThere : {true, false, true}) {
        pad.Use();
        EXPECT_EQ(bool(map.wayPoint), isThere);
        Look("flag");
    }
}

// From any side. By a click it even wakes from afar.
TEST_F(OnePress, WakeAWaystone) {
    const StoneController& stone = *Object::FindActive("Journey's Beginning")->Get<StoneController>();
    for (const Vec2 side : {Vec2{0, -1}, {1, 0}, {0, 1}, {-1, 0}}) {
        // Put back to sleep in each round. Otherwise the stone woken from the first side would let
        // the other three pass without any press having worked.
        stone.thisStone->activated = false;
        StandAt(Vec2(stone.object.Position()) + side);
        // The opposite of the side faces the stone: from {1, 0}, to its right, the leader walks
        // {-1, 0}, to the left.
        pad.Walk(side * -1, 2);
        pad.Use();
        EXPECT_TRUE(stone.thisStone->activated) << "from " << side.x << ", " << side.y;
        stage.Frames(30);
    }
}

// As a click is. Nothing can be done with them, so the disc does not offer them.
TEST_F(OnePress, IsAnsweredByBarsAndStone) {
    // The side is where the leader stands as seen from the thing; its opposite is the way it then
    // looks. The word is the whole sentence that the press must bring.
    struct Case { const char *scene, *thing, *word; Vec2 side; };
    for (const auto& [scene, thing, word, side] : {
        Case{"underground_RenaultsShelter", "Cell gate", "No handle and no lock. Something else opens it.", {0, 1}},
        Case{"underground_Bleak_Halls_lvl1", "Divaza", "Stone from hat to heel. Nobody answers.", {0, -1}},
    }) {
        SCOPED_TRACE(thing);
        GoTo(scene, {10, 16});
        const Vec2 place = Object::FindActive(thing)->Position();
        StandAt(place + side);
        HearOut();
        pad.Walk(side * -1, 2);
        // The trigger calls up the disc. Its options are children of proxyHolder, so a count of 0
        // means that nothing is offered, although the press right after it still gets an answer.
        pad.Tap(PadButton::LeftTrigger);
        EXPECT_EQ(Shown().interactionJoystick->proxyHolder->ChildCount(), 0);
        pad.Use();
        EXPECT_TRUE(IsSaid(word));
        Look(thing);
    }
}

// Around the fire only people are spoken to.
TEST_F(OnePress, MeansNoBarsInCamp) {
    GoTo("underground_RenaultsShelter", {10, 16});
    // Dismisses whoever is second until only the leader remains. The index stays 1 because the
    // list moves up after each dismissal; the loop ends only because every round makes the list
    // shorter.
    while (Party().partyMembers.Count() > 1) {
        Shown().currentTalker = Party().partyMembers[1];
        Party().DismissCharacter();
        stage.Frames(5);
    }
    // The leader stands right at the gate, so that the press in the camp would have something to
    // mean if things were not left out there. With the companions gone, there is nobody to speak
    // to either.
    StandAt(Vec2(Object::FindActive("Cell gate")->Position()) + Vec2{0, 1});
    HearOut();
    // Camping is allowed first and attempted second; the 300 frames after that give the camp time
    // to be made before it is checked.
    Progress().campEnabled = true;
    Variables().AttemptCamp();
    stage.Frames(300);
    ASSERT_TRUE(Camps());
    pad.Use();
    Look("alone_in_camp");
    EXPECT_TRUE(Camps());
}

// The list of spells: the note about one of them lies over the next, and the buttons around the field wait behind it.
TEST_F(OnePress, ChooseASpellOnTheWay) {
    // The spells are given to hero 0 one by one. With the one already known, that makes the four
    // entries counted below.
    for (const char* spell : {"Light", "Heal", "Longstride"}) Party().AddSpellsToHero(0, {spell}, true);
    for (const Handle<EntityStats>& hero : Party().allCharacterStats) hero->totalManaPoints = 90;
    pad.Tap(PadButton::RightTrigger);
    const Handle<Object> list = Shown().skillAbilitySpellButtonHolder;
    Look("spells");
    ASSERT_EQ(list->ChildCount(), 4);                // Veriviv knows one, too
    EXPECT_EQ(Framed(), list->Child(0));
    // Each push starts where the last one ended, so the order matters: from 0 down to 3, up to 0,
    // right to 1, right to 2, left to 1. Entries 0 to 2 thus lie side by side and 3 lies below 0.
    // Only the first pair names its type; the others take it over.
    for (const auto& [way, place] : {std::pair{PadButton::Down, 3}, {PadButton::Up, 0}, {PadButton::Right, 1}, {PadButton::Right, 2}, {PadButton::Left, 1}}) {
        pad.Tap(way);
        stage.Frames(20);
        EXPECT_EQ(Framed(), list->Child(place)) << Framed()->name;
    }
}

// Whatever the frame comes to explains itself.
TEST_F(OnePress, IsNotNeededToBeTold) {
    // Moving the frame is enough to show what it has come to, without a South press. That is
    // checked in three places: the things in the bags, the list of skills and the achievements.
    pad.OpenBags();
    pad.Tap(PadButton::Right);
    EXPECT_TRUE(IsOn(Shown().Bags().itemStatsDisplay));
    // The frame begins on the first slot, so one push to the right brings it to the second thing,
    // which is child 1 when counted from 0.
    EXPECT_EQ(Shown().Bags().currentItem, Party().inventoryHolder->Child(1));
    pad.Tap(PadButton::Right);
    EXPECT_FALSE(Shown().stashIsOpen) << "but a satchel stays shut";
    pad.Tap(PadButton::RightShoulder);
    EXPECT_FALSE(IsOn(Shown().Bags().itemStatsDisplay)) << "nothing lies there on the next page";
    pad.Tap(PadButton::LeftShoulder);
    EXPECT_TRUE(IsOn(Shown().Bags().itemStatsDisplay));
    pad.Press(*Shown().inventoryUIElements[0]->Child("Learning"));
    const HeroGrowth& pages = *Shown().combatSkillsDisplay->Get<HeroGrowth>();
    // Kept as a string of its own, so it still holds the old name when the push down has changed
    // what the page shows.
    const std::string first = pages.PresentSkill();
    pad.Tap(PadButton::Down);
    EXPECT_NE(pages.PresentSkill(), first);
    pad.Back();
    pad.OpenMenu();
    pad.Press(*Shown().settingsUIElements[0]->Child("Menu")->Child("Achievements"));
    pad.Tap(PadButton::Down);
    EXPECT_NE(Tracker::ST->achievementController->achievementNameText->text, "");
}

// Into an open satchel; and one step back closes that before the bags.
TEST_F(OnePress, PackASatchel) {
    const Bag& bags = Shown().Bags();
    // Done before the bags are opened, so that they show the satchel as empty from the start.
    EmptySatchel();
    pad.OpenBags();
    // The satchel lies in the third slot. Pressing it opens the stash, while merely moving the
    // frame there does not.
    pad.Press(*bags.ItemInvSlot[2]);
    ASSERT_TRUE(Shown().stashIsOpen);
    pad.Press(*bags.ItemInvSlot[1]);
    // With the satchel open, pressing a thing leads to the button that puts it in. The press on
    // the thing does not yet pack it, so one more is needed.
    EXPECT_EQ(Framed(), bags.putInButton) << Framed()->name;
    pad.Back();
    EXPECT_FALSE(Shown().stashIsOpen);
    EXPECT_TRUE(Shown().inventoryToggle);
    pad.Tap(PadButton::North);
    EXPECT_FALSE(Shown().inventoryToggle) << "what opened them closes them";
}

// What can be worn is worn; what would be used up or lost waits for a press of its own.
TEST_F(OnePress, DoTheObviousWithAThing) {
    // Reads the name of whatever is first in the inventory at the moment of the call. Comparing it
    // with the name taken at the start shows whether the first thing has left its place.
    const auto first = [] { return Things::RecordOf(Party().inventoryHolder->Child(0))->prefabName; };
    const std::string thing = first();
    const Bag& bags = Shown().Bags();
    pad.OpenBags();
    EXPECT_EQ(Framed(), bags.ItemInvSlot[0]) << "the bag begins at its first thing";
    EXPECT_TRUE(IsOn(bags.itemStatsDisplay)) << "which is told about";
    pad.Tap(PadButton::South);
    EXPECT_NE(first(), thing);
    pad.Tap(PadButton::Right);
    ASSERT_TRUE(bags.currentItemBase->consumable);
    // The number in the stack is taken before South is pressed. That press must only lead to the
    // button for using the thing up, so the number has to be the same afterwards.
    const int number = bags.currentItemBase->numberInStack;
    pad.Tap(PadButton::South);
    EXPECT_EQ(Framed(), bags.consumeButton) << Framed()->name;
    EXPECT_EQ(bags.currentItemBase->numberInStack, number);
    // An empty slot has no button to lead to, so the frame stays on the slot itself.
    pad.Press(*bags.ItemInvSlot[9]);
    EXPECT_EQ(Framed(), bags.ItemInvSlot[9]) << "it is empty";
    pad.Press(*bags.ItemInvSlot[1]);
    pad.Press(*bags.trashIcon);
    // Throwing away asks first, and the frame waits on the answer that keeps the thing. A second
    // South by mistake therefore loses nothing.
    EXPECT_EQ(Framed()->name, "No");
}

// What else can be done with a thing: pushes would lead over others on the way.
TEST_F(OnePress, LeadToTheCardOfAThing) {
    // Keyboard and pad act on the same stage and move the same frame, so each can go on from where
    // the other left it.
    Keyboardist keys(stage);
    const Bag& bags = Shown().Bags();
    pad.OpenBags();
    const Handle<Object> thing = Framed();
    pad.Tap(PadButton::South);
    // Wearing the thing changes what the card tells of, although the frame has not moved. Without
    // this difference the loop could not show that Use brings the card back to the framed thing.
    ASSERT_NE(bags.currentlySelectedItem, thing) << "the card tells of what is worn now";
    // The type is written out because the two addresses have different types; as Hands pointers
    // both can go through the same steps.
    for (Hands* hands : std::initializer_list<Hands*>{&pad, &keys}) {
        hands->Use();
        ASSERT_TRUE(Framed()->IsChildOf(*bags.itemStatsDisplay)) << Framed()->name;
        EXPECT_EQ(bags.currentlySelectedItem, thing);
        pad.Tap(PadButton::Left);
        EXPECT_EQ(Framed(), thing);
        hands->Use();
        pad.Tap(PadButton::Right);
        // The push to the right may reach another button of the card, so the number of pushes back
        // is left open. The loop stops once the frame is outside the card, and after three pushes
        // in any case.
        for (int i = 0; i < 3 && Framed()->IsChildOf(*bags.itemStatsDisplay); ++i) pad.Tap(PadButton::Left);
        EXPECT_EQ(Framed(), thing) << "from its other buttons, too";
    }
    const Handle<Object> hero = Shown().currentCharacter;
    // West stays down while Down is tapped, which changes the hero shown. Letting go of West
    // afterwards must not count as a press of West by itself, so the frame has to be where it was.
    InputEvents::Press(pad.Device(), PadButton::West);
    stage.Frames(3);
    pad.Tap(PadButton::Down);
    InputEvents::Release(pad.Device(), PadButton::West);
    stage.Frames(10);
    EXPECT_NE(Shown().currentCharacter, hero);
    EXPECT_EQ(Framed(), thing) << "it was held for something else";
}

// Whoever is to be healed is chosen at once, and then the next spell.
TEST_F(OnePress, HealFromTheCardOfTheSpell) {
    Party().AddSpellsToHero(0, {"Heal"}, true);
    const List<Handle<EntityStats>>& heroes = Party().allCharacterStats;
    // Both mana values are set, so hero 0 has enough for more than one try. Hero 1 is brought down
    // to 1 hit point and is thereby the one in need, to whom the frame should go.
    heroes[0]->totalManaPoints = heroes[0]->manaPoints = 90;
    heroes[1]->totalHitPoints = heroes[1]->hitPoints = 1;
    pad.OpenBags();
    const Object& pages = *Shown().combatSkillsDisplay;
    pad.Press(*Shown().inventoryUIElements[0]->Child("Learning"));
    pad.Press(*pages.Child("Spells"));
    pad.Press(*pages.Child("Spells Page")->Child("Card")->Child("Act"));
    EXPECT_EQ(Framed(), Shown().ui_playerSlots[1]) << "who needs it";
    // Back undoes just one step: the choice of a target ends, while the page of spells stays open
    // and its button can be pressed again below.
    pad.Back();
    stage.Frames(10);
    EXPECT_FALSE(Tracker::ST->spellDetails->castingSpell) << "the spell is given up, not the bags";
    EXPECT_TRUE(Shown().characterHighlighter) << "whose spells these are";
    pad.Press(*pages.Child("Spells Page")->Child("Card")->Child("Act"));
    EXPECT_EQ(Framed(), Shown().ui_playerSlots[1]);
    // From hero 1 up to hero 0, who is not wounded. Choosing that one must not end the cast, so
    // the frame stays on the portraits and a push down reaches hero 1 again.
    pad.Tap(PadButton::Up);
    pad.Tap(PadButton::South);
    stage.Frames(10);
    EXPECT_EQ(Framed(), Shown().ui_playerSlots[0]) << "who does not need it: somebody is still to be chosen";
    pad.Tap(PadButton::Down);
    pad.Tap(PadButton::South);
    stage.Frames(10);
    EXPECT_GT(heroes[1]->totalHitPoints, 1);
    EXPECT_TRUE(Framed()->name.starts_with("Row_")) << Framed()->name;
    // After the cast the frame is back on a row, and that row is also the chosen one, so the card
    // beside it belongs to what the frame shows.
    EXPECT_EQ(Framed()->GetInParents<ListPage>()->ChosenRow(), Framed());
}

// The list is gone as soon as it has been used, and the frame goes on to whoever needs it.
TEST_F(OnePress, CastAgainFromTheList) {
    Party().AddSpellsToHero(0, {"Heal"}, true);
    const List<Handle<EntityStats>>& heroes = Party().allCharacterStats;
    heroes[0]->totalManaPoints = heroes[0]->manaPoints = 90;
    // Sets both hit point values of hero 1 back to 1. It is called again after each healing,
    // because otherwise the next round would find nobody in need.
    const auto wound = [&] { heroes[1]->totalHitPoints = heroes[1]->hitPoints = 1; };
    wound();
    pad.Tap(PadButton::RightTrigger);
    pad.Tap(PadButton::South);
    // Each round begins with a target being asked for and ends by asking again from the list. The
    // third round therefore leaves a cast open, which the Back after the loop gives up.
    for (int casts = 0; casts < 3; ++casts) {
        EXPECT_EQ(Framed(), Shown().ui_playerSlots[1]) << casts;
        pad.Tap(PadButton::South);
        EXPECT_GT(heroes[1]->totalHitPoints, 1) << casts;
        wound();
        pad.PressBesideField(Shown().actionDropdown->object);
        // The opened list is a child of the dropdown only while it is there, so it is looked up
        // anew in each round. The last entry is the one pressed.
        pad.Press(*Shown().actionDropdown->object.Child("Dropdown List")->Child(0)->Child(0)->Children().Last());
    }
    stage.Frames(100);
    pad.Back();
    for (const Handle<Object>& note : {Tracker::ST->floatingToolTip, Tracker::ST->floatingToolTip2}) EXPECT_FALSE(IsOn(note)) << "nobody is chosen any more";
}

// Nobody buys or sells by one press too many, and from every row it is one push, or one press, to its button.
TEST_F(OnePress, TradeOnce) {
    GoTo("outdoor_Zezivarod_Vale", {24, 6});
    StandAt(Vec2(Object::FindActive("farm_girl_1-1")->Position()) + Vec2{0, 1.2f});
    pad.Walk({0, -1}, 3);
    SendButterfliesAway();
    // Enough gold that no price stands in the way of the purchases.
    Party().goldCoins = 100000;
    pad.Use();
    ASSERT_TRUE(Shown().talking);
    pad.Tap(PadButton::Right);
    EXPECT_EQ(Framed(), Shown().dialogueBook->Child("Trade"));
    pad.Tap(PadButton::South);
    const Object& window = *Shown().mainCanvas->Child("Windows")->Child("Trade");
    const Handle<Object> trade = window.Child("Card")->Child("Trade");
    // Tests the frame before its name, since right after a trade or a turned page it could be on
    // nothing.
    const auto isOnRow = [] { return Framed() && Framed()->name.starts_with("Row_"); };
    for (const char* tab : {"Buy", "Sell"}) {
        SCOPED_TRACE(tab);
        pad.Press(*window.Child(tab));
        EXPECT_TRUE(isOnRow()) << "after the tab";
        // Both ways from a row to the button are tried, a push to the right and a press of South.
        // Neither may move any gold; only the South after it trades.
        for (const PadButton way : {PadButton::Right, PadButton::South}) {
            // Read again in each round, because the trade of the round before has changed it.
            const int gold = Party().goldCoins;
            pad.Tap(way);
            EXPECT_EQ(Party().goldCoins, gold);
            EXPECT_EQ(Framed(), trade);
            pad.Tap(PadButton::South);
            // Only asks for a difference, so the same line serves both tabs: buying takes gold
            // away and selling brings some in.
            EXPECT_NE(Party().goldCoins, gold);
            EXPECT_TRUE(isOnRow()) << "after the trade";
        }
    }
    pad.Press(*window.Child("Buy"));
    // Puts the frame on the trade button first, so the trigger has to bring it back to a row and
    // not just leave it on one.
    pad.Tap(PadButton::Right);
    pad.Tap(PadButton::RightTrigger);
    EXPECT_TRUE(isOnRow()) << "a trigger turned the page";
    EXPECT_TRUE(Shown().characterHighlighter);
    pad.Back();
    EXPECT_FALSE(Shown().characterHighlighter) << "nobody trades any more";
}

// A notice tells of it, and behind that the frame is back in the list.
TEST_F(OnePress, BuyOneRecipe) {
    TradeInTownWith("potter_1-1");
    Party().goldCoins = 100000;
    // Declares two references at once; the second starts from the first, so their order cannot be
    // changed.
    const Object &window = *Shown().mainCanvas->Child("Windows")->Child("Trade"), &rows = *window.Child("List")->Child("Viewport")->Child("Content");
    pad.Press(*window.Child("Buy"));
    Handle<Object> recipe;
    // Finds the recipe by the name of its picture. If several rows showed it, the last would be
    // taken; if none did, the handle stays empty and the ASSERT below stops the test before it is
    // used.
    for (const Handle<Object>& row : rows.Children()) if (row->Child("Icon")->Get<Image>()->sprite->name == "recipe_1") recipe = row;
    ASSERT_TRUE(recipe);
    pad.Press(*recipe);
    // Right leads to the button and the first South buys, which opens the notice. The second South
    // only closes the notice.
    pad.Tap(PadButton::Right);
    pad.Tap(PadButton::South);
    ASSERT_TRUE(Shown().alertController->alertOpen);
    pad.Tap(PadButton::South);
    ASSERT_FALSE(Shown().alertController->alertOpen);
    EXPECT_TRUE(Framed()->name.starts_with("Row_")) << Framed()->name;
}

// While there is more to read, the way to it leads on to trade, and back.
TEST_F(OnePress, TradeWithoutReadingOn) {
    GoTo("outdoor_Zezivarod_Vale", {24, 6});
    const Object& keeper = *Object::FindActive("farm_boy_1-1");
    StandAt(Vec2(keeper.Position()) + Vec2{0, -1});
    // Clicks until the talk begins. The position is read anew for each click, as the boy may have
    // moved. The counter grows by 3 per click, so it gives up after 134 of them.
    for (int frames = 0; frames < 400 && !Shown().talking; frames += 3) ClickOn(keeper.Position());
    ASSERT_TRUE(Shown().talking);
    const Object& book = *Shown().dialogueBook;
    // Presses one word after the other until the button for reading on appears, which is the state
    // that this test needs.
    for (const Handle<Object>& word : book.Child("Talk")->Child("Words")->Children()) {
        if (book.Child("On")->IsActive()) break;
        // Pressing a word can change the talk, so a handle may be empty by the time its turn
        // comes.
        if (word) pad.Press(*word);
    }
    // The pushes follow on from each other: right to "On", right again to "Trade", and left back
    // to "On".
    for (const auto& [way, name] : {std::pair{PadButton::Right, "On"}, {PadButton::Right, "Trade"}, {PadButton::Left, "On"}}) {
        pad.Tap(way);
        EXPECT_EQ(Framed()->name, name);
    }
}

// Whoever trains stands before the post, and both can be meant.
TEST_F(OnePress, TalkToWhoeverTrains) {
    GoTo("outdoor_Zezivarod_Vale", {27, 3});
    const Vec2 post = Object::FindActive("Straw man")->Position();
    const Object& choice = *Shown().charSelectMenu;
    // Places the leader, turns it to the right towards the post and presses. All three tries go
    // through it and differ only in where the leader stands.
    const auto useFrom = [&](Vec2 place) {
        StandAt(place);
        pad.Walk({1, 0}, 2);
        SendButterfliesAway();
        pad.Use();
    };
    useFrom(post + Vec2{-1, 0});
    ASSERT_TRUE(choice.IsActive());
    pad.Press(*choice.Children().Last());
    stage.Frames(60);
    EXPECT_FALSE(Shown().characterHighlighter) << "no hero is on show";
    // One step higher than before, so that the choice is shown not to hang on standing exactly
    // level with the post.
    useFrom(post + Vec2{-1, 1});
    EXPECT_TRUE(choice.IsActive());
    pad.Back();
    // An open window would take the next press for itself, so the last try makes sense only once
    // the choice is gone.
    ASSERT_FALSE(Navigation::HasWindow());
    useFrom(post + Vec2{-1, 0});
    Look("pupil");
    EXPECT_TRUE(Shown().talking);
}

TEST_F(OnePress, LetAnotherLead) {
    // Taken before the change, since afterwards index 1 holds somebody else. North is held while
    // Down is tapped, and the companion must then stand at index 0, without the letting go of
    // North opening anything.
    const Handle<Object> second = Party().partyMembers[1];
    InputEvents::Press(pad.Device(), PadButton::North);
    stage.Frames(3);
    pad.Tap(PadButton::Down);
    InputEvents::Release(pad.Device(), PadButton::North);
    stage.Frames(10);
    EXPECT_EQ(Party().partyMembers[0], second);
    EXPECT_FALSE(Shown().characterHighlighter);
    EXPECT_TRUE(IsOn(Shown().tooltipButton));
}

// It is heard by whoever follows with a sign, if nothing else is near.
TEST_F(OnePress, AskACompanion) {
    EntityController& second = *Party().allCharacterControllers[1];
    // Gives the companion something to ask about; GenerateInterest then has to raise the sign. The
    // ASSERT makes sure of that sign, without which the press would have no reason to bring the
    // answer.
    second.entityStats->heroBase->unmetKeywords = {"fog"};
    Party().GenerateInterest();
    ASSERT_TRUE(second.actionAlert);
    pad.Use();
    EXPECT_TRUE(IsSaid("Let us talk about it by the next fire."));
}

// Whoever was chosen to pick a lock goes on with that, and does not leave it.
TEST_F(OnePress, ChooseWhoTries) {
    StandAt(Vec2(Object::FindActive("Vault door")->Position()) + Vec2{-1, 0});
    pad.Walk({1, 0}, 2);
    pad.Use();
    const Handle<Object> lock = Shown().disarmController;
    ASSERT_TRUE(IsOn(lock));
    // For each hero in turn, the press on the portrait chooses who tries, and a push to the right
    // must reach "Pick". The lock therefore has to stay open through all these changes.
    for (int hero = 0; hero < Party().partyMembers.Count(); ++hero) {
        pad.Press(*Shown().ui_playerSlots[hero]);
        Look("lock");
        pad.Tap(PadButton::Right);
        EXPECT_EQ(Framed()->name, "Pick") << hero;
    }
    // The hint can appear in either of two notes, so both are asked.
    const auto isTold = [] { return IsOn(Tracker::ST->floatingToolTip) || IsOn(Tracker::ST->floatingToolTip2); };
    // Only brings the frame to the portrait and does not press it; the 100 frames give the hint
    // time to appear.
    pad.Reach(*Shown().ui_playerSlots[0]);
    stage.Frames(100);
    EXPECT_TRUE(isTold());
    InputEvents::MovePointer({640, 40});
    stage.Frames(100);
    EXPECT_FALSE(isTold()) << "the mouse has taken over";
}

// Goes from the button of the field through its list to the scroll, and there chooses a word
// already known instead of writing it. The choice puts the frame on "OK", so one more South is
// enough to send it.
TEST_F(OnePress, WhisperAKnownWord) {
    Progress().whisperEnabled = true;
    Progress().magicWords[3] = "fundas";
    pad.PressBesideField(*Shown().buttonLineUp[3]);
    stage.Frames(3);
    // Walks down into the opened list by position, to its fifth entry; the indexes begin at 0. The
    // three frames before it let the list come up first.
    pad.Press(*Shown().buttonLineUp[3]->Child(1)->Child(0)->Child(0)->Child(4));
    ASSERT_TRUE(IsOn(Shown().inputScroll));
    stage.Frames(3);
    pad.Press(*Shown().inputScroll->Child("Words")->Child("fundas"));
    EXPECT_EQ(Framed()->name, "OK");
    pad.Tap(PadButton::South);
    EXPECT_FALSE(IsOn(Shown().inputScroll));
}

// A talk goes on by pushes to the right, and from one question to the next.
TEST_F(OnePress, TalkInFewPresses) {
    GoTo("outdoor_Zezivarod_Vale", {24, 6});
    const Object& farmer = *Object::FindActive("farmer_1-1");
    for (int frames = 0; frames < 400 && !Shown().talking; frames += 3) ClickOn(farmer.Position());       // he is at work
    ASSERT_TRUE(Shown().talking);
    const Object& book = *Shown().dialogueBook;
    // Closes at most four notices in a row, so that the presses below reach the talk and not a
    // notice lying over it.
    for (int taps = 0; taps < 4 && Shown().alertController->alertOpen; ++taps) pad.Tap(PadButton::South);         // a quest has been updated
    const std::string word = Framed()->name;
    // The word is pressed and keeps the frame. It takes the trigger to move on to another word,
    // which the two checks after it tell apart by name.
    pad.Tap(PadButton::South);
    EXPECT_EQ(Framed()->name, word);
    pad.Tap(PadButton::RightTrigger);
    EXPECT_TRUE(Framed()->IsChildOf(*book.Child("Talk")->Child("Words"))) << Framed()->name;
    EXPECT_NE(Framed()->name, word);
    pad.Tap(PadButton::South);
    pad.Tap(PadButton::Right);
    EXPECT_EQ(Framed()->name, "Accept");
}

// A press beside a list does something with the row that the frame is on, however it came there.
TEST_F(OnePress, MeanTheRowInTheFrame) {
    pad.OpenBags();
    pad.Press(*Shown().inventoryUIElements[0]->Child("Learning"));
    const Handle<Object> first = Framed();
    // The right stick scrolls the list instead of stepping through it, so the frame moves without
    // a push of the cross. It is held until the frame has left the first row, for 120 frames at
    // most.
    InputEvents::Tilt(pad.Device(), PadButton::RightStick, {0, -1});
    for (int frames = 0; frames < 120 && Framed() == first; ++frames) stage.Frames();
    // Empty braces give a tilt of zero, which lets the stick go. Otherwise the list would run on
    // during the checks.
    InputEvents::Tilt(pad.Device(), PadButton::RightStick, {});
    stage.Frames(3);
    ASSERT_NE(Framed(), first);
    EXPECT_EQ(Framed(), Framed()->GetInParents<ListPage>()->ChosenRow());
    pad.Back();
    pad.Back();

    TradeInTownWith("soldier_1-1");
    // The names are in the order of the rows, one push down for each, beginning after the row
    // framed first. The lesson offered beside the list must change with every push, without the
    // row being pressed.
    for (const char* skill : {"Ranged Weapons", "Hand-To-Hand Weapons", "Evasion", "Awareness"}) {
        pad.Tap(PadButton::Down);
        EXPECT_EQ(Framed()->Child("Text")->Get<TextGraphic>()->text, skill);
        const std::string lesson = Services().Child("Training")->GetInChildren<TextGraphic>()->text;
        EXPECT_TRUE(lesson.ends_with(skill)) << lesson;
    }
}

// As long as the keeper teaches it, and the gold lasts.
TEST_F(OnePress, TakeOneLessonAfterTheOther) {
    TradeInTownWith("soldier_1-1");
    const Handle<Object> train = Services().Child("Training")->Child("Train");
    Party().goldCoins = 100000;
    pad.Tap(PadButton::Down);
    // Remembered after the push down, so the frame must later return to this very row and not
    // simply to the first one.
    const Handle<Object> skill = Framed();
    pad.Tap(PadButton::South);
    int lessons = 0;
    // Presses on as long as the frame stays on the button. The limit of 100 only keeps the loop
    // from running for ever; were it reached with the button still framed, the last check would
    // fail.
    for (; lessons < 100 && Framed() == train; ++lessons) pad.Tap(PadButton::South);
    EXPECT_GT(lessons, 1);
    // The frame leaves because the button can no longer be used, so the surplus press falls on the
    // row and buys nothing.
    EXPECT_FALSE(Navigation::IsUsable(*train));
    EXPECT_EQ(Framed(), skill);
}

// The next press reads on, and wears nothing.
TEST_F(OnePress, AskForALesson) {
    // Opening the bags puts the frame on their first thing. When the lesson comes up, the frame
    // must move to its button for going on, or the next South would go to that thing.
    pad.OpenBags();
    pad.Press(*Shown().inventoryUIElements[0]->Child("Help"));
    stage.Frames(60);
    EXPECT_EQ(Framed(), Handle<Object>(Tracker::ST->tutorialManager->acceptButton->object));
}

// From a service, the way to its button leads over the list of things: what is forged has been chosen before.
TEST_F(OnePress, ForgeNothingByOnePushTooMany) {
    TradeInTownWith("smith_1-1");
    const Object& services = Services();
    ASSERT_TRUE(Framed() && Framed()->IsChildOf(*services.Child("Column"))) << "he begins with them";
    const Handle<Object> list = services.Child("Forge")->Child("List");
    // One round for each of the first two services. Right leads to the list and right again to the
    // card; left twice must come back to the same service and not to its neighbour, and down goes
    // on to the next one.
    for (int row = 0; row < 2; ++row) {
        SCOPED_TRACE(row);
        const Handle<Object> service = Framed();
        pad.Tap(PadButton::Right);
        EXPECT_TRUE(Framed()->IsChildOf(*list)) << Framed()->name;
        pad.Tap(PadButton::Right);
        EXPECT_TRUE(Framed()->IsChildOf(*services.Child("Forge")->Child("Card"))) << Framed()->name;
        pad.Tap(PadButton::Left);
        pad.Tap(PadButton::Left);
        EXPECT_EQ(Framed(), service) << Framed()->name;
        pad.Tap(PadButton::Down);
    }
}

// By mouse nobody sees where the frame would stand: Return shows it first.
TEST_F(OnePress, SaveNothingUnseen) {
    // Pressed by mouse, not by pad. That leaves the frame hidden while Navigation still has a
    // place for it, which is the state that the Return key meets.
    Press(*Shown().upperLeftButtons[0]);
    ASSERT_TRUE(Shown().AreSettingsOpen());
    const Object& frame = Tracker::ST->buttonHighlighter->object;
    EXPECT_FALSE(frame.IsActive());
    const Handle<Object> place = Navigation::Place();
    // Held for three frames and then released, so both halves of the keystroke are seen. The frame
    // must appear without its place being used: a press would have changed the place or the
    // window.
    InputEvents::Press(KeyCode::Return);
    stage.Frames(3);
    InputEvents::Release(KeyCode::Return);
    stage.Frames(30);
    EXPECT_TRUE(frame.IsActive());
    EXPECT_EQ(Navigation::Place(), place) << "nothing was pressed";
}

// The button for dismissing belongs to the portrait and lies to its right. Pressing it only opens
// the question; the companion has not left yet when the test ends.
TEST_F(OnePress, AskWhetherACompanionLeaves) {
    Saved()._heroBase[2]->canBeDismissed = true;
    pad.OpenBags();
    const Object& portrait = *Shown().ui_playerSlots[2];
    pad.Press(portrait);
    // The frame may move on when the portrait is pressed, so pushes to the left bring it back, six
    // at most. The push to the right then starts from a known place.
    for (int pushes = 0; pushes < 6 && Framed() != Handle<Object>(*Shown().ui_playerSlots[2]); ++pushes) pad.Tap(PadButton::Left);
    pad.Tap(PadButton::Right);
    EXPECT_EQ(Framed(), portrait.Child("Dismiss"));
    pad.Tap(PadButton::South);
    EXPECT_TRUE(Shown().dismissController->object.IsActiveInScene());
}

TEST_F(OnePress, CloseOneThing) {
    pad.OpenBags();
    const Object& bag = *Shown().inventoryUIElements[0];
    // The sort button is either under "Turn" or directly in the bag, and the first place that has
    // it is taken.
    const Handle<Object> sort = bag.Child("Turn")->Child("Sort") ? bag.Child("Turn")->Child("Sort") : bag.Child("Sort");
    pad.Press(*sort);
    ASSERT_TRUE(Shown().Bags().sortingMenu->IsActive());
    pad.Back();
    // The menu closes and the bags stay open: one Back undoes one step, and the frame returns to
    // the button that had opened the menu.
    EXPECT_FALSE(Shown().Bags().sortingMenu->IsActive());
    EXPECT_TRUE(Shown().inventoryToggle);
    EXPECT_EQ(Framed(), sort) << "it gives the frame back";
}

// Shoulders turn the pages of a list that has none.
TEST_F(OnePress, TurnPagesOfLongLists) {
    pad.OpenBags();
    pad.Press(*Shown().inventoryUIElements[0]->Child("Learning"));
    // Turns the name of the framed row into its number, from "Row_0" upwards.
    const auto row = [] { return std::atoi(Framed()->name.c_str() + 4); };
    ASSERT_EQ(row(), 0);
    pad.Tap(PadButton::RightShoulder);
    EXPECT_GT(row(), 5);
    pad.Tap(PadButton::RightShoulder);
    const int last = row();
    // The second turn has already reached the end, so a third must leave the frame where it is
    // instead of beginning again at the top. The same holds at row 0 on the way back.
    pad.Tap(PadButton::RightShoulder);
    EXPECT_EQ(row(), last);
    for (int pages = 0; pages < 3; ++pages) pad.Tap(PadButton::LeftShoulder);
    EXPECT_EQ(row(), 0);
    InputEvents::Press(pad.Device(), PadButton::West);          // held, it turns the tabs
    pad.Tap(PadButton::Left);
    InputEvents::Release(pad.Device(), PadButton::West);
    EXPECT_TRUE(Shown().displayInventory);
}

// The keyboard on the screen leads back to the question, which is not answered by that.
TEST_F(OnePress, AnswerNothingByGoingBack) {
    InputController& question = *Shown().inputScroll->Get<InputController>();
    question.OpenInput("A name?", false, Party().partyMembers[1], "text", 0, false);
    // The field is put out of use first, so that the press on it below is what brings up the
    // keyboard on the screen.
    question.inputField->Deactivate();
    stage.Frames(3);
    pad.Press(question.inputField->object);
    const Object& writer = Tracker::ST->OSK->object;
    ASSERT_TRUE(writer.IsActiveInScene());
    // "R" and "e" are written and West takes back only the "e", which leaves "R" in the field.
    for (const char* letter : {"Key R", "Key e"}) pad.Press(*writer.Child("Keys")->Child(letter));
    pad.Tap(PadButton::West);
    EXPECT_EQ(question.inputField->text, "R") << "one button takes the last letter back";
    pad.Back();
    EXPECT_FALSE(writer.IsActiveInScene());
    EXPECT_TRUE(Shown().inputScroll->IsActive());
    // The field holds "R", but the entry is still empty: closing the keyboard does not send what
    // was written. The second Back closes the question itself and leaves the entry empty too.
    EXPECT_TRUE(question.inputEntry.empty());
    pad.Back();
    EXPECT_FALSE(Shown().inputScroll->IsActive());
    EXPECT_TRUE(question.inputEntry.empty());
}

// Whoever opens the saved games means the newest one, and deletes none by a slip of the thumb.
TEST_F(OnePress, DeleteNothingUnasked) {
    Database& games = Saved();
    // Saves into slot 2, then the automatic one, then slot 0. The order makes slot 0 the newest,
    // which is why the frame must begin there when the list is opened for loading.
    for (const int slot : {2, Database::autosave, 0}) {
        games._savingOrLoading = "Save";
        games.SetSaveIndex(slot);
        stage.Frames(10);
        games.FinishSaving();
    }
    games.EnablePopUp("Load");
    stage.Frames(5);
    EXPECT_EQ(Framed(), Shown().saveLoadButtons[0]);
    pad.Press(*Shown().saveLoadTab->Child("Delete"));
    pad.Press(*Shown().saveLoadButtons[2]);
    // The question comes up with the frame on "No". Going back from it must leave the saved game
    // on disk, which the check of the file shows.
    EXPECT_EQ(Framed()->name, "No");
    pad.LookAround();
    Look("delete");
    pad.Back();
    EXPECT_TRUE(Files::Exists(games.GetLoadPath(2)));
    // The same way once more, now with an express "Yes". The first part alone could also pass if
    // deleting never worked.
    pad.Press(*Shown().saveLoadTab->Child("Delete"));
    pad.Press(*Shown().saveLoadButtons[2]);
    pad.Press(*Shown().saveLoadTab->Child("Question")->Child("Yes"));
    EXPECT_FALSE(Files::Exists(games.GetLoadPath(2)));
}

// The cross leads from the leader to what lies there.
TEST_F(OnePress, ReachTheButtonsOfTheField) {
    struct Case { int width, height, heroes; };
    // Several shapes of screen, with a full party and with a lone leader, because where the
    // buttons lie decides what a push from the leader finds.
    for (const auto& [width, height, heroes] : {Case{1280, 720, 3}, {3440, 1440, 3}, {1280, 800, 3}, {3840, 2160, 3}, {3440, 1440, 1}, {1280, 720, 1}}) {
        SCOPED_TRACE(std::to_string(heroes) + " at " + std::to_string(width));
        Screen::width = width;
        Screen::height = height;
        // Slots 1 and 2 are shown only if the party is that large: with heroes = 1 both are
        // hidden, with 3 both are on.
        for (int i = 1; i < 3; ++i) Shown().ui_playerSlots[i]->SetActive(i < heroes);
        stage.Frames(30);
        for (const auto& [button, holder] : {std::pair{PadButton::Down, "Buttons"}, {PadButton::Left, "Portraits"}}) {
            pad.Tap(button);
            ASSERT_TRUE(Framed());
            EXPECT_TRUE(Framed()->IsChildOf(*Shown().mainCanvas->Child(holder))) << Framed()->name << " instead of the " << holder;
            // Takes the frame away again, so the next push sets out from the leader and not from
            // the button just reached.
            pad.Back();
            EXPECT_FALSE(Navigation::Place());
        }
    }
}

// The eye finds the card beside the list, and the list below the tabs.
TEST_F(OnePress, LearnFromTheList) {
    // Points enough for everybody, so that a lack of them does not keep the buttons for learning
    // out of use.
    for (const Handle<EntityStats>& hero : Party().allCharacterStats) hero->skillPoints = hero->abilityPoints = 50;
    pad.OpenBags();
    pad.Press(*Shown().inventoryUIElements[0]->Child("Learning"));
    const Object& pages = *Shown().combatSkillsDisplay;
    const auto isOnRow = [] { return Framed() && Framed()->name.starts_with("Row_"); };
    EXPECT_TRUE(isOnRow());
    // Right must reach the card's button from each of the first four rows. Left then returns to
    // the list and Down goes to the next row.
    for (int row = 0; row < 4; ++row) {
        SCOPED_TRACE(row);
        pad.Tap(PadButton::Right);
        EXPECT_EQ(Framed(), pages.Child("Skills Page")->Child("Card")->Child("Act"));
        pad.Tap(PadButton::Left);
        pad.Tap(PadButton::Down);
    }
    pad.Press(*pages.Child("Skills Page")->Child("Card")->Child("Amount")->Child("More"));
    EXPECT_EQ(Framed()->name, "More") << "one may want more";
    // Asks the navigation where a push down would lead, without making it. The answer has to lie
    // in the same card, so that nobody loses the amount just set by sliding into the list.
    const Handle<Object> below = Navigation::Next(Navigation::Reach(), Framed(), {0, -1});
    EXPECT_TRUE(below->IsChildOf(*pages.Child("Skills Page")->Child("Card"))) << below->name;
    pad.Press(*pages.Child("Skills Page")->Child("Card")->Child("Confirm"));
    EXPECT_TRUE(isOnRow()) << "it is spent once";

    pad.Press(*pages.Child("Abilities"));
    pad.Press(*pages.Child("Abilities Page")->Child("New"));
    EXPECT_TRUE(isOnRow());
    const Handle<Object> learn = pages.Child("Abilities Page")->Child("Card")->Child("Act");
    // Goes down until a row comes whose ability can be learnt, 20 rows at most. If none came, the
    // check after the push to the right would fail.
    for (int rows = 0; rows < 20 && !Navigation::IsUsable(*learn); ++rows) pad.Tap(PadButton::Down);        // some need others first
    pad.Tap(PadButton::Right);
    EXPECT_EQ(Framed(), learn) << Framed()->name;
    const Navigation::Spots spots = Navigation::Reach();
    // Again only asked and not pushed: straight below the tab the list must be found, not the card
    // beside it.
    EXPECT_TRUE(Navigation::Next(spots, pages.Child("Traits"), {0, -1})->name.starts_with("Row_"));

    // Pushes to the left until the frame is on any of the portraits, with nine as the limit. From
    // there the trigger must still turn the tab and bring the frame to a row.
    for (int i = 0; i < 9 && !Shown().ui_playerSlots.Contains(Framed()); ++i) pad.Tap(PadButton::Left);
    ASSERT_TRUE(Shown().ui_playerSlots.Contains(Framed())) << Framed()->name;
    pad.Tap(PadButton::LeftTrigger);
    EXPECT_TRUE(isOnRow()) << "the tab was turned from a portrait";

    const HeroGrowth& growth = *pages.GetInChildren<HeroGrowth>();
    const List<std::string>& bar = Shown().characterStats->myQuickChoices;
    for (int place = 0; place < bar.Count(); ++place) {
        // Blank places hold no skill and have no card to open.
        if (bar[place] == "Blank") continue;
        // Goes to another page before each place is pressed, so that the right card cannot simply
        // be left over from the round before.
        pad.Press(*pages.Child("Traits"));
        pad.Press(*pages.Child("Quick Bar")->Child("Place_" + std::to_string(place)));
        EXPECT_EQ(growth.PresentSkill(), bar[place]) << "the place on the bar opens its own card";
        EXPECT_TRUE(isOnRow());
    }
}

// A choice that opens is gone on with, and back leads out of a camp.
TEST_F(OnePress, ChooseInCamp) {
    GoTo("underground_Zezivarod_Caverns_lvl1", {15, -35});
    pad.PressBesideField(*Shown().buttonLineUp[2]);
    stage.Frames(180);
    ASSERT_TRUE(Tracker::ST->toggleLight->camping);
    // Choosing a role leads on to the choice of who takes it, so the frame is already on the first
    // hero and South alone makes that one the musician.
    pad.Press(*Shown().mainCanvas->Child("Panels")->Child("Camp roles")->Get<CampRoles>()->buttons[2]);
    EXPECT_EQ(Framed(), Shown().playerButtonHolder->Child(0));
    pad.Tap(PadButton::South);
    EXPECT_EQ(Shown().musicPlayer, Party().partyMembers[0]);
    pad.Reach(*Shown().tooltipButton);
    // The hint needs time to appear, so the frame rests on the button for 90 frames. Only because
    // it was seen here does its absence after Back mean anything.
    stage.Frames(90);
    EXPECT_TRUE(IsOn(Tracker::ST->floatingToolTip) || IsOn(Tracker::ST->floatingToolTip2));
    pad.Back();
    stage.Frames(180);
    EXPECT_FALSE(IsOn(Tracker::ST->floatingToolTip) || IsOn(Tracker::ST->floatingToolTip2)) << "its hint goes with the frame";
    EXPECT_FALSE(Tracker::ST->toggleLight->camping);
    EXPECT_FALSE(Navigation::HasWindow());
}

// Keys of the field rest behind a window, and the press that asks does not answer.
// Making the fire and leaving it take their time. Whoever pushes the cross meanwhile is not led to buttons that do nothing.
TEST_F(OnePress, LeadNowhereWhileTheFireIsMade) {
    GoTo("underground_Zezivarod_Caverns_lvl1", {15, -35});
    // The pushes come early, in the middle and later while the fire is made or left. Each wait is
    // tried for both, first entering the camp and then leaving it.
    for (const int wait : {5, 40, 80}) {
        SCOPED_TRACE(wait);
        for (const bool isMade : {true, false}) {
            if (isMade) pad.PressBesideField(*Shown().buttonLineUp[2]);
            else pad.Back();
            stage.Frames(wait);
            for (const PadButton way : {PadButton::Down, PadButton::Right, PadButton::Up}) pad.Tap(way);
            // Long enough for the change to be over, so the check tells whether the pushes have
            // stopped it or turned it round.
            stage.Frames(200);
            EXPECT_EQ(Tracker::ST->toggleLight->camping, isMade);
        }
        const Vec2 here = Leader().object.Position();
        pad.Walk({0, 1}, 30);
        // Walking must work again after the camp. A window or button left with the pushes would
        // keep the leader where it was.
        EXPECT_NE(Vec2(Leader().object.Position()), here);
    }
}

TEST_F(OnePress, AskByKeys) {
    // Behind the open settings the key X must not open the list of the field. The second part
    // holds Return down while a question opens: letting go must not answer it, and only a new tap
    // does.
    Keyboardist keys(stage);
    keys.OpenMenu();
    ASSERT_TRUE(Shown().AreSettingsOpen());
    keys.Tap(KeyCode::X);
    EXPECT_FALSE(Shown().loreDropdown->IsOpen());
    keys.Back();
    InputEvents::Press(KeyCode::Return);            // on "Whisper"
    stage.Frames();
    // Opened directly, while Return is still down, so that the release certainly falls into the
    // time of the question.
    Shown().inputScroll->Get<InputController>()->OpenInput("Speak", false, {}, "speak", 0, false);
    stage.Frames(3);
    InputEvents::Release(KeyCode::Return);
    stage.Frames(3);
    EXPECT_TRUE(IsOn(Shown().inputScroll));
    keys.Tap(KeyCode::Return);
    EXPECT_FALSE(IsOn(Shown().inputScroll));
}

// Whoever reads the lesson presses nothing else by it, and whoever goes back finds the hero as he was.
struct NewHero : AtTitle {};
TEST_F(NewHero, IsMadeByPad) {
    PadPlayer pad(stage);
    // This fixture does not derive from OnePress, so it needs its own way to ask for the frame.
    const auto framed = [] { return Tracker::ST->buttonHighlighter->myTarget; };
    const Object& begin = *Object::FindActive("title_screen")->Child("Menu")->Child("New Game");
    pad.Press(begin);
    Object& sheet = *Shown().characterCreationUI;
    pad.Press(*Tracker::ST->binaryChoiceController->yesButton);
    stage.Frames(60);
    const Handle<Object> readOn = Tracker::ST->tutorialManager->acceptButton->object;
    pad.Press(*readOn);
    // The first part of the lesson was read on by the press above; two more follow. Before each,
    // the frame must be back on the same button, so South reads on and does not reach the sheet
    // behind it.
    for (int line = 1; line < 3; ++line) {
        stage.Frames(60);
        EXPECT_EQ(framed(), readOn) << line;
        pad.Tap(PadButton::South);
    }
    stage.Frames(60);
    EXPECT_EQ(framed(), sheet.Child("STR")->Child("More"));
    EXPECT_EQ(sheet.GetInParents<CharacterCreation>()->statNameDispaly->text, "Strength") << "which the text tells of, too";
    pad.Tap(PadButton::South);
    const auto points = [&] { return sheet.Child("Points")->Get<TextGraphic>()->text; };
    // The points still left after one was spent, kept as text. Leaving the sheet and beginning
    // again must show the same number: the hero is not made anew, and the point is not given back.
    const std::string left = points();
    EXPECT_NE(left, "24");
    pad.Back();
    ASSERT_FALSE(sheet.IsActiveInScene());
    pad.Press(begin);
    EXPECT_EQ(points(), left);
}

// Held, one button tells what all of them do, in windows too.
TEST_F(OnePress, TellWhatTheButtonsDo) {
    // Gives the text of the key shown on a button, or an empty text if the button has no such
    // child, so the same call also proves that nothing is shown.
    const auto caps = [&](const Object& button) { return button.Child("Key") ? button.Child("Key")->GetInChildren<TextGraphic>()->text : ""; };
    pad.OpenBags();
    const Object& bag = *Shown().inventoryUIElements[0];
    InputEvents::Press(pad.Device(), PadButton::Select);
    stage.Frames(30);
    Look("keys_in_bags");
    EXPECT_EQ(caps(*Framed()), "A");
    EXPECT_EQ(caps(*bag.Child("Close")), "B");
    EXPECT_EQ(caps(*bag.Child("Turn")->Child("On")), "RB");
    EXPECT_EQ(caps(*bag.Child("Learning")), "RT");
    // Select opens the map when tapped on the field. Here it was held for the key names, so its
    // release must only take them away and leave the map shut.
    InputEvents::Release(pad.Device(), PadButton::Select);
    stage.Frames(3);
    EXPECT_EQ(caps(*bag.Child("Close")), "");
    EXPECT_FALSE(Tracker::ST->mapController->inMap);
    pad.Back();
    InputEvents::Press(pad.Device(), PadButton::Select);
    stage.Frames(30);
    // Start while Select is held opens the list of controls, which also stops the time; going back
    // must let it run again at 1. The map stays shut here too.
    pad.Tap(PadButton::Start);
    InputEvents::Release(pad.Device(), PadButton::Select);
    stage.Frames(3);
    EXPECT_TRUE(Shown().controls->pages[1]->IsActiveInScene()) << "that of the pad";
    EXPECT_EQ(Time::scale, 0);
    EXPECT_FALSE(Tracker::ST->mapController->inMap);
    pad.Back();
    EXPECT_EQ(Time::scale, 1);
}

// The list of what they do can be opened over a story, which then waits behind it.
TEST_F(OnePress, TurnNoPageBehindAWindow) {
    GoTo("outdoor_Zezivarod_Vale", {19, 15});
    const ScrollController& story = *Shown().scrollController;
    // Waits, 900 frames at most, until the story lies fully open with its text written out. Before
    // that, a press might only hurry the text, and the pages could not be compared.
    for (int i = 0; i < 900 && !(story.object.IsActiveInScene() && story.currentDialogue && !story.unfurling && !story.animatingText); ++i) stage.Frames();
    ASSERT_TRUE(Scene().dialogueOpen);
    // The dialogue's current place together with its number; a change in either means that the
    // story has gone on.
    const auto present = [&] { return std::pair(story.currentDialogue->current, story.currentDialogueNum); };
    const auto before = present();
    pad.OpenControls();
    // East comes last because it is the button that closes the list. Even this closing press must
    // not turn the page of the story behind it.
    for (const PadButton button : {PadButton::West, PadButton::South, PadButton::East}) {
        pad.Tap(button);
        EXPECT_EQ(present(), before);
    }
    EXPECT_FALSE(Shown().controls->object.IsActiveInScene());
    stage.Frames(30);
    pad.Tap(PadButton::South);
    EXPECT_NE(present(), before) << "now it goes on";
}

// A finger may wait on the hand until somebody comes near, and either stick chooses there.
TEST_F(OnePress, ChooseOnTheDisc) {
    GoTo("outdoor_Zezivarod_Vale", {24, 6});
    const Object& girl = *Object::FindActive("farm_girl_1-1");
    const Object& hand = *Shown().iaJoyStick;
    const Object& options = *Shown().interactionJoystick->proxyHolder;
    Finger(stage).TapAt({640, 500});                // so it is seen
    // Forty units below the girl, so that the finger is put on the hand while nobody is near. It
    // stays down while the leader comes closer, and the options must then appear without a new
    // touch.
    StandAt(Vec2(girl.Position()) + Vec2{0, -40});
    const Vec2 place = hand.Position();
    InputEvents::Touch(1, place);
    stage.Frames(5);
    ASSERT_EQ(options.ChildCount(), 0) << "nobody is near yet";
    StandAt(girl.Position());
    stage.Frames(60);                               // until the picture has followed
    StandAt(Vec2(girl.Position()) + Vec2{0, 1.2f});
    EXPECT_GT(options.ChildCount(), 0);
    InputEvents::Lift(1);
    stage.Frames(5);
    EXPECT_FALSE(Shown().talking);

    pad.Tap(PadButton::LeftStick);
    // The boy is put half a unit beside the leader, so the disc has at least two options and a
    // step from one to the next can be seen.
    Object::FindActive("farm_boy_1-1")->SetPosition(Leader().object.Position() + Vec3{0.5f, 0});
    InputEvents::Press(pad.Device(), PadButton::LeftTrigger);
    stage.Frames(5);
    ASSERT_GT(options.ChildCount(), 1);
    // The chosen option is the one drawn larger than its normal size. Without one the answer is
    // -1.
    const auto chosen = [&] {
        int found = -1;
        for (int i = 0; i < options.ChildCount(); ++i) if (options.Child(i)->LocalScale().x > 1) found = i;
        return found;
    };
    const int before = chosen();
    for (const PadButton stick : {PadButton::RightStick, PadButton::LeftStick}) {
        const int last = chosen();
        InputEvents::Tilt(pad.Device(), stick, {1, 0});
        stage.Frames(3);
        // A tilt to the right goes one option on and begins again after the last: with two
        // options, 1 is followed by (1 + 1) % 2 = 0.
        EXPECT_EQ(chosen(), (last + 1) % options.ChildCount());
        // The stick goes back to the middle before the other one is tried, so each tilt counts as
        // a single step.
        InputEvents::Tilt(pad.Device(), stick, {});
        stage.Frames(3);
    }
    // Something must have been chosen before the first tilt. From -1 the sum above would give 0,
    // and a first choice would look like a step.
    EXPECT_NE(before, -1);
    InputEvents::Release(pad.Device(), PadButton::LeftTrigger);
    stage.Frames(3);
}

// The bags are opened while the frame is on a button of the field. When they close, the frame must
// not return there, so the next press belongs to the leader again.
TEST_F(OnePress, OpenBagsFromTheButtonsOfTheField) {
    pad.Tap(PadButton::Down);
    ASSERT_TRUE(Framed());
    pad.OpenBags();
    EXPECT_TRUE(Shown().inventoryToggle);
    pad.Back();
    EXPECT_FALSE(Navigation::Place());
}

// Who walks straight at a door stands before it.
// It never closes again, so a press on it can only mean the way through.
TEST_F(OnePress, GoThroughTheDoorInTheRock) {
    GoTo("outdoor_Zezivarod_Vale", {36, 22});
    const Object& door = *Object::FindActive("Door in the rock");
    DoorController& way = *door.Get<DoorController>();
    // Unlocked and opened directly, without the word, as only the way through an open door is
    // tested here. The 60 frames let it finish opening.
    way.doorBase->locked = false;                   // whoever whispers the word
    way.OpenCloseDoor();
    stage.Frames(60);
    StandAt(Vec2(door.Position()) + Vec2{0, -1});
    pad.Walk({0, 1}, 1);
    pad.Use();
    for (int i = 0; i < 300 && Scene().sceneName != "underground_RenaultsShelter"; ++i) stage.Frames();
    EXPECT_EQ(Scene().sceneName, "underground_RenaultsShelter");
}

TEST_F(OnePress, PushAgainstAShutDoor) {
    GoTo("underground_Zezivarod_Caverns_lvl1", {15, -35});
    const Vec2 door = Object::FindActive("Vault door")->Position();
    // Places below the door, straight before it and a little to either side. After walking upwards
    // for a while, the leader may be at most 0.3 from the x where it began: from -0.2 that allows
    // -0.5 to 0.1, seen from the door. So it neither slides along the door nor is thrown aside by
    // it.
    for (const Vec2 shift : {Vec2{0, -2}, {0.04f, -2.03f}, {-0.2f, -2.3f}, {0.2f, -1.7f}, {0, -2.45f}}) {
        StandAt(door + shift);
        pad.Walk({0, 1}, 60);
        EXPECT_NEAR(Leader().object.Position().x, door.x + shift.x, 0.3f);
    }
}

} // namespace
