/*
 * Checks the menus of the field from the player's side: buttons, dropdowns and keys are worked,
 * and the tests then look at which windows are on and what the party is set to do. Much of it
 * concerns the guide, which can be opened at nearly the same time as other things change. Input
 * needs a few frames before its effect can be read, so presses and expectations are separated by
 * stage.Frames.
 */
#include "tests/Play.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "input/ControlsWindow.h"
#include "platform/Binding.h"
#include "platform/Label.h"
#include "platform/Locales.h"
#include "platform/Widgets.h"
#include "presentation/ToggleLight.h"
#include "story/AlertController.h"
#include "ui/Bag.h"

namespace {

struct FieldMenus : Play {
    // Walks the tree from the given object downwards. Wherever a component has one of the three
    // event lists, each binding in it must report an empty problem. An inactive child is skipped
    // together with all below it, so windows that are closed are not covered.
    void Check(const Object& thing) {
        for (int i = 0; i < thing.ComponentCount(); ++i)
            for (const char* event : {"onClick", "onValueChanged", "onEndEdit"})
                if (const auto* bindings = FieldOf<List<Ref<Binding>>>(thing.ComponentAt(i), event))
                    for (const Ref<Binding>& binding : *bindings) EXPECT_EQ(binding->Problem(&thing), "") << thing.name;
        for (const Handle<Object>& child : thing.Children()) if (child->IsActive()) Check(*child);
    }
};

TEST_F(FieldMenus, EveryButtonInViewDoesSomething) { Check(*Shown().mainCanvas); }

TEST_F(FieldMenus, TheSearchHasOneAimAtATime) {
    Dropdown& menu = *Shown().searchDropdown;
    menu.SetValue(0);
    EXPECT_EQ(Party().spotOre, 10);
    EXPECT_GT(Leader().manualSearchTicker, 14);
    stage.Frames(60);
    // Read after the 60 frames and just before the second choice, with no frame between it and the
    // comparison. Equality therefore shows that changing the aim from ore to traps did not start
    // the ticker anew.
    const float left = Leader().manualSearchTicker;
    menu.SetValue(5);
    EXPECT_EQ(Party().spotOre, 0);
    EXPECT_EQ(Party().spotTraps, 10);
    EXPECT_EQ(Leader().manualSearchTicker, left) << "too soon for another search";
    EXPECT_EQ(menu.value, 6) << "ready for the next command";
}

// "/" opens it, and so does the button, also in a camp. Whoever chooses something to do has read enough.
TEST_F(FieldMenus, TheGuideIsThereAndGoes) {
    // One full stroke of the key, with frames after both halves so that the release is seen too.
    // It returns whether the guide is on afterwards, hence true for the first stroke and false for
    // the second.
    const auto slash = [&] {
        InputEvents::Press(KeyCode::Slash);
        stage.Frames(2);
        InputEvents::Release(KeyCode::Slash);
        stage.Frames(2);
        return IsOn(Shown().alertScroll);
    };
    EXPECT_TRUE(slash());
    EXPECT_FALSE(slash());
    Press(*Shown().tooltipButton);
    EXPECT_TRUE(IsOn(Shown().alertScroll));
    Shown().actionDropdown->SetValue(1);
    stage.Frames(2);
    EXPECT_FALSE(IsOn(Shown().alertScroll));
    InputEvents::Press(KeyCode::Escape);
    stage.Frames(3);
    InputEvents::Release(KeyCode::Escape);
    stage.Frames(3);
    EXPECT_TRUE(IsOn(Shown().tooltipButton));

    // Set directly instead of making a camp, since only the button's behaviour under this flag is
    // of interest.
    Tracker::ST->toggleLight->camping = true;
    Press(*Shown().tooltipButton);
    EXPECT_TRUE(IsOn(Shown().alertScroll));
}

// Whatever the player does beside the guide, the field is as before when it closes.
TEST_F(FieldMenus, TheGuideLeavesNothingBehind) {
    const auto turnGuide = [this] { PressBlindly(*Shown().tooltipButton); };
    // Shared ending of both halves of the test: guide gone, its button back, no character
    // highlighted.
    const auto expectField = [this] {
        stage.Frames(10);
        EXPECT_FALSE(IsOn(Shown().alertScroll));
        EXPECT_TRUE(IsOn(Shown().tooltipButton));
        EXPECT_FALSE(Shown().characterHighlighter) << "nobody is on show";
    };
    turnGuide();
    const Handle<Object> leader = Party().partyMembers[0];
    Shown().itemToSwap1 = Shown().ui_playerSlots[0];
    Shown().itemToSwap2 = Shown().ui_playerSlots[1];
    Shown().PerformCharacterSwap();
    // Proves that the swap really took place while the guide was open; without it the rest would
    // test nothing.
    ASSERT_NE(Party().partyMembers[0], leader);
    Shown().alertController->ClickCycle();
    expectField();

    const Handle<Object> chest = Object::FindActive("Chest by the fire");
    // Up to three clicks, each with 600 frames for the leader to get there. The loop ends as soon
    // as the stash is open.
    for (int i = 0; i < 3 && !Shown().stashIsOpen; ++i) { ClickOn(chest->Position()); stage.Frames(600); }
    ASSERT_TRUE(Shown().stashIsOpen);
    turnGuide();
    // The stash closes first and the guide after it, so the guide must not bring back what was
    // there when it opened.
    Shown().Bags().CloseStash();
    Shown().alertController->ClickCycle();
    expectField();
}

// Only what is seen there can be pressed.
TEST_F(FieldMenus, NoGuideCoversTheEnd) {
    // The place is noted while the button is still in view. The later click goes to that point on
    // the screen and not to the button itself, so whatever lies there receives it.
    const Vec2 guide = Shown().tooltipButton->Position();
    Variables().ActivateDeathMode();
    stage.Frames(240);
    InputEvents::Click(guide);
    stage.Frames(5);
    EXPECT_FALSE(IsOn(Shown().alertScroll));
}

// Also those that were written in another language before.
TEST_F(FieldMenus, WordsAreThoseOfTheLanguageChosenLast) {
    ControlsWindow& controls = *Shown().mainCanvas->Child("Windows")->Child("Controls")->Get<ControlsWindow>();
    // The languages follow each other in one run, so from the second round on the labels already
    // hold words of the one before. A label that is written only once would keep "Ore" when "鉱石"
    // is due.
    for (const auto& [code, ore, up, dog] : {std::array{"en", "Ore", "Up", "Zezu"}, std::array{"ja", "鉱石", "上", "ゼズ"}, std::array{"fr", "Minerai", "Haut", "Zezu"}}) {
        Locales::Select(*Locales::Find(code));
        Dropdown& menu = *Shown().searchDropdown;
        menu.Show();
        EXPECT_EQ(menu.object.Child("Dropdown List")->Child(0)->Child(0)->Child(1)->GetInChildren<Label>()->text, ore);
        menu.Hide();
        stage.Frames();
        controls.EnableKeyBinding();
        stage.Frames();
        EXPECT_EQ(controls.object.Child("Keys")->Child("Rows")->Child("Up")->Child("Name")->Get<Label>()->text, up);
        // The window is closed again so that the next round opens it under its own language.
        controls.ClearWindows();
        EXPECT_EQ(Parser::GetRenamedName("Zezu"), dog);
    }
}

} // namespace
