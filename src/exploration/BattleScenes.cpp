/*
 * Carries the party from an area into a battle and back. LoadCombat ends what still runs in the
 * area, writes scene, monsters and the leader's place into the saved records, and readies heroes
 * and camera. UnloadCombat reads those records again to settle the monster's fate and put the
 * leader back. The two halves share the name in _enemyToRemove, the stored scene name and
 * location, and the flags justFled and allDied, which therefore have to last until the return is
 * done.
 */
#include "exploration/BattleScenes.h"
#include "combat/CombatController.h"
#include "core/GameVariables.h"
#include "core/ParserRecords.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "lifecycle/Database.h"
#include "magic/AbilityDetails.h"
#include "magic/SpellDetails.h"
#include "platform/Animator.h"
#include "platform/Collider.h"
#include "platform/SpriteRenderer.h"
#include "presentation/CameraController.h"
#include "presentation/DayNightController.h"
#include "presentation/SoundNames.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "ui/UIController.h"
#include "world/ContainerDataHandler.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

DESCRIBE(BattleScenes);

void BattleScenes::PreLoadCombat() {
    levelToLoad = SceneController::sceneController->combatName;
    preLoadlevelAsync(levelToLoad);
}

void BattleScenes::PreUnloadCombat() {
    // This is the name RememberArea has stored, so it names the area to return to only once
    // LoadCombat has run.
    levelToLoad = Saved()._sceneName;
    preLoadlevelAsync(levelToLoad);
}

// ---- Into the battle

void BattleScenes::EndSpells() const {
    // LoadCombat calls this before RememberArea, so the area is recorded with these spells already
    // ended.
    SpellDetails& spells = *Tracker::ST->spellDetails;
    spells.arcanSightIE.Stop();
    spells.EndArcaneSight();                        // curses of the area end with it too
    for (const Routine& condition : spells.environmentConditionSpells) condition.Stop();
    spells.CleanEnvironmentalSpells();
    spells.humidityRunning = false;
}

// Whoever flees comes back to where it was touched. By then the monster stands aside, or sleeps there: nobody is to come back onto its
// back.
static void StandAside(EntityController& monster) {
    // Searches the 49 tiles around the meeting point for the one nearest to the monster that is at
    // least 2 away from the meeting. With the meeting at (10.2, 5.4) and the monster at (11, 5),
    // tile (12, 5) is only 1.84 away and is refused, while (12, 4) is 2.28 away and wins if it is
    // free.
    const Vec2 meeting = Tracker::ST->player->Position(), own = monster.object.Position(), middle = HalfEven(meeting);
    constexpr float room = 2;
    if (Distance(meeting, own) >= room) return;
    // A monster that needs water may only be moved to a tile where FeelGround finds it. Others
    // pass on any ground.
    const auto isAtHome = [&](Vec2 tile) {
        monster.FeelGround(tile);
        return !monster.needsWater || monster.inWater;
    };
    // Without a fitting tile the monster stays where it is. The 99 exceeds any distance possible
    // here, so the first fitting tile is accepted.
    Vec2 best = own;
    float least = 99;
    for (int x = -3; x <= 3; ++x)
        for (int y = -3; y <= 3; ++y) {
            const Vec2 tile = middle + Vec2(float(x), float(y));
            const float way = Distance(own, tile);
            // The cheap distance tests come first and the ground test last, so physics is asked
            // only about tiles that could still win. On equal distance the tile found earlier is
            // kept.
            if (way >= least || Distance(meeting, tile) < room || Physics::At(tile, monster.moveMask) || Physics::IsBlocked(own, tile, monster.moveMask) || !isAtHome(tile)) continue;
            best = tile;
            least = way;
        }
    monster.object.SetPosition({best, monster.object.Position().z});
}

// The opening battle belongs to no area yet.
void BattleScenes::RememberArea() const {
    SceneController& scene = **SceneController::sceneController;
    Database& database = Saved();
    VariableBase& progress = Progress();
    database._sceneName = scene.sceneName;
    // Whom a camp had kept out of sight would take the party for an ambush, and for good.
    if (!scene.toggledEntities.IsEmpty()) scene.ToggleEnemiesWithinDistance(0, false);
    // Has to happen before GetLocationsOfEntities, or the record would hold the monster's old
    // place and the move would be lost with the scene.
    for (const Handle<EntityController>& monster : scene.allEntities) if (monster && monster->object.name == database._enemyToRemove) StandAside(*monster);
    scene.containerDataHandler->GetLocationsOfEntities(*Parser::GetScene(database._lookupScene, progress.firstIntro ? "menu_start" : scene.sceneName));
    const Vec3 place = Tracker::ST->player->Position();
    progress._playerLocationX = place.x;
    progress._playerLocationY = place.y;
    progress._playerLocationZ = place.z;
}

// A hero who cannot stand is hidden and left as is. The others lose any sitting, sleeping or
// walking pose, which would otherwise be carried into the arena.
static void ReadyForBattle(PartyController& party, int member) {
    EntityController& body = *party.allCharacterControllers[member];
    if (!party.allCharacterStats[member]->Stands()) { party.partyMembers[member]->SetActive(false); return; }
    for (const char* parameter : {"Sitting", "Sleeping", "MoveX", "MoveY"}) body.anim->SetFloat(parameter, 0);
}

void BattleScenes::LoadCombat() {
    PartyController& party = Party();
    UIController& shown = UI();
    SceneController& scene = **SceneController::sceneController;
    EndSpells();
    Saved().autoSave = Saved().runningIntro = false;
    ClearBanners();
    for (const Handle<EntityController>& member : party.allCharacterControllers) if (member->actionAlert) member->actionAlert->Destroy();
    Sounds().Play(Cues::battleBegins, 0.3f);
    if (shown.fogMaskRenderer) shown.fogMaskRenderer->object.SetActive(false);
    scene.disableAllClicking = false;
    Clock().secondsInDay = 10'000'000;             // the day waits until the battle is over
    // Comes before PutLeader, which changes the leader's depth to -1: the stored place keeps the
    // depth the leader had in the area.
    RememberArea();
    PutLeader({Vec2(Tracker::ST->player->Position()), -1});
    for (int i = 0; i < party.partyMembers.Count(); ++i) ReadyForBattle(party, i);
    if (shown.campingToggle) shown.ToggleCampingUI();
    Shown().SetWorldSpeed();
    scene.playerIsReady = false;
    CameraController& camera = *Tracker::ST->cameraController;
    if (camera.zoomIE) {
        camera.cameraIsZoomed = true;
        Tracker::ST->abilityDetails->TalentReziri();
    }
    camera.ResetCameraToOriginalSize();
    camera.FrameBattle();
}

// ---- And back

void BattleScenes::SettleMonster(const SceneBase& area) const {
    GameVariables& game = Variables();
    Database& database = Saved();
    // The name may be absent from the area's record. Then monster is null, and each branch has to
    // do without it.
    const int place = area._lookup_entityNames.IndexOf(database._enemyToRemove);
    const Ref<EntityState> monster = place < 0 ? nullptr : area._lookup_entities[place];
    if (game.justFled) {
        if (!monster || game.allDied) return;
        // After a flight the monster remains, but those already killed are taken off its
        // spawnables.
        for (const std::string& killed : game.monstersKilled) monster->mySpawnables.Remove(killed);
        monster->combatSafety = 12;                     // seconds. It stands where it met the party, who may have to pass it.
        return;
    }
    if (game.allDied) return;
    if (monster) {
        monster->removedAfterCombat = true;
        // The names and the entities are parallel lists, so the same index is removed from both.
        // Any other beaten monster keeps its entry and is only marked as removed.
        if (monster->_lookup_entityName.find("Spawned") != std::string::npos) {         // others come in its place by themselves
            area._lookup_entityNames.RemoveAt(place);
            area._lookup_entities.RemoveAt(place);
        }
    }
    database._enemyToRemove.clear();
    SceneController::sceneController->allEntities.RemoveIf([](const Handle<EntityController>& it) { return !it; });
}

static void ShowTorch(const PlayerController& leader) {
    const ToggleLight& light = *Tracker::ST->toggleLight;
    if (!light.torchStatus || !light.torchImage) return;
    if (light.torchAnimation) light.torchAnimation->object.SetActive(true);
    const Vec3 place = leader.object.Position();
    // The torch is held 0.3 to the side the leader faces and 0.3 up: at (10, 4) with a flipped
    // sprite it goes to (9.7, 4.3).
    light.torchImage->SetPosition({place.x + (leader.mySpriteRenderer->flipX ? -0.3f : 0.3f), place.y + 0.3f, 0});
}

void BattleScenes::UnloadCombat(bool) {
    GameVariables& game = Variables();
    VariableBase& progress = *game.myVariables;
    Database& database = Saved();
    PartyController& party = Party();
    PlayerController& leader = Leader();
    Show(Shown().loadingScreen, true);
    Clock().secondsInDay = 450;
    leader.abilityTicker = 10;
    ClearBanners();
    leader.object.SetActive(true);
    Tracker::ST->cameraController->inCombat = false;
    for (int i = 0; i < party.partyMembers.Count(); ++i) {
        party.partyMembers[i]->SetActive(false);
        party.allCharacterCC[i]->SetEnabled(true);
        party.allCharacterControllers[i]->inCombat = false;
    }

    // The opening battle has no stored place to return to, so a fixed one is written into the same
    // fields that are read below. SettleMonster is skipped, as there is no area record to settle.
    if (progress.firstIntro) {
        progress._playerLocationX = -25;
        progress._playerLocationY = 74;
        progress._playerLocationZ = -1;
        progress.firstIntro = false;
        // The ground gives way whoever wins: nobody loses the game before it has begun.
        if (std::exchange(game.allDied, false)) party.SetPartyHealth(0.5f, true, true, false);
    } else SettleMonster(*Parser::GetScene(database._lookupScene, database._sceneName));
    const Vec3 place{progress._playerLocationX, progress._playerLocationY, progress._playerLocationZ};
    // If all have died, the leader is put where they already are, while the camera still goes to
    // the stored place.
    PutLeader(game.allDied ? leader.object.Position() : place);
    leader.mainCamera->object.SetPosition({place.x + 0.5f, place.y + 0.25f, -25});
    ShowTorch(leader);
    leader.enteringBattle = false;
    Shown().SetWorldSpeed();
    SceneController::sceneController->playerIsReady = false;
    // Cleared last, because SettleMonster above still needs to know whether the party fled.
    game.justFled = false;
}
