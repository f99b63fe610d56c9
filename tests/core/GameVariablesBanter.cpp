/*
 * Plays a remark on a copy of the banter panel and follows it from the first letter until the
 * panel closes. The fixture connects the panel, the sounds and one speaking hero to the game; the
 * tests then advance in frames of a millisecond and read letters, voice and visibility. Open menus
 * hold a remark up, and a later remark replaces an earlier one.
 */
#include "tests/Game.h"
#include "platform/AudioSource.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "tutorial/TutorialManager.h"

namespace {

struct Banter : testing::Test {
    Game game;
    TutorialManager& panel = *Content::Template("Prefabs/Interface/banter_panel")->Copy()->Get<TutorialManager>();
    const SoundRecorder heard;
    std::vector<int> voiceAt;                           // after how many letters the voice was heard

    Banter() {
        game.tracker.tutorialManager = panel;
        game.sounds.sfxPlayer = game.Add<AudioSource>();
        game.sounds.dialogueSounds = {New<Clip>(), New<Clip>()};
        game.sounds.dialogueSounds[1]->name = "voice";
        game.settings.masterSoundVolume = 0.5f;
        EntityController& speaker = *game.AddHero("Zezu").entityController;
        speaker.mySprites = {New<Sprite>()};
        speaker.dialogueSoundIndex = 1;
    }
    // Real seconds until the panel is in that state.
    double SecondsUntil(const std::function<bool()>& isSo) {
        const double start = Time::real;
        // The limit of 20000 frames, about twenty seconds, ends the loop if the state is not
        // reached.
        for (int i = 0; i < 20000 && !isSo(); ++i) {
            const int before = heard.Count("voice");
            game.Frames(1, 0.001f);
            if (heard.Count("voice") > before) voiceAt.push_back(panel.displayText->shownLetters);
        }
        return Time::real - start;
    }
    bool IsTyped() const { return panel.displayText->shownLetters == 7; }
    bool IsClosed() const { return !panel.object.IsActive(); }
};

TEST_F(Banter, IsTypedWithAVoiceAndGoesAfterAWhile) {
    game.variables.StartChatter(0, "Hi. Go!", 0);
    EXPECT_TRUE(panel.object.IsActive());
    EXPECT_FALSE(panel.speakerImage->IsEnabled());
    const double typing = SecondsUntil([&] { return IsTyped(); });
    EXPECT_TRUE(panel.speakerImage->IsEnabled());
    EXPECT_TRUE(panel.speakerImage->sprite == game.party.allCharacterControllers[0]->mySprites[0]);
    // One sound for each word, at H and at G: G is the fifth letter because the point and the
    // space count too.
    EXPECT_EQ(voiceAt, (std::vector<int>{1, 5}));
    EXPECT_EQ(heard.played[0].volume, 0.05f);

    // One second in view, then three behind a menu. Of the last pause of 0.25 and the five seconds
    // after it, 5.25 in all, only the first second is used up, which leaves 4.25.
    game.Frames(1000, 0.001f);
    game.ui.screenIsCoveredByMenu = true;
    game.Frames(3000, 0.001f);
    EXPECT_FALSE(panel.displayText->IsEnabled());
    game.ui.screenIsCoveredByMenu = false;
    const double closing = SecondsUntil([&] { return IsClosed(); });
    EXPECT_NEAR(closing, 4.25, 0.02) << "the last pause, then five seconds without those behind the menu";
    EXPECT_GE(typing, 7 * 0.0125 + 0.25);
    EXPECT_GE(typing + 0.25, 0.5875);
}

TEST_F(Banter, WaitsBehindMenusAndGivesWayToTheNextRemark) {
    game.ui.aFloatingMenuIsOpen = true;
    game.variables.StartChatter(0, "Hi. Go!", 0);
    game.Frames(3000, 0.001f);
    EXPECT_EQ(panel.displayText->shownLetters, 0);
    game.ui.aFloatingMenuIsOpen = false;
    game.Frames(100, 0.001f);
    // These are "Hi.": the pause after the point holds back the rest.
    EXPECT_EQ(panel.displayText->shownLetters, 3);
    game.variables.StartChatter(0, "", 0);
    // Empty text has nothing to type and no last pause, so the five seconds start at once.
    EXPECT_NEAR(SecondsUntil([&] { return IsClosed(); }), 5, 0.02);
    EXPECT_EQ(panel.displayText->text, "") << "the first remark went on no longer";
}

} // namespace
