#pragma once
#include "platform/World.h"
#include "presentation/CameraFraming.h"

class AudioSource;
class Clip;
class ParticleSystem;

// The main camera: follows the leader. There is one for the whole run of the game; battles place it themselves.
class CameraController : public CameraFraming {
    DESCRIBED(CameraController, CameraFraming)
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
    void UpdateCameraPos();                         // every frame, once the leader has moved

private:
    Routine GetCameraSize();
    void LetGoOfPixels(float sizeMultiplier);
    void Show(float size, Vec2 resolution);
    void EndZoom(float sizeMultiplier);
    void HoldPixels() const;
};
