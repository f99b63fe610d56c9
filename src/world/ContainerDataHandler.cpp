/*
 * Keeps the record of a scene in step with the creatures, heroes and townsfolk in its tree.
 * GetEntityInfo adds newcomers to the record and gives known townsfolk their recorded state back;
 * GetLocationsOfEntities writes places, times, music and switched-off things into it before the
 * party leaves. Names and states lie in parallel lists, so an index found by name in one is used
 * in the other. Both lists must therefore grow together.
 */
#include "world/ContainerDataHandler.h"
#include "combat/CombatController.h"
#include "core/Parts.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/ParserRecords.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "lifecycle/Database.h"
#include "platform/Animator.h"
#include "platform/AudioSource.h"
#include "platform/Clip.h"
#include "platform/SpriteRenderer.h"
#include "presentation/DayNightController.h"
#include "presentation/MusicController.h"
#include "rules/EntityStats.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"
#include "world/WandererController.h"

DESCRIBE(ContainerDataHandler);

// The registering and taking of heroes and the dog's link read the hero records through this
// handle.
void ContainerDataHandler::Created() { database = Tracker::ST->database; }

static float WorldTime() { return Clock().WorldTime(); }

static void SetPlace(EntityState& state, Vec2 place) {
    state._lookup_entityLocX = place.x;
    state._lookup_entityLocY = place.y;
}

static void Name(EntityState& state, const Object& thing) {
    state._lookup_entityName = thing.name;
    SetPlace(state, thing.Position());
}

// ---- Those who are new

void ContainerDataHandler::GetEntityInfo(SceneBase& thisScene) {
    // The containers may be missing, and a scene without one skips that kind.
    if (entityContainerTransform) RegisterCreatures(thisScene);
    if (heroContainerTransform) RegisterHeroes(thisScene);
    if (townsfolkContainerTransform) RegisterTownsfolk(thisScene);
}

static void BecomePet(EntityController& creature) {
    const std::string& pet = Progress().petName;
    // Without a pet the name is empty, and nobody is chosen.
    if (pet.empty() || creature.object.name != pet) return;
    Leader().petController = creature;
    Variables().petIdentifier = creature.object;
}

// A story may switch creatures off, and on again later. Like a trigger, whoever was ever off is on again only if it is among the
// active ones.
static bool WasOff(const SceneBase& record, const std::string& name) {
    return record._lookup_existingTriggerNames && record._lookup_existingTriggerNames.Contains(name) && !record._lookup_triggerNames.Contains(name);
}

// The dog of the caverns has a name and a record like a hero.
static void LinkDog(EntityController& creature, const List<Ref<HeroBase>>& everybody) {
    if (creature.object.name != "dog_2-1/1") return;
    EntityStats& stats = *creature.entityStats;
    // A record that is already in the list is used again, so that the dog isn't added twice.
    if (const Ref<HeroBase> known = Parser::GetHeroBase(everybody, creature.object.name)) { stats.heroBase = known; return; }
    if (!stats.heroBase) stats.heroBase = New<HeroBase>();
    stats.heroBase->originalName = "dog_2-1/1";
    stats.heroBase->renamedName = "Rurora";
    stats.heroBase->iconSize = stats.iconSize;
    everybody.Add(stats.heroBase);
}

void ContainerDataHandler::RegisterCreatures(SceneBase& record) {
    for (const Handle<Object>& child : entityContainerTransform->Children()) {
        const Handle<EntityController> creature = child->Get<EntityController>();
        if (!creature) continue;
        // Only a new name is added, with its state at the same index. For a known one the record
        // stays as it is, and the creature is merely switched off if it was off when the party
        // left.
        if (!record._lookup_entityNames.Contains(child->name)) {
            Name(*creature->entityState, *child);
            record._lookup_entities.Add(creature->entityState);
            record._lookup_entityNames.Add(child->name);
        } else if (WasOff(record, child->name)) child->SetActive(false);
        BecomePet(*creature);
        LinkDog(*creature, database->_heroBaseCollection);
    }
}

void ContainerDataHandler::RegisterHeroes(SceneBase& record) { for (const Handle<Object>& child : heroContainerTransform->Children()) if (child->Get<EntityController>()) RegisterHero(record, *child); }

// Adds a hero whom the scene doesn't know yet to four parallel lists, then links the body to its
// HeroBase whether or not it was new here.
void ContainerDataHandler::RegisterHero(SceneBase& thisScene, Object& hero) {
    EntityController& body = *hero.Get<EntityController>();
    if (!thisScene._lookup_heroNames.Contains(hero.name)) {
        Name(*body.entityState, hero);
        thisScene._lookup_heroes.Add(body.entityState);
        thisScene._lookup_heroNames.Add(hero.name);
        // Halves go to the even number: 2.5 becomes 2 and 3.5 becomes 4. The state itself got the
        // exact place from Name.
        thisScene._lookup_heroLocX.Add(HalfEven(hero.Position().x));
        thisScene._lookup_heroLocY.Add(HalfEven(hero.Position().y));
    }
    if (const Ref<HeroBase> known = Parser::GetHeroBase(database->_heroBaseCollection, hero.name)) body.entityStats->heroBase = known;
    else Party().AddHeroToDatabase(hero);
    // The record is used without a test, so AddHeroToDatabase must have left one in entityStats.
    HeroBase& known = *body.entityStats->heroBase;
    // A state that the record already has is kept, not replaced by that of the new body.
    if (!known.entityState) known.entityState = body.entityState;
}

void ContainerDataHandler::RegisterTownsfolk(SceneBase& record) {
    for (const Handle<Object>& child : townsfolkContainerTransform->Children()) {
        // PathHolder lies among the townsfolk but is no person.
        const Handle<EntityController> person = child->name == "PathHolder" ? Handle<EntityController>() : child->Get<EntityController>();
        if (!person) continue;
        const int known = record._lookup_townsfolkNames.IndexOf(child->name);
        if (known >= 0) {
            // Here the record wins: the person takes over the recorded state, and its place,
            // facing and sleep follow from that. For a newcomer it is the other way round, and the
            // record takes the person's state.
            const EntityState& state = *(person->entityState = record._lookup_townsfolk[known]);
            child->SetPosition({state._lookup_entityLocX, state._lookup_entityLocY, -1});
            // pos must follow the object, or the two would disagree about where the person stands.
            person->pos = child->Position();
            person->mySpriteRenderer->flipX = state._lookup_entityFlipX;
            person->anim->SetBool("Sleeping", state.sleeping);
            person->CheckPetrifiedState();
            // A pet may also stand among the townsfolk, but only a known person is tested here.
            BecomePet(*person);
        } else if (!person->isWanderer) {
            Name(*person->entityState, *child);
            record._lookup_townsfolk.Add(person->entityState);
            record._lookup_townsfolkNames.Add(child->name);
        }
    }
}

// ---- Before the party leaves

void ContainerDataHandler::GetLocationsOfEntities(SceneBase& thisScene) {
    // Unlike the other containers, that of the townsfolk isn't asked for, because TakeTownsfolk
    // goes through the scene's own list.
    if (entityContainerTransform) TakeCreatures(thisScene);
    if (heroContainerTransform) TakeHeroes(thisScene);
    TakeTownsfolk(thisScene);
    if (const Handle<MusicController> music = SceneController::sceneController->musicController) {
        // Without a source, a clip on it or a clip of its own, the name recorded earlier stays.
        if (music->dayMusicSource && music->dayMusicSource->clip && music->dayMusicClip) thisScene.dayClipName = music->dayMusicClip->name;
        if (music->nightMusicSource && music->nightMusicSource->clip && music->nightMusicClip) thisScene.nightClipName = music->nightMusicClip->name;
    }
    // This list is built anew each time. It must be cleared before the triggers, the chat spot and
    // TakeAbsent add to it, since a name that is missing from it can mean switched off.
    thisScene._lookup_triggerNames.Clear();
    if (triggerContainerTransform) for (const Handle<Object>& trigger : triggerContainerTransform->Children()) if (trigger->IsActive()) thisScene._lookup_triggerNames.Add(trigger->name);
    // What is being said there now has not been heard yet, and is said again.
    const GameVariables& game = Variables();
    if (game.chatIE.IsRunning() && game.chatSpot && !game.chatSpot->IsActive()) thisScene._lookup_triggerNames.Add(game.chatSpot->name);
    if (entityContainerTransform) TakeAbsent(thisScene);
}

void ContainerDataHandler::TakeAbsent(SceneBase& record) {
    if (!record._lookup_existingTriggerNames) record._lookup_existingTriggerNames = newList;
    for (const Handle<Object>& creature : entityContainerTransform->Children()) {
        const bool isKnown = record._lookup_existingTriggerNames.Contains(creature->name);
        // The two differ in two cases, and then nothing is written: active and never off needs no
        // entry, and inactive but known stays off by being absent from the triggers. If they
        // agree, an active known creature is listed as on again, and an inactive unknown one is
        // noted as having been off. WasOff reads both lists when the party returns.
        if (creature->IsActive() == isKnown) creature->IsActive() ? record._lookup_triggerNames.Add(creature->name) : record._lookup_existingTriggerNames.Add(creature->name);
    }
}

void ContainerDataHandler::TakeCreatures(SceneBase& record) {
    for (const Handle<Object>& child : entityContainerTransform->Children()) {
        const int place = record._lookup_entityNames.IndexOf(child->name);
        const Handle<EntityController> creature = child->Get<EntityController>();
        // Creatures that were never registered have no place in the lists and are passed over.
        if (place < 0 || !creature) continue;
        Ref<EntityState>& state = record._lookup_entities[place];
        // A state marked as removed after combat is kept, though its place and time are still
        // written below.
        if (!state->removedAfterCombat) state = creature->entityState;
        // A brute stands higher only while it is drawn larger.
        const bool isLifted = creature->combatController && creature->combatController->wasOffsetThisFrame;
        // Takes the lift off again, so that it isn't saved as part of the place: at a height of 5
        // with a forcedBrute of 2, the recorded height is 4.
        SetPlace(*state, Vec2(child->Position()) - Vec2{0, isLifted ? state->forcedBrute * 0.5f : 0});
        state->globalTimeRecorded = WorldTime();
    }
}

void ContainerDataHandler::TakeHeroes(SceneBase& record) {
    const List<Ref<HeroBase>>& everybody = database->_heroBaseCollection;
    // Names beyond the number of states are dropped next, so that an index found by name is valid
    // among the states too.
    if (!record._lookup_heroes) record._lookup_heroes = newList;
    while (record._lookup_heroNames.Count() > record._lookup_heroes.Count()) record._lookup_heroNames.RemoveAt(record._lookup_heroNames.Count() - 1);
    for (const Handle<Object>& child : heroContainerTransform->Children()) {
        // Only the first part of the object's name is looked up.
        const std::string name(Parts(child->name)[0]);
        const int place = record._lookup_heroNames.IndexOf(name);
        if (place < 0) continue;
        EntityState& state = *record._lookup_heroes[place];
        SetPlace(state, HalfEven(Vec2(child->Position())));
        state.globalTimeRecorded = WorldTime();
        const int number = Parser::GetHeroNum(everybody, name);
        // A hero without a record in the database has its place and time saved, and nothing more.
        if (number < 0) continue;
        // The database takes over the record that the body carries, before the facing is written
        // into it.
        if (const Ref<HeroBase> own = child->Get<EntityStats>()->heroBase) everybody[number] = own;
        everybody[number]->flipX = child->Get<SpriteRenderer>()->flipX;
    }
}

void ContainerDataHandler::TakeTownsfolk(SceneBase& record) {
    // Wanderers with a controller keep their place in that controller. The others are found by
    // name among the recorded townsfolk, and whoever isn't there is left out.
    for (const Handle<EntityController>& person : SceneController::sceneController->allTownsfolk) {
        if (!person) continue;
        const Vec2 place = person->object.Position();
        if (person->isWanderer && person->wandererController) {
            person->wandererController->locX = place.x;
            person->wandererController->locY = place.y;
        } else if (const int number = record._lookup_townsfolkNames.IndexOf(person->object.name); number >= 0) {
            // The record takes the state the person has now, and the place and time are then
            // written into that same state.
            record._lookup_townsfolk[number] = person->entityState;
            SetPlace(*person->entityState, place);
            person->entityState->globalTimeRecorded = WorldTime();
        }
    }
}
