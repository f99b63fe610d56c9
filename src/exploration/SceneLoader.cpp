/*
 * Carries the party into another scene. StartNewGame and TeleporTo load it at once and then set
 * the leader down with PutLeader; LoadSavedLevel takes scene and place from the saved game and
 * goes through StartNewGame. LoadNewScene loads while the old scene goes on and keeps the load in
 * `async`. The three that move the leader ask CanLoad before they change anything, whereas the
 * plain load methods do not ask.
 */
#include "exploration/SceneLoader.h"
#include "core/GameVariables.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/LoadNewArea.h"
#include "exploration/PlayerController.h"
#include "lifecycle/Database.h"
#include "lifecycle/SettingsController.h"
#include "magic/SpellDetails.h"
#include "platform/Animator.h"
#include "platform/Camera.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/Meanwhile.h"
#include "presentation/CameraController.h"
#include "presentation/DayNightController.h"
#include "ui/UIState.h"
#include "world/ContainerDataHandler.h"
#include "world/SceneController.h"

DESCRIBE(SceneLoader, LoadSavedLevel);

// ---- Loading

static void DestroyChildren(const Handle<Object>& holder) { if (holder) holder->DestroyChildren(); }

void SceneLoader::ClearBanners() {
    DestroyChildren(Shown().titlePopUpHolder);
    DestroyChildren(Shown().systemTimerHolder);
}

void SceneLoader::loadlevelNonAsync(const std::string& level) {
    ClearBanners();
    Scenes::Load(level);
}

void SceneLoader::loadlevel(const std::string& level) { Run(LoadNewScene(level, true)); }
void SceneLoader::preLoadlevelAsync(const std::string& level) { Run(LoadNewScene(level, false)); }

Routine SceneLoader::LoadNewScene(std::string level, bool allowAsyncLoad) {
    Log::Line(level, " ", allowAsyncLoad);
    const Meanwhile loads(*this, &SceneLoader::loadingAsync);
    Tracker::ST->spellDetails->CleanEnvironmentalSpells();
    DestroyChildren(Shown().titlePopUpHolder);
    // The local pointer keeps this wait on its own load even if `async` is replaced meanwhile. A
    // load that may finish is awaited until it is done; one that is held back counts as ready at
    // 0.9, since it cannot be done before its permission comes. A dropped load ends either wait.
    const std::shared_ptr<Scenes::Loading> load = async = Scenes::LoadInBackground(level, allowAsyncLoad);
    while (!load->isDropped && (allowAsyncLoad ? !load->isDone : load->progress < 0.9f)) co_await NextFrame;
}

// Has to run before the next load, while the scene controller still leads to the LoadNewArea whose
// load is held.
void SceneLoader::ReleasePendingLoad() const {
    const Handle<LoadNewArea> loader = SceneController::sceneController->loadNewArea;
    if (loadingAsync && loader && loader->async) loader->async->mayActivate = true;
}

// ---- Setting out and arriving

bool SceneLoader::CanLoad(const std::string& level) {
    if (Content::HasScene(level)) return true;
    Log::Warning("There is no scene \"", level, "\": the party stays where it is.");
    return false;
}

// Belongs before the load, as it reads the scene that is being left. StartNewGame, and with it
// LoadSavedLevel, leaves no record.
void SceneLoader::LeaveRecord() {
    SceneController& scene = **SceneController::sceneController;
    scene.containerDataHandler->GetLocationsOfEntities(*scene.thisScene);
}

void SceneLoader::PutLeader(Vec3 place) {
    PlayerController& leader = Leader();
    leader.anim->SetFloat("MoveX", 0);
    leader.anim->SetFloat("MoveY", 0);
    leader.object.SetPosition(place);
    leader.pos = place;
    leader.walkCounter = -1;
    // A longer safety is kept: 2 stays 2, while 0.2 becomes 0.5.
    leader.combatSafety = std::max(leader.combatSafety, 0.5f);             // the place that is left stands to the end of this frame, monsters and all
    leader.mainCamera->object.SetPosition({place.x + 0.5f, place.y + 0.25f, -25});
    Tracker::ST->cameraController->followTarget = leader.object;            // whatever a story showed before
}

static void ShowLoadingScreen() { if (const Handle<Object> screen = Shown().loadingScreen) screen->SetActive(true); }

void SceneLoader::StartNewGame(const std::string& level, Vec3 loadSpot) {
    if (!CanLoad(level)) return;
    Tracker::ST->spellDetails->CleanEnvironmentalSpells();
    Variables().passThroughScene = true;
    levelToLoad = level;
    // The tile is cut to whole numbers, 12.7 to 12, while PutLeader gets the spot uncut.
    playerNewLocX = int(loadSpot.x);
    playerNewLocY = int(loadSpot.y);
    loadlevelNonAsync(level);
    PutLeader(loadSpot);
    if (SceneController::sceneController) SceneController::sceneController->playerIsReady = true;
    Shown().SetWorldSpeed();
}

void SceneLoader::LoadSavedLevel() {
    const std::string level = Saved()._sceneName;
    // StartNewGame asks again, but here the question has to come before the loading screen, which
    // would otherwise appear for a scene that does not exist.
    if (!CanLoad(level)) return;
    const VariableBase& progress = Progress();
    ShowLoadingScreen();
    StartNewGame(level, {progress._playerLocationX, progress._playerLocationY, -1});
    if (const float zoom = Tracker::ST->settingsController->trueZoomValue; zoom != 1) Tracker::ST->cameraController->ZoomToNewPositionInstant(zoom);
}

// `m_locationState` has to be set before the call, because the clock gets its scene type from it.
// The held load is released and the record left first, as both steps work on the old scene. The
// leader keeps its z.
void SceneLoader::TeleporTo(int newLocX, int newLocY, const std::string& level) {
    if (!CanLoad(level)) return;
    Variables().passThroughScene = true;
    ReleasePendingLoad();
    ShowLoadingScreen();
    LeaveRecord();
    PlayerController& leader = Leader();
    leader.petController = {};
    loadlevelNonAsync(level);
    PutLeader({float(newLocX), float(newLocY), leader.object.Position().z});
    Clock().SetSceneType(NameOf(m_locationState));
    loadScene = true;
    SceneController::sceneController->playerIsReady = true;
    Tracker::ST->cameraController->ReApplyRenderTexture();
}
