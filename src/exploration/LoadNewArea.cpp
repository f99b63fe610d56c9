#include "exploration/LoadNewArea.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/ParserInventory.h"
#include "core/SceneBase.h"
#include "core/TileGeometry.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "lifecycle/Database.h"
#include "magic/SpellDetails.h"
#include "platform/Animator.h"
#include "platform/AudioSource.h"
#include "platform/Camera.h"
#include "platform/Content.h"
#include "platform/Interface.h"
#include "platform/Log.h"
#include "platform/NotBuilt.h"
#include "platform/NumberText.h"
#include "platform/Scenes.h"
#include "platform/Time.h"
#include "presentation/CameraController.h"
#include "presentation/DayNightController.h"
#include "presentation/SoundController.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "story/TriggerController.h"
#include "text/LocalizationHelper.h"
#include "ui/UIController.h"
#include "world/ContainerDataHandler.h"
#include "world/DoorController.h"
#include "world/SceneController.h"
#include "world/SecretController.h"

DESCRIBE(LoadNewArea, ActivateOnMouseDown, LoadSavedLevel);

LoadNewArea::LoadNewArea() : thisExit(New<ExitBase>()) {}

void LoadNewArea::Created() {
    checkMask = Layers::Named({"ExitLayers"});
    const Handle<SceneController> scene = SceneController::sceneController;
    if (levelName.empty() || !scene || !scene->thisScene) return;
    const Vec3 place = object.Position();
    thisExit->exitName = levelName + "/" + NumberText(place.x) + "/" + NumberText(place.y);
    thisExit->exitX = place.x;
    thisExit->exitY = place.y;
    const List<Ref<ExitBase>>& known = scene->thisScene->exitNames;
    for (int i = known.Count() - 1; i >= 0; --i) if (known[i]->exitName == thisExit->exitName) { thisExit = known[i]; return; }
    known.Add(thisExit);
}

float LoadNewArea::CheckDistToExit() {
    if (!colliderName) return 0;
    const Vec2 leader = Tracker::ST->player->Position(), exit = colliderName->object.Position();
    const auto hit = Physics::Line(leader, exit, checkMask);
    hit_ = hit ? Handle<Collider>(hit->collider) : Handle<Collider>();
    return Distance(leader, exit);
}

// ---- Pressed

bool LoadNewArea::IsRefused() const {
    const UIController& shown = *Tracker::ST->uiController;
    const PlayerController& leader = *Tracker::ST->playerController;
    if (shown.talking || shown.stashIsOpen || Tracker::ST->spellDetails->castingSpell || shown.screenIsCoveredByMenu || shown.aFloatingMenuIsOpen) return true;
    if (shown.skillAbilitySpellButtonHolder && shown.skillAbilitySpellButtonHolder->ChildCount() > 0) return true;
    if (Tracker::ST->partyController->spreading || Tracker::ST->toggleLight->camping || loadScene) return true;
    return !usingProxy && !leader.currentlyMoving && !leader.keyboardMovement && Interface::IsPointerOver();
}

// Whoever lacks what it takes is told so, and stays.
bool LoadNewArea::MayPass() const {
    for (const std::string& item : itemReqToPass) {
        if (item.empty() || Parser::FindItemInGroupInvAndChests(item) || Parser::FindItemInAllCharInv(item)) continue;
        GameVariables& game = *Tracker::ST->gameVariables;
        game.TriggerPopUp(LocalizationHelper::GetPopUp("Something Prevents You From Passing Through", "PopUps_Main"), Tracker::ST->player, {}, 2, 1, {1, 1, 1, 1}, {0, 0, 0, 1},
                          true, false, 0, false, 1, true);
        PlayerController& leader = *Tracker::ST->playerController;
        leader.StopPlayerMovement(false, false);
        leader.clickDamper = leader.upClickDamper = 15;
        return false;
    }
    return true;
}

void LoadNewArea::OnMouseDown() {
    if (IsRefused() || (CheckDistToExit() > rangeToClick && !usingProxy)) return;
    if (doorController && !doorController->destroyed && !doorController->staysOpen) {
        doorController->usingProxy = true;
        if (!doorController->open) { doorController->OnMouseDown(); return; }
    }
    usingProxy = false;
    Tracker::ST->gameVariables->tutorialObject = object;
    if (!MayPass()) return;
    if (levelName.empty()) MoveInside();
    else LeaveScene();
}

void LoadNewArea::ActivateOnMouseDown() {
    const Handle<Object> menu = Tracker::ST->uiController->locationSelectMenu;
    menu->SetActive(false);
    for (int i = 3; i < menu->ChildCount(); ++i) menu->Child(i)->Destroy();
    OnMouseDown();
}

void LoadNewArea::OnMouseUp() {
    PlayerController& leader = *Tracker::ST->playerController;
    if (leader.IsClickingOff()) return;
    leader.actionWalkLock = false;
    leader.upClickDamper = 2;
    if (CheckDistToExit() > rangeToClick && GF::GetSurroundingValidity(object.Position())) {
        leader.clickPointFloat = object.Position();
        leader.moveToExit = true;
        leader.moveToThisExit = *this;
        leader.movementList.Clear();
        leader.GoToLocation(true);
    }
    usingMoveProxy = false;
}

// ---- Going

static void PutLeader(Vec3 place) {
    PlayerController& leader = *Tracker::ST->playerController;
    leader.anim->SetFloat("MoveX", 0);
    leader.anim->SetFloat("MoveY", 0);
    leader.object.SetPosition(place);
    leader.pos = leader.lastPos = place;
    leader.movementList.Clear();
    leader.walkCounter = -1;
    if (leader.mainCamera) leader.mainCamera->object.SetPosition({float(int(place.x)) + 0.5f, float(int(place.y)) + 0.25f, -25});
}

static void PlayExitSound(int sound) { SoundController& sounds = *Tracker::ST->soundController; sounds.Play(sounds.exitSounds, sound); }

void LoadNewArea::MoveInside() {
    PlayerController& leader = *Tracker::ST->playerController;
    const Vec3 place{float(playerNewLocX), float(playerNewLocY), leader.object.Position().z};
    leader.fogDamper = 1;
    Tracker::ST->gameVariables->Run(leader.DetectFog(3, 0, 0.01f, {playerNewLocX, playerNewLocY, int(place.z)}));
    PutLeader(place);
    leader.StopPlayerMovement(false, false);
    leader.clickDamper = leader.upClickDamper = 15;
    PlayExitSound(mySound);
    Tracker::ST->partyController->PartyFollow();
}

void LoadNewArea::CaptureScene() const {
    SceneController& scene = **SceneController::sceneController;
    scene.containerDataHandler->GetLocationsOfEntities(*scene.thisScene);
    scene.ReconcileFogTiles(false);
}

// Heroes who belong to the party come along when it leaves.
void LoadNewArea::BringWaitingHeroes() const {
    const SceneController& scene = **SceneController::sceneController;
    const Handle<Object> holder = scene.containerDataHandler->heroContainerTransform;
    if (!holder) return;
    PartyController& party = *Tracker::ST->partyController;
    const List<Handle<Object>> heroes = holder->Children();
    for (int i = heroes.Count() - 1; i >= 0; --i) {
        const Handle<EntityStats> stats = heroes[i]->Get<EntityStats>();
        if (!stats || !stats->heroBase || stats->heroBase->canBeDismissed || (!stats->heroBase->waiting && !stats->heroBase->atKiosk)) continue;
        if (party.partyMembers.Count() >= 6) {
            Tracker::ST->uiController->currentTalker = party.partyMembers[0];
            party.DismissCharacter();
        }
        party.AddNewMemberToParty(heroes[i]->name, false, "", false);
    }
}

void LoadNewArea::LeaveScene() {
    if (secretController) notBuilt("SecretController::SecretFound");
    PlayerController& leader = *Tracker::ST->playerController;
    leader.upClickDamper = 2;
    if (colliderName && hit_ != colliderName) return;               // something else stands between
    if (!Content::HasScene(levelName)) {
        Log::Warning("The exit ", object.name, " leads to \"", levelName, "\", which does not exist.");
        return;
    }
    Tracker::ST->dayNightController->waitingShops.Clear();
    for (const Handle<TriggerController>& trigger : myTriggers) if (trigger) trigger->TriggerInitiate();
    if (myTrigger) {
        myTrigger->object.SetActive(true);
        myTrigger->TriggerInitiate();
    }
    Tracker::ST->gameVariables->passThroughScene = true;
    if (Tracker::ST->uiController->loadingScreen) Tracker::ST->uiController->loadingScreen->SetActive(true);
    CaptureScene();
    leader.petController = {};
    for (const Handle<StatChange>& effect : Tracker::ST->gameVariables->globalStatChangesList.Copy())
        if (effect && effect->SB->clearAfterEachScene) effect->ReturnStatsToNormal();
    BringWaitingHeroes();
    SceneController::sceneController->withinFirstSecond = true;
    loadlevelNonAsync(levelName);
    PlayExitSound(mySound);
    PutLeader({float(playerNewLocX), float(playerNewLocY), leader.object.Position().z});
    Tracker::ST->dayNightController->SetSceneType(NameOf(m_locationState));
    loadScene = true;
    SceneController::sceneController->playerIsReady = true;
    Tracker::ST->database->autoSave = true;
}

// ---- Other ways into a scene

void LoadNewArea::loadlevelNonAsync(const std::string& level) {
    levelToLoad = level;
    Scenes::Load(level);
}

void LoadNewArea::StartNewGame(const std::string& level, Vec3 loadSpot) {
    Tracker::ST->gameVariables->passThroughScene = true;
    playerNewLocX = int(loadSpot.x);
    playerNewLocY = int(loadSpot.y);
    loadlevelNonAsync(level);
    PutLeader(loadSpot);
    if (SceneController::sceneController) SceneController::sceneController->playerIsReady = true;
    Time::scale = 1;
}

void LoadNewArea::LoadSavedLevel() {
    const VariableBase& progress = *Tracker::ST->gameVariables->myVariables;
    if (Tracker::ST->uiController->loadingScreen) Tracker::ST->uiController->loadingScreen->SetActive(true);
    StartNewGame(Tracker::ST->database->_sceneName, {progress._playerLocationX, progress._playerLocationY, -1});
}

void LoadNewArea::TeleporTo(int newLocX, int newLocY, const std::string& level) {
    Tracker::ST->gameVariables->passThroughScene = true;
    if (Tracker::ST->uiController->loadingScreen) Tracker::ST->uiController->loadingScreen->SetActive(true);
    CaptureScene();
    Tracker::ST->playerController->petController = {};
    loadlevelNonAsync(level);
    PutLeader({float(newLocX), float(newLocY), Tracker::ST->player->Position().z});
    Tracker::ST->dayNightController->SetSceneType(NameOf(m_locationState));
    loadScene = true;
    SceneController::sceneController->playerIsReady = true;
}
