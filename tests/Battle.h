/*
 * Builds a fight on top of Game: a cycler with its calculator and abilities, the lists of both
 * sides, and the fighters that a test adds one by one. MakeArena makes the cycler first, and the
 * constructor then links the parts with each other. AddHero and AddEnemy enter a body in the lists
 * of its side and pass it to Join, which does what both sides have in common. BeginTurn sets whose
 * turn it is, and HandOver builds on it to let one fighter act. Add everybody before a turn
 * begins, because its targets are copied at that moment.
 */
#pragma once
#include "abilities/CombatAbilities.h"
#include "combat/CombatCalculator.h"
#include "combat/AutomaticTurns.h"
#include "combat/BattleEnd.h"
#include "combat/CombatCycler.h"
#include "combat/FeatController.h"
#include "combat/GenerateMonsterRoster.h"
#include "combat/WardMasterController.h"
#include "combat/WeaponController.h"
#include "input/BinaryChoiceController.h"
#include "core/AbilityBase.h"
#include "core/ParserRecords.h"
#include "input/ButtonHighlighter.h"
#include "input/ButtonLists.h"
#include "input/KeyMapperController.h"
#include "input/UIJoystickController.h"
#include "platform/Collider.h"
#include "platform/Element.h"
#include "platform/Random.h"
#include "presentation/CameraController.h"
#include "presentation/CombatTextRiser.h"
#include "presentation/DayNightController.h"
#include "presentation/ToggleLight.h"
#include "rules/BuffController.h"
#include "rules/Leveler.h"
#include "tests/Game.h"
#include "text/MessageQueuer.h"

// A battle in small, on an open field. Nobody acts but by the test:
//
//     Battle battle;
//     EntityStats& kara = battle.AddHero("Kara", {-1, 0});
//     EntityStats& rat = battle.AddEnemy("rat", {0, 0});
//     battle.Arm(kara, 5, 5);
//     battle.BeginTurn(kara);
//
// Both sides begin with 10 in all attributes, and with bare hands that do 1 point of damage.
struct Battle : Game {
    // Stays the first member: members are made in the order they are declared, and the next two
    // are added to the cycler's object. The base Game is complete by then, so MakeArena can use
    // its tracker, scene and ui.
    CombatCycler& cycler = MakeArena();
    CombatAbilities& abilities = *cycler.object.Add<CombatAbilities>();
    CombatCalculator& calculator = *cycler.object.Add<CombatCalculator>();
    DayNightController& clock = Need(tracker.dayNightController);

    Battle() {
        calculator.combatCycler = cycler;
        calculator.combatAbilities = cycler.combatAbilities = abilities;
        cycler.leveler = tracker.leveler;
        cycler.partyController = party;
        cycler.uiController = ui;
        cycler.SetEnabled(false);               // its frames belong to a whole arena
        abilities.combatCalculator = calculator;
        cycler.highlighterHolder = Object::Make("Highlighters");
        cycler.secondaryHighlighterHolder = Object::Make("More highlighters");
        cycler.combatCalculator = scene.combatCalculator = calculator;
        cycler.buffController = tracker.buffController;
        // Eight neighbours without the middle, row by row from the top: (-1, 1), (0, 1), (1, 1),
        // then (-1, 0), (1, 0), and last (-1, -1), (0, -1), (1, -1).
        for (int y = 1; y >= -1; --y) for (int x = -1; x <= 1; ++x) if (x || y) cycler.surroundingTiles.Add({float(x), float(y)});
        variables.damageColor.Resize(14);
        database.defaultSkillsHolder = Content::Template("Prefabs/Game/skills")->Get<SkillsHolder>();
    }

    // Hides the method of the same name in Game and calls it by its full name, as it would
    // otherwise call itself. The hero is therefore a party member as well as a fighter.
    EntityStats& AddHero(const std::string& name, Vec2 place) {
        EntityStats& stats = Game::AddHero(name);
        cycler.heroesList.Add(stats.object);
        return Join(stats, place);
    }
    EntityStats& AddEnemy(const std::string& name, Vec2 place) {
        const Handle<Object> holder = Object::Make("holder");
        // Under an inactive holder the copy stays inactive as well, until it has its name and its
        // EntityController is off. Activating the holder first would let that controller start.
        holder->SetActive(false);
        Object& body = *Content::Template("Prefabs/Game/monster")->Copy(Vec3(place, -1), holder);
        body.name = name;
        body.Get<EntityController>()->SetEnabled(false);
        holder->SetActive(true);
        EntityStats& stats = *body.Get<EntityStats>();
        cycler.enemiesList.Add(body);
        cycler.allEnemiesList.Add(body);
        cycler.enemiesCControllers.Add(stats.entityController->combatController);
        cycler.allEnemiesCC.Add(stats.entityController->combatController);
        stats.entityController->combatController->isMonster = true;
        body.Get<SpriteRenderer>()->flipX = true;               // it faces the heroes
        return Join(stats, place);
    }

    // A weapon for both hands of the game: as it is seen, and as it is worn. Give it more by its item.
    ItemBase& Arm(EntityStats& stats, float minDamage, float maxDamage, ItemBase::DamageType kind = ItemBase::DamageType::Slashing) {
        // Each call makes a new item and a new thing under equipmentHolder, then points stats and
        // fighter at them; an earlier thing remains a child there. With equal limits, such as 5
        // and 5, the weapon's own damage has no spread.
        const Ref<ItemBase> item = Item("sword");
        item->m_ItemType = ItemBase::ItemType::Weapon;
        item->m_WeaponType = ItemBase::WeaponType::OneHanded;
        item->m_DamageType = kind;
        item->criticalChance = 0;
        item->maxRange = 1;
        const Handle<Object> sword = Thing(item, stats.equipmentHolder);
        WeaponController& look = *sword->Add<WeaponController>();
        look.minDamage = minDamage;
        look.maxDamage = maxDamage;
        // The weapon has to be in its slot before the bonuses are calculated, or they would be
        // worked out from the one worn before.
        stats._ItemWeapon = sword;
        stats.CalculateEquipmentBonuses();

        CombatController& fighter = Fighter(stats);
        fighter.myWeapon = sword;
        fighter.weaponController = look;
        fighter.weaponIB = item;
        // The reference outlives the local handle, since the thing's ItemHolder and the fighter's
        // weaponIB hold the item too. Changes made through it come after the bonuses were
        // calculated.
        return *item;
    }

    // Sets the four handles to the current fighter together, so that they cannot name different
    // ones. Targets are the other side: for Kara, who is not in enemiesList, a copy of
    // enemiesList. Being a copy, it can shrink without touching the roster, but it does not gain
    // an enemy added later.
    void BeginTurn(EntityStats& stats) {
        cycler.currentEntity = stats.object;
        cycler.currentEntityStats = stats;
        cycler.currentEC = stats.entityController;
        cycler.currentEntityController = Fighter(stats);
        cycler.targetList = (cycler.enemiesList.Contains(stats.object) ? cycler.heroesList : cycler.enemiesList).Copy();
    }
    // One of its abilities, new or as it is.
    AbilityBase& Ability(EntityStats& stats, const std::string& name, float level = 1) {
        // Although const, this refers to the holder's own list, so what is added below stays with
        // the fighter. The level is set on a found ability too, and falls to 1 when none is given.
        const List<Ref<AbilityBase>>& all = stats.skillsHolder->myAbilities;
        if (!Parser::FindAbility(all, name)) {
            all.Add(New<AbilityBase>());
            all.Last()->skillName = name;
        }
        AbilityBase& ability = *Parser::GetAbilityBase(all, name);
        ability.skill_Lvl = level;
        return ability;
    }
    // All have come in. From the next frame on this one walks and takes presses.
    void HandOver(EntityStats& stats, int steps = 5) {
        BeginTurn(stats);
        Need(tracker.keyMapperController);
        Need(tracker.uiJoystickController);
        Need(tracker.binaryChoiceController).choiceActive = false;          // nothing is asked
        Need(tracker.buttonLists);
        cycler.uiController = ui;
        cycler.generateMonsterRoster = Need(tracker.generateMonsterRoster);
        cycler.SetEnabled(false);                               // clocks and keys stand still
        cycler.roundBegun = cycler.turnInProgress = true;
        cycler.actionInProgress = false;
        cycler.buttonDelayer = 0;
        CombatController& fighter = Fighter(stats);
        // Added only once, so that a fighter who gets several turns keeps the same path finder.
        if (!fighter.findPaths) fighter.findPaths = *stats.object.Add<FindPathing>();
        fighter.entityMoveSpeed = 4;
        fighter.moveAnimSpeed = fighter.animSpeed = 1;
        fighter.moveLimit = steps;
        // Made by the first call only: it keeps the path finder and the controller of whoever was
        // handed over first. A leader who is already there stays unchanged.
        if (!tracker.playerController) {                        // the leader's walking figure rests, but it knows the ways
            const Handle<Object> figure = Object::Make("Player");
            figure->SetActive(false);
            tracker.playerController = *figure->Add<PlayerController>();
            tracker.playerController->findPaths = fighter.findPaths;
            tracker.playerController->myEntityController = stats.entityController;
        }
        // Comes last, when limits, speeds and paths are set; Game::AddHero left a hero's fighter
        // disabled.
        fighter.SetEnabled(true);
    }
    static CombatController& Fighter(const EntityStats& stats) { return *stats.entityController->combatController; }

private:
    // Its own steps would build a whole arena: on the way through a scene it takes none.
    CombatCycler& MakeArena() {
        scene.sceneName = "combat_test";
        scene.inCombat = true;
        // Set before the cycler is added, so that its first step already finds it true.
        variables.passThroughScene = true;
        MakeScreen();
        Need(tracker.buffController);
        Need(tracker.buttonHighlighter);
        // Needs MakeScreen to have run, which fills tracker.messageQueuer; before that, the
        // leveler would receive an empty handle.
        Need(tracker.leveler).messageQueuer = tracker.messageQueuer;
        Need(tracker.toggleLight);
        Need(tracker.wardMasterController);
        CombatCycler& made = Add<CombatCycler>("CombatManager");
        made.object.Add<AutomaticTurns>();
        made.object.Add<BattleEnd>();
        scene.combatCycler = ui.combatCycler = made;
        return made;
    }
    // For numbers over heads, and the log.
    void MakeScreen() {
        const Handle<Object> screen = Object::Make("Canvas"), eye = Object::Make("Main Camera");
        screen->Add<Element>();
        screen->Add<Canvas>();
        ui.mainCanvas = screen;
        variables.popUpHolder = Add<Element>("Pop-ups", screen).object;
        variables.topPopUpHolder = Add<Element>("Top pop-ups", screen).object;
        variables.popUpGameObject = Content::Template("Prefabs/Game/pop_up")->Get<CombatTextRiser>();
        tracker.messageQueuer = Content::Template("Prefabs/Game/messageQueuer")->Copy(screen)->Get<MessageQueuer>();
        // Inactive until the controller knows its camera and the eye has its position, 24 units
        // away from the fighters, who stand at z -1.
        eye->SetActive(false);
        tracker.cameraController = *eye->Add<CameraController>();
        tracker.cameraController->thisCamera = *eye->Add<Camera>();
        eye->SetPosition({0, 0, -25});
        eye->SetActive(true);
    }
    // Links the fighter with the cycler and calculator, enters it in the lists shared by both
    // sides, and arms it. The body must have its final name by now, because the blocker is named
    // after it.
    EntityStats& Join(EntityStats& stats, Vec2 place) {
        stats.object.SetPosition({place, -1});
        CombatController& fighter = Fighter(stats);
        fighter.entityStats = stats;
        fighter.combatCycler = cycler;
        fighter.combatCalculator = calculator;
        fighter.anim = *stats.object.Get<Animator>();
        fighter.mySpriteRenderer = *stats.object.Get<SpriteRenderer>();
        if (!fighter.featController) fighter.featController = *stats.object.Add<FeatController>();
        // A body that brings its own blocker keeps it. Otherwise one is made, inactive, with a
        // child for each of the two blocking layers; the children are inactive with it until it is
        // switched on.
        if (!stats.myBuffer) {
            stats.myBuffer = Add<BoxCollider>("Blocker", stats.object).object;
            stats.myBuffer->SetLayer("TransparentFX");
            stats.myBuffer->SetActive(false);
            for (const char* layer : {"HeroBlocker", "MonsterBlocker"}) Add<BoxCollider>(layer, stats.myBuffer).object.SetLayer(layer);
        }
        // For a body called "rat" this gives "entityBuffer_rat", whether the blocker was brought
        // or made here.
        stats.myBuffer->name = "entityBuffer_" + stats.object.name;
        stats.myBuffer->SetPosition({place, -1});
        cycler.allEntitiesList.Add(stats.object);
        cycler.allLivingEntitiesList.Add(stats.object);
        cycler.allCombatController.Add(fighter);
        cycler.allEntityStats.Add(stats);
        // Bare hands are a weapon as well, so weapon fields are filled from the start. Arm sets
        // OneHanded, hence the kind is changed on the item it returns.
        Arm(stats, 1, 1, ItemBase::DamageType::Blunt).m_WeaponType = ItemBase::WeaponType::HandToHand;
        return stats;
    }
};
