/*
 * Checks how the game's camera chooses its size for a screen, zooms, follows the leader and
 * shakes. The fixture's Open sets the Screen and wires a controller by hand, while the Play tests
 * at the end use those of the running game. unalteredOrthoForZoom is the size without a zoom, so
 * zooms are judged as multiples of it. A zoom runs over many frames, and a new screen size has to
 * be measured again before the camera's size means anything.
 */
#include "tests/Game.h"
#include "tests/Play.h"
#include "magic/AbilityDetails.h"
#include "platform/Camera.h"
#include "platform/Screen.h"
#include "presentation/CameraController.h"
#include "presentation/CameraShake.h"

namespace {

struct Size { int width, height; };

// The camera and one beside it that draws lights, on a screen of its own for each test.
struct CameraControllerTest : testing::Test {
    // Read before Open first changes the Screen; the destructor puts it back, also after a failed
    // check.
    const Size before{Screen::width, Screen::height};
    Game game;
    ~CameraControllerTest() override { Resize(before); }
    static void Resize(Size size) { Screen::width = size.width; Screen::height = size.height; }

    CameraController& Open(Size screen) {
        Resize(screen);
        const Handle<Object> eye = Object::Make("eye");
        // The object sleeps while it is put together, so that the controller wakes only when its
        // cameras are set and the tracker knows it.
        eye->SetActive(false);
        CameraController& camera = *eye->Add<CameraController>();
        camera.thisCamera = *eye->Add<Camera>();
        camera.cameras = {camera.thisCamera};
        camera.pixelCameras = {*eye->Add<PixelPerfectCamera>()};
        game.tracker.cameraController = camera;
        eye->SetActive(true);
        return camera;
    }
};

TEST_F(CameraControllerTest, ShowsAboutAsMuchOnEveryScreen) {
    struct Case { Size screen; float size; int width, height, pixelsPerUnit; };
    // The wider the screen for its height, the smaller the size, so the width shown hardly
    // changes: 2 x 4.25 x 1920 / 1080 is about 15 units, 2 x 4 x 2400 / 1080 about 18.
    for (const Case& c : {
        Case{{1920, 1080}, 4.25f, 1920, 1151, 100},
        Case{{2560, 1600}, 5, 2560, 1600, 134},
        Case{{1280, 800}, 5, 1280, 1280, 66},
        Case{{2960, 1440}, 4.04f, 2368, 1151, 154},
        Case{{2400, 1080}, 4, 2400, 1151, 126},
        Case{{1024, 768}, 6, 1024, 1600, 52},
    }) {
        SCOPED_TRACE(Log::Joined(c.screen.width, " x ", c.screen.height));
        // Without this the camera of the case before would make the new one a second, which is not
        // allowed to live.
        CameraController::cameraExists = false;
        const CameraController& camera = Open(c.screen);
        EXPECT_EQ(camera.newOrthoSize, c.size);
        EXPECT_EQ(camera.pixelCameras[0]->referenceWidth, c.width);
        EXPECT_EQ(camera.pixelCameras[0]->referenceHeight, c.height);
        EXPECT_EQ(camera.pixelCameras[0]->assetsPixelsPerUnit, c.pixelsPerUnit);
    }
}

TEST_F(CameraControllerTest, IsTheOnlyOne) {
    CameraController& first = Open({1920, 1080});
    // Held by a Handle, not a reference, because the object is gone after the next frame and the
    // Handle then reads as false.
    const Handle<CameraController> second = Open({1920, 1080});
    game.Frames();
    EXPECT_FALSE(second);
    EXPECT_TRUE(first.object.IsKept());
}

TEST_F(CameraControllerTest, ZoomsOutAndBack) {
    CameraController& camera = Open({1920, 1080});
    game.Frames(2);
    const float size = camera.unalteredOrthoForZoom;
    camera.zoomIE = camera.Run(camera.ZoomToNewPosition(1.25f, 3, false));
    // The pixel camera reckons a size of its own and would work against the zoom, so it is off
    // from the start of a zoom until the view is back at 1.
    EXPECT_FALSE(camera.pixelCameras[0]->IsEnabled());
    game.Frames(100);
    EXPECT_NEAR(camera.thisCamera->orthographicSize, size * 1.25f, 0.05f);

    camera.ZoomToNewPositionInstant(1);
    EXPECT_TRUE(camera.pixelCameras[0]->IsEnabled());
    game.Frames();
    EXPECT_EQ(camera.thisCamera->orthographicSize, size);

    camera.zoomIE = camera.Run(camera.ZoomToNewPosition(1.25f, 3, false));
    // The reset comes while the zoom has barely begun. It must end the zoom too, or the size would
    // creep away again during the ten frames.
    camera.ResetCameraToOriginalSize();
    game.Frames(10);
    EXPECT_EQ(camera.thisCamera->orthographicSize, size);
}

TEST_F(CameraControllerTest, MistFitsAWideScreenHoweverOftenItIsMeasured) {
    SpriteRenderer& mist = game.Add<SpriteRenderer>("mist");
    game.ui.fogMaskRenderer = mist;
    CameraController& camera = Open({2400, 1080});
    // Open has measured once already. A second measuring must set the scale anew; multiplied onto
    // the old one, 1.1 would grow to 1.21.
    camera.RepopulateCameraSizes({});
    EXPECT_FLOAT_EQ(mist.object.LocalScale().x, 1.1f);
    Resize({1920, 1080});
    camera.ResetCameraAfterWindowed();
    EXPECT_FLOAT_EQ(mist.object.LocalScale().x, 1);
}

TEST_F(CameraControllerTest, ShowsABattlefieldWholeOnEveryScreen) {
    CameraController& camera = Open({1280, 720});
    game.Frames(2);
    const float rows = camera.unalteredOrthoForZoom;
    // The size reached at 1280 by 720 is the measure: a battle shows as many rows on wider
    // screens. The reset at the end of a round takes the framing back, so the next starts without
    // it.
    for (const Size screen : {Size{3440, 1440}, {2560, 1080}, {1920, 1080}, {1280, 720}}) {
        SCOPED_TRACE(screen.width);
        Resize(screen);
        camera.ResetCameraAfterWindowed();
        camera.FrameBattle();
        EXPECT_NEAR(camera.thisCamera->orthographicSize, rows, 0.1f);
        camera.ResetCameraToOriginalSize();
    }
    camera.inCombat = true;
    // Here nobody calls the controller after a resize; in combat it must notice the new screen
    // itself within two frames.
    for (const Size screen : {Size{1920, 1017}, {1280, 720}, {3440, 1440}, {1280, 720}}) {
        SCOPED_TRACE(screen.width);
        Resize(screen);
        game.Frames(2);
        EXPECT_NEAR(camera.thisCamera->orthographicSize, rows, 0.1f) << "in the middle of one";
    }
}

TEST_F(CameraControllerTest, FollowsTheLeader) {
    CameraController& camera = Open({1920, 1080});
    camera.followTarget = Object::Make("leader");
    const auto walk = [&](int frames) { while (frames-- > 0) { game.Frames(); camera.UpdateCameraPos(); } };
    walk(200);
    // The leader stands at the origin, so the camera's resting place is its offset from him: 0.5,
    // 0.25 and -25.
    EXPECT_NEAR(camera.object.Position().x, 0.5f, 0.001f);
    EXPECT_NEAR(camera.object.Position().y, 0.25f, 0.001f);
    EXPECT_NEAR(camera.object.Position().z, -25, 0.001f);

    camera.followTarget->SetPosition({10, 0});
    // Without lerpMove it goes at an even 5 units a second, 5 / 60 in a frame. The 10 units need
    // about 120 frames, so the 300 below are plenty.
    camera.lerpMove = false;
    walk(1);
    EXPECT_NEAR(camera.object.Position().x, 0.5f + 5.f / 60, 0.001f);
    Time::scale = 0;
    game.ui.stashIsOpen = true;
    walk(300);
    EXPECT_NEAR(camera.object.Position().x, 10.5f, 0.001f) << "while the world stands still before an open chest";
    // In combat the camera no longer follows: the leader goes on to 20 and it stays at 10.5.
    camera.inCombat = true;
    camera.followTarget->SetPosition({20, 0});
    walk(10);
    EXPECT_NEAR(camera.object.Position().x, 10.5f, 0.001f);
}

} // namespace

// A jolt waits behind a window, and goes on when the window has closed.
TEST_F(Play, TheViewRestsBehindWindows) {
    const Object& view = CameraShake::shakeInstance->object;
    const auto moves = [&] {
        // The largest single step counts, not the sum, so a slow drift over six frames cannot pass
        // for a jolt.
        float most = 0;
        for (int i = 0; i < 6; ++i) {
            const Vec3 before = view.LocalPosition();
            stage.Frames();
            most = std::max(most, Distance(Vec2(before), Vec2(view.LocalPosition())));
        }
        return most > 0.04f;                        // less is its way back to the leader
    };
    EXPECT_FALSE(moves());
    CameraShake::Shake(0.5f, 0.2f);
    EXPECT_TRUE(moves());
    // The first press on the slot opens a window and the second closes it. The jolt must still
    // have time left then.
    Press(*Shown().ui_playerSlots[0]);
    EXPECT_FALSE(moves());
    Press(*Shown().ui_playerSlots[0]);
    EXPECT_TRUE(moves());
    stage.Frames(60);
    EXPECT_FALSE(moves());
}

TEST_F(Play, TheWideViewOfATalentFitsEveryWindow) {
    const CameraController& camera = *Tracker::ST->cameraController;
    // A ratio, because the unzoomed size may itself change with the window.
    const auto width = [&] { return camera.thisCamera->orthographicSize / camera.unalteredOrthoForZoom; };
    Tracker::ST->abilityDetails->TalentReziri();
    stage.Frames(200);
    for (const Size window : {Size{1920, 1017}, {1280, 720}}) {
        Screen::width = window.width;
        Screen::height = window.height;
        stage.Frames(30);
        EXPECT_NEAR(width(), CameraController::wideView, 0.05f);
    }
    // The same call takes the wide view back, and the 200 frames let the zoom run out. The Screen
    // is left at 1280 by 720, as the last round set it.
    Tracker::ST->abilityDetails->TalentReziri();
    stage.Frames(200);
    EXPECT_NEAR(width(), 1, 0.01f);
}
