/*
 * Holds what the scene's class needs once: its registration, a check of its authored data and the
 * handle to the scene now shown. Other code, such as Nearby, reaches the present scene through
 * that handle and has to test it first, as it can be empty.
 */
#include "world/SceneController.h"
#include "combat/CombatCalculator.h"
#include "combat/CombatCycler.h"
#include "core/SceneBase.h"
#include "core/SkillBase.h"
#include "economy/BrewController.h"
#include "economy/RespecController.h"
#include "economy/ShopBase.h"
#include "economy/ShopController.h"
#include "exploration/LoadNewArea.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "lifecycle/Database.h"
#include "platform/Content.h"
#include "platform/Layers.h"
#include "platform/Object.h"
#include "platform/ParticleSystem.h"
#include "platform/Tilemap.h"
#include "platform/Values.h"
#include "presentation/CameraController.h"
#include "presentation/DayNightController.h"
#include "presentation/FadeToNothing.h"
#include "presentation/MusicController.h"
#include "rules/EntityStats.h"
#include "story/DialogueGraph.h"
#include "story/PlaqueController.h"
#include "story/TriggerController.h"
#include "tutorial/TutorialController.h"
#include "ui/UIController.h"
#include "world/ArcaneController.h"
#include "world/ContainerDataHandler.h"
#include "world/DoorController.h"
#include "world/EntityController.h"
#include "world/FleeController.h"
#include "world/KioskController.h"
#include "world/SecretController.h"
#include "world/SpawnEntites.h"
#include "world/StashController.h"
#include "world/ToggleController.h"

// Eight methods are registered by name along with the class; keep these names in step with the
// header.
DESCRIBE(SceneController, AnimateSceneName, AnimateSceneFromHere, ActivateMustStones, TeleportToSummoningStone, CheckForNewTriggers,
         AddDynamicStashes, RegisterSecrets, SetSceneType);

std::string SceneController::Problem(const Object*) const {
    // An empty answer means that nothing is wrong. A scene without a combatName passes, as it
    // names no battlefield. If combatName is "combat_road" and no such file is among the scenes,
    // the answer ends with "there is no combat_road".
    return combatName.empty() || Content::FileOf("scenes", combatName) ? "" : "its battles have no place: there is no " + combatName;
}

ClassWide<Handle<SceneController>> SceneController::sceneController;
