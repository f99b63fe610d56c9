/*
 * Puts interface elements on a canvas, moves or presses the pointer over them and checks which
 * tooltip box opens, how soon and with which words. The fixture builds the canvas, the four boxes
 * and the services anew for each test. Tests of timing go through pointer events and stepped
 * frames, while tests of wording and marks call the tooltip's methods directly and need no
 * waiting. What a box says or whether it opens depends on flags of the tooltip as well as on
 * shared game state, so a test sets both up before it moves the pointer or asks for the text.
 */
#include "combat/CombatCycler.h"
#include "core/SpellBase.h"
#include "exploration/PlayerController.h"
#include "input/ButtonHighlighter.h"
#include "input/KeyMapperController.h"
#include "input/UIJoystickController.h"
#include "platform/Graphic.h"
#include "platform/Input.h"
#include "platform/InputEvents.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/Screen.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "rules/ItemAttributeModifier.h"
#include "story/AlertController.h"
#include "tests/Game.h"
#include "text/MessageQueuer.h"
#include "tutorial/TutorialManager.h"
#include "ui/TooltipController.h"

namespace {

// Members are initialised in the order in which they stand: the alert needs the game, the canvas
// is the alert's parent, and the boxes are copied onto that canvas. Moving one of them up would
// make it read something that does not exist yet.
struct Tooltips : testing::Test {
    Game game;
    AlertController& alert = game.AddAlert();
    const Handle<Object> canvas = alert.object.Parent();
    const Handle<Object> high = Box("tooltip_high", game.tracker.floatingToolTip, game.tracker.floatingText);
    const Handle<Object> low = Box("tooltip_low", game.tracker.floatingToolTip2, game.tracker.floatingText2);
    const Handle<Object> left = Box("tooltip_left", game.tracker.leftTooltip, game.tracker.leftTooltipText);
    const Handle<Object> map = Box("tooltip_map", game.tracker.mapTooltip, game.tracker.mapTooltipText);

    Tooltips() {
        // The pointer starts in a corner where no test puts an element, so nothing is hovered by
        // accident. The tests go back to this point whenever they want to leave an element.
        InputEvents::MovePointer({1, 1});
        const Handle<Object> leader = Object::Make("leader");
        // Switched off before the controller is added, so the controller never sits on an active
        // object.
        leader->SetActive(false);
        game.tracker.playerController = leader->Add<PlayerController>();
        game.Serve(game.tracker.keyMapperController);
        game.tracker.tutorialManager = game.Add<TutorialManager>("tutorials");
        // An active tutorial keeps every box shut, as the case "under a tutorial" shows, so it has
        // to be off from the start.
        game.tracker.tutorialManager->object.SetActive(false);
        game.database.defaultSkillsHolder = game.Add<SkillsHolder>();
        game.scene.withinFirstHalfSecond = false;
        game.Frames(2);
    }
    // Copies the named prefab onto the canvas and stores the copy and its text in the tracker's
    // own fields, which come in by reference. One initialiser thus fills the tracker and gives the
    // fixture its handle. The prefab must have a child called "Text".
    Handle<Object> Box(const char* name, Handle<Object>& box, Handle<TextGraphic>& text) {
        box = Content::Template(std::string("Prefabs/Interface/") + name)->Copy(canvas);
        text = box->Child("Text")->Get<TextGraphic>();
        return box;
    }
    // The place is the middle of the element: at {200, 200} it covers 180 to 220 both ways. The
    // reference returned is good only as long as the element's object lives.
    TooltipController& Add(Vec2 place, const std::string& name = "element") {
        Element& element = game.Add<Element>(name, canvas);
        element.sizeDelta = {40, 40};
        element.object.SetPosition(place);
        element.object.Add<Image>();
        TooltipController& tooltip = *element.object.Add<TooltipController>();
        tooltip.tooltipNote = "A note";
        return tooltip;
    }
    // Real seconds until the box opens; 5 if it does not.
    double SecondsUntil(const Handle<Object>& box) {
        // Measured by the real clock, since an open alert can stop the scaled one. A box that is
        // already open gives 0. The loop ends with the first frame at or past 5, so tests for
        // "does not open" ask for at least 5.
        const double start = Time::real;
        while (!box->IsActive() && Time::real - start < 5) game.Frames(1, 0.01f);
        return Time::real - start;
    }
    // Each open box adds its name and a blank, in a fixed order. "low " therefore means that this
    // box and no other is open, while two would read "high low ".
    std::string Open() const { return std::string(high->IsActive() ? "high " : "") + (low->IsActive() ? "low " : "") + (left->IsActive() ? "left " : "") + (map->IsActive() ? "map " : ""); }
};

// The first box takes about 0.85 seconds, but one that follows directly after another takes only
// about 0.2. A short visit that ends before the box opens must leave nothing waiting to open
// later.
TEST_F(Tooltips, OpenSoonerRightAfterAnother) {
    Add({200, 200});
    Add({400, 200});
    game.Frames(2);
    InputEvents::MovePointer({200, 200});
    EXPECT_NEAR(SecondsUntil(high), 0.85, 0.04);
    EXPECT_EQ(game.tracker.floatingText->text, "A note");
    InputEvents::MovePointer({400, 200});
    // Two frames let the first box close. Without them SecondsUntil would find it still open and
    // return 0. The 0.02 seconds they take fit into the tolerance of 0.04.
    game.Frames(2, 0.01f);
    EXPECT_FALSE(high->IsActive());
    EXPECT_NEAR(SecondsUntil(high), 0.2, 0.04);
    InputEvents::MovePointer({1, 1});
    game.Frames(2, 0.01f);
    EXPECT_FALSE(high->IsActive());
    InputEvents::MovePointer({200, 200});
    // Ten frames make 0.1 seconds, less than even the shorter delay of 0.2.
    game.Frames(10, 0.01f);
    InputEvents::MovePointer({1, 1});
    EXPECT_GE(SecondsUntil(high), 5) << "it left too early";
}

TEST_F(Tooltips, AreSparedWhoeverHasPressedUntilThePointerMoves) {
    TooltipController& tooltip = Add({200, 200});
    game.Frames(2);
    // The click leaves the pointer resting on the element. Switching the element off and on again
    // under it must not count as a new visit.
    InputEvents::Click({200, 200});
    game.Frames(5, 0.01f);
    tooltip.object.SetActive(false);                    // as buttons do that have been used
    game.Frames(2, 0.01f);
    tooltip.object.SetActive(true);
    EXPECT_GE(SecondsUntil(high), 5);
    // Off once more while the pointer leaves, so that its return is a real movement onto an active
    // element, which does open the box.
    tooltip.object.SetActive(false);
    InputEvents::MovePointer({1, 1});
    game.Frames(2, 0.01f);
    tooltip.object.SetActive(true);
    InputEvents::MovePointer({200, 200});
    EXPECT_LT(SecondsUntil(high), 5);
}

TEST_F(Tooltips, OpenWhereThePointerIsNot) {
    // With a height of 720 these are 360, 504 and 216. An element above the middle opens the low
    // box and one below it the high box, while exactly in the middle neither opens.
    const float middle = float(Screen::height) / 2, above = middle * 1.4f, below = middle * 0.6f;
    struct Case { const char* what; float y; std::function<void(TooltipController&)> fill; const char* opens; };
    // Each case gives a height, a change to make and the expected result of Open. Some changes
    // touch the tooltip, which is destroyed after its case, others the game, which stays for the
    // next one and has to be put back at the end of the loop.
    for (const Case& c : {
        Case{"in the upper half", above, [](auto&) {}, "low "},
        Case{"in the lower half", below, [](auto&) {}, "high "},
        Case{"in the middle", middle, [](auto&) {}, ""},
        Case{"always below", below, [](auto& t) { t.alwaysOnBot = true; }, "low "},
        Case{"on the left", above, [](auto& t) { t.useLeftTooltip = true; }, "left "},
        Case{"on the map", above, [](auto& t) { t.inMap = true; }, "map "},
        Case{"under a tutorial", above, [&](auto&) { game.tracker.tutorialManager->object.SetActive(true); }, ""},
        Case{"beside an open list", below, [&](auto&) { game.tracker.uiJoystickController->dropDownOpen = true; }, ""},
        Case{"without a pointer", below, [&](auto&) { Input::isCursorVisible = false; }, ""},
        Case{"while somebody talks", below, [&](auto&) { game.scene.dialogueOpen = true; }, ""},
    }) {
        SCOPED_TRACE(c.what);
        TooltipController& tooltip = Add({300, c.y});
        // The change is made before the pointer arrives, so the whole visit takes place under it.
        c.fill(tooltip);
        game.Frames(2);
        InputEvents::MovePointer({300, c.y});
        // A hundred frames make one second, enough for the longest delay of 0.85.
        game.Frames(100, 0.01f);
        EXPECT_EQ(Open(), c.opens);
        // Destroyed at once and checked with no frame between, so closing the box has to be part
        // of the element's own end.
        tooltip.object.DestroyNow();
        EXPECT_EQ(Open(), "") << "an element that is gone leaves no box";
        game.tracker.tutorialManager->object.SetActive(false);
        game.tracker.uiJoystickController->dropDownOpen = game.scene.dialogueOpen = false;
        Input::isCursorVisible = true;
        InputEvents::MovePointer({1, 1});
        // Another 0.8 seconds away from all elements keep one case from running into the next.
        game.Frames(80, 0.01f);
    }
}

TEST_F(Tooltips, AnswerToHeldPresses) {
    Add({300, 200});
    game.Frames(2);
    // Holds the button for the given number of frames and tells whether the alert was open by
    // then. It has to look before the release, because letting go closes the alert again and sets
    // time going.
    const auto press = [&](int frames) {
        InputEvents::MovePointer({300, 200});
        InputEvents::Press(KeyCode::Mouse0);
        game.Frames(frames, 0.01f);
        const bool isOpen = alert.alertOpen;
        InputEvents::Release(KeyCode::Mouse0);
        game.Frames(2, 0.01f);
        EXPECT_EQ(Time::scale, 1) << "the world goes on";
        EXPECT_FALSE(alert.alertOpen);
        return isOpen;
    };
    // The limit lies between 0.2 and 0.3 seconds: 20 frames of 0.01 are too short, 30 are enough.
    // With clicking deactivated even 40 open nothing.
    EXPECT_FALSE(press(20));
    EXPECT_TRUE(press(30));
    game.scene.clickingDeactivated = true;
    EXPECT_FALSE(press(40));
}

TEST_F(Tooltips, OpenForPadsOnTheLongParchment) {
    TooltipController& tooltip = Add({300, 200});
    // Called directly, as there is no pointer: the note opens at once and on the parchment instead
    // of in a box.
    tooltip.DisplayNoteFromButtonHighlighter();
    EXPECT_TRUE(alert.longParchment->IsActiveInScene());
    EXPECT_EQ(alert.displayLongText1->text, "A note");
    // The global Box needs its colons here, since the fixture's method of the same name hides it.
    // Corners 0 and 2 are the lower left and the upper right.
    const auto note = [&] { const auto corners = alert.longParchment->Get<Element>()->WorldCorners(); return ::Box{corners[0], corners[2]}; };
    // The element is 40 high around 200, so its upper edge lies at 220.
    EXPECT_GE(note().low.y, 220) << "above it";
    // This button covers 230 to 270, right where the note has just been, so the note has to find
    // another place once the button is in the list.
    Object& next = Add({300, 250}).object;
    next.Add<Button>();
    game.tracker.uiJoystickController->objectsList.Add(next);
    tooltip.DisplayNoteFromButtonHighlighter();
    EXPECT_FALSE(note().Touches(::Box::Around({300, 250}, {40, 40}))) << "where the frame goes next stays in sight";
    EXPECT_TRUE(game.variables.autoTooltip);
    alert.ClickCycle();
    EXPECT_FALSE(game.variables.autoTooltip || alert.alertOpen);
    // Time::scale is global and does not go away with the fixture.
    Time::scale = 1;
}

TEST_F(Tooltips, DescribeSkillsForTheirHero) {
    const Ref<SpellBase> spell = New<SpellBase>();
    spell->skillName = "Fire Dart";
    spell->skill_Text = "Fire Dart";
    spell->skill_Description = "It burns.";
    spell->skill_Cost = 4;
    game.database.defaultSkillsHolder->mySpells.Add(spell);
    game.AddHero("Kara");
    EntityStats& bren = game.AddHero("Bren");
    bren.skillsHolder->mySpells.Add(spell);
    bren.modManaCostReduction = 1;

    // The number before the slash picks the hero, counted from 0. Here it is Bren, whose reduction
    // of 1 makes a cost of 4 into 3.
    TooltipController& tooltip = Add({}, "1/Fire Dart");
    tooltip.isAbilityOrSpell = true;
    tooltip.Get<Image>()->sprite = New<Sprite>();
    tooltip.Get<Image>()->sprite->name = "Spells/Fire Dart";
    // With false, heading and description go into the note together. With true the heading goes to
    // titleText and the note keeps the description alone.
    tooltip.GetTextFromIcon(false);
    EXPECT_EQ(tooltip.tooltipNote, "<color=#FFE017>Fire Dart: </color><color=#00BFFF>   Cost:  3</color>\nIt burns.");
    tooltip.GetTextFromIcon(true);
    EXPECT_EQ(tooltip.titleText, "<color=#FFE017>Fire Dart: </color><color=#00BFFF>   Cost:  3</color>");
    EXPECT_EQ(tooltip.tooltipNote, "It burns.");

    // In battle the hero whose turn it is counts, not the number in the name. That is Kara, who
    // has no reduction, so the full cost of 4 is told.
    game.scene.inCombat = true;
    game.ui.combatCycler = game.Add<CombatCycler>();
    game.ui.combatCycler->currentEntityStats = game.party.allCharacterStats[0];
    game.party.allCharacterStats[0]->skillsHolder->mySpells.Add(spell);
    tooltip.GetTextFromIcon(true);
    EXPECT_NE(tooltip.titleText.find("4</color>"), std::string::npos) << "for whose turn it is";

    tooltip.Get<Image>()->sprite->name = "Blank";
    tooltip.GetTextFromIcon(true);
    EXPECT_EQ(tooltip.tooltipNote, "Use a Spell or Ability in this slot.");
    // A number below zero leaves the text as it was and is no error. Something that is no number,
    // as below, leaves it too but writes to the log.
    tooltip.object.name = "-1/";
    tooltip.tooltipNote = "kept";
    tooltip.GetTextFromIcon(true);
    EXPECT_EQ(tooltip.tooltipNote, "kept");
    const Log::Collector log;
    tooltip.object.name = "x/";
    tooltip.GetTextFromIcon(false);
    EXPECT_TRUE(log.Has("Invalid Parse"));
    EXPECT_EQ(tooltip.tooltipNote, "kept");
}

TEST_F(Tooltips, DescribeThingsAndTalents) {
    const Ref<ItemBase> sword = Game::Item("Long Sword", "long_sword_1-1");
    // Both names are alike, so the expected heading does not hang on which of them is read.
    sword->unidentifiedName = "Long Sword";
    sword->itemNotes = "It was somebody's.";
    game.party.inventoryItems = {Game::Item("other"), sword};
    // The number is the place in the bag, counted from 0, so 1 means the sword and not the thing
    // before it.
    TooltipController& tooltip = Add({}, "1/long_sword");
    tooltip.isItem = true;
    tooltip.GetTextFromIcon(true);
    EXPECT_EQ(tooltip.titleText, "<color=#FFE017>Long Sword</color>");
    EXPECT_EQ(tooltip.tooltipNote, "It was somebody's.");
    tooltip.GetTextFromIcon(false);
    EXPECT_EQ(tooltip.tooltipNote, "<color=#FFE017>Long Sword: </color>");

    for (int i = 0; i < 2; ++i) sword->itemAttributeModifiers.Add(New<ItemAttributeModifier>());
    // Two bonuses in the first modifier and one in the second show that the list runs on across
    // modifiers, with commas only between the entries.
    sword->itemAttributeModifiers[0]->modSTR = sword->itemAttributeModifiers[0]->modAGI = sword->itemAttributeModifiers[1]->modMND = 2;
    const auto bonus = [](const char* name) { return "<color=#FCDF86>" + std::string(name) + ":</color> 2"; };
    tooltip.GetTextFromIcon(false);
    EXPECT_EQ(tooltip.tooltipNote, "<color=#FFE017>Long Sword: </color>" + bonus("STR") + ", " + bonus("AGI") + ", " + bonus("MND"));

    EntityStats& leader = game.AddHero("Kara");
    leader.specialAbilityName = "Second Wind";
    leader.specialAbilityText = "Breathe.";
    tooltip.isItem = false;
    tooltip.isTalent = true;
    tooltip.GetTextFromIcon(true);
    EXPECT_EQ(tooltip.titleText, "<color=#FFE017>Second_Wind</color>") << "not translated";
    EXPECT_EQ(tooltip.tooltipNote, "Breathe.");
}

TEST_F(Tooltips, MarkWhatTheySpeakOf) {
    TooltipController& tooltip = Add({300, 200});
    const auto slot = [&](Vec2 place) { Element& made = game.Add<Element>("slot", canvas); made.object.SetLocalScale({2, 4, 1}); made.object.SetPosition(place); return Handle<Object>(made.object); };
    // Two slots give one object at the first slot with one child at the second. The slots are
    // scaled by 2 and 4, and the mark by 1/2 and 1/4, which cancels that.
    tooltip.highlighterReference = {slot({100, 100}), slot({200, 150})};
    tooltip.CreateItemHighlighter();
    const Handle<Object> marks = game.tracker.toolTipItemHighlighter;
    ASSERT_EQ(marks->ChildCount(), 1);
    EXPECT_EQ(Vec2(marks->Position()), (Vec2{100, 100}));
    EXPECT_EQ(Vec2(marks->Child(0)->Position()), (Vec2{200, 150}));
    EXPECT_EQ(marks->LocalScale(), Vec3(0.5f, 0.25f, 1));
    tooltip.CreateItemHighlighter();
    // A handle turns false once its object is gone. The second call must replace the old marks,
    // not add to them.
    game.Frames(2);
    EXPECT_FALSE(marks);
    EXPECT_TRUE(game.tracker.toolTipItemHighlighter);

    game.scene.inCombat = true;
    CombatCycler& battle = game.Add<CombatCycler>();
    game.ui.combatCycler = battle;
    CombatController& hero = *game.AddHero("Kara").entityController->combatController;
    hero.entityController->outlinerSpriteRenderer = hero.entityController->mySpriteRenderer = hero.mySpriteRenderer = game.Add<SpriteRenderer>("body", hero.object);
    battle.allCombatController = {hero};
    tooltip.entityInLineup = true;
    // In the lineup the name is the place in allCombatController, so "0" is the only hero there.
    tooltip.object.name = "0";
    tooltip.DisplayNoteFromOver();
    // Called twice on purpose: hovering again must not leave a second outline.
    tooltip.DisplayNoteFromOver();
    game.Frames(2);
    ASSERT_EQ(battle.turnOrderOutliners.Count(), 1);
    EXPECT_EQ(battle.turnOrderOutliners[0]->Get<SpriteRenderer>()->OwnMaterial().GetFloat("_OutlineSize"), 2);
    tooltip.CancelPressHover();
    EXPECT_EQ(battle.turnOrderOutliners.Count(), 0);
}

TEST_F(Tooltips, HintsAreReadOneAtATime) {
    const Handle<Object> help = Object::Make("help");
    game.ui.detailedUIInfoUIElements = {help};
    List<std::string>& hints = game.tracker.messageQueuer->tooltipAlerts;
    // A reference, so each comparison below reads what the alert shows at that moment.
    const std::string& numbers = alert.tooltipNumbers->text;
    // Stepping on through an empty list comes first, and the display then has to read 0 of 0.
    game.ui.NextToolTip(true);
    game.ui.ShowNextTooltip({});
    EXPECT_EQ(numbers, "0 / 0");
    EXPECT_FALSE(help->IsActive());
    alert.ClickCycle();

    hints = {"While camping, Tap on Characters to speak to them.", "Two", "Three"};
    game.ui.toolTipActive = true;
    // tooltipNum counts from 0 and the display from 1, so 0 is shown as "1 / 3".
    game.ui.tooltipNum = 0;
    game.ui.ShowNextTooltip({});
    EXPECT_EQ(numbers, "1 / 3");
    game.ui.NextToolTip(false);
    EXPECT_EQ(numbers, "1 / 3");
    EXPECT_TRUE(game.ui.toolTipActive);
    // Four steps through three hints stop at the last one: the index goes 1, 2 and stays at 2,
    // which is also the furthest number remembered.
    for (int i = 0; i < 4; ++i) game.ui.NextToolTip(true);
    EXPECT_EQ(numbers, "3 / 3");
    alert.ClickCycle();
    game.ui.ShowNextTooltip({});
    EXPECT_FALSE(game.ui.toolTipActive);
    EXPECT_EQ(game.variables.myVariables->furthestSeenTooltipNum, 2);
    EXPECT_FALSE(alert.object.Child(4)->IsActive());
}

} // namespace
