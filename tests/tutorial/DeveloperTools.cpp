/*
 * Works the developers' panel as a person would, with F10 and with clicks on the pieces it shows,
 * and checks what the tools do to the game. Those tests share PressKey and PressPanel, and need
 * cheatMode set before the panel opens. Two further tests do without the panel and try the list of
 * pop-up examples and the collector of log lines directly.
 */
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/VariableBase.h"
#include "platform/DebugPanel.h"
#include "platform/Files.h"
#include "platform/Label.h"
#include "platform/Time.h"
#include "story/ScrollController.h"
#include "tests/Play.h"
#include "tutorial/PopupExampleTester.h"
#include "tutorial/RuntimeLogCollector.h"
#include "ui/HeroPages.h"

namespace {

struct DeveloperTools : Play {
    // Frames run while the key is down and again after it is up, so the game sees both states
    // before the test goes on.
    void PressKey(KeyCode key) {
        InputEvents::Press(key);
        stage.Frames(2);
        InputEvents::Release(key);
        stage.Frames(2);
    }
    // Only the end of the text has to match, so whatever a piece shows before it is of no matter.
    // The first match is clicked.
    void PressPanel(const std::string& text) {
        for (const DebugPanel::Piece& piece : DebugPanel::Pieces())
            if (piece.text.ends_with(text)) {
                InputEvents::Click(piece.box.Centre());
                stage.Frames(3);
                // The frames just run may have changed the pieces, so the loop must not go on over
                // them.
                return;
            }
        ADD_FAILURE() << "nothing says " << text;
    }
};

TEST_F(DeveloperTools, AreThereForThoseWhoCheat) {
    // The same key is pressed before and after cheatMode is set, so that nothing but the flag can
    // make the difference.
    PressKey(KeyCode::F10);
    EXPECT_TRUE(DebugPanel::Pieces().empty());
    Progress().cheatMode = true;
    PressKey(KeyCode::F10);
    PressPanel("Pop-ups");
    PressPanel("Replay (R)");
    EXPECT_GT(Variables().popUpHolder->ChildCount(), 0);
    Look("tool_pop_ups");
    PressPanel("Pop-ups");

    PressPanel("Cutscene texts");
    EXPECT_TRUE(Shown().scrollController->object.IsActiveInScene());
    const std::string first = Shown().scrollController->displayText->text;
    PressKey(KeyCode::RightArrow);
    EXPECT_NE(Shown().scrollController->displayText->text, first);
    stage.Frames(30);
    Look("tool_texts");
    // One press has to put away both the panel and the cutscene texts that were opened from it.
    PressKey(KeyCode::F10);
    EXPECT_FALSE(Shown().scrollController->object.IsActiveInScene());
    EXPECT_TRUE(DebugPanel::Pieces().empty());
}

// A pad that was switched off to find out about another one is heard again afterwards.
TEST_F(DeveloperTools, LeaveNoPadDeaf) {
    const std::shared_ptr<Pad> pad = InputEvents::Attach({"Pad", "XInputController"});
    Progress().cheatMode = true;
    // One entry ends with the words for the single pad, the other names the kind it belongs to.
    // Each round closes the panel again, and the second only means something if the first left the
    // pad enabled.
    for (const char* switched : {"is heard", "all of XInputController are heard"}) {
        PressKey(KeyCode::F10);
        PressPanel("Pads");
        PressPanel(switched);
        EXPECT_FALSE(pad->IsEnabled());
        Look("tool_pads");
        PressKey(KeyCode::F10);
        EXPECT_TRUE(pad->IsEnabled());
    }
}

TEST_F(DeveloperTools, TakePicturesWithoutThemselves) {
    Display::OpenUnseen(640, 360);
    Progress().cheatMode = true;
    PressKey(KeyCode::F10);
    PressPanel("Short ways");
    Look("tool_short_ways");
    PressPanel("Take a picture");
    stage.Frames(3);
    const std::optional<Picture> taken = Picture::Read(Files::DataFolder() / "MapScreenshot.png");
    ASSERT_TRUE(taken);
    const Picture now = Display::Capture();
    // This pixel lies under the panel. It must differ between the saved picture, where the panel
    // is left out, and the screen as it is now.
    EXPECT_NE(taken->At(15, 15), now.At(15, 15)) << "the panel lies there again";
    // The entry shows the speed before the press: "now x1" leads to a scale of 2.
    PressPanel("Faster: now x1");
    EXPECT_EQ(Time::scale, 2);
    PressPanel("A figure to move");
    Look("tool_figure");
}

// A spell that was only just written can be tried at once.
TEST_F(DeveloperTools, TeachEverySpell) {
    Progress().cheatMode = true;
    // Shift is held by hand around the other key, since PressKey lets go only of the key it was
    // given.
    InputEvents::Press(KeyCode::LeftShift);
    PressKey(KeyCode::O);
    InputEvents::Release(KeyCode::LeftShift);
    Press(*Shown().ui_playerSlots[2]);
    stage.Frames(20);
    Press(*Shown().inventoryUIElements[0]->Child("Learning"));
    Press(*Shown().combatSkillsDisplay->Child("Spells"));
    stage.Frames(5);
    const SpellPage& page = *Shown().combatSkillsDisplay->GetInChildren<SpellPage>();
    // Both sides grow with the default spells, so a new spell needs no change here.
    EXPECT_EQ(page.rows->ChildCount(), Saved().defaultSkillsHolder->mySpells.Count());
}

TEST(PopupExampleTester, CanLeaveOutWhatLooksAlike) {
    Stage stage;
    PopupExampleTester& tester = stage.Add<PopupExampleTester>();
    // This number and the one below belong to the list of examples and change with it. Of 122
    // examples 70 remain, so 52 are left out as looking like another.
    EXPECT_EQ(tester.Playlist().size(), 122u);
    const std::vector<PopupExampleTester::Example> all = PopupExampleTester::BuildExamples();
    EXPECT_EQ(PopupExampleTester::SourceLocation(all[2]), "CombatAbilities.cpp : 3");
    tester.skipIdenticalExamples = true;
    tester.RebuildPlaylist(true);
    EXPECT_EQ(tester.Playlist().size(), 70u);
}

TEST(RuntimeLogCollector, KeepsWhatLedToTheFirstError) {
    Stage stage;
    const RuntimeLogCollector& log = stage.Add<RuntimeLogCollector>();
    for (int i = 1; i <= 9; ++i) Log::Line(i);
    // Nine lines go in and the last seven come out, the oldest first.
    EXPECT_EQ(log.GetRecentLogs(), "[Log] 3\n[Log] 4\n[Log] 5\n[Log] 6\n[Log] 7\n[Log] 8\n[Log] 9");
    Log::Warning("it creaks");
    Log::Error("it breaks");
    Log::Line("too late");
    EXPECT_TRUE(log.GetRecentLogs().ends_with("[Log] 9\n[Error] it breaks"));
}

} // namespace
