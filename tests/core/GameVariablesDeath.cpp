/*
 * Lets the whole party die and checks what is switched off, heard and shown, then checks how much
 * of it an undo takes back. ActivateDeathMode changes the scene at once but leaves the death
 * screen to a wait of about three seconds, so the tests advance in frames of a tenth of a second
 * to look before and after that moment.
 */
#include "tests/Game.h"
#include "exploration/PlayerController.h"
#include "platform/AudioSource.h"
#include "platform/Graphic.h"
#include "presentation/MusicController.h"
#include "presentation/ToggleLight.h"
#include "ui/ScreenFade.h"

namespace {

struct PartyDeath : testing::Test {
    Game game;
    const Handle<Object> leader = Object::Make("leader");
    const Handle<Object> deathScreen = Off("death screen");
    // The marker hangs under the leader, who also serves as the buff holder, so its disappearance
    // shows that the holder is emptied.
    const Handle<Object> torch = Object::Make("torch"), button = Object::Make("button"), tent = Object::Make("tent"), marker = Object::Make("marker", leader);
    MusicController& music = *Off("music")->Add<MusicController>();
    ScreenFade& fade = *Off("fade")->Add<ScreenFade>();
    const SoundRecorder heard;
    PlayerController* controller = nullptr;

    static Handle<Object> Off(const char* name) { const Handle<Object> made = Object::Make(name); made->SetActive(false); return made; }

    PartyDeath() {
        game.AddHero("Kara");
        leader->SetActive(false);                       // its own steps say nothing here
        controller = leader->Add<PlayerController>().OrNull();
        controller->mySpriteRenderer = controller->myShadowSpriteRenderer = controller->myFakeRimLighterRenedrer = leader->Add<SpriteRenderer>();
        controller->myEntityController = game.party.allCharacterControllers[0];
        controller->myEntityController->extraOutliners = {game.Add<SpriteRenderer>("outline")};
        controller->buffHolder = leader;
        game.tracker.playerController = *controller;
        game.Serve(game.tracker.toggleLight).torchImage = torch;
        game.tracker.deathScreen = deathScreen;
        fade.myImageRenderer = fade.object.Add<Image>();
        game.tracker.screenFade = fade;
        game.scene.musicController = music;
        music.source1 = game.Add<AudioSource>();
        music.source2 = music.targetSource = game.Add<AudioSource>();
        game.ui.buttonLineUp = {button};
        game.ui.campingUIElements = {tent};
        game.sounds.sfxPlayer = game.Add<AudioSource>();
        for (const char* name : {"victory", "flight", "death"}) { game.sounds.battleAlerts.Add(New<Clip>()); game.sounds.battleAlerts.Last()->name = name; }
    }
    // Time::scale is global, so a test that stops the world must not leave it at 0 for the next
    // one.
    ~PartyDeath() override { Time::scale = 1; }
};

TEST_F(PartyDeath, EndsTheWayOnceAndShowsTheSavedGames) {
    game.variables.ActivateDeathMode();
    // The second call has to change nothing, or the death sound would be heard twice.
    game.variables.ActivateDeathMode();
    EXPECT_EQ(heard.Count("death"), 1);
    EXPECT_TRUE(game.variables.allDied);
    EXPECT_FALSE(controller->IsEnabled());
    EXPECT_FALSE(controller->mySpriteRenderer->IsEnabled());
    for (const Handle<Object>& gone : {torch, button, tent, game.party.partyMembers[0]}) EXPECT_FALSE(gone->IsActive()) << gone->name;
    EXPECT_EQ(music.source1TargetV, 0.3f);
    EXPECT_EQ(music.source2TargetV, 0);
    EXPECT_EQ(fade.myImageRenderer->color, (Color{0.1f, 0, 0, 0}));

    game.Frames(20, 0.1f);
    EXPECT_FALSE(marker);
    // The entry is emptied but keeps its slot in the list.
    EXPECT_TRUE(controller->myEntityController->extraOutliners[0] == nullptr);
    EXPECT_NEAR(fade.myImageRenderer->color.a, 0.5, 0.03);
    // Two seconds have passed. Nine more frames make 2.9 and another two 3.1, so the screen comes
    // at about three seconds, counted in real time because the world stands still.
    Time::scale = 0;
    game.Frames(9, 0.1f);
    EXPECT_FALSE(deathScreen->IsActive());
    game.Frames(2, 0.1f);
    EXPECT_TRUE(deathScreen->IsActive()) << "also while the world is paused";
    EXPECT_NEAR(fade.myImageRenderer->color.a, 0.5, 0.03);
}

TEST_F(PartyDeath, IsUndoneByALoadedGame) {
    game.variables.ActivateDeathMode();
    game.Frames(10, 0.1f);
    game.variables.UndoDeath();
    // One second had passed before the undo. Three more go well beyond the moment when the death
    // screen would come, so the undo must also end the wait.
    game.Frames(30, 0.1f);
    EXPECT_FALSE(deathScreen->IsActive()) << "the loaded game must not be covered";
    EXPECT_FALSE(game.variables.deathMode);
    EXPECT_TRUE(game.variables.allDied) << "until the loaded scene says otherwise";
    EXPECT_TRUE(controller->IsEnabled());
    EXPECT_TRUE(controller->mySpriteRenderer->IsEnabled());
    EXPECT_TRUE(torch->IsActive());
    EXPECT_FALSE(fade.object.IsActive());
    EXPECT_EQ(fade.fadeColor.a, 1);
    // The undo does not bring everything back: the torch is lit again, the buttons stay hidden.
    EXPECT_FALSE(button->IsActive());
}

} // namespace
