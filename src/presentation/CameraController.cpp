#include "presentation/CameraController.h"
#include "core/Tracker.h"
#include "platform/Camera.h"
#include "platform/Log.h"
#include "platform/NotBuilt.h"
#include "platform/Time.h"
#include "ui/UIController.h"

DESCRIBE(CameraController);

ClassWide<bool> CameraController::cameraExists;

void CameraController::Created() {
    if (cameraExists) {
        Log::Line("Had to destroy this camera!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!");
        object.Destroy();
        return;
    }
    cameraExists = true;
    object.KeepAcrossScenes();
    aspectRatio = thisCamera->Aspect();
}

void CameraController::UpdateCameraPos() {
    if (inCombat || !followTarget) return;
    const Vec3 here = object.Position(), leader = followTarget->Position();
    followTPos = {leader.x + 0.5f, leader.y + 0.25f, -25};
    const UIController& shown = *Tracker::ST->uiController;
    const float step = cameraMoveSpeed * (Time::smoothFrame + Time::frame) / 2;
    const bool isPaused = shown.stashIsOpen || (shown.disarmController && shown.disarmController->IsActiveInScene());
    const Vec3 next = isPaused ? Blend(here, followTPos, cameraMoveSpeed * Time::realFrame)
                    : lerpMove ? Blend(here, followTPos, step) : MoveTowards(here, followTPos, cameraMoveSpeed * Time::smoothFrame);
    object.SetPosition(next);
    projectedFromPos = Blend(next, followTPos, step) - next;
}

void CameraController::ReApplyRenderTexture() { notBuilt("CameraController::ReApplyRenderTexture"); }
void CameraController::ZoomToNewPositionInstant(float) { notBuilt("CameraController::ZoomToNewPositionInstant"); }
