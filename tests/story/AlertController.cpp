/*
 * Opens alerts through one controller inside a small running game and checks which parchment and
 * buttons appear, what happens to time, how a delay hides the alert and which pictures it carries.
 * An open alert changes state that others share: Time::scale, the menu and clicking flags, and the
 * party's imagesToDisplay. Closing it, by a click on the small button or by ClickCycle, has to
 * give that state back, but only as far as no other menu or battle has a claim on it. The fixture
 * builds a new game with a hero and a leader for each test.
 */
#include "combat/CombatCycler.h"
#include "platform/Element.h"
#include "platform/InputEvents.h"
#include "platform/Label.h"
#include "platform/Sprite.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "story/AlertController.h"
#include "tests/Game.h"

namespace {

struct Alert : testing::Test {
    Game game;
    AlertController& alert = game.AddAlert();
    Alert() {
        game.AddHero("Kara");
        game.AddLeader();
        game.Frames();
    }
    // The last argument is the one the table below calls mayGrow, so a long text with a title
    // could still move to the large parchment here.
    void Tell(const std::string& text, float delay = 0, const char* title = "") { alert.OpenAlert(text, delay, false, title, false, false, false, {}, true); }
};

TEST_F(Alert, LongTextsTakeTheLargeParchment) {
    struct Case { int length; const char* title; bool alternative, hasContinue, mayGrow; const char* seen; };
    // In these rows the large parchment needs three things at once: 60 letters, mayGrow, and a
    // title or the alternative. With a title, 59 letters stay on the small one and 60 leave it; 60
    // letters with neither title nor alternative stay again.
    for (const Case& c : {
        Case{60, "",     false, false, true,  "Parchment Close "},
        Case{59, "News", false, false, true,  "Parchment Titled Close "},
        Case{60, "News", false, false, true,  "Parchment Large Close Large "},
        Case{60, "",     true,  false, true,  "Parchment Large Close Large "},
        Case{60, "News", true,  false, false, "Parchment Titled Close "},
        Case{59, "News", true,  true,  true,  "Parchment Titled Continue "},
        Case{60, "News", true,  true,  true,  "Parchment Large Continue Large "},
        Case{60, "",     false, true,  true,  "Parchment Continue Large "},
    }) {
        const std::string text(std::size_t(c.length), 'x');
        alert.OpenAlert(text, 0, false, c.title, c.alternative, c.hasContinue, false, {}, c.mayGrow);
        std::string seen;
        // Names are joined in the order of the children, so the expected strings depend on that
        // order as well as on which parts are active.
        for (const Handle<Object>& part : alert.yesButton->object.Parent()->Children()) if (part->IsActive() && part->name != "Pictures") seen += part->name + " ";
        EXPECT_EQ(seen, c.seen) << c.length << " " << c.title;
        EXPECT_EQ(alert.displayText->text, text);
        EXPECT_TRUE(alert.displayText->IsActiveAndEnabled());
        const Object& paper = alert.largeParchment->IsActive() ? *alert.largeParchment : *alert.alertRect;
        // Both heights are taken at corner 0, and an inactive button is passed over because its
        // place does not matter.
        for (const Handle<Object>& button : {alert.continueButton, alert.continueButton2})
            if (button->IsActive()) EXPECT_GT(Element::Of(*button)->WorldCorners()[0].y, Element::Of(paper)->WorldCorners()[0].y) << "on the paper";
    }
}

TEST_F(Alert, TheWorldWaitsUntilItIsClosed) {
    Tell("Closed for the night.");
    EXPECT_EQ(Time::scale, 0);
    EXPECT_TRUE(game.scene.clickingDeactivated && game.ui.aMenuIsOpen());
    game.Frames(2);
    // This click travels through the input, whereas ClickCycle further down is called directly.
    // The button therefore has to answer although clickingDeactivated is set.
    InputEvents::Click(alert.smallCloseButton->object.Position());
    game.Frames(3);
    EXPECT_FALSE(alert.object.IsActive() || alert.alertOpen || game.scene.clickingDeactivated || game.ui.aMenuIsOpen());
    EXPECT_EQ(Time::scale, 1);

    // The inventory's flags are set before the alert opens. Closing the alert must then leave time
    // at 0 instead of setting it to 1.
    game.ui.inventoryToggle = game.ui.screenIsCoveredByMenu = true;
    Tell("Too heavy.");
    alert.ClickCycle();
    EXPECT_TRUE(game.ui.aMenuIsOpen()) << "the inventory is still there";
    EXPECT_EQ(Time::scale, 0);
}

TEST_F(Alert, BattlesGoOnBehindIt) {
    game.settings.combatSpeedSlider = game.Add<Slider>();
    game.settings.combatSpeedSlider->maxValue = 3;
    game.settings.combatSpeedSlider->value = 2;
    CombatCycler& battle = game.Serve(game.ui.combatCycler);
    battle.roundBegun = game.scene.inCombat = true;
    Tell("Kara fell.");
    EXPECT_EQ(Time::scale, 2);
    // Up to here the alert leaves the battle at the slider's speed of 2. With roundOverPreEmpt set
    // it stops time, and closing it has to bring back 2, not 1.
    battle.roundOverPreEmpt = true;
    Tell("Kara mastered Kick.");
    EXPECT_EQ(Time::scale, 0);
    alert.ClickCycle();
    EXPECT_EQ(Time::scale, 2);
}

TEST_F(Alert, ItMayTakeItsTimeToAppear) {
    const Vec3 place = alert.object.Position();
    Tell("Later.", 1);
    // A second is sixty frames. After 30 the alert is still out of place and without text; after
    // 61 it is back with both.
    game.Frames(30);
    EXPECT_NE(alert.object.Position(), place);
    EXPECT_EQ(alert.displayText->text, "");
    game.Frames(31);
    EXPECT_EQ(alert.object.Position(), place);
    EXPECT_EQ(alert.displayText->text, "Later.");

    Tell("Too late.", 1);
    // Closes the alert while its delay is still running. The 90 frames below outlast that second,
    // so a wait left over from the first alert would show in the text or the place.
    alert.ClickCycle();
    Tell("Now.");
    game.Frames(90);
    EXPECT_EQ(alert.object.Position(), place) << "it never stays out of sight";
    EXPECT_EQ(alert.displayText->text, "Now.");
}

TEST_F(Alert, ShowsWhatItTellsOf) {
    game.party.imagesToDisplay = {Content::Load<Sprite>("Props/chest_0"), Content::Load<Sprite>("Props/campfire_0")};
    // Both openings read the same list of two pictures. If the second did not clear away what the
    // first had made, the holder would have four children.
    for (int time = 0; time < 2; ++time) Tell("For you.");
    ASSERT_EQ(alert.itemInstanceHolder->ChildCount(), 2) << "each once, though it opened twice";
    EXPECT_TRUE(alert.itemInstanceHolder->Child(0)->Child("Item")->Get<Image>()->sprite == Content::Load<Sprite>("Props/chest_0"));
    alert.ClickCycle();
    EXPECT_TRUE(game.party.imagesToDisplay.IsEmpty());
    alert.OpenAlert("Learned.", 0, false, "", true, true, false, Content::Load<Sprite>("Props/chest_0"), true);
    EXPECT_TRUE(alert.itemInstanceHolder->Child(0)->Child("Spell")->IsActiveInScene());
    EXPECT_EQ(alert.itemInstanceHolder->ChildCount(), 1);
}

} // namespace
