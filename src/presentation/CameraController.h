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
    // How much of the world the screen shows: on every screen about the same width of it, in whole pixels of the art.
    NEEDED(Handle<Camera>, thisCamera);
    FIELD(List<Handle<Camera>>, cameras, newList);                          // that are kept in whole pixels
    FIELD(List<Handle<PixelPerfectCamera>>, pixelCameras, newList);         // and by what, in the same order
    FIELD(Ref<Material>, lightRenderMaterial);                              // how the world is seen: strange sights and glaring light (OtherSight)

    // The screen
    FIELD(float, aspectRatio);                      // width for each height
    FIELD(float, windowaspect);
    FIELD(float, targetaspect);
    FIELD(float, scaleheight);                      // above 1: wider than the game was made for
    FIELD(int, cameraResX);
    FIELD(int, cameraResY);
    FIELD(float, yVariance, 1);                     // how far the resolution was last scaled

    // Half the height of the view, in units
    FIELD(float, newOrthoSize);                     // for this screen
    FIELD(float, originalOrthoSize);                // the same, without any zoom
    FIELD(float, unalteredOrthoForZoom);

    void RepopulateCameraSizes(Vec2 forceAspect);   // for that resolution; 0: for the screen's
    void ReApplyRenderTexture();                    // the light is as strong as the present scene says
    void SetCameraFloorSizes() { FitMist(1.05f); }  // the mist covers the view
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
    FIELD(Handle<ParticleSystem>, nightParticles);
    FIELD(Handle<ParticleSystem>, allDayParticles);
    FIELD(Handle<ParticleSystem>, rainParticles);
    FIELD(Handle<AudioSource>, rainSound);
    FIELD(List<Ref<Clip>>, rainSounds, newList);    // in the rain, and under a roof

    // Looking from further away or nearer: the view is `sizeMultiplier` times as large, until it is 1 again.
    FIELD(bool, cameraIsZoomed);                    // by a talent, which looks from so much further away:
    static constexpr float wideView = 1.25f;
    Routine zoomIE;                                 // whoever zooms over time keeps the routine here, to be stopped
    Routine ZoomToNewPosition(float sizeMultiplier, float speed, bool instant);
    void ZoomToNewPositionInstant(float sizeMultiplier);
    void FrameBattle();                             // as high as a battlefield is, also on a wide screen
    void ResetCameraToOriginalSize();

    void Created() override;
    void Start() override;
    void Update() override;                         // the player may have given the window another size
    void UpdateCameraPos();                         // every frame, once the leader has moved

private:
    // ---- CameraFraming.cpp
    void MeasureScreen();
    void FitMist(float factor);
    void SetPixelsPerUnit(PixelPerfectCamera& camera) const;
    float SizeForScreen() const;
    void FindResolution(Vec2 forced);
    Vec3 mistSize_;                                 // of the mist over the picture, as authored
    Vec2 screen_;                                   // for which all of this was worked out

    // ---- CameraController.cpp
    Routine GetCameraSize();
    void LetGoOfPixels();
    void Show(float size, Vec2 resolution);
    void EndZoom(float sizeMultiplier);
    void HoldPixels() const;
};
