/*
 * Plays the part of somebody who presses people, words and buttons, for tests of conversations.
 * Talker walks up to a person, opens the book and works its buttons, the alert and the whispering
 * menu; Talks starts a new game and stands the leader in the vale first. The ASSERTs in these
 * helpers leave the helper alone, so the calling test runs on after a failure.
 */
#pragma once
#include "tests/Play.h"
#include "core/Services.h"
#include "exploration/LoadNewArea.h"
#include "platform/Label.h"
#include "platform/Widgets.h"
#include "story/AlertController.h"
#include "story/BookController.h"
#include "story/InputController.h"
#include "story/QuestBase.h"
#include "story/Quests.h"
#include "story/ScrollController.h"

// Somebody who talks to people.
struct Talker : AtTitle {
    // Hides the GoTo of AtTitle, which takes the place first.
    void GoTo(Vec2 where, const std::string& place = "outdoor_Zezivarod_Vale") {
        AtTitle::GoTo(place, where);
    }
    static BookController& Book() { return *Shown().bookController; }
    static ScrollController& Scroll() { return *Shown().scrollController; }
    static QuestPhaseBase& Step(int number) { return *Quests::Held("Seeking The Light")->phases[number]; }
    static std::string Alert() { return IsOn(Shown().alertScroll) ? Shown().alertController->displayTitleText->text : ""; }

    // One press; the leader walks there first. Whoever stands behind a button is walked towards.
    void TalkTo(const char* person) {
        for (int tries = 0; tries < 8 && !Book().object.IsActive(); ++tries) {
            // Read anew at each try, because both may have moved. With the leader at (28, 9) and a
            // covered person at (32, 9), the press goes to (30, 9), and the next one starts from
            // nearer.
            const Vec2 there = Object::FindActive(person)->Position();
            const bool isBehindButton = !Interface::ElementsUnder(Leader().mainCamera->WorldToScreen(there)).empty();
            ClickOn(isBehindButton ? Blend(Vec2(Leader().object.Position()), there, 0.5f) : there);
            for (int i = 0; i < 240 && !Book().object.IsActive(); ++i) stage.Frames();
        }
        ASSERT_TRUE(Book().object.IsActiveInScene()) << person;
    }
    void AskAbout(const char* word) {
        const Handle<Object> button = Book().buttonHolder->Child(word);
        ASSERT_TRUE(button) << word;
        Press(*button);
    }
    void CloseAlert() {                             // and what else there is to tell
        const AlertController& alert = *Shown().alertController;
        // Closing one alert can bring up another, hence three rounds. Both checks come before each
        // press, since the press before may have closed the scroll.
        for (int news = 0; news < 3; ++news) for (const Handle<Object>& button : List<Handle<Object>>{alert.continueButton, alert.continueButton2, alert.smallCloseButton->object, alert.largeCloseButton->object})
            if (IsOn(Shown().alertScroll) && IsOn(button)) Press(*button);
        EXPECT_FALSE(IsOn(Shown().alertScroll));
    }
    void Whisper(const std::string& text) {
        Dropdown& hands = *Shown().buttonLineUp[3]->Get<Dropdown>();
        Press(hands.object);
        Press(*hands.object.Child("Dropdown List")->Child(0)->Child(0)->Child(4));
        ASSERT_TRUE(IsOn(Shown().inputScroll));
        Shown().inputScroll->Get<InputController>()->inputField->SetText(text);
        Press(*Shown().inputScroll->Child("OK"));
        stage.Frames(60);
    }
    void CloseBook() { Press(*Book().object.Child("Close")); }
    void WaitForSpeech() {
        // Gives up silently after 600 frames.
        for (int i = 0; i < 600 && (Scroll().unfurling || !Scroll().animatingText); ++i) stage.Frames();
    }
};

// A morning in the vale, among people who know something.
struct Talks : Talker {
    Talks() {
        Saved().NewGame();
        stage.Frames(90);
        GoTo({28, 9});
    }
};
