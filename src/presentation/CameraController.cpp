/*
 * Moves the one lasting camera after its target and changes how much of the world it shows. A zoom
 * multiplies unalteredOrthoForZoom and the resolution in cameraResX and cameraResY; the pixel
 * cameras are switched off for it and come on again when the multiplier is back at 1. Update
 * watches for a new window size, has everything measured again and then puts the wished zoom back
 * on top. Following is not part of Update: UpdateCameraPos has to be called from outside once the
 * leader has moved.
 */
#include "presentation/CameraController.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "input/InteractionJoystick.h"
#include "lifecycle/SettingsController.h"
#include "platform/AudioSource.h"
#include "platform/Camera.h"
#include "platform/Clip.h"
#include "platform/Log.h"
#include "platform/Material.h"
#include "platform/Object.h"
#include "platform/ParticleSystem.h"
#include "platform/Screen.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "platform/Values.h"
#include "ui/Bag.h"
#include "ui/UIState.h"
#include "world/KioskController.h"
#include "world/SceneController.h"
#include "world/StashController.h"

DESCRIBE(CameraController, ResetCameraToOriginalSize);

ClassWide<bool> CameraController::cameraExists;

void CameraController::Created() {
    // A scene may bring a camera of its own while the kept one still stands. The newcomer leaves
    // before it measures or starts anything, so the first one's state is untouched.
    if (cameraExists) {
        Log::Line("Had to destroy this camera!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!");
        object.Destroy();
        return;
    }
    cameraExists = true;
    object.KeepAcrossScenes();
    if (!lightRenderMaterial) lightRenderMaterial = New<Material>();
    MeasureScreen();
    FitMist(1);
    RepopulateCameraSizes({});
    Run(GetCameraSize());
}

void CameraController::Start() { HoldPixels(); }

void CameraController::Update() {
    // MeasureScreen stores the size it worked with in screen_, so what follows runs once for each
    // change of the window.
    if (screen_ == Screen::Size()) return;
    ResetCameraAfterWindowed();
    if (inCombat) return FrameBattle();
    zoomIE.Stop();                                  // it was on its way to a size of the former screen
    const Handle<SettingsController> settings = Tracker::ST->settingsController;
    const float wished = cameraIsZoomed ? wideView : settings ? settings->trueZoomValue : 1;
    // The multiplier applies to the base size that ResetCameraAfterWindowed has just brought up to
    // date, hence the order. A wish of 1 needs nothing more, as the reset already ends there.
    if (wished != 1) ZoomToNewPositionInstant(wished);
}

void CameraController::HoldPixels() const { for (const Handle<PixelPerfectCamera>& pixels : pixelCameras) pixels->SetEnabled(true); }

// At the end of the frame it stands at the size that holds whole pixels.
Routine CameraController::GetCameraSize() {
    const auto present = [this] { return cameras.IsEmpty() ? thisCamera->orthographicSize : cameras[0]->orthographicSize; };
    // This first reading gives a zoom that starts within the same frame a base to multiply.
    unalteredOrthoForZoom = present();
    co_await EndOfFrame;
    unalteredOrthoForZoom = present();
}

// ---- Following

void CameraController::UpdateCameraPos() {
    if (inCombat || !followTarget) return;
    const Vec3 here = object.Position(), leader = followTarget->Position();
    followTPos = {leader.x + 0.5f, leader.y + 0.25f, -25};
    const UIState& shown = Shown();
    const float step = cameraMoveSpeed * (Time::smoothFrame + Time::frame) / 2;
    const bool isPaused = shown.stashIsOpen || (shown.disarmController && shown.disarmController->IsActiveInScene());
    // With the stash or the disarming open the step goes by real time, so the camera still arrives
    // while the world's clock stands still.
    const Vec3 next = isPaused ? Blend(here, followTPos, cameraMoveSpeed * Time::realFrame)
                    : lerpMove ? Blend(here, followTPos, step) : MoveTowards(here, followTPos, cameraMoveSpeed * Time::smoothFrame);
    object.SetPosition(next);

    if (const Handle<StashController> open = shown.Bags().currentStashC; shown.stashIsOpen && open && !open->dropStash && open->highlighter && shown.interactionJoystick)
        if (const Handle<Object> frame = shown.interactionJoystick->selectionHighlighterRect) frame->SetPosition(thisCamera->WorldToScreen(open->highlighter->Position()));
    // Reckoned as if the leader stayed where he is and the next frame took as long as this one. It
    // has to be set before the posts below update their places.
    projectedFromPos = Blend(next, followTPos, step) - next;
    if (SceneController::sceneController) for (const Handle<KioskController>& post : SceneController::sceneController->allKiosks) if (post) post->UpdatePos();
}

// ---- Zooming

void CameraController::LetGoOfPixels() {
    Log::Line("ZOOOM");
    for (const Handle<PixelPerfectCamera>& pixels : pixelCameras) pixels->SetEnabled(false);
}

void CameraController::Show(float size, Vec2 resolution) {
    for (const Handle<Camera>& camera : cameras) camera->orthographicSize = size;
    for (const Handle<PixelPerfectCamera>& pixels : pixelCameras) {
        pixels->referenceWidth = int(HalfEven(resolution.x));
        pixels->referenceHeight = int(HalfEven(resolution.y));
    }
}

static void ClearMist() {
    if (const Handle<SpriteRenderer> mist = Shown().fogMaskRenderer)
        for (int i = 0; i < std::min(4, mist->object.ChildCount()); ++i) mist->object.Child(i)->SetActive(false);
}

void CameraController::EndZoom(float sizeMultiplier) {
    // At any other multiplier the pixel cameras stay off, since the view is still enlarged or
    // reduced.
    if (sizeMultiplier != 1) return;
    ClearMist();
    HoldPixels();
}

void CameraController::ZoomToNewPositionInstant(float sizeMultiplier) {
    LetGoOfPixels();
    const float size = unalteredOrthoForZoom * sizeMultiplier;
    Log::Line("targetOrthoSize: ", size);
    Show(size, Vec2{float(cameraResX), float(cameraResY)} * sizeMultiplier);
    EndZoom(sizeMultiplier);
}

Routine CameraController::ZoomToNewPosition(float sizeMultiplier, float speed, bool instant) {
    if (instant || cameras.IsEmpty()) {
        ZoomToNewPositionInstant(sizeMultiplier);
        co_return;
    }
    LetGoOfPixels();
    const float target = unalteredOrthoForZoom * sizeMultiplier;
    const Vec2 targetResolution = Vec2{float(cameraResX), float(cameraResY)} * sizeMultiplier;
    // Starts from the resolution shown now, so a zoom that follows another goes on from where that
    // one stopped.
    Vec2 resolution = pixelCameras.IsEmpty() ? targetResolution : Vec2{float(pixelCameras[0]->referenceWidth), float(pixelCameras[0]->referenceHeight)};
    // Blending comes closer by a part of what is left and need not hit the target exactly, so the
    // count ends the loop after 100 steps at the latest.
    for (int steps = 0; cameras[0]->orthographicSize != target && steps < 100; ++steps) {
        const float part = speed * Time::frame;
        resolution = Blend(resolution, targetResolution, part);
        Show(Blend(cameras[0]->orthographicSize, target, part), resolution);
        Log::Line("targetOrthoSize: ", target);
        co_await Seconds(0.01f);
    }
    EndZoom(sizeMultiplier);
}

void CameraController::FrameBattle() {
    // On a screen of 2560 by 1080 scaleheight is 1.333, which gives a `wide` of 1.33; a wished
    // zoom of 0.8 is raised to 0.875, and the multiplier becomes about 1.16. Screens narrower than
    // 16:9 count as 1.
    const float wished = Tracker::ST->settingsController->trueZoomValue, wide = std::max(1.f, HalfEven(scaleheight * 100) / 100);
    if (wished != 1 || wide != 1) ZoomToNewPositionInstant(Clamp(wished, 0.875f, 1.f) * wide);
}

void CameraController::ResetCameraToOriginalSize() {
    // Stopped first: a zoom still running would write its own size over this one at its next step.
    zoomIE.Stop();
    cameraIsZoomed = false;
    newOrthoSize = originalOrthoSize;
    for (const Handle<Camera>& camera : cameras) camera->orthographicSize = originalOrthoSize * Tracker::ST->settingsController->trueZoomValue;
    for (const Handle<PixelPerfectCamera>& pixels : pixelCameras) {
        SetPixelsPerUnit(*pixels);
        pixels->referenceWidth = cameraResX;
        pixels->referenceHeight = cameraResY;
    }
    HoldPixels();
    ClearMist();
}
