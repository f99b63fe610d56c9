#pragma once
#include "combat/GenerateMonsterRoster.h"
#include "combat/TraitHolder.h"
#include "core/SceneBase.h"
#include "tests/Game.h"
#include "world/ContainerDataHandler.h"
#include "world/EntityState.h"
#include "world/SpawnEntites.h"

// Small scenes that the party enters, leaves and enters again. The leader's party is Kara; a test says beforehand what the scene
// holds, and may change that between two visits as a newer version of the game would:
//
//     marks["cave_rat_1-1/a"] = {5, 3};
//     Enter();
//     Leave();
//     Enter();
struct VisitTest : testing::Test {
    Game game;
    PlayerController& leader = (game.AddHero("Kara"), game.AddLeader());
    std::map<std::string, Vec2> marks;                                      // somebody stands there: SpawnEntites.h
    std::map<std::string, bool> triggers;                                   // active or not, as authored
    std::function<void(SceneController&)> fill = [](SceneController&) {};   // whatever else the scene needs, before it wakes

    VisitTest() {
        game.database.defaultSkillsHolder = game.Add<SkillsHolder>("catalogue", game.tracker.object);
        for (const char* skill : {"Awareness", "Stealth", "Evasion"}) {
            game.database.defaultSkillsHolder->mySkills.Add(New<SkillBase>());
            game.database.defaultSkillsHolder->mySkills.Last()->skillName = skill;
            game.database.defaultSkillsHolder->mySkills.Last()->helperStats = {"totalMND"};
        }
        game.database.traitHolder = game.Add<TraitHolder>("traits", game.tracker.object);
        game.Serve(game.tracker.generateMonsterRoster);
        game.tracker.object.KeepAcrossScenes();
        for (const Handle<Object>& member : game.party.partyMembers) member->KeepAcrossScenes();
    }

    static SceneController& Scene() { return **SceneController::sceneController; }
    static SceneBase& Record() { return *Scene().thisScene; }
    static Handle<Object> Holder(const char* name) { return Scene().object.Child(name); }
    static Handle<EntityController> Find(const std::string& name) {
        for (const char* holder : {"Entities", "Heroes", "Townsfolk"}) if (const Handle<Object> it = Holder(holder)->Child(name)) return it->Get<EntityController>();
        return {};
    }

    void Enter(const std::string& name = "meadow") {
        World::ReplaceScene(name, [this] { return Build(); });
        game.Frames(2);                                 // the old one ends with the first
    }
    // As exits do it
    void Leave() {
        Scene().containerDataHandler->GetLocationsOfEntities(Record());
    }

private:
    std::vector<Handle<Object>> Build() {
        const Handle<Object> top = Object::Make("SceneManager");
        SceneController& scene = *top->Add<SceneController>();
        ContainerDataHandler& holders = *top->Add<ContainerDataHandler>();
        holders.entityContainerTransform = Object::Make("Entities", top);
        holders.heroContainerTransform = Object::Make("Heroes", top);
        holders.townsfolkContainerTransform = Object::Make("Townsfolk", top);
        holders.triggerContainerTransform = Object::Make("Triggers", top);
        for (const auto& [name, isActive] : triggers) Object::Make(name, holders.triggerContainerTransform)->SetActive(isActive);
        SpawnEntites& spawner = *Object::Make("Marks", top)->Add<SpawnEntites>();
        spawner.heroContainer = holders.heroContainerTransform;
        spawner.triggerContainer = holders.triggerContainerTransform;
        for (const auto& [name, place] : marks) Object::Make(name, spawner.object)->SetPosition(place);
        scene.containerDataHandler = holders;
        scene.spawnEntities = spawner;
        fill(scene);
        return {top};
    }
};
