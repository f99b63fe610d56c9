/*
 * Fills a scene with its creatures and characters when the party enters. At the first visit the
 * marks say who stands where; afterwards marks that the record does not know are added to it, and
 * everybody is rebuilt from the record. Each creature is copied from a sleeping model of its kind,
 * gets its name and state while still asleep, and is woken last. The place travels in spawnLoc,
 * which has to be set before Wake or SpawnCreature is called. Start keeps the order of the whole
 * arrival, with the save at its end.
 */
#include "world/SpawnEntites.h"
#include "combat/CombatController.h"
#include "core/GFText.h"
#include "core/HeroBase.h"
#include "core/ParserRecords.h"
#include "core/Parts.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "exploration/PartyController.h"
#include "lifecycle/Database.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "rules/Attributes.h"
#include "rules/EntityStats.h"
#include "world/ContainerDataHandler.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"
#include "world/SpawnController.h"

DESCRIBE(SpawnEntites);

static Ref<HeroBase> HeroCalled(const std::string& name) { return Parser::GetHeroBase(Saved()._heroBaseCollection, name); }
static bool IsInParty(const std::string& name) { return bool(Parser::GetHeroGameObject(Party().partyMembers, name)); }

// What the name of a mark, or of a recorded creature, says
static std::string KindOf(const std::string& name) { return std::string(Parts(name)[0]); }
// An underscore in the first part makes it a monster; a character's name must therefore have none.
static bool IsMonster(const std::string& name) { return KindOf(name).find('_') != std::string::npos; }

// "rat_1-1/a" leads to "Prefabs/Monsters/rat_1-1", "Zezu/Petrified" to "Prefabs/Characters/Zezu".
static std::string TemplateOf(const std::string& name) { return (IsMonster(name) ? "Prefabs/Monsters/" : "Prefabs/Characters/") + KindOf(name); }

std::string SpawnEntites::Problem(const Object* marks) const {
    // Stops at the first mark without a template; an empty text means that all marks can be
    // served.
    for (int i = 0; i < marks->ChildCount(); ++i)
        if (const std::string& mark = marks->Child(i)->name; !Content::HasTemplate(TemplateOf(mark))) return "nobody stands on the mark " + mark + ": there is no " + TemplateOf(mark);
    return {};
}

struct SpawnEntites::Mark {
    std::string name, kind;                         // "rat_1-1/b/Petrified", "rat_1-1"
    Vec2 place;
    bool isPetrified = false, isMirrored = false;
    float brute = 0;

    // Members are set in the order of their declaration, and kind is read from name, so name has
    // to stay before it. A negative width or a flipped picture each count as mirrored, and both
    // together still do.
    explicit Mark(const Object& mark) : name(mark.name), kind(KindOf(name)), place(mark.Position()), isMirrored(mark.LocalScale().x < 0) {
        if (const Handle<SpriteRenderer> picture = mark.Get<SpriteRenderer>()) isMirrored |= picture->flipX;
        const std::vector<std::string_view> parts = Parts(name);
        // A monster has its letter in between, so the word is the third part in
        // "rat_1-1/b/Petrified" but the second in "Zezu/Petrified".
        const std::size_t word = IsMonster(name) ? 2 : 1;
        isPetrified = parts.size() > word && parts[word] == "Petrified";
        if (parts.size() > 3 && parts[2] == "Brute") brute = GF::FixParse(parts[3]);
    }
};

void SpawnEntites::Created() {
    if (const Handle<ContainerDataHandler> containers = Scene().containerDataHandler) entityContainer = containers->entityContainerTransform;
}

// ---- Making one

Handle<Object> SpawnEntites::MakeAsleep(const std::string& path) {
    const Handle<Object> origin = Content::Template(path);
    if (!origin) {
        Log::Warning("There is no \"", path, "\" to put into ", Scene().sceneName, ".");
        return {};
    }
    // One sleeping parent for all copies, made at the first need. Whatever is copied into it does
    // not wake, so it can be changed before any of its own code runs.
    if (!cradle_) {
        cradle_ = Object::Make("Reserve");
        cradle_->SetActive(false);
    }
    const Handle<Object> made = origin->Copy(cradle_);
    // Asleep in its own right too: otherwise it would wake as soon as Wake moves it out of the
    // cradle, before its place is set.
    made->SetActive(false);
    if (const Handle<Object> blocker = made->Get<EntityStats>()->myBuffer) blocker->SetActive(false);       // it belongs to battles
    EntityController& behaviour = *made->Get<EntityController>();
    // Callers read and copy the state without asking whether there is one.
    if (!behaviour.entityState) behaviour.entityState = New<EntityState>();
    return made;
}

Handle<Object> SpawnEntites::Reserve(const std::string& kind) {
    // Found by its bare kind, which is why the model is renamed below. A model that is gone is
    // passed over and made anew.
    for (const Handle<Object>& known : reserveMonsters) if (known && known->name == kind) return known;
    const Handle<Object> made = MakeAsleep(TemplateOf(kind));
    if (!made) return {};
    made->name = kind;
    EntityStats& stats = *made->Get<EntityStats>();
    // Done once on the model; the copies that SpawnCreature makes start from the result.
    stats.AddSpot();
    stats.AssignTraits();
    reserveMonsters.Add(made);
    reserveMonstersEC.Add(made->Get<EntityController>());
    return made;
}

// Whatever tells it from others of its kind is set while it sleeps: it wakes as what it is.
void SpawnEntites::Wake(Object& sleeper, const std::string& name, const Ref<EntityState>& state, const Handle<Object>& container) {
    sleeper.name = name;
    if (sleeper.ChildCount() > 0) {
        sleeper.Child(0)->name = name + "Shadow";
        sleeper.Child(0)->SetLayer("Shadowcaster");
    }
    EntityController& behaviour = *sleeper.Get<EntityController>();
    behaviour.entityState = state;
    state->fleeing = false;                         // fear does not outlast a visit
    behaviour.SetEnabled(true);
    // Kept from before the waking and written back to picture, shadow and state after it, so that
    // nothing that runs on waking can turn the creature round.
    const bool isMirrored = state->_lookup_entityFlipX;
    sleeper.SetParent(container);
    sleeper.SetPosition(spawnLoc);
    sleeper.SetActive(true);

    behaviour.mySpriteRenderer->flipX = state->_lookup_entityFlipX = isMirrored;
    if (behaviour.myShadowSpriteRenderer) behaviour.myShadowSpriteRenderer->flipX = isMirrored;
    // Each one gets a higher number than the one before, beginning with 2, so no two woken here
    // share a drawing order.
    behaviour.mySpriteRenderer->sortingOrder = sortIncrementer++;
    state->_lookup_entityLocX = spawnLoc.x;
    state->_lookup_entityLocY = spawnLoc.y;
}

Handle<Object> SpawnEntites::SpawnCreature(const std::string& name, const Ref<EntityState>& state) {
    const Handle<Object> model = Reserve(KindOf(name));
    if (!model) return {};
    const Handle<Object> creature = model->Copy(cradle_);
    // The state holds what is added, the fighter the whole factor: "Brute/0.5" becomes 1.5. At 0
    // the template's own value stays.
    if (const Handle<CombatController> fighter = creature->Get<CombatController>(); fighter && state->forcedBrute > 0) fighter->brute = state->forcedBrute + 1;
    Wake(*creature, name, state, entityContainer);
    creature->Get<EntityController>()->GenerateSpawnables();
    return creature;
}

// Those who stand about do not fight.
Handle<Object> SpawnEntites::MakeHero(const std::string& name) {
    const Handle<Object> hero = MakeAsleep("Prefabs/Characters/" + name);
    if (hero) if (const Handle<CombatController> fighter = hero->Get<CombatController>()) fighter->SetEnabled(false);
    return hero;
}

Handle<Object> SpawnEntites::SpawnCharacter(const std::string& thisHero, Vec3 myPosition) {
    spawnLoc = {myPosition.x, myPosition.y, -1};
    const Handle<Object> character = MakeHero(thisHero);
    if (!character) return {};
    // A reference, so that assigning to it below changes the state that the character itself
    // holds.
    Ref<EntityState>& state = character->Get<EntityController>()->entityState;
    if (const Ref<HeroBase> hero = HeroCalled(thisHero)) {
        const SceneBase& record = *Scene().thisScene;
        // What this scene has recorded goes before the state the hero carries, and the template's
        // state is the last resort. Hero and character share one state afterwards, so a change to
        // either is seen by both.
        for (int i = 0; i < record._lookup_heroNames.Count() && i < record._lookup_heroes.Count(); ++i)
            if (record._lookup_heroNames[i] == thisHero) hero->entityState = record._lookup_heroes[i];
        if (!hero->entityState) hero->entityState = state;
        state = hero->entityState;
        EntityStats& stats = *character->Get<EntityStats>();
        stats.heroBase = hero;
        HeroAttribute::Recall(stats, *hero);
    }
    Wake(*character, thisHero, state, Scene().inCombat ? Handle<Object>() : heroContainer);
    return character;
}

// ---- The whole scene

// One that cannot be made keeps nobody else away.
void SpawnEntites::Start() {
    SceneController& scene = Scene();
    // Battlefields and scenes without a record are left alone, marks included.
    if (scene.IsBattlefield() || !scene.thisScene) return;
    object.SetActive(false);
    if (scene.thisScene->firstTimeLoad) PopulateFirst();
    else {
        // Comes before the rebuilding: new marks are merely written into the record here, and the
        // next two steps bring them to life with everybody else.
        AddNewMarks();
        RebuildCreatures();
        RebuildHeroes();
        SettleTriggers();
    }

    if (triggerContainer) triggerContainer->SetActive(true);
    if (scene.containerDataHandler) scene.containerDataHandler->GetEntityInfo(*scene.thisScene);
    scene.SpawnWanderers();
    if (entityContainer) spawnController = entityContainer->Get<SpawnController>();
    // After all others have been placed, because it counts the creatures that are there before it
    // adds any.
    if (spawnController) spawnController->Setup();
    scene.FinishedLoading();
    // Last, so that the save holds the scene as it was filled.
    Saved().SaveOnArrival();
}

// A state as authored for its kind, and what the mark adds to it
Ref<EntityState> SpawnEntites::StateFor(const Mark& mark, Ref<EntityState> state) const {
    // Changes the state it is given and hands the same one back; whoever passes a model's state
    // must pass a copy. Stone is set either way, while brute is written only above 0 and otherwise
    // leaves what the kind was authored with.
    state->petrified = mark.isPetrified;
    if (mark.brute > 0) state->forcedBrute = mark.brute;
    state->_lookup_entityFlipX = mark.isMirrored;
    state->_lookup_entityLocX = mark.place.x;
    state->_lookup_entityLocY = mark.place.y;
    return state;
}

void SpawnEntites::PopulateFirst() {
    SceneBase& record = *Scene().thisScene;
    record.firstTimeLoad = false;
    // Notes which triggers are awake now; SettleTriggers goes by these names at later visits.
    if (triggerContainer)
        for (const Handle<Object>& trigger : triggerContainer->Children())
            if (trigger->IsActive() && !record._lookup_triggerNames.Contains(trigger->name)) record._lookup_triggerNames.Add(trigger->name);
    for (const Handle<Object>& place : object.Children()) World::Guard(*this, place->name.c_str(), [&] {
        const Mark mark(*place);
        spawnLoc = {mark.place, -1};
        if (IsMonster(mark.name)) {
            // The monster's state is copied because the model keeps its own. A hero is made afresh
            // for this one mark, so his state can be used as it is, and he loses the rest of the
            // mark's name: "Zezu/Petrified" wakes as "Zezu".
            if (const Handle<Object> model = Reserve(mark.kind)) SpawnCreature(mark.name, StateFor(mark, DeepCopy(model->Get<EntityController>()->entityState)));
        } else if (const Handle<Object> hero = MakeHero(mark.kind)) Wake(*hero, mark.kind, StateFor(mark, hero->Get<EntityController>()->entityState), heroContainer);
    });
}

// Marks that a newer version of the game has put into the scene
void SpawnEntites::AddNewMarks() {
    const SceneBase& record = *Scene().thisScene;
    for (const Handle<Object>& place : object.Children()) {
        const Mark mark(*place);
        if (IsMonster(mark.name)) {
            // Compared by the whole name, so "rat_1-1/b" is new even if "rat_1-1/a" is known.
            // Characters are compared by their first part.
            if (record._lookup_entityNames.Contains(mark.name)) continue;
            const Handle<Object> model = Reserve(mark.kind);
            if (!model) continue;
            const Ref<EntityState> state = StateFor(mark, DeepCopy(model->Get<EntityController>()->entityState));
            state->_lookup_entityName = mark.name;
            record._lookup_entities.Add(state);
            record._lookup_entityNames.Add(mark.name);
        } else if (!record._lookup_heroNames.Contains(mark.kind) && !IsInParty(mark.kind)) {
            const Ref<HeroBase> hero = HeroCalled(mark.kind);
            // Whoever waits or is at a kiosk is not brought here by a mark.
            if (hero && (hero->waiting || hero->atKiosk)) continue;
            // A hero who already has a state keeps it, with the mark's place and looks written
            // over it.
            const Ref<EntityState> state = StateFor(mark, hero && hero->entityState ? hero->entityState : New<EntityState>());
            if (hero) hero->entityState = state;
            // These four lists belong together by position: RebuildHeroes reads all of them with
            // one index, so they must grow together.
            record._lookup_heroes.Add(state);
            record._lookup_heroNames.Add(mark.kind);
            record._lookup_heroLocX.Add(mark.place.x);
            record._lookup_heroLocY.Add(mark.place.y);
        }
    }
}

// Names without a "/" belong to creatures that the scene itself brings.
void SpawnEntites::RebuildCreatures() {
    const SceneBase& record = *Scene().thisScene;
    for (int i = 0; i < record._lookup_entityNames.Count() && i < record._lookup_entities.Count(); ++i) {
        const std::string name = record._lookup_entityNames[i];
        // One removed after combat is skipped but stays listed here, and its name keeps
        // AddNewMarks from taking its mark for a new one.
        if (record._lookup_entities[i]->removedAfterCombat || name.find('/') == name.npos) continue;
        World::Guard(*this, name.c_str(), [&] {
            const Ref<EntityState> state = record._lookup_entities[i];
            spawnLoc = {state->_lookup_entityLocX, state->_lookup_entityLocY, -1};
            SpawnCreature(name, state);
        });
    }
}

void SpawnEntites::RebuildHeroes() {
    const SceneBase& record = *Scene().thisScene;
    for (int i = 0; i < record._lookup_heroNames.Count() && i < record._lookup_heroes.Count(); ++i) {
        const std::string name = record._lookup_heroNames[i];
        // Neither a party member nor somebody who already stands here may appear twice.
        if (IsInParty(name) || (heroContainer && heroContainer->Child(name))) continue;
        // One who has joined and waits or is at a kiosk is left out, unless a mark here bears
        // exactly his name; one who trains in this scene is left out in any case.
        const Ref<HeroBase> hero = HeroCalled(name);
        // Whoever trains is elsewhere, or was put there by a post of this scene.
        if (hero && hero->hasJoined && (Scene().Trains(*hero) || (!object.Child(name) && (hero->waiting || hero->atKiosk)))) continue;
        World::Guard(*this, name.c_str(), [&] {
            spawnLoc = {record._lookup_heroLocX[i], record._lookup_heroLocY[i], -1};
            if (const Handle<Object> character = MakeHero(name)) Wake(*character, name, record._lookup_heroes[i], heroContainer);
        });
    }
}

// The record decides both ways: one that was sprung sleeps on, and one that the story has woken stays awake.
void SpawnEntites::SettleTriggers() {
    SceneBase& record = *Scene().thisScene;
    // The list may be missing from the record; it is made even if the scene has no triggers.
    if (!record._lookup_triggersToEnable) record._lookup_triggersToEnable = newList;
    if (!triggerContainer) return;
    // A name in either list wakes the trigger; one in neither is put to sleep, even if the scene
    // was authored with it awake.
    for (const Handle<Object>& trigger : triggerContainer->Children())
        trigger->SetActive(record._lookup_triggerNames.Contains(trigger->name) || record._lookup_triggersToEnable.Contains(trigger->name));
}
