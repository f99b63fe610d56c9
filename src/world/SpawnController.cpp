/*
 * Brings monsters back into a scene as days pass. Setup gathers the models that may appear,
 * reckons how long the party was away and makes up for that time at once; Update then adds
 * fractions of a day frame by frame and tries for one more when the interval is over. Both go
 * through SpawnMonster, which draws from the lists that Setup fills and writes the newcomer into
 * the scene's record, so that a later visit can rebuild it.
 */
#include "world/SpawnController.h"
#include "combat/FeatController.h"
#include "core/GameVariables.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PlayerController.h"
#include "lifecycle/Database.h"
#include "lifecycle/SettingsController.h"
#include "platform/Collider.h"
#include "platform/Content.h"
#include "platform/Random.h"
#include "platform/Time.h"
#include "presentation/DayNightController.h"
#include "presentation/TimeController.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"
#include "world/SpawnEntites.h"
#include "world/SpawnRules.h"

DESCRIBE(SpawnController);

// ---- When the party comes

void SpawnController::FindModels() {
    for (const Handle<SpawnRules>& area : spawnRuleAreas)
        for (const std::string& kind : area->whoCanSpawnHere) if (!availableToSpawn.Contains(kind)) availableToSpawn.Add(kind);
    for (const std::string& kind : availableToSpawn) {
        const Handle<Object> model = Scene().spawnEntities->Reserve(kind);
        const Handle<FeatController> traits = model ? model->Get<FeatController>() : nullptr;
        // The rate is rounded up to a number of entries in the draw: 2.5 gives three, 0 gives
        // none, and that kind is then not drawn.
        if (traits) for (int i = 0; float(i) < traits->spawnRate; ++i) spawnChooser.Add(model);
    }
}

// Whoever left half of a den alive finds it so again.
bool SpawnController::IsTooQuiet() const {
    // Newcomers are told by the ending that AssignName gives them. The half is a whole number:
    // with maxMonsters 5 it is 2, so three of the others are enough to stop the catching up.
    int placed = 0;
    for (const Handle<Object>& creature : object.Children()) placed += !creature->name.ends_with("/Spawned");
    return placed <= maxMonsters / 2 && object.ChildCount() < maxMonsters && dungeonSpawnInterval > 0;
}

void SpawnController::Setup() {
    if (Scene().inMenu) return;
    FindModels();
    const float now = Clock().WorldTime();
    float& lastTime = Scene().thisScene->oldSceneGlobalTime;
    // The exchange hands back the time of the last visit and stores the present one, so the same
    // days are not counted twice.
    globalTimeDiff = now - std::exchange(lastTime, now);
    const int days = Tracker::ST->settingsController->spawnTimeReducer;
    newDungeonSpawnInterval = days == 11 ? 0 : days;
    if (newDungeonSpawnInterval <= 0 || !IsTooQuiet()) return;
    const float interval = float(newDungeonSpawnInterval);
    // With an interval of 3 and 10 days away, the tries are for days 3, 6 and 9, and the counter
    // goes on from 1. The due day grows even if nobody could be placed, so the loop ends.
    for (float due = interval; due <= globalTimeDiff && object.ChildCount() < maxMonsters; due += interval) SpawnMonster();
    spawnCounter = double(std::fmod(std::max(globalTimeDiff, 0.f), interval));
}

// ---- While it is there

void SpawnController::Update() {
    const DayNightController& clock = Clock();
    if (!Camps()) spawnCounter += double(Time::frame / clock.secondsInDay * clock.timeMultiplier);
    else if (const Handle<TimeController> rest = Tracker::ST->timeController; !rest || !rest->timeAdvancing) return;
    if (dungeonSpawnInterval == 0 || newDungeonSpawnInterval == 0 || spawnCounter <= newDungeonSpawnInterval) return;
    // Reset before the try: if there is no room, the next try comes a whole interval later.
    spawnCounter = 0;
    SpawnMonster();
}

Handle<SpawnRules> SpawnController::DrawArea(const std::string& kind) const {
    Handle<SpawnRules> area;
    for (int tries = 0; tries <= 100 && (!area || !area->whoCanSpawnHere.Contains(kind)); ++tries) area = spawnRuleAreas[Random::Whole(0, spawnRuleAreas.Count())];
    return area;
}

void SpawnController::SpawnMonster() {
    if (object.ChildCount() >= maxMonsters || spawnRuleAreas.IsEmpty() || spawnChooser.IsEmpty()) return;
    selectedToSpawn = spawnChooser[Random::Whole(0, spawnChooser.Count())];
    const List<Cell>& places = DrawArea(selectedToSpawn->name)->availableTiles;
    if (places.IsEmpty()) return;
    SpawnEntites& spawner = *Scene().spawnEntities;
    int tries = 0;
    // Ends after 100 draws, so an area full of obstacles cannot hold up the game.
    do {
        const Cell place = places[Random::Whole(0, places.Count())];
        spawner.spawnLoc = {float(place.x), float(place.y), -1};
    } while (Physics::At(spawner.spawnLoc, Variables().groundedMoveMask) && ++tries < 100);         // nobody comes into a rock or a chest
    const std::string name = AssignName(selectedToSpawn->name);
    // A copy, because the model's state serves later ones of its kind too. Creature and record
    // share this one.
    const Ref<EntityState> state = DeepCopy(selectedToSpawn->Get<EntityController>()->entityState);
    if (!spawner.SpawnCreature(name, state)) return;
    state->_lookup_entityName = name;
    Scene().thisScene->_lookup_entities.Add(state);
    Scene().thisScene->_lookup_entityNames.Add(name);
}

// The seventeenth number makes "rat_1-1/17/Spawned". The running number is kept with the saved
// game, and the "/" lets RebuildCreatures bring it back.
std::string SpawnController::AssignName(const std::string& initialName) const {
    return initialName + "/" + std::to_string(Saved()._numberIterator++) + "/Spawned";
}

Handle<EntityController> SpawnController::SpawnNewMonster(const std::string& monsterName, Vec3 spawnLoc) {
    const Handle<Object> origin = Content::Template("Prefabs/Monsters/" + monsterName);
    if (!origin) return {};
    const Handle<EntityController> monster = origin->Copy(spawnLoc)->Get<EntityController>();
    monster->GenerateSpawnables();
    Leader().combatSafety = 0;
    return monster;
}
