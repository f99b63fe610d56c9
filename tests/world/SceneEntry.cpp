/*
 * Enters named scenes through the VisitTest fixture and checks what an arrival does to the scene,
 * to its record in the database and to things that outlive scenes, such as the torch, the camera
 * and the sliders. A test prepares the game, may set fill to furnish the scene while it is
 * entered, calls Enter and then looks at Scene() and Record(). Where something has to be
 * remembered the test enters again: the scene's objects are built anew, so what survives must come
 * from the record or from the game's variables.
 */
#include "tests/world/Visit.h"
#include "presentation/CameraController.h"
#include "presentation/DayNightController.h"
#include "core/VariableBase.h"
#include "platform/AudioSource.h"
#include "platform/Clip.h"
#include "platform/ParticleSystem.h"
#include "platform/Tilemap.h"
#include "platform/Widgets.h"
#include "presentation/MusicController.h"
#include "presentation/ToggleLight.h"
#include "world/KioskBase.h"
#include "world/KioskController.h"

namespace {

// The mist hangs under the tracker's object and not in a scene, so the same renderer can still be
// read after a second Enter.
struct SceneEntryTest : VisitTest {
    SpriteRenderer& mist = game.Add<SpriteRenderer>("mist", game.tracker.object);
    SceneEntryTest() { game.ui.fogMaskRenderer = mist; }
};

TEST_F(SceneEntryTest, BeginsARecordOnce) {
    // The record keeps the clock less the skipped time: 20 - 5 = 15.
    game.tracker.dayNightController->globalTime = 20;
    game.variables.myVariables->_acceleratedTime = 5;
    Enter();
    const Ref<SceneBase> first = Scene().thisScene;
    EXPECT_EQ(first->sceneName, "meadow");
    EXPECT_NEAR(first->oldSceneGlobalTime, 15, 0.001f);
    EXPECT_FALSE(first->firstTimeLoad) << "its creatures have come to life";
    EXPECT_EQ(leader.sceneController, *SceneController::sceneController);
    Enter("elsewhere");
    Enter();
    EXPECT_EQ(Scene().thisScene, first);
    // Three arrivals, two names: the meadow's record is found again by its name, while
    // previousScenes grew at each of the three.
    EXPECT_EQ(game.database._lookupScene.Count(), 2);
    EXPECT_EQ(game.variables.previousScenes.Count(), 3);
}

TEST_F(SceneEntryTest, WaitsForAGame) {
    // Without a player, arriving in the menu must not begin a record, neither on the scene nor in
    // the database.
    game.tracker.player = {};
    Enter("menu_start");
    EXPECT_TRUE(Scene().inMenu);
    EXPECT_FALSE(Scene().thisScene);
    EXPECT_EQ(game.database._lookupScene.Count(), 0);
}

TEST_F(SceneEntryTest, ClearsTheFogThatWasLifted) {
    fill = [](SceneController& scene) {
        const Handle<Object> fog = Object::Make("FogBlocker", scene.object);
        scene.fogBlockerTilemap = fog->Add<Tilemap>();
        for (int x = -20; x < 20; ++x) for (int y = -20; y < 20; ++y) scene.fogBlockerTilemap->SetTile({x, y, 0}, Content::Load<Tile>("Tiles/fog"));
    };
    // Fog goes from the leader's cell and from that cell plus each offset listed here. Standing at
    // (10.5, 7.4) clears (10, 6), and the offset (1, 0) adds (11, 6); (9, 6) lies on the other
    // side and has to stay covered.
    game.variables.surroundingLocations = List<Cell>{{1, 0, 0}};
    leader.object.SetPosition({10.5f, 7.4f, -1});
    Enter();
    EXPECT_FALSE(Scene().fogBlockerTilemap->HasTile({10, 6})) << "around the leader it is gone at once";
    EXPECT_FALSE(Scene().fogBlockerTilemap->HasTile({11, 6}));
    EXPECT_TRUE(Scene().fogBlockerTilemap->HasTile({9, 6}));
    EXPECT_TRUE(Scene().Uncover({-3, 4}));
    EXPECT_FALSE(Scene().Uncover({-3, 4})) << "once is enough";
    Leave();
    // The leader moves away so that the second arrival cannot clear (10, 6) by itself. Since fill
    // lays the whole fog again, the holes can only come from what was recorded.
    leader.object.SetPosition({0, 0, -1});
    Enter();
    EXPECT_FALSE(Scene().fogBlockerTilemap->HasTile({-3, 4}));
    EXPECT_FALSE(Scene().fogBlockerTilemap->HasTile({10, 6})) << "nor does it come back where the party once arrived";
    EXPECT_TRUE(Scene().fogBlockerTilemap->HasTile({9, 6})) << "only what the party has seen is written down";
}

TEST_F(SceneEntryTest, HangsItsMist) {
    Enter("dry");
    EXPECT_FALSE(mist.object.IsActive());
    fill = [](SceneController& scene) { scene.humidtyLevel = 0.25f; };
    Enter("damp");
    EXPECT_TRUE(mist.object.IsActive());
    EXPECT_EQ(mist.color.a, 0.25f);
    game.Frames(30);
    EXPECT_EQ(mist.color.a, 0.25f);
    // A first visit starts at the scene's humidity and stays there. A return starts nearly opaque
    // and has to be back at 0.25 after 100 frames.
    Leave();
    Enter("damp");
    EXPECT_GT(mist.color.a, 0.9f) << "it closes in on those who come back, and thins out";
    game.Frames(100);
    EXPECT_EQ(mist.color.a, 0.25f);
    EXPECT_EQ(Record().tempHumidity, 0.25f);
}

TEST_F(SceneEntryTest, TakesTheTorchAlong) {
    ToggleLight& torch = *game.tracker.toggleLight;
    fill = [](SceneController& scene) { scene.torchColor = {1, 0, 0, 1}; };
    // The order matters: the first round leaves the torch red, so the second also shows that an
    // unlit torch does not keep the scene's colour from before.
    for (const bool isLit : {true, false}) {
        torch.torchStatus = isLit;
        Enter();
        EXPECT_EQ(torch.torchStatus, isLit);
        EXPECT_EQ(torch.lightColor == (Color{1, 0, 0, 1}), isLit);
    }
    game.ui.stashIsOpen = true;                     // nobody may touch it now
    Enter();
    EXPECT_FALSE(torch.torchStatus);
}

TEST_F(SceneEntryTest, BringsBackHeroesWhoWait) {
    fill = [](SceneController& scene) {
        const Handle<Object> place = Object::Make("Zezu", scene.object);
        // The object's name has to equal the hero's originalName, as that is how a waiting hero
        // finds his place.
        place->SetPosition({4, 5});
        scene.characterLocations.Add(place);
    };
    const Ref<HeroBase> hero = New<HeroBase>();
    hero->originalName = "Zezu";
    hero->enhancedSTR = 3;
    game.database._heroBaseCollection.Add(hero);
    Enter();
    EXPECT_FALSE(Find("Zezu")) << "does not wait for anybody";

    hero->waiting = hero->atKiosk = true;
    const Ref<KioskBase> post = New<KioskBase>();
    post->characterAssigned = "Zezu";
    game.variables.myVariables->allKiosks.Add(post);
    Enter();
    EXPECT_FALSE(Find("Zezu")) << "trains, here or elsewhere";
    // Between the last two arrivals nothing but the post's characterAssigned changes, and atKiosk
    // is still true. So the post decides whether the hero appears, and the outdated flag is
    // cleared as he does.
    post->characterAssigned.clear();
    Enter();
    EXPECT_EQ(Vec2(Find("Zezu")->object.Position()), (Vec2{4, 5}));
    EXPECT_EQ(Find("Zezu")->entityStats->enhancedSTR, 3);
    EXPECT_FALSE(hero->atKiosk);
}

TEST_F(SceneEntryTest, PlaysWhatTheStoryPutInPlaceOfItsMusic) {
    fill = [this](SceneController& scene) {
        MusicController& music = game.Add<MusicController>("music", scene.object);
        for (Handle<AudioSource>* source : {&music.source1, &music.source2, &music.dayMusicSource, &music.nightMusicSource}) *source = game.Add<AudioSource>("source", music.object);
        const auto piece = [](const char* name) { const Ref<Clip> clip = New<Clip>(); clip->name = name; return clip; };
        music.dayMusicClip = music.dayMusicClipOriginal = piece("meadow");
        music.nightMusicClip = music.nightMusicClipOriginal = piece("crickets");
        music.audioClips = {piece("dirge"), piece("feast")};
        scene.musicController = music;
    };
    Enter();
    Record().dayClipName = "feast";
    // "feast" comes from audioClips, while "crickets" is not in that list and is the scene's own
    // night piece, so a recorded name has to work for both. Names are compared because fill makes
    // new clips at each Enter.
    Record().nightClipName = "crickets";
    Enter();
    EXPECT_EQ(Scene().musicController->dayMusicClip->name, "feast");
    EXPECT_EQ(Scene().musicController->nightMusicClip->name, "crickets");
}

TEST_F(SceneEntryTest, HangsItsParticlesBeforeTheCamera) {
    fill = [this](SceneController& scene) { scene.allDayParticles = game.Add<ParticleSystem>("motes", scene.object); };
    Enter();
    const Handle<ParticleSystem> motes = leader.camController->allDayParticles;
    EXPECT_EQ(motes->object.Parent(), Handle<Object>(leader.camController->object));
    // The next scene brings no particles of its own. The motes hang on the camera by now, which
    // stays between scenes, so the next arrival has to remove them and empty the camera's handle.
    fill = [](SceneController&) {};
    Enter("elsewhere");
    EXPECT_FALSE(motes);
    EXPECT_FALSE(leader.camController->allDayParticles);
}

// The party fell: the last saved game goes on, and the scene does nothing more.
TEST_F(SceneEntryTest, GoesBackAfterADefeat) {
    game.variables.allDied = true;
    game.variables.myVariables->lastSaveIndex = 4;
    // A mark on the leader: finding the 9 untouched after Enter is how the test sees that the
    // arrival stopped early.
    leader.distanceThreshold = 9;
    Enter();
    EXPECT_FALSE(game.variables.allDied);
    EXPECT_EQ(leader.distanceThreshold, 9);
}

TEST_F(SceneEntryTest, ShowsHowFarThoseWhoTrainHaveCome) {
    Slider& slider = game.Add<Slider>("slider", game.tracker.object);
    game.variables.kioskSlider = slider;
    game.variables.kioskSliderHolder = Object::Make("sliders", game.tracker.object);
    fill = [this](SceneController& scene) { scene.allKiosks.Add(game.Add<KioskController>("post", scene.object)); };
    Enter();
    const Handle<Slider> first = Scene().allKiosks[0]->mySlider;
    EXPECT_TRUE(first);
    // The sliders' holder belongs to the tracker and outlives the scene. The second arrival
    // therefore has to destroy the old slider before the new post gets its own, or the list would
    // hold two.
    Enter();
    EXPECT_FALSE(first);
    EXPECT_EQ(game.variables.kioskSliders.Count(), 1);
}

} // namespace
