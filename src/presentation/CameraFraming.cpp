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
    const float size = 7.55f / float(Screen::width) * float(Screen::height);
    return Rounded(scaleheight > 1 ? size * 1.1f : size, 100);
}

static Handle<SpriteRenderer> Mist() { return Tracker::ST->uiController ? Shown().fogMaskRenderer : Handle<SpriteRenderer>(); }

void CameraController::RepopulateCameraSizes(Vec2 forceAspect) {
    newOrthoSize = SizeForScreen();
    if (const Handle<SpriteRenderer> mist = Mist()) {
        if (mistSize_ == Vec3()) mistSize_ = mist->object.LocalScale();
        mist->object.SetLocalScale(mistSize_ * (scaleheight > 1 ? 1.1f : 1.f));
    }
    if (aspectRatio > 2.1f) {
        newOrthoSize = HalfEven(newOrthoSize);
        Log::Line("Screen too wide. Resizing Ortho to: ", newOrthoSize);
    } else if (aspectRatio == 1.6f) newOrthoSize = 5;
    if (Rounded(aspectRatio, 100) < 1.35f) newOrthoSize = 6;
    thisCamera->orthographicSize = newOrthoSize;
    for (const Handle<Camera>& camera : {lightCam, subGlowCam, entityCam, glowCam, topGlowCam, fogCam, shadowCasterCam, topsCam, shadowsCam, noShadowsCam, secondaryLightCam, secondFloorShadowCam})
        if (camera) camera->orthographicSize = newOrthoSize;

    FindResolution(forceAspect);
    const int width = int(HalfEven(yVariance * float(Screen::width))), height = int(HalfEven(yVariance * float(Screen::height)));
    if (cameraResY == 1152 && !pixelCameras.IsEmpty()) cameraResY = 1151;
    for (const Handle<PixelPerfectCamera>& pixels : pixelCameras) {
        pixels->referenceWidth = cameraResX;
        pixels->referenceHeight = cameraResY;
        SetPixelsPerUnit(*pixels);
        if (!pixels->IsEnabled()) continue;
        pixels->SetEnabled(false);                  // it takes the new values over when it is switched on
        pixels->SetEnabled(true);
    }
    SetRenderTextures(width, height);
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
    if (scaledTo > 0) {
        yVariance = float(scaledTo) / float(cameraResY);
        cameraResX = int(HalfEven(yVariance * float(cameraResX)));
        cameraResY = scaledTo;
    }
    cameraResX -= cameraResX % 2;                   // whole pixels need an even width
}

// About nineteen units fit into the width of the screen.
void CameraController::SetPixelsPerUnit(PixelPerfectCamera& camera) const {
    const int pixels = Clamp(Screen::width / 19, 0, 9999);
    camera.assetsPixelsPerUnit = pixels - pixels % 2;
}

// ---- The pictures of the light composite

struct LightPicture {
    const char* name;
    const char* parameter;
    Handle<Camera> CameraController::*camera;
    Ref<RenderTexture> CameraController::*picture;
    enum { Whole, Divided, Half, OneMore } size = Whole;
};

static constexpr LightPicture lightPictures[] = {
    {"LightRenderTexture", "_LightsTex", &CameraController::lightCam, &CameraController::renderA, LightPicture::Divided},
    {"SubGlowTexture", "_SubGlowTex", &CameraController::subGlowCam, &CameraController::renderB},
    {"EntityTexture", "_EntityTex", &CameraController::entityCam, &CameraController::renderC},
    {"GlowTexture", "_GlowTex", &CameraController::glowCam, &CameraController::renderD},
    {"TopGlowTexture", "_TopGlowTex", &CameraController::topGlowCam, &CameraController::renderE},
    {"FogGlowTexture", "_FogTex", &CameraController::fogCam, &CameraController::renderF},
    {"ShadowCasterTexture", "_ShadowCasterTex", &CameraController::shadowCasterCam, &CameraController::renderG},
    {"TopsTexture", "_TopsTex", &CameraController::topsCam, &CameraController::renderH},
    {"ShadowsTexture", "_ShadowsTex", &CameraController::shadowsCam, &CameraController::renderI, LightPicture::OneMore},
    {"NoShadowsTexture", "_NoShadowsTex", &CameraController::noShadowsCam, &CameraController::renderJ},
    {"SecondaryLightRenderTexture", "_SecondaryLightsTex", &CameraController::secondaryLightCam, &CameraController::renderK, LightPicture::Half},
    {"SecondFloorShadowsTexture", "_SecondFloorShadowsTex", &CameraController::secondFloorShadowCam, &CameraController::renderL, LightPicture::Half},
};

// The same pictures stay in use and only change their size.
void CameraController::SetRenderTextures(int renderWidth, int renderHeight) {
    for (const LightPicture& drawn : lightPictures) {
        const Handle<Camera> camera = this->*drawn.camera;
        if (!camera) continue;
        Ref<RenderTexture>& picture = this->*drawn.picture;
        if (!picture) picture = New<RenderTexture>();
        picture->name = drawn.name;
        picture->width = renderWidth;
        picture->height = renderHeight;
        if (drawn.size == LightPicture::Divided) {
            picture->width = int(HalfEven(float(renderWidth) / lightDivider));
            picture->height = int(HalfEven(float(renderHeight) / lightDivider));
        } else if (drawn.size == LightPicture::Half) {
            picture->width /= 2;
            picture->height /= 2;
        } else if (drawn.size == LightPicture::OneMore) ++picture->height;
        camera->target = picture;
    }
    BindTextures();
    lightRenderMaterial->SetFloat("_DarkenEntities", 0);
}

void CameraController::BindTextures() const {
    for (const LightPicture& drawn : lightPictures) if (this->*drawn.picture) lightRenderMaterial->SetTexture(drawn.parameter, this->*drawn.picture);
}

void CameraController::ReApplyRenderTexture() {
    BindTextures();
    lightRenderMaterial->SetFloat("_Multiplier", SceneController::sceneController->lightMult);
}

// ---- The floors that carry the light

void CameraController::ScaleFloors(Vec3 size) const { for (const Handle<Object>& floor : {lightFloor, secondaryLightFloor}) if (floor) floor->SetLocalScale(size); }

void CameraController::FitFloors(float maskFactor) {
    constexpr float degree = 3.14159265f / 180;
    const Camera& seen = *thisCamera;
    const float zoom = seen.orthographicSize / 4.5f;
    const float width = seen.Aspect() * 2 * (seen.nearDistance + 10) * std::tan(seen.fieldOfView * 0.5f * degree) / 10;
    Log::Line("Window Aspect = ", windowaspect, " Target Aspect = ", targetaspect, " Scale Heigh = ", scaleheight);
    Log::Line("scaleFix: ", zoom);
    originalFloorSize = {zoom * width * float(testNum1) * 1.1f, 1.1f, zoom * width * float(Screen::height) / float(Screen::width) * float(testNum2) * 1.1f};
    ScaleFloors(originalFloorSize);
    const float across = originalFloorSize.x;
    const Handle<SpriteRenderer> mist = Mist();
    if (mist && mist->object.Parent()) mist->object.Parent()->SetLocalScale(Vec3(across, across, 1) * maskFactor);
}

void CameraController::ResetCameraAfterWindowed() {
    Log::Line("Screen Width: ", Screen::width);
    Log::Line("Screen Height: ", Screen::height);
    MeasureScreen();
    RepopulateCameraSizes({});
    SetCameraFloorSizes();
    UI().MeasureCanvas();
}

// Up to the upper right corner of the screen
void CameraController::ResetLightFloor() {
    if (!lightFloor) return;
    lightFloor->SetLocalScale({1, 1, 1});
    const Vec2 corner = thisCamera->ViewportToWorld({1, 1}), floor = lightFloor->Position();
    lightFloor->SetLocalScale({(floor.x + 0.5f - corner.x) * -0.15f, 0.15f, (floor.y + 0.5f - corner.y) * -0.15f});
}
