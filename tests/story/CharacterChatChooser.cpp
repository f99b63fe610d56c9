/*
 * Lets a chat spot choose who in the party speaks and reads the lines off the shared panel, frame
 * by frame. The fixture gives three heroes one line apiece and disables the clock, so globalTime
 * moves only when a test moves it. ChooseChatters takes either an order of names or a number of
 * speakers, and Said then runs the frames in which they talk. Random draws have to be queued
 * before the choice is made.
 */
#include "story/CharacterChatChooser.h"
#include "platform/Label.h"
#include "platform/Random.h"
#include "platform/Sprite.h"
#include "presentation/DayNightController.h"
#include "tests/Game.h"
#include "tutorial/TutorialManager.h"

namespace {

struct ChatSpot : testing::Test {
    Game game;
    TutorialManager& panel = *Content::Template("Prefabs/Interface/banter_panel")->Copy()->Get<TutorialManager>();
    DayNightController& clock = game.Serve(game.tracker.dayNightController);
    CharacterChatChooser& spot = game.Add<CharacterChatChooser>("bridge");

    ChatSpot() {
        game.tracker.tutorialManager = panel;
        clock.SetEnabled(false);                        // time passes by hand
        clock.globalTime = 3;
        using enum CommentBase::CharacterChoice;
        for (const auto& [hero, line] : {std::pair(Zezu, "Deep water!"), std::pair(Vevura, "Cold."), std::pair(Varur, "Old stones.")}) {
            game.AddHero(NameOf(hero)).entityController->mySprites = {New<Sprite>()};
            spot.characterList->characterList.Add(New<CharacaterText>());
            spot.characterList->characterList.Last()->m_CharacterChoice = hero;
            spot.characterList->characterList.Last()->myFeelings.Add(line);
        }
    }
    // What is said within the next seconds, in order.
    std::string Said(int seconds = 8) {
        // A line counts when it differs from the frame before. A hidden panel reads as empty and
        // resets last, so the same words count again after a pause. Eight seconds are 480 frames.
        std::string all, last;
        for (int i = 0; i < seconds * 60; ++i) {
            game.Frames();
            const std::string now = panel.object.IsActive() ? panel.displayText->text : "";
            if (!now.empty() && now != last) all += now + " ";
            last = now;
        }
        return all;
    }
};

TEST_F(ChatSpot, MembersSpeakOneAfterTheOther) {
    struct Case { const char* when; List<std::string> order; int speakers; std::vector<double> draws; const char* said; };
    // Without an order the number decides: 1 gives the leader, and 2 with the draws 2 and 2 gives
    // Varur, then Vevura. An order comes with 0 speakers, and Reziri, who is not in the party, is
    // passed over without ending the talk.
    for (const Case& c : {
        Case{"the leader",              nullptr,                      1, {},     "Deep water! "},
        Case{"two by chance",           nullptr,                      2, {2, 2}, "Old stones. Cold. "},
        Case{"an order, one is absent", {"Varur", "Reziri", "Zezu"},  0, {},     "Old stones. Deep water! "},
    }) {
        SCOPED_TRACE(c.when);
        // Moves on between the rows, or the spot could still be in the silence that the next test
        // checks.
        clock.globalTime += 1;
        for (double draw : c.draws) Random::Next({draw});
        spot.ChooseChatters(c.order, c.speakers);
        EXPECT_EQ(Said(), c.said);
    }
}

TEST_F(ChatSpot, AMinuteLaterNobodyHasAnythingToAdd) {
    CharacterChatChooser& other = game.Add<CharacterChatChooser>("bank");
    // The link makes the other spot fall silent too, though it has not spoken itself. At 0.001
    // after the talk both are quiet; at 0.011 the other one speaks.
    spot.linkedChatters.Add(other);
    other.characterList = spot.characterList;
    spot.ChooseChatters(nullptr, 1);
    EXPECT_EQ(Said(), "Deep water! ");
    clock.globalTime += 0.001;
    spot.ChooseChatters(nullptr, 1);
    other.ChooseChatters(nullptr, 1);
    EXPECT_EQ(Said(1), "");
    clock.globalTime += 0.01;
    other.ChooseChatters(nullptr, 1);
    EXPECT_EQ(Said(1), "Deep water! ");
}

TEST_F(ChatSpot, WhoeverAnswersLetsTheOtherFinish) {
    const std::string line = "He talks in his sleep, and runs late. Whatever we ask, he will answer the question before.";
    spot.characterList->characterList[0]->myFeelings[0] = line;
    spot.ChooseChatters({"Zezu", "Varur"}, 0);
    EXPECT_EQ(Said(4), line + " ");
    EXPECT_EQ(panel.displayText->shownLetters, int(line.size()));
    // Said begins with an empty last, so the long line still on the panel is counted a second time
    // before the answer.
    EXPECT_EQ(Said(4), line + " Old stones. ");
}

TEST_F(ChatSpot, ABattleEndsTheTalk) {
    Random::Next({0, 1});
    spot.ChooseChatters(nullptr, 2);
    EXPECT_EQ(Said(1), "Deep water! ");
    // Two speakers were chosen and one has spoken. The panel is hidden by hand, so any text in the
    // next eight seconds could only come from a talk that was not stopped.
    game.variables.StopChatter();
    panel.object.SetActive(false);
    EXPECT_EQ(Said(), "");
}

} // namespace
