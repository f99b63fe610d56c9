#pragma once
#include "platform/Camera.h"
#include "platform/World.h"

class AudioSource;
class Clip;
class ParticleSystem;

// The main camera: follows the leader. There is one for the whole run of the game; battles place it themselves.
class CameraController : public Component {
    DESCRIBED(CameraController)

    // ---- CameraFraming.cpp
    // How much of the world the screen shows, and through which pictures: on every screen about the same width of it, in whole pixels
    // of the art. Twelve cameras beside the main one each draw one group of layers; the light composite joins their pictures.
    NEEDED(Handle<Camera>, thisCamera);
    FIELD(List<Handle<Camera>>, cameras, newList);                          // that are kept in whole pixels
    FIELD(List<Handle<PixelPerfectCamera>>, pixelCameras, newList);         // and by what, in the same order
    FIELD(Ref<Material>, material);                                         // the finished picture passes through it
    FIELD(Ref<Material>, lightRenderMaterial);                              // the light composite
    FIELD(Handle<Object>, lightFloor);                                      // lie before the camera and carry the light
    FIELD(Handle<Object>, secondaryLightFloor);

    FIELD(Handle<Camera>, lightCam);            FIELD(Ref<RenderTexture>, renderA);
    FIELD(Handle<Camera>, subGlowCam);          FIELD(Ref<RenderTexture>, renderB);
    FIELD(Handle<Camera>, entityCam);           FIELD(Ref<RenderTexture>, renderC);
    FIELD(Handle<Camera>, glowCam);             FIELD(Ref<RenderTexture>, renderD);
    FIELD(Handle<Camera>, topGlowCam);          FIELD(Ref<RenderTexture>, renderE);
    FIELD(Handle<Camera>, fogCam);              FIELD(Ref<RenderTexture>, renderF);
    FIELD(Handle<Camera>, shadowCasterCam);     FIELD(Ref<RenderTexture>, renderG);
    FIELD(Handle<Camera>, topsCam);             FIELD(Ref<RenderTexture>, renderH);
    FIELD(Handle<Camera>, shadowsCam);          FIELD(Ref<RenderTexture>, renderI);
    FIELD(Handle<Camera>, noShadowsCam);        FIELD(Ref<RenderTexture>, renderJ);
    FIELD(Handle<Camera>, secondaryLightCam);   FIELD(Ref<RenderTexture>, renderK);
    FIELD(Handle<Camera>, secondFloorShadowCam); FIELD(Ref<RenderTexture>, renderL);

    // The screen
    FIELD(float, aspectRatio);                      // width for each height
    FIELD(float, windowaspect);
    FIELD(float, targetaspect);
    FIELD(float, scaleheight);                      // above 1: wider than the game was made for
    FIELD(int, cameraResX);
    FIELD(int, cameraResY);
    FIELD(float, yVariance, 1);                     // how far the resolution was last scaled
    FIELD(float, lightDivider, 1);                  // of the size of the lights' picture: phones take half
    FIELD(int, testNum1, 1);                        // width and depth of the floors
    FIELD(int, testNum2, 1);

    // Half the height of the view, in units
    FIELD(float, newOrthoSize);                     // for this screen
    FIELD(float, originalOrthoSize);                // the same, without any zoom
    FIELD(float, unalteredOrthoForZoom);
    FIELD(Vec3, originalFloorSize);

    void RepopulateCameraSizes(Vec2 forceAspect);   // for that resolution; 0: for the screen's
    void SetRenderTextures(int renderWidth, int renderHeight);
    void ReApplyRenderTexture();                    // with the light of the present scene
    void SetCameraFloorSizes() { FitFloors(1.05f); }
    void ResetCameraAfterWindowed();                // when the window has another size

    // ---- CameraController.cpp
    static constexpr int callOrder = -980;          // others read the size of its view in their own first steps
    static ClassWide<bool> cameraExists;

    // Following
    FIELD(Handle<Object>, followTarget);
    FIELD(Vec3, followTPos);                        // where it is on its way to
    FIELD(float, cameraMoveSpeed, 5);
    FIELD(bool, lerpMove, true);                    // slower the nearer it comes
    FIELD(bool, inCombat);
    FIELD(Vec3, projectedFromPos);                  // what it will move by in the next frame: markers of the world allow for it

    // What hangs before it
    FIELD(Handle<class ScreenFade>, screenFade);
    FIELD(Handle<ParticleSystem>, nightParticles);
    FIELD(Handle<ParticleSystem>, allDayParticles);
    FIELD(Handle<ParticleSystem>, rainParticles);
    FIELD(Handle<AudioSource>, rainSound);
    FIELD(List<Ref<Clip>>, rainSounds, newList);    // in the rain, and under a roof

    // Looking from further away or nearer: the view is `sizeMultiplier` times as large, until it is 1 again.
    FIELD(bool, cameraIsZoomed);                    // by a talent
    Routine zoomIE;                                 // whoever zooms over time keeps the routine here, to be stopped
    Routine ZoomToNewPosition(float sizeMultiplier, float speed, bool instant);
    void ZoomToNewPositionInstant(float sizeMultiplier);
    void ResetCameraToOriginalSize();

    void Created() override;
    void Start() override;
    void Update() override;                         // the player may have given the window another size
    void UpdateCameraPos();                         // every frame, once the leader has moved

    // Kept for those who read the state from outside; no rule asks for it.
    void ResetLightFloor();

private:
    // ---- CameraFraming.cpp
    void MeasureScreen();
    void FitFloors(float maskFactor);
    void ScaleFloors(Vec3 size) const;
    void SetPixelsPerUnit(PixelPerfectCamera& camera) const;
    float SizeForScreen() const;
    void FindResolution(Vec2 forced);
    void BindTextures() const;
    Vec3 mistSize_;                                 // of the mist over the picture, as authored
    Vec2 screen_;                                   // for which all of this was worked out

    // ---- CameraController.cpp
    Routine GetCameraSize();
    void LetGoOfPixels(float sizeMultiplier);
    void Show(float size, Vec2 resolution);
    void EndZoom(float sizeMultiplier);
    void HoldPixels() const;
};
