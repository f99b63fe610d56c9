#include "presentation/DayNightController.h"
#include "core/GameVariables.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "economy/ShopController.h"
#include "magic/SpellDetails.h"
#include "platform/Graphic.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "presentation/RotationController.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

DESCRIBE(DayNightController, SetSceneType);

float DayNightController::WorldTime() const { return float(globalTime) - Tracker::ST->gameVariables->myVariables->_acceleratedTime; }

void DayNightController::SetSceneType(const std::string& sceneState) {
    const auto kind = ValueOf<LocationState>(sceneState);
    if (!kind) { Log::Warning("There is no kind of place \"", sceneState, "\"."); return; }
    m_locationState = *kind;
    outside = *kind == LocationState::Outdoor;
    insideStructure = *kind == LocationState::Indoor;
    underGround = *kind == LocationState::Underground;
    overWorld = *kind == LocationState::OverWorld;
}

void DayNightController::SetSunColor() {
    if (!sun) return;
    const SceneController& scene = **SceneController::sceneController;
    const float dim = 2 - scene.lightMult;
    if (underGround) sun->color = scene.inCombat ? Color{dim * 0.125f, dim * 0.125f, dim / 6, 1} : Color{0, 0, 0, 1};
    if (Tracker::ST->spellDetails->etherwalkTimer < 1) sun->color = {0.08f, 0.08f, 0.08f, 1};
}

// Some sleep by day, some only under the sky, and some are only sent to bed.
void DayNightController::WakeSleepEntities() {
    const bool isDay = dayNightLog == "Day";
    for (const Handle<EntityController>& creature : SceneController::sceneController->allEntities.Copy()) {
        if (!creature) return;
        const EntityState& state = *creature->entityState;
        const int rule = state.dayNightSleepWake;
        const bool sleeps = isDay && (rule == 2 || (rule == 3 && !underGround) || rule == 4);
        const bool wakes = (rule == 2 && !isDay) || (rule == 3 && (!isDay || underGround));
        if (sleeps) creature->PutToSleep();
        else if (wakes && !state.proximityWake) creature->WakeUp();
    }
}
