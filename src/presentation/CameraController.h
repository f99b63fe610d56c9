#pragma once
#include "platform/World.h"

class Camera;

// The main camera: follows the leader. There is one for the whole run of the game; battles place it themselves.
class CameraController : public Component {
    DESCRIBED(CameraController)
    static ClassWide<bool> cameraExists;
    FIELD(Handle<Camera>, thisCamera);
    FIELD(Handle<Object>, followTarget);
    FIELD(Vec3, followTPos);                        // where it is on its way to
    FIELD(float, cameraMoveSpeed, 5);
    FIELD(bool, lerpMove, true);                    // slower the nearer it comes
    FIELD(bool, inCombat);
    FIELD(bool, cameraIsZoomed);
    FIELD(float, aspectRatio);
    FIELD(Vec3, projectedFromPos);                  // what it will move by in the next frame: markers of the world allow for it

    void Created() override;
    void UpdateCameraPos();
    void ReApplyRenderTexture();
    void ZoomToNewPositionInstant(float sizeMultiplier);
};
