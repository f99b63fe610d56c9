#pragma once
#include "combat/CombatController.h"
#include "core/FindPathing.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/SkillBase.h"
#include "core/SkillsHolder.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "lifecycle/Database.h"
#include "lifecycle/SettingsController.h"
#include "magic/SpellDetails.h"
#include "platform/Animator.h"
#include "platform/Content.h"
#include "platform/SpriteRenderer.h"
#include "platform/Tilemap.h"
#include "presentation/SoundController.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "tests/Stage.h"
#include "ui/UIController.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

// A whole game in small: the registry with the controllers that nearly every rule asks for, an empty scene, and the heroes
// that the test adds. Whatever else a rule needs, the test puts in its place:
//
//     Game game;
//     EntityStats& kara = game.AddHero("Kara");
//     Leveler& leveler = game.Serve(game.tracker.leveler);
//
// Battles are in tests/Battle.h.
struct Game : Stage {
    Tracker& tracker = MakeRegistry();
    Database& database = Serve(tracker.database);
    SettingsController& settings = Serve(tracker.settingsController);
    SoundController& sounds = Serve(tracker.soundController);
    UIController& ui = Serve(tracker.uiController);
    SpellDetails& spells = Serve(tracker.spellDetails);
    PartyController& party = Serve(tracker.partyController);
    GameVariables& variables = MakeVariables();
    SceneController& scene = Add<SceneController>("SceneManager");

    Game();

    // A new service in its place in the registry, or wherever it is looked for.
    template <class T> T& Serve(Handle<T>& place) {
        T& service = Add<T>("service", tracker.object);
        place = service;
        return service;
    }

    static Ref<ItemBase> Item(const std::string& identifiedName, const std::string& prefabName = "") {
        const Ref<ItemBase> item = New<ItemBase>();
        item->identifiedName = identifiedName;
        item->prefabName = prefabName.empty() ? identifiedName : prefabName;
        return item;
    }
    static Handle<Object> Thing(const Ref<ItemBase>& item, Handle<Object> parent = {}) {
        const Handle<Object> thing = Object::Make(item->prefabName, parent);
        thing->Add<ItemHolder>()->itemBase = item;
        return thing;
    }

    // The same, unless somebody serves there already.
    template <class T> T& Need(Handle<T>& place) { return place ? *place : Serve(place); }

    // Joins the party as its last member: at level 1, with 10 in all attributes and 0 in all skills, full of life, and wearing
    // nothing.
    EntityStats& AddHero(const std::string& name) {
        const Handle<Object> hero = Object::Make(name);
        hero->SetActive(false);
        EntityStats& stats = *hero->Add<EntityStats>();
        hero->Add<Animator>();
        hero->Add<SpriteRenderer>();
        EntityController& controller = *hero->Add<EntityController>();
        CombatController& combatant = *hero->Add<CombatController>();
        combatant.SetEnabled(false);                                // it rests until there is a battle
        controller.isHero = true;
        controller.entityStats = stats;
        controller.combatController = combatant;
        combatant.entityController = controller;
        stats.entityController = controller;
        stats.uiController = ui;
        stats.displayName = name;
        stats.LVL = 1;
        for (float* attribute : {&stats.STR, &stats.AGI, &stats.MND, &stats.SPI, &stats.RES, &stats.SPD}) *attribute = 10;
        stats.hitPointBase = stats.hitPoints = 20;
        stats.magicPointBase = 10;

        const Ref<HeroBase> record = New<HeroBase>();
        record->originalName = record->renamedName = name;
        record->LVL = 1;
        record->hasJoined = true;
        record->formationIndex = party.partyMembers.Count();
        for (const char* skill : {"HandToHandWeapons", "Awareness", "Evasion", "OneHandedWeapons", "TwoHandedWeapons", "RangedWeapons", "MonsterLore", "Survival",
                                  "FirstAid", "Music", "Disarm", "Stealth", "Identify", "Barter", "Brew"}) {
            record->mySkills.Add(New<SkillBase>());
            record->mySkills.Last()->skillName = skill;
            record->mySkills.Last()->helperStats = {"totalMND"};        // an aptitude of 1
        }
        stats.heroBase = record;
        stats.mySkillsHolder = Object::Make("Skills", hero);
        stats.skillsHolder = stats.mySkillsHolder->Add<SkillsHolder>();
        stats.skillsHolder->mySkills = record->mySkills;
        stats.equipmentHolder = Object::Make("Equipment", hero);
        for (int i = 0; i < 12; ++i) Thing(Item("", "blank_item"), stats.equipmentHolder);
        stats.AssignWearableItems();
        database._heroBase.Add(record);
        database._heroBaseCollection.Add(record);

        party.partyMembers.Add(hero);
        party.allCharacterStats.Add(stats);
        party.allCharacterControllers.Add(controller);
        party.allCharacterCC.Add(combatant);
        if (party.partyMembers.Count() == 1) {
            ui.characterStats = stats;
            ui.currentCharacter = hero;
        }
        hero->SetActive(true);
        return stats;
    }

    // At level 1, without a dialogue and with nothing to do. What the camera sees, the scene has in its lists from the next frame on.
    EntityController& AddCreature(const std::string& name, Vec2 place, bool isMonster = false) {
        const Handle<Object> thing = Object::Make(name);
        thing->SetActive(false);
        thing->SetPosition({place, -1});
        thing->Add<Animator>();
        thing->Add<SpriteRenderer>();
        EntityStats& stats = *thing->Add<EntityStats>();
        stats.LVL = 1;
        stats.isMonster = isMonster;
        stats.skillsHolder = *thing->Add<SkillsHolder>();
        thing->Add<CombatController>()->SetEnabled(false);
        EntityController& creature = *thing->Add<EntityController>();
        creature.isMonster = isMonster;
        creature.idles = creature.works = creature.moves = false;
        thing->SetActive(true);
        return creature;
    }

    // Stands for the first hero on the way through the scene and takes what the player's hands do, with all that it asks
    // there: camera, stick, keys, torch, clock and map. The others stand behind it. One unit is 32 pixels wide on the screen.
    //
    //     game.AddHero("Kara");
    //     PlayerController& leader = game.AddLeader({2, 3});
    //     InputEvents::Click(game.OnScreen({5, 3}));
    //     game.Frames(60);
    PlayerController& AddLeader(Vec2 place = {});
    // Something that stands in the way.
    Object& Block(Vec2 place, const char* layer = "MinorObstructions", Vec2 size = {1, 1});
    // The window for messages, as players see it. Needs a leader to close it.
    AlertController& AddAlert();
    Vec2 OnScreen(Vec2 place) const;                // where the player sees a place of the scene

private:
    // The game's own content: layers, templates and texts are those that players meet.
    Tracker& MakeRegistry() {
        if (Content::Folder() != contentFolder) Content::Open(contentFolder);
        return Add<Tracker>("GameManager");
    }
    // It reads its tile names off eight painted maps in its first step.
    GameVariables& MakeVariables() {
        const Handle<Object> holder = Object::Make("GameVariables", tracker.object);
        holder->SetActive(false);
        GameVariables& made = *holder->Add<GameVariables>();
        for (int i = 0; i < 8; ++i) made.surfaceNameGenerators.Add(Add<Tilemap>("painted", holder));
        tracker.gameVariables = made;
        holder->SetActive(true);
        return made;
    }
};
