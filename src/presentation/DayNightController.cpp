#include "presentation/DayNightController.h"
#include "economy/ShopController.h"
#include "platform/Graphic.h"
#include "platform/Log.h"
#include "platform/Widgets.h"
#include "presentation/RotationController.h"

DESCRIBE(DayNightController, SetSceneType);

void DayNightController::SetSceneType(const std::string& sceneState) {
    const auto kind = ValueOf<LocationState>(sceneState);
    if (!kind) { Log::Warning("There is no kind of place \"", sceneState, "\"."); return; }
    m_locationState = *kind;
    outside = *kind == LocationState::Outdoor;
    insideStructure = *kind == LocationState::Indoor;
    underGround = *kind == LocationState::Underground;
    overWorld = *kind == LocationState::OverWorld;
}
