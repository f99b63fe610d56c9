#include "world/SpawnEntites.h"
#include "combat/CombatController.h"
#include "core/Parts.h"
#include "core/GFText.h"
#include "core/HeroBase.h"
#include "core/ParserRecords.h"
#include "core/SceneBase.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "lifecycle/Database.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/NotBuilt.h"
#include "platform/Preferences.h"
#include "platform/SpriteRenderer.h"
#include "platform/Unicode.h"
#include "rules/EntityStats.h"
#include "ui/UIController.h"
#include "world/ContainerDataHandler.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

DESCRIBE(SpawnEntites);

struct SpawnEntites::Mark {
    std::string name, kind;                         // "rat_1-1/b/Petrified", "rat_1-1"
    bool isPetrified = false, isMirrored = false;
    float brute = 0;

    explicit Mark(const Object& mark) : name(mark.name), isMirrored(mark.LocalScale().x < 0) {
        if (const Handle<SpriteRenderer> picture = mark.Get<SpriteRenderer>()) isMirrored |= picture->flipX;
        const std::vector<std::string_view> parts = Parts(name);
        kind = parts[0];
        const bool isMonster = name.find('_') != name.npos;
        const std::size_t word = isMonster ? 2 : 1;
        isPetrified = parts.size() > word && parts[word] == "Petrified";
        if (parts.size() > 3 && parts[2] == "Brute") brute = GF::FixParse(parts[3]);
    }
};

void SpawnEntites::Created() {
    sceneController = SceneController::sceneController;
    if (sceneController->sceneName.find("combat") != std::string::npos) return;
    if (sceneController->containerDataHandler) entityContainer = sceneController->containerDataHandler->entityContainerTransform;
    database = Tracker::ST->database;
}

// ---- Making one

static void Face(EntityController& it, bool isMirrored) {
    it.mySpriteRenderer->flipX = it.entityState->_lookup_entityFlipX = isMirrored;
    if (it.myShadowSpriteRenderer) it.myShadowSpriteRenderer->flipX = isMirrored;
}

static void Mark_(EntityController& it, bool isPetrified, float brute) {
    it.entityState->petrified = isPetrified;
    if (brute <= 0) return;
    it.entityState->forcedBrute = brute;
    if (it.combatController) it.combatController->brute = brute + 1;
}

// The first of its kind goes to sleep as a model for all others.
Handle<Object> SpawnEntites::Reserve(const std::string& kind, const std::string& folder, const Mark*) {
    for (int i = reserveMonsters.Count() - 1; i >= 0; --i) if (reserveMonsters[i] && reserveMonsters[i]->name == kind) return reserveMonsters[i];
    const Handle<Object> origin = Content::Template("Prefabs/" + folder + "/" + kind);
    if (!origin) { Log::Warning("There is no creature \"", folder, "/", kind, "\" to put into ", sceneController->sceneName, "."); return {}; }
    const Handle<Object> model = origin->Copy(spawnLoc, entityContainer ? entityContainer->Parent() : Handle<Object>());
    model->name = kind;
    const Handle<EntityController> behaviour = model->Get<EntityController>();
    if (const Handle<EntityStats> stats = model->Get<EntityStats>()) {
        if (stats->myBuffer) stats->myBuffer->SetActive(false);
        stats->AddSpot();
        stats->AssignTraits();
    }
    model->SetActive(false);
    reserveMonsters.Add(model);
    reserveMonstersEC.Add(behaviour);
    sceneController->allEntities.Remove(behaviour);
    return model;
}

Handle<Object> SpawnEntites::MakeCreature(const std::string& kind, const std::string& folder, const Mark* mark) {
    const Handle<Object> model = Reserve(kind, folder, mark);
    if (!model) return {};
    const Handle<Object> creature = model->Copy(spawnLoc, entityContainer);
    EntityController& behaviour = *creature->Get<EntityController>();
    behaviour.entityState = DeepCopy(behaviour.entityState);
    if (mark) {
        Mark_(behaviour, mark->isPetrified, mark->brute);
        Face(behaviour, mark->isMirrored);
    }
    return creature;
}

Handle<Object> SpawnEntites::MakeCharacter(const std::string& name) {
    const Handle<Object> origin = Content::Template("Prefabs/Characters/" + name);
    if (!origin) { Log::Warning("There is nobody called \"", name, "\" to put into ", sceneController->sceneName, "."); return {}; }
    const Handle<Object> character = origin->Copy(spawnLoc, heroContainer);
    if (const Handle<EntityStats> stats = character->Get<EntityStats>(); stats && stats->myBuffer) stats->myBuffer->SetActive(false);
    if (const Handle<CombatController> fighter = character->Get<CombatController>()) fighter->SetEnabled(false);
    return character;
}

void SpawnEntites::Settle(Object& creature, const std::string& name, const Handle<Object>& container) {
    creature.name = name;
    if (container) creature.SetParent(container);
    if (creature.ChildCount() > 0) {
        creature.Child(0)->name = name + "Shadow";
        creature.Child(0)->SetLayer(14);
    }
    if (const Handle<EntityController> behaviour = creature.Get<EntityController>()) {
        behaviour->SetEnabled(true);
        behaviour->mySpriteRenderer->sortingOrder = sortIncrementer;
    }
    creature.SetActive(true);
    ++sortIncrementer;
}

Handle<Object> SpawnEntites::SpawnCharacter(const std::string& thisHero, Vec3 myPosition) {
    spawnLoc = {myPosition.x, myPosition.y, -1};
    const Handle<Object> character = MakeCharacter(thisHero);
    if (!character) return {};
    Settle(*character, thisHero, sceneController->inCombat ? Handle<Object>() : heroContainer);
    const Ref<HeroBase> hero = Parser::GetHeroBase(database->_heroBaseCollection, thisHero);
    if (!hero) return character;
    const SceneBase& record = *sceneController->thisScene;
    for (int i = 0; i < record._lookup_heroNames.Count() && i < record._lookup_heroes.Count(); ++i) if (record._lookup_heroNames[i] == thisHero) hero->entityState = record._lookup_heroes[i];
    EntityStats& stats = *character->Get<EntityStats>();
    stats.heroBase = hero;
    stats.enhancedSTR = float(hero->enhancedSTR);
    stats.enhancedAGI = float(hero->enhancedAGI);
    stats.enhancedSPI = float(hero->enhancedSPI);
    stats.enhancedMND = float(hero->enhancedMND);
    stats.enhancedRES = float(hero->enhancedRES);
    stats.enhancedSPD = float(hero->enhancedSPD);
    EntityController& behaviour = *character->Get<EntityController>();
    if (!hero->entityState) hero->entityState = behaviour.entityState;
    behaviour.entityState = hero->entityState;
    return character;
}

// ---- The whole scene

void SpawnEntites::Start() {
    if (!sceneController || sceneController->inCombat || !sceneController->thisScene) return;
    for (const Handle<Object>& mark : object.Children()) mark->SetActive(false);
    if (sceneController->thisScene->firstTimeLoad) PopulateFirst();
    else PopulateAgain();
    Finish();
}

void SpawnEntites::PopulateFirst() {
    SceneBase& record = *sceneController->thisScene;
    record.firstTimeLoad = false;
    if (triggerContainer) for (const Handle<Object>& trigger : triggerContainer->Children()) if (!record._lookup_triggerNames.Contains(trigger->name)) record._lookup_triggerNames.Add(trigger->name);
    for (const Handle<Object>& place : object.Children()) {
        const Mark mark(*place);
        spawnLoc = {place->Position().x, place->Position().y, -1};
        if (mark.name.find('_') != std::string::npos) {
            const Handle<Object> creature = MakeCreature(mark.kind, "Monsters", &mark);
            if (!creature) continue;
            Settle(*creature, mark.name, entityContainer);
            creature->Get<EntityController>()->GenerateSpawnables();
        } else if (const Handle<Object> character = MakeCharacter(mark.kind)) {
            EntityController& behaviour = *character->Get<EntityController>();
            behaviour.entityState->petrified = mark.isPetrified;
            Face(behaviour, mark.isMirrored);
            Settle(*character, mark.kind, heroContainer);
        }
    }
}

void SpawnEntites::PopulateAgain() {
    AddNewMarks();
    RebuildCreatures();
    RebuildHeroes();
    SettleTriggers();
}

static bool IsInParty(const std::string& name) { return bool(Parser::GetHeroGameObject(Tracker::ST->partyController->partyMembers, name)); }

// Marks that a newer version of the game has put into the scene
void SpawnEntites::AddNewMarks() {
    SceneBase& record = *sceneController->thisScene;
    for (const Handle<Object>& place : object.Children()) {
        const Mark mark(*place);
        const Vec2 where = place->Position();
        if (mark.name.find('-') != std::string::npos) {
            if (record._lookup_entityNames.Contains(mark.name)) continue;
            const Ref<EntityState> state = New<EntityState>();
            state->_lookup_entityName = mark.name;
            state->_lookup_entityLocX = where.x;
            state->_lookup_entityLocY = where.y;
            state->_lookup_entityFlipX = mark.isMirrored;
            state->petrified = mark.isPetrified;
            state->forcedBrute = mark.brute;
            record._lookup_entities.Add(state);
            record._lookup_entityNames.Add(mark.name);
        } else if (!record._lookup_heroNames.Contains(mark.kind)) {
            const Ref<HeroBase> hero = Parser::GetHeroBase(database->_heroBaseCollection, mark.kind);
            if ((hero && (hero->waiting || hero->atKiosk)) || IsInParty(mark.name)) continue;
            const Ref<EntityState> state = hero && hero->entityState ? hero->entityState : New<EntityState>();
            if (hero) hero->entityState = state;
            state->petrified = mark.isPetrified;
            state->_lookup_entityLocX = where.x;
            state->_lookup_entityLocY = where.y;
            state->_lookup_entityFlipX = mark.isMirrored;
            record._lookup_heroes.Add(state);
            record._lookup_heroNames.Add(mark.kind);
            record._lookup_heroLocX.Add(where.x);
            record._lookup_heroLocY.Add(where.y);
        }
    }
}

void SpawnEntites::RebuildCreatures() {
    const SceneBase& record = *sceneController->thisScene;
    for (int i = 0; i < record._lookup_entityNames.Count(); ++i) {
        const std::string& name = record._lookup_entityNames[i];
        const Ref<EntityState> state = record._lookup_entities[record._lookup_entityNames.IndexOf(name)];
        if (record._lookup_entities[i]->removedAfterCombat || name.find('/') == name.npos) continue;
        spawnLoc = {state->_lookup_entityLocX, state->_lookup_entityLocY, -1};
        const std::string kind(Parts(name)[0]);
        const Handle<Object> creature = MakeCreature(kind, kind.find('_') != kind.npos ? "Monsters" : "Characters", nullptr);
        if (!creature) continue;
        EntityController& behaviour = *creature->Get<EntityController>();
        behaviour.entityState = state;
        Face(behaviour, state->_lookup_entityFlipX);
        Settle(*creature, name, entityContainer);
        behaviour.GenerateSpawnables();
    }
}

void SpawnEntites::RebuildHeroes() {
    const SceneBase& record = *sceneController->thisScene;
    for (int i = 0; i < record._lookup_heroNames.Count() && i < record._lookup_heroes.Count(); ++i) {
        const std::string& name = record._lookup_heroNames[i];
        if (IsInParty(name) || (heroContainer && heroContainer->Child(name))) continue;
        const Ref<HeroBase> hero = Parser::GetHeroBase(database->_heroBaseCollection, name);
        if (hero && hero->hasJoined && !object.Child(name) && (hero->waiting || hero->atKiosk)) continue;
        const int first = record._lookup_heroNames.IndexOf(name);
        spawnLoc = {record._lookup_heroLocX[first], record._lookup_heroLocY[first], -1};
        const Handle<Object> character = MakeCharacter(name);
        if (!character) continue;
        EntityController& behaviour = *character->Get<EntityController>();
        behaviour.entityState = record._lookup_heroes[i];
        Face(behaviour, behaviour.entityState->_lookup_entityFlipX);
        Settle(*character, name, heroContainer);
    }
}

void SpawnEntites::SettleTriggers() {
    SceneBase& record = *sceneController->thisScene;
    if (!record._lookup_triggersToEnable) record._lookup_triggersToEnable = newList;
    if (!triggerContainer) return;
    for (const Handle<Object>& trigger : triggerContainer->Children()) {
        if (!record._lookup_triggerNames.Contains(trigger->name)) trigger->SetActive(false);
        if (record._lookup_triggersToEnable.Contains(trigger->name)) trigger->SetActive(true);
    }
}

void SpawnEntites::Finish() {
    if (triggerContainer) triggerContainer->SetActive(true);
    if (sceneController->containerDataHandler) sceneController->containerDataHandler->GetEntityInfo(*sceneController->thisScene);
    sceneController->FinishedLoading();
    if (!database->autoSave || Preferences::GetFloat("AutoSave") != 1) return;
    Log::Line("AUTOAVING!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!");
    database->autoSaving = true;
    database->_savingOrLoading = "Save";
    notBuilt("Database::SetSaveIndex");
}
