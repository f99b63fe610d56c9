/*
 * Handles what links a scene to the rest of the world. Waking a stone sets the flag by which the
 * search for the nearest one and the list of all stones choose. Teleporting searches from where
 * the leader stands, moves the leader and then loads the level. Posts and wanderers put people
 * into the scene: a hero walks to the post or is made there, and a wanderer is copied from a
 * template and sent along a saved path.
 */
#include "world/SceneController.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/ParserRecords.h"
#include "core/Parts.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "exploration/LoadNewArea.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "lifecycle/Database.h"
#include "platform/Content.h"
#include "presentation/CameraController.h"
#include "presentation/SoundController.h"
#include "ui/UIController.h"
#include "world/ContainerDataHandler.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/KioskBase.h"
#include "world/KioskController.h"
#include "world/SpawnEntites.h"
#include "world/StoneController.h"
#include "world/WandererController.h"
#include <set>

// ---- Summoning stones

void SceneController::ActivateStone(const std::string& summoningStoneName) {
    // A scene without a stone container has nothing to look up, and an unknown name ends here as
    // well.
    const Handle<StoneController> stone = stonesContainer ? Parser::GetSummoningStoneController(thisScene, summoningStoneName) : Handle<StoneController>();
    if (!stone) return;
    stone->thisStone->activated = true;
    Show(stone->runes, true);
    SoundController& sounds = Sounds();
    sounds.Play(sounds.soundFXBank, Parser::GetSoundNum("Stone_Activation_1"));
    if (summoningStoneName == "Journey's Beginning" || summoningStoneName == "Zizavevare") return;       // the party does not travel by them yet
    // The counts guard the indexes below: picture 2 needs at least three in the list.
    if (Shown().upperLeftButtons.Count() > 1 && Shown().subSpritesLore.Count() > 2)
        UI().ButtonPopIntoPlace(Shown().upperLeftButtons[CornerRow::Lore], "", true, Shown().subSpritesLore[2]);
}

void SceneController::ActivateKeyStone(Handle<Object> thisKeyStone) { thisKeyStone->Get<StoneController>()->ActivateKeyStone(); }

void SceneController::ActivateMustStones() {
    // Stones already awake are left out, or their sound and button would come again on each call.
    if (stonesContainer) for (const Handle<Object>& child : stonesContainer->Children())
        if (const Handle<StoneController> stone = child->Get<StoneController>(); stone && stone->activateOnLoad && !stone->thisStone->activated) ActivateStone(stone->stoneName);
}

// Keeps the best stone over several calls of Look, so one search can go through scene after scene.
// Of two equally far, the first stays.
struct SceneController::Nearest {
    Vec2 here;
    float distance = 999999;
    std::string sceneName;
    Vec3 place;

    void Look(const SceneBase& scene) {
        for (const Ref<StoneBase>& stone : scene.summoningStones) {
            const float far = Distance(here, Vec2{stone->stoneX, stone->stoneY});
            // Sleeping stones do not count, however near they are.
            if (!stone->activated || far >= distance) continue;
            distance = far;
            sceneName = scene.sceneName;
            place = {stone->stoneX, stone->stoneY, -1};
        }
    }
    bool IsFound() const { return !sceneName.empty(); }
};

void SceneController::FindNearestSceneStone() {
    Nearest nearest{thePlayer->Position()};
    nearest.Look(*thisScene);
    if (!nearest.IsFound()) {
        // The names are gathered as sets, so a scene reached by several exits is looked at once
        // per pass. The transparent comparison allows a lookup by other string types without
        // making a std::string.
        std::set<std::string, std::less<>> next, beyond;
        for (const Handle<Object>& exit : exitList)
            if (const Handle<LoadNewArea> way = exit ? exit->Get<LoadNewArea>() : nullptr; way && !way->levelName.empty()) next.insert(way->levelName);
        for (const Ref<SceneBase>& scene : database->_lookupScene) {
            if (!next.contains(scene->sceneName)) continue;
            nearest.Look(*scene);
            if (scene->summoningStones.IsEmpty()) continue;         // nobody travels on from a place without stones
            // The first part of an exit's name is taken as the scene it leads to. Those already in
            // the nearer set are left out.
            for (const Ref<ExitBase>& exit : scene->exitNames) if (const auto to = Parts(exit->exitName)[0]; !next.contains(to)) beyond.emplace(to);
        }
        for (const Ref<SceneBase>& scene : database->_lookupScene) if (beyond.contains(scene->sceneName)) nearest.Look(*scene);
    }
    stoneVector = nearest.place;
    if (nearest.IsFound()) stoneLevelName = nearest.sceneName;
}

// The leader's place is held in the object, in the controller and in the saved progress, and all
// three must agree. The camera, if there is one, follows a little off centre: for (10, 4) it
// stands at (10.5, 4.25).
void SceneController::PutLeader(Vec3 place) const {
    thePlayer->SetPosition(place);
    playerController->pos = place;
    VariableBase& progress = Progress();
    progress._playerLocationX = place.x;
    progress._playerLocationY = place.y;
    progress._playerLocationZ = -1;
    if (camController) camController->object.SetPosition({place.x + 0.5f, place.y + 0.25f, -25});
}

void SceneController::TeleportToSummoningStone() {
    // Must come before PutLeader, because the search measures from the leader's present position.
    FindNearestSceneStone();
    Variables().allDied = false;
    if (playerController->myEntityController->entityState->hidden) playerController->StealthBypass(false);
    // Done while this scene still stands and the leader has not been moved.
    if (containerDataHandler) containerDataHandler->GetLocationsOfEntities(*thisScene);
    const bool isFound = !stoneLevelName.empty();
    // Without a stone's scene to go to, the leader gets a fixed place in the caverns, and the
    // level loaded below must match that choice.
    PutLeader(isFound ? stoneVector : Vec3(-25, 74, -1));
    loadNewArea->loadlevelNonAsync(isFound ? stoneLevelName : "underground_Zezivarod_Caverns_lvl1");
}

List<Ref<StoneBase>> SceneController::GetAllStones(bool foundOnly) const {
    const List<Ref<StoneBase>> stones(newList);
    std::set<std::string> names;
    // The flag is tested before the name is entered. With foundOnly, a sleeping stone therefore
    // does not use up its name, and an awake one of the same name in a later scene still gets in.
    for (const Ref<SceneBase>& scene : database->_lookupScene)
        for (const Ref<StoneBase>& stone : scene->summoningStones) if ((stone->activated || !foundOnly) && names.insert(stone->stoneName).second) stones.Add(stone);
    return stones;
}

// ---- Training posts

void SceneController::UpdateKiosks() { if (!thisScene->kioskBases) thisScene->kioskBases = newList; }

void SceneController::AssignToKiosk(KioskController& thisKiosk) {
    // Nothing happens for an empty post, or before the container handler and the spawner are
    // there.
    const std::string name = thisKiosk.kioskBase->characterAssigned;
    if (name.empty() || !containerDataHandler || !spawnEntities) return;
    const Vec3 post{Vec2(thisKiosk.object.Position()), -1};
    // The record is marked first, whether the hero then walks, is set down or has to be made.
    if (const Ref<HeroBase> record = Parser::GetHeroBase(database->_heroBaseCollection, name)) record->atKiosk = true;
    const Handle<Object> holder = containerDataHandler->heroContainerTransform;
    if (const Handle<Object> hero = holder ? holder->Child(name) : nullptr) {
        EntityController& walker = *hero->Get<EntityController>();
        // If no way leads there, the hero is set on the post directly; the walker's own pos has to
        // be moved along with the object.
        if (!walker.GoToLocation(post)) {
            hero->SetPosition(post);
            walker.pos = post;
        }
    } else if (const Handle<Object> made = spawnEntities->SpawnCharacter(name, post)) {
        made->SetParent(holder);
        containerDataHandler->RegisterHero(*thisScene, *made);
    }
    if (thisKiosk.trainingImage) thisKiosk.trainingImage->SetLocalPosition({0, -1, 0});
    // The hero now stands at the post, so the member of the same name in the party is removed, or
    // there would be two.
    for (const Handle<Object>& member : partyController->object.Children()) if (member->name == name) member->Destroy();
}

// ---- Wanderers

void SceneController::SpawnWanderers() {
    const Handle<Object> townsfolk = containerDataHandler ? containerDataHandler->townsfolkContainerTransform : Handle<Object>();
    if (!thisScene || !thisScene->_wandererControllers) return;
    for (const Ref<WandererController>& walk : thisScene->_wandererControllers.Copy()) {
        const Handle<Object> origin = Content::Template("Prefabs/Townsfolk/" + walk->wandererName);
        // A wanderer whose template cannot be found is left out, and the others still come.
        if (!origin) continue;
        const Handle<Object> person = origin->Copy(Vec3(walk->locX, walk->locY, -1), townsfolk);
        // The copy goes by the template's plain name, whatever name copying gave it.
        person->name = origin->name;
        const Handle<EntityController> body = person->Get<EntityController>();
        body->wandererController = walk;
        Run(SetWandererOnPath(walk, body));
    }
}

Routine SceneController::SetWandererOnPath(Ref<WandererController> wandererController, Handle<EntityController> thisEC) {
    const WandererController& walk = *wandererController;
    const List<Vec3>& way = thisEC->myPath;
    // The points go into the body's own path, behind any already there. With 5 values for x and 4
    // for y, 4 points are made.
    for (int i = 0; i < std::min(walk.pathX.Count(), walk.pathY.Count()); ++i) way.Add({walk.pathX[i], walk.pathY[i], -1});
    Vec3 place{walk.locX, walk.locY, -1};
    // Without points there is no goal, and the index below would have no valid range. The person
    // stays where it was made.
    if (way.IsEmpty()) co_return;
    // A saved amount of 7 on a path of 4 points becomes index 3, the last.
    const Vec3 goal = way[Clamp(walk.amountAlongPath, 0, way.Count() - 1)];
    if (HalfEven(Vec2(place)) == Vec2(goal)) place = goal;          // what waits for it there is found by the very spot
    thisEC->object.SetPosition(place);
    thisEC->pos = place;
    co_await Seconds(0.1f);
    // The person may have gone during the wait, so the handle is tested again.
    if (thisEC) thisEC->GoToLocation(goal);
}
