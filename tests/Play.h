#pragma once
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/LoadNewArea.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "lifecycle/Database.h"
#include "platform/Camera.h"
#include "platform/Content.h"
#include "platform/Display.h"
#include "platform/InputEvents.h"
#include "platform/Interface.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/Scenes.h"
#include "platform/Screen.h"
#include "story/ScrollController.h"
#include "tests/Stage.h"
#include "ui/UIController.h"
#include "world/SceneController.h"

// The game as players open it: with its title.
//
// To see what happens: PICTURES=/tmp build/tests --gtest_filter='RatFight.*'
// On another screen: SIZE=3440x1440 build/tests
struct AtTitle : testing::Test {
    // Whatever stops half way says so in the log, and the game goes on: the test must not.
    Log::Listener ear{[](Log::Level level, const std::string& line) { if (level == Log::Level::Error) ADD_FAILURE() << line; }};
    Stage stage;
    AtTitle() { Start(); PassTheStars(); }
    void Start() {
        World::Begin();
        if (const char* size = std::getenv("SIZE")) std::sscanf(size, "%dx%d", &Screen::width, &Screen::height);
        Content::Open(contentFolder);
        Content::Complaints();
        Scenes::Load("menu_start");
        stage.Frames(2);
    }
    ~AtTitle() override { Display::Close(); }

    // They sink until the menu is seen, or until somebody presses a key.
    void PassTheStars() {
        stage.Frames(24);
        InputEvents::Press(KeyCode::Escape);
        stage.Frames();
        InputEvents::Release(KeyCode::Escape);
        stage.Frames();
    }

    static PlayerController& Leader() { return *Tracker::ST->playerController; }
    static PartyController& Party() { return *Tracker::ST->partyController; }
    static UIController& Shown() { return *Tracker::ST->uiController; }
    static SceneController& Scene() { return **SceneController::sceneController; }

    // The party stands there at once, and everything has come in.
    void GoTo(const std::string& scene, Vec2 place, int frames = 90) {
        Scene().loadNewArea->StartNewGame(scene, {place, -1});
        stage.Frames(frames);
    }
    // A press and a release on a place of the world.
    void ClickOn(Vec2 place) {
        InputEvents::Click(Leader().mainCamera->WorldToScreen(place));
        stage.Frames(3);
    }
    // The same on a part of the interface, which a player can see and reach.
    void Press(const Object& button) {
        const Vec2 place = button.Position();
        const auto under = Interface::ElementsUnder(place);
        EXPECT_TRUE(Box(Vec2(), Screen::Size()).Contains(place)) << button.name << " lies off the screen";
        EXPECT_TRUE(!under.empty() && under.front()->IsChildOf(button)) << button.name << (under.empty() ? " is not there to be pressed" : " lies behind " + under.front()->name);
        PressBlindly(button);
    }
    // In a hurry: where the button should be, whatever lies there now.
    void PressBlindly(const Object& button) {
        InputEvents::Click(button.Position());
        stage.Frames(3);
    }
    // Somebody has something to say, or to show, before the player goes on. Each question takes the next answer, by its place; then
    // it is always the first.
    void HearOut(std::initializer_list<int> answers = {}) {
        const int* answer = answers.begin();
        const ScrollController& scroll = *Shown().scrollController;
        for (int i = 0; i < 600 && !Scene().inCombat && (Scene().dialogueOpen || Scene().disableAllClicking); ++i) {
            const Object& choices = *scroll.tempButtonHolder;
            if (scroll.selectingOptions && choices.ChildCount() > 0) Press(*choices.Child(answer != answers.end() ? *answer++ : 0));
            else if (Scene().dialogueOpen && !IsOn(Shown().inputScroll)) InputEvents::Click({640, 300});
            stage.Frames(6);
        }
        stage.Frames(60);                               // the view comes back
    }
    // Over heads, in this moment
    static bool IsSaid(const std::string& word) {
        for (const Handle<Object>& holder : {Variables().popUpHolder, Variables().topPopUpHolder})
            for (const Handle<TextGraphic>& text : holder->GetAll<TextGraphic>(true)) if (text->text == word) return true;
        return false;
    }
    // Only for the eye: without PICTURES, not even time passes.
    void Look(const std::string& name) {
        const char* folder = std::getenv("PICTURES");
        if (!folder) return;
        if (!Display::IsOpen()) Display::OpenUnseen(Screen::width, Screen::height);
        stage.Frames(2);
        Display::CaptureTo(std::string(folder) + "/" + name + ".png");
        stage.Frames();
    }

protected:
    struct Unseen {};
    explicit AtTitle(Unseen) { Start(); }
};

// A game has begun: the party stands in the first caverns. Tests of the whole game derive from this one.
struct Play : AtTitle {
    Play() : AtTitle(Unseen()) {
        Saved().NewGame();
        stage.Frames(90);
    }
};
