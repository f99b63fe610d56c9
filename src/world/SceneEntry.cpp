#include "world/SceneEntry.h"
#include "core/FindPathing.h"
#include "core/Parts.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/Named.h"
#include "core/ParserRecords.h"
#include "core/SceneBase.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/LoadNewArea.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "lifecycle/Database.h"
#include "platform/Content.h"
#include "platform/Interface.h"
#include "platform/Log.h"
#include "platform/NotBuilt.h"
#include "platform/SpriteRenderer.h"
#include "platform/Tilemap.h"
#include "platform/Time.h"
#include "presentation/CameraController.h"
#include "presentation/DayNightController.h"
#include "presentation/MusicController.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "ui/UIController.h"
#include "world/ContainerDataHandler.h"
#include "world/EntityController.h"
#include "world/KioskBase.h"
#include "world/KioskController.h"
#include "world/SceneController.h"
#include "world/SecretBase.h"
#include "world/SecretController.h"
#include "world/SpawnEntites.h"
#include "world/StashBase.h"
#include "world/StashController.h"

DESCRIBE(SceneEntry, CheckForNewTriggers, AddDynamicStashes, RegisterSecrets, SetSceneType);

// ---- As the scene is made

void SceneEntry::Created() {
    SceneController& scene = static_cast<SceneController&>(*this);
    SceneController::sceneController = scene;
    sceneManager = object;
    TakeOthers();
    playerLevelTotal = partyController ? partyController->AssessPartyLevelTotal() : 0;
    useMask = Layers::Named({"Obstructions", "Ceiling"});
    sceneName = World::SceneName();
    if (!thePlayer) return;                         // no game has begun

    playerController->StopPlayerMovement(true, true);
    playerController->pos = thePlayer->Position();
    playerController->sceneController = scene;
    playerController->loadNewArea = loadNewArea;
    playerController->findPaths->ReEnable();
    playerController->myEntityController->sceneController = scene;
    for (const Handle<EntityController>& member : partyController->allCharacterControllers) {
        member->sceneController = scene;
        if (member->findPaths) member->findPaths->ReEnable();
    }
    Time::scale = 1;
    FindRecord();
    ReconcileFogTiles(true);
    if (uiController->loadingScreen) Run(HideLoadingScreen());
    Tracker::ST->gameVariables->previousScenes.Add(sceneName);
    if (fogBlockerTilemap) fogBlockerTilemap->object.SetActive(true);

    dnController->SetSceneType(NameOf(m_locationState));
    ToggleLight& torch = *Tracker::ST->toggleLight;
    torch.torchStatus = !torch.torchStatus;         // what it was, in the light of this place
    torch.ToggleTorch(false);
    BringBackHeroes();
    if (!thisScene->kioskBases) thisScene->kioskBases = newList;
}

void SceneEntry::TakeOthers() {
    const Tracker& all = **Tracker::ST;
    uiController = all.uiController;
    if (uiController) uiController->sceneController = static_cast<SceneController&>(*this);
    thePlayer = all.player;
    playerController = all.playerController;
    camController = all.cameraController;
    partyController = all.partyController;
    dnController = all.dayNightController;
    database = all.database;
}

static float WorldTime() { return Tracker::ST->dayNightController->WorldTime(); }

void SceneEntry::FindRecord() {
    const List<Ref<SceneBase>>& visited = database->_lookupScene;
    if (Parser::SceneExist(visited, sceneName)) {
        thisScene = Parser::GetScene(visited, sceneName);
        thisScene->humidityLevel = humidtyLevel;
        return;
    }
    thisScene = New<SceneBase>();
    visited.Add(thisScene);
    thisScene->sceneName = sceneName;
    thisScene->firstTimeLoad = true;
    thisScene->oldSceneGlobalTime = WorldTime();
}

// Heroes who wait for the party stand at their places; those who train are put there by their posts.
void SceneEntry::BringBackHeroes() {
    if (!spawnEntities) return;
    for (const Handle<Object>& place : characterLocations) {
        const Ref<HeroBase> hero = Parser::GetHeroBase(database->_heroBaseCollection, place->name);
        if (!hero || !hero->waiting) continue;
        const auto trains = [&](const Handle<KioskController>& post) { return post && post->kioskBase && post->kioskBase->characterAssigned == hero->originalName; };
        bool isTraining = false;
        if (hero->atKiosk) for (const Handle<KioskController>& post : allKiosks) isTraining |= trains(post);
        if (isTraining) continue;
        hero->atKiosk = false;
        spawnEntities->SpawnCharacter(place->name, place->Position());
    }
}

Routine SceneEntry::HideLoadingScreen() {
    co_await EndOfFrame;
    co_await NextFrame;
    co_await EndOfFrame;
    uiController->loadingScreen->SetActive(false);
}

// ---- Before its first frame

void SceneEntry::Start() {
    Interface::Select({});
    inMenu = sceneName == "menu_start";
    inCombat = sceneName.find("combat") != std::string::npos;
    if (!thePlayer) return;
    CheckForNewTriggers();
    if (musicController) musicController->ChooseDayOrNightTrack(false);
    uiController->ToggleButtonLineup();
    Time::scale = 1;
    if (!inCombat) playerController->myEntityController->CheckTileType(thePlayer->Position() - Vec3(0, 0.4f));
    GameVariables& game = *Tracker::ST->gameVariables;
    if (titlePopUp && !game.exitingCombat) static_cast<SceneController&>(*this).AnimateSceneName(sceneTitle);
    game.exitingCombat = false;
    AddDynamicStashes();
    Run(CalculateBonuses());
    ChooseTorchColor();
    Run(SetFogTilesIE());
    Run(WithinFirstSecond());
    RestartTrail();
    if (inCombat || Tracker::ST->toggleLight->camping) partyController->PartyStop();
    else partyController->PartyFollow();
}

void SceneEntry::RestartTrail() {
    PlayerController& leader = *playerController;
    leader.followList.Clear();
    leader.followList.Add(thePlayer->Position());
    leader.distanceChecker = 0;
    leader.lastPos = thePlayer->Position();
}

Routine SceneEntry::CalculateBonuses() {
    co_await NextFrame;
    partyController->CalculateAllEquipmentBonuses();
    uiController->UpdateStatSlider();
}

Routine SceneEntry::WithinFirstSecond() {
    co_await EndOfFrame;
    co_await NextFrame;
    co_await EndOfFrame;
    withinFirstFrames = false;
    co_await Seconds(0.5f);
    withinFirstHalfSecond = false;
    co_await Seconds(0.5f);
    withinFirstSecond = false;
}

void SceneEntry::CheckForNewTriggers() {
    const Handle<Object> triggers = containerDataHandler ? containerDataHandler->triggerContainerTransform : Handle<Object>();
    if (!triggers) return;
    if (!thisScene->_lookup_existingTriggerNames) thisScene->_lookup_existingTriggerNames = newList;
    for (const Handle<Object>& trigger : triggers->Children())
        if (!thisScene->_lookup_existingTriggerNames.Contains(trigger->name)) {
            thisScene->_lookup_triggerNames.Add(trigger->name);
            thisScene->_lookup_existingTriggerNames.Add(trigger->name);
        }
}

void SceneEntry::AddDynamicStashes() {
    const List<Ref<StashBase>>& stashes = thisScene->sceneStashes;
    for (int i = stashes.Count() - 1; i >= 0; --i) {
        const Ref<StashBase> record = stashes[i];
        if (!record->temporary) continue;
        const Handle<Object> origin = Content::Template("Prefabs/Items/buried_stash_1");
        if (!origin) return;
        const Handle<Object> stash = origin->Copy(Vec3(record->myXLoc, record->myYLoc));
        stash->name = Parts(record->stashName)[0];
        stash->SetParent(stashContainer);
        StashController& container = *stash->Get<StashController>();
        container.noAwakeUntilReady = false;
        container.Created();
        if (!container.stashBase->empty && !container.stashBase->myItems.IsEmpty()) continue;
        stash->Destroy();
        stashes.RemoveAt(i);
    }
}

void SceneEntry::RegisterSecrets() {
    for (const Handle<Object>& secret : secretContainer->Children()) {
        SecretController& controller = *secret->Get<SecretController>();
        if (const Ref<SecretBase> known = Named::First(thisScene->sceneSecrets, &SecretBase::secretName, secret->name)) controller.thisSecret = known;
        else {
            controller.thisSecret->secretName = secret->name;
            thisScene->sceneSecrets.Add(controller.thisSecret);
        }
    }
}

Color SceneEntry::ChooseTorchColor() {
    ToggleLight& torch = *Tracker::ST->toggleLight;
    return torch.lightColor = torch.torchStatus ? torchColor : noTorchColor;
}

void SceneEntry::SetSceneType(const std::string& sceneState) { if (const auto kind = ValueOf<LocationState>(sceneState)) m_locationState = *kind; }

// ---- When everybody is there

void SceneEntry::FinishedLoading() {
    finishedLoading = true;
    GameVariables& game = *Tracker::ST->gameVariables;
    if (game.allDied) {
        partyController->SetPartyHealth(0.05f, false, true, true);
        notBuilt("Database::SetSaveIndex");
        game.allDied = false;
        return;
    }
    if (game.myVariables->savedInCamp) notBuilt("ToggleLight::ToggleCampFire");
    if (playerController) playerController->distanceThreshold = 0.25f;
}

// ---- Fog

void SceneEntry::ReconcileFogTiles(bool loadingScene) {
    const List<int>& xs = thisScene->fogBlockerRemovedX;
    const List<int>& ys = thisScene->fogBlockerRemovedY;
    if (loadingScene) {
        if (fogBlockerTilemap) for (int i = 0; i < xs.Count(); ++i) fogBlockerTilemap->SetTile({xs[i], ys[i], 0}, nullptr);
    } else for (const Cell cell : fogBlockerRemovedList) {
        xs.Add(cell.x);
        ys.Add(cell.y);
    }
}

Routine SceneEntry::SetFogTilesIE() {
    if (!fogBlockerTilemap) co_return;
    const Vec3 leader = thePlayer->Position();
    const Cell here{int(HalfEven(leader.x - 1)), int(HalfEven(leader.y - 1)), 0};
    fogBlockerTilemap->SetTile(here, nullptr);
    for (const Cell around : Tracker::ST->gameVariables->surroundingLocations) fogBlockerTilemap->SetTile({here.x + around.x, here.y + around.y, 0}, nullptr);
}
