#include "exploration/PlayerController.h"
#include "combat/GenerateMonsterRoster.h"
#include "core/FindPathing.h"
#include "core/GameVariables.h"
#include "exploration/LoadNewArea.h"
#include "exploration/PartyController.h"
#include "input/FixedJoystick.h"
#include "lifecycle/Database.h"
#include "platform/Animator.h"
#include "platform/Camera.h"
#include "platform/SpriteRenderer.h"
#include "presentation/CameraController.h"
#include "presentation/DayNightController.h"
#include "presentation/FakeRimLighting.h"
#include "presentation/ToggleLight.h"
#include "text/MessageQueuer.h"
#include "ui/UIController.h"
#include "world/DoorController.h"
#include "world/EntityController.h"
#include "world/KioskController.h"
#include "world/SceneController.h"
#include "world/StashController.h"
#include "world/TrapController.h"

ClassWide<bool> PlayerController::playerExists;

bool PlayerController::IsClickingOff() const {
    const SceneController& scene = **SceneController::sceneController;
    return scene.disableAllClicking || scene.clickingDeactivated;
}
