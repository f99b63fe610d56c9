/*
 * Works out how much of the world fits the screen and which resolution the pixel cameras refer to.
 * MeasureScreen must come first, as it fills the ratios that the other methods read;
 * RepopulateCameraSizes then corrects the size for unusual screens, finds the resolution and hands
 * both on. FitMist reads the finished view size and therefore belongs after them whenever the size
 * has changed.
 */
#include "presentation/CameraController.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "platform/Camera.h"
#include "platform/Log.h"
#include "platform/Screen.h"
#include "platform/SpriteRenderer.h"
#include "ui/UIController.h"
#include "world/SceneController.h"

static float Rounded(float value, float steps) { return HalfEven(value * steps) / steps; }

// ---- The size of the view

void CameraController::MeasureScreen() {
    screen_ = Screen::Size();
    aspectRatio = thisCamera->Aspect();
    targetaspect = 16.f / 9;
    windowaspect = float(Screen::width) / float(Screen::height);
    scaleheight = windowaspect / targetaspect;
    newOrthoSize = originalOrthoSize = thisCamera->orthographicSize = SizeForScreen();
}

float CameraController::SizeForScreen() const {
    // At 1920 by 1080 this is 4.246875, rounded to 4.25. At 2560 by 1080 it is 3.185, and the
    // tenth added for wide screens makes it 3.5.
    const float size = 7.55f / float(Screen::width) * float(Screen::height);
    return Rounded(scaleheight > 1 ? size * 1.1f : size, 100);
}

// Empty as long as there is no UI, which may be so when the camera is created; the callers then
// leave the mist alone.
static Handle<SpriteRenderer> Mist() { return Tracker::ST->uiController ? Shown().fogMaskRenderer : Handle<SpriteRenderer>(); }

void CameraController::RepopulateCameraSizes(Vec2 forceAspect) {
    newOrthoSize = SizeForScreen();
    if (const Handle<SpriteRenderer> mist = Mist()) {
        // The authored scale is kept from the first call, so that repeated calls do not multiply
        // 1.1 by 1.1.
        if (mistSize_ == Vec3()) mistSize_ = mist->object.LocalScale();
        mist->object.SetLocalScale(mistSize_ * (scaleheight > 1 ? 1.1f : 1.f));
    }
    if (aspectRatio > 2.1f) {
        newOrthoSize = HalfEven(newOrthoSize);
        Log::Line("Screen too wide. Resizing Ortho to: ", newOrthoSize);
    } else if (aspectRatio == 1.6f) newOrthoSize = 5;
    // Comes last and so overrides the sizes above: a 4:3 screen has 1.33 and gets 6.
    if (Rounded(aspectRatio, 100) < 1.35f) newOrthoSize = 6;
    thisCamera->orthographicSize = newOrthoSize;
    FindResolution(forceAspect);
    if (cameraResY == 1152 && !pixelCameras.IsEmpty()) cameraResY = 1151;
    for (const Handle<PixelPerfectCamera>& pixels : pixelCameras) {
        pixels->referenceWidth = cameraResX;
        pixels->referenceHeight = cameraResY;
        SetPixelsPerUnit(*pixels);
        if (!pixels->IsEnabled()) continue;
        pixels->SetEnabled(false);                  // it takes the new values over when it is switched on
        pixels->SetEnabled(true);
    }
}

void CameraController::FindResolution(Vec2 forced) {
    const float ratio = Rounded(aspectRatio, 100);
    cameraResX = int(forced.x);
    cameraResY = int(forced.y);
    if (cameraResX == 0) {
        cameraResX = Screen::width;
        cameraResY = Screen::height > 1080 ? Screen::height : ratio < 1.35f ? 1600 : 1152;
    }
    if (cameraResX <= 1280 && aspectRatio == 1.6f) cameraResY = 1280;
    int scaledTo = 0;
    if (cameraResY > 1152 && aspectRatio > 2 && ratio < 2.3f && Rounded(aspectRatio, 10000) < 2.166f) scaledTo = 1152;
    else if (ratio == 2.16f) scaledTo = 1024;
    // Width and height shrink by the same factor. A screen of 2960 by 1440 has a ratio of 2.06 and
    // goes to a height of 1152: the factor is 0.8 and the width 2368.
    if (scaledTo > 0) {
        yVariance = float(scaledTo) / float(cameraResY);
        cameraResX = int(HalfEven(yVariance * float(cameraResX)));
        cameraResY = scaledTo;
    }
    cameraResX -= cameraResX % 2;                   // whole pixels need an even width
}

// About nineteen units fit into the width of the screen.
void CameraController::SetPixelsPerUnit(PixelPerfectCamera& camera) const {
    // A width of 1920 gives 101, made even: 100.
    const int pixels = Clamp(Screen::width / 19, 0, 9999);
    camera.assetsPixelsPerUnit = pixels - pixels % 2;
}

void CameraController::ReApplyRenderTexture() { lightRenderMaterial->SetFloat("_Multiplier", SceneController::sceneController->lightMult); }

void CameraController::FitMist(float factor) {
    constexpr float degree = 3.14159265f / 180;
    const Camera& seen = *thisCamera;
    const float zoom = seen.orthographicSize / 4.5f;
    const float width = seen.Aspect() * 2 * (seen.nearDistance + 10) * std::tan(seen.fieldOfView * 0.5f * degree) / 10;
    Log::Line("Window Aspect = ", windowaspect, " Target Aspect = ", targetaspect, " Scale Heigh = ", scaleheight);
    Log::Line("scaleFix: ", zoom);
    const float across = zoom * width * 1.1f;
    const Handle<SpriteRenderer> mist = Mist();
    // The factor goes to the mist's parent, while RepopulateCameraSizes scales the mist itself, so
    // neither overwrites the other.
    if (mist && mist->object.Parent()) mist->object.Parent()->SetLocalScale(Vec3(across, across, 1) * factor);
}

void CameraController::ResetCameraAfterWindowed() {
    Log::Line("Screen Width: ", Screen::width);
    Log::Line("Screen Height: ", Screen::height);
    HoldPixels();                                   // a zoom has let go of them
    // Measuring comes before the sizes, which use its ratios, and the mist after them, because it
    // is fitted to the new view size.
    MeasureScreen();
    RepopulateCameraSizes({});
    if (!pixelCameras.IsEmpty()) unalteredOrthoForZoom = pixelCameras[0]->Size();
    SetCameraFloorSizes();
    UI().MeasureCanvas();
}
