/*
 * After each update, sends the camera's finished picture through the light's material as long as
 * one of four values there is raised, and takes it out again otherwise.
 */
#include "magic/OtherSight.h"
#include "platform/Camera.h"
#include "presentation/CameraController.h"

DESCRIBE(OtherSight);

void OtherSight::AfterUpdate() {
    const Ref<Material> look = Get<CameraController>()->lightRenderMaterial;
    look->shader = "Sight";
    const bool isStrange = look->GetFloat("_Etherwalk") > 0 || look->GetFloat("_DarkenEntities") > 0 || look->GetFloat("_AmIInCombat") > 1 ||
                           look->GetFloat("_Multiplier") > 1.25f;
    Get<Camera>()->finish = isStrange ? look : nullptr;
}
