/*
 * Drives the leader by pressed keys and pointer moves, then checks where he stands, which buttons
 * fired or what was written. It covers walking and what forbids it, the field's shortcut keys,
 * Escape, the unseen stick, chat bubbles, enlarged monsters and quick saves. Input takes effect
 * when frames run, so a press, some frames and the release belong together in that order.
 */
#include "tests/Game.h"
#include "input/KeyMapperController.h"
#include "input/UIJoystickController.h"
#include "platform/InputEvents.h"
#include "platform/Widgets.h"
#include "core/SceneBase.h"
#include "input/ButtonLocationManager.h"
#include "platform/Label.h"
#include "platform/Time.h"
#include "presentation/FadeToNothing.h"
#include "presentation/NearFadeController.h"
#include "story/DialogueGraph.h"
#include "story/ScrollController.h"
#include "text/MessageQueuer.h"
#include "ui/MapController.h"
#include "world/EntityState.h"

namespace {

struct PlayerControllerTest : testing::Test {
    Game game;
    EntityStats& kara = game.AddHero("Kara");
    PlayerController& leader = game.AddLeader({2, 3});
    PlayerControllerTest() { game.Frames(2); }

    // The first button added here is the one that Escape presses; quick saving also needs it to be
    // active.
    Object& AddButton() {
        const Handle<Object> button = Object::Make("button");
        game.ui.upperLeftButtons.Add(button);
        return *button;
    }
    bool Walks() {
        const Vec3 here = leader.object.Position();
        InputEvents::Click(game.OnScreen({5, 3}));
        game.Frames(10);
        return leader.object.Position() != here;
    }
};

TEST_F(PlayerControllerTest, ThereIsOneLeader) {
    const Handle<PlayerController> second = Object::Make("Player")->Add<PlayerController>();
    game.Frames();
    EXPECT_FALSE(second);
    EXPECT_TRUE(leader.object.IsKept());
}

TEST_F(PlayerControllerTest, StandsWhileSomethingElseHasThePlayersHands) {
    for (bool* flag : {&game.tracker.mapController->inMap, &game.tracker.uiJoystickController->dropDownOpen, &game.ui.screenIsCoveredByMenu, &game.scene.clickingDeactivated.isRaised, &leader.doNotMove,
                       &leader.actionWalkLock}) {
        *flag = true;
        EXPECT_FALSE(Walks());
        *flag = false;
    }
    // Proves last that the same click does work, so the refusals above came from the flags.
    EXPECT_TRUE(Walks());
}

TEST_F(PlayerControllerTest, KeysPressTheButtonsOfTheField) {
    for (int i = 0; i < 8; ++i) game.ui.buttonLineUp.Add(Object::Make(std::to_string(i)));
    std::string pressed;
    // Each button appends its own name, so the text tells which were pressed and how often. A key
    // is held for three frames, and "0" rather than "000" means that holding it does not repeat.
    for (const Handle<Object>& button : game.ui.buttonLineUp)
        button->Add<Button>()->listeners.push_back([&pressed, name = button->name] { pressed += name; });
    const auto press = [&](KeyCode key) {
        pressed.clear();
        InputEvents::Press(key);
        game.Frames(3);
        InputEvents::Release(key);
        game.Frames();
        return pressed;
    };
    game.tracker.uiJoystickController->dropDownOpen = true;             // they go on beside an open list
    EXPECT_EQ(press(KeyCode::T), "0");
    EXPECT_EQ(press(KeyCode::C), "2");
    EXPECT_EQ(press(KeyCode::Q), "4");
    EXPECT_EQ(press(KeyCode::M), "5");
    EXPECT_EQ(press(KeyCode::Z), "6");
    game.tracker.keyMapperController->assigningKeyboardKey = true;
    EXPECT_EQ(press(KeyCode::T), "");
    game.tracker.keyMapperController->assigningKeyboardKey = false;
    game.ui.inputScroll = Object::Make("text");
    EXPECT_EQ(press(KeyCode::T), "");
    EXPECT_EQ(press(KeyCode::M), "");
}

TEST_F(PlayerControllerTest, EscapeOpensTheMenuOnceUntilItIsLetGo) {
    int opened = 0;
    AddButton().Add<Button>()->listeners.push_back([&] { ++opened; });
    InputEvents::Press(KeyCode::Escape);
    // Ten frames with the key held give one opening, because escPressed stays raised until the
    // release.
    game.Frames(10);
    EXPECT_EQ(opened, 1);
    EXPECT_TRUE(leader.escPressed);
    InputEvents::Release(KeyCode::Escape);
    game.Frames();
    EXPECT_FALSE(leader.escPressed);
    game.ui.screenIsCoveredByMenu = true;
    InputEvents::Press(KeyCode::Escape);
    game.Frames();
    EXPECT_EQ(opened, 1);
}

TEST_F(PlayerControllerTest, AnUnseenStickTakesPressesOnTheLeft) {
    game.Serve(game.tracker.buttonLocManager).useDynamicThumbstick = true;
    const Vec3 here = leader.object.Position();
    InputEvents::Click({100, 300});
    game.Frames(20);
    EXPECT_EQ(leader.object.Position(), here);

    InputEvents::MovePointer({100, 300});
    // The press sets the middle of the stick, and after it the pointer moves 100 to the right.
    // That is a push along x: the leader goes about one tile and his y stays exactly the same.
    InputEvents::Press(KeyCode::Mouse0);
    game.Frames(2);
    InputEvents::MovePointer({200, 300});
    game.Frames(22);
    EXPECT_NEAR(leader.object.Position().x, here.x + 1, 0.06f);
    EXPECT_EQ(leader.object.Position().y, here.y);
    InputEvents::Release(KeyCode::Mouse0);
    game.Frames(2);
    const Vec3 there = leader.object.Position();
    game.Frames(20);
    EXPECT_EQ(leader.object.Position(), there);
}

TEST_F(PlayerControllerTest, BubblesTellWhoHasSomethingToSay) {
    CircleCollider& nearby = game.Add<CircleCollider>("range", leader.object);
    nearby.SetRadius(3);
    leader.characterDetector = nearby;
    for (int i = 0; i < 4; ++i) game.variables.chatBubbleSprites.Add(New<Sprite>());
    // He is 2 away, within the radius of 3; later, at (7, 3), he is 5 away and the bubble fades.
    EntityController& smith = game.AddCreature("Smith", {4, 3});
    smith.chatBubble = Object::Make("bubble", smith.object);
    // The bubble sleeps while its parts are added, so NearFadeController does not wake before mySR
    // is set.
    smith.chatBubble->SetActive(false);
    SpriteRenderer& picture = *smith.chatBubble->Add<SpriteRenderer>();
    NearFadeController& fade = *smith.chatBubble->Add<NearFadeController>();
    fade.mySR = picture;
    smith.chatBubble->SetActive(true);
    game.scene.nearbyEntityController.Add(smith);
    smith.entityStats->heroBase = New<HeroBase>();
    smith.entityStats->heroBase->iKnowTheseWords = List<std::string>{"Iron", "Weather"};
    smith.entityStats->heroBase->beenAskedTheseWords = newList;
    // Of his two words the party knows Iron, and it has not been asked, so picture 1 shows. Once
    // it is asked, picture 0 does; Weather does not count, as the party does not know it.
    game.database._knownTopicWords = List<std::string>{"Iron"};
    game.Frames();
    EXPECT_EQ(picture.sprite, nullptr) << "who has no dialogue has no bubble of his own";
    EXPECT_EQ(fade.alphaTarget, 1);

    smith.myDialogue = New<DialogueGraph>();
    game.Frames();
    EXPECT_EQ(picture.sprite, game.variables.chatBubbleSprites[1]);
    smith.entityStats->heroBase->beenAskedTheseWords.Add("Iron");
    // The comparison is remembered; without this the newly asked word would go unnoticed.
    smith.wordsChecked = false;
    smith.object.SetPosition({7, 3});
    game.Frames();
    EXPECT_EQ(picture.sprite, game.variables.chatBubbleSprites[0]);
    EXPECT_EQ(fade.alphaTarget, 0);
}

TEST_F(PlayerControllerTest, BrutesAreLargeOnlyInThePicture) {
    EntityController& ogre = game.AddCreature("ogre_1-1/1", {5, 5});
    // Half a size more makes the scale 1.5 and lifts the middle by half of that, 0.25, from 5 to
    // 5.25.
    ogre.entityState->forcedBrute = 0.5f;
    game.scene.allEntities.Add(ogre);
    game.Frames();
    EXPECT_EQ(ogre.object.LocalScale(), Vec3(1.5f, 1.5f, 1));
    EXPECT_EQ(ogre.object.Position().y, 5.25f);
    // Update() restores the true size and place, and AfterUpdate() enlarges again for the picture.
    // A second AfterUpdate() in a row must not add another 0.25.
    leader.Update();
    EXPECT_EQ(ogre.object.LocalScale(), Vec3(1, 1, 1));
    EXPECT_EQ(ogre.object.Position().y, 5);
    leader.AfterUpdate();
    leader.AfterUpdate();
    EXPECT_EQ(ogre.object.Position().y, 5.25f);
}

TEST_F(PlayerControllerTest, SavesQuicklyWhenThatIsAllowed) {
    AddButton();
    ScrollController& speech = game.Add<ScrollController>("speech");
    game.ui.scrollController = speech;
    game.Serve(game.tracker.messageQueuer);
    game.tracker.saveText = game.Add<Label>("saved");
    game.tracker.saveText->object.Add<FadeToNothing>();
    game.scene.thisScene = New<SceneBase>();
    const std::string slot = game.database.NewSavePath(10);
    const auto saves = [&] {
        // The old file goes first, so a file found afterwards comes from this press; FinishWork()
        // waits for the writing before the look.
        Files::Delete(slot);
        InputEvents::Press(KeyCode::F5);
        game.Frames();
        InputEvents::Release(KeyCode::F5);
        game.Frames();
        Files::FinishWork();
        return Files::Exists(slot);
    };
    game.database._savedIndex = 3;
    EXPECT_TRUE(saves());
    EXPECT_EQ(game.database._savedIndex, 3);
    for (bool* flag : {&game.scene.dialogueOpen, &game.scene.cutsceneWithCombat, &game.scene.disableAllClicking.isRaised, &game.party.spreading}) {
        *flag = true;
        EXPECT_FALSE(saves());
        *flag = false;
    }
    // An open dialogue refused the save above; a speech that allows the settings lifts that ban.
    speech.allowSettings = game.scene.dialogueOpen = true;
    EXPECT_TRUE(saves());
    game.ui.upperLeftButtons[0]->SetActive(false);
    EXPECT_FALSE(saves());
}

} // namespace
