/*
 * Sends out batches of copied objects: things that drift past, the pieces of a spell, or wanderers
 * for the townsfolk. Update counts down and runs SpawnObject, which picks a kind, spreads the
 * copies over up to a second and passes each to Spawn. That places and dresses the copy, then
 * hands it to SendOff if it can flee, or to the wanderer methods. For a spell, the flight time
 * left in reachCount by SendOff decides when the attack follows.
 */
#include "world/DirectionalSpawner.h"
#include "abilities/CombatAbilities.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/SpellBase.h"
#include "core/TileGeometry.h"
#include "core/Tracker.h"
#include "lifecycle/SettingsController.h"
#include "platform/Animator.h"
#include "platform/AudioSource.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/CameraShake.h"
#include "presentation/DayNightController.h"
#include "world/ContainerDataHandler.h"
#include "world/EntityController.h"
#include "world/FleeController.h"
#include "world/SceneController.h"
#include "world/WandererController.h"
#include <limits>

DESCRIBE(DirectionalSpawner, SpawnObject);

static Handle<Object> Townsfolk() {
    const Handle<ContainerDataHandler>& containers = Scene().containerDataHandler;
    return containers ? containers->townsfolkContainerTransform : nullptr;
}

void DirectionalSpawner::Start() {
    if (!asSpell && !player) player = Tracker::ST->player;
    // Swarms of spells count on their three quarters of a second. Who waits to be called doesn't begin by itself.
    if (spawnInterval != 0.75f) spawnInterval = float(Random::Whole(spawnInEnvironment ? 0 : 1, 5));
    // Comes after the draw, which would otherwise overwrite the zero.
    if (startAtZero) spawnInterval = 0;
    particleContianer = Scene().particleContainer;
    while (spawnSpeeds.Count() < objectsToSpawn.Count()) spawnSpeeds.Add(0);
}

void DirectionalSpawner::Update() {
    if (spawnInEnvironment) spawnInterval -= Time::frame;
    const Ref<SceneBase> record = isWanderer ? Scene().thisScene : nullptr;
    // For wanderers the count in the scene's record replaces the local one, so the wait belongs to
    // the scene and not to this object.
    if (record) spawnInterval = record->spwanCounter -= Time::frame;
    if (spawnInterval <= 0) {
        Run(SpawnObject());
        spawnInterval = NextInterval();
        // With a spawnIntervalConst of 30 the next wait is 15 to 35 seconds.
        if (record) record->spwanCounter = Random::Real(spawnIntervalConst - 15, spawnIntervalConst + 5);
    }
    // SpawnObject sets the volume to 1 with each sound; from there it takes about 5.7 seconds to
    // fade out.
    if (myAudioSource) myAudioSource->volume = std::max(0.f, myAudioSource->volume - 0.175f * Time::frame);
}

float DirectionalSpawner::NextInterval() const {
    if (!intervalBasedOnTOD) return float(Random::Whole(20, 50));
    // A sunRotation of 0.5 and an intervalTOD of 4 give 2 a second, so a wait of 0.5. The cap of
    // 100 keeps the wait from going under 0.01.
    const float perSecond = std::min((1 - Clock().sunRotation) * intervalTOD, 100.f);
    // A rate of zero can't be divided by, and infinity less a frame is still infinity, so that
    // count never runs out.
    return perSecond > 0 ? 1 / perSecond : std::numeric_limits<float>::infinity();
}

int DirectionalSpawner::BatchSize() const {
    if (spawnOneAtATime) return 1;
    if (!asSpell) return Random::Whole(2, 11);
    // The level is cut to a whole number and is at least 1: 2.7 under a cap of 5 gives 6 pieces,
    // and 0.4 gives 3.
    return 3 * std::max(1, int(std::min(thisSpell->skill_Lvl, float(thisSpell->cappedLevel))));
}

bool DirectionalSpawner::MayComeNow() const {
    const DayNightController& clock = Clock();
    // When the clock says neither day nor night, nothing comes. Otherwise what holds now must be
    // allowed.
    return (clock.dayTime || clock.nightTime) && (spawnDuringDay || !clock.dayTime) && (spawnDuringNight || !clock.nightTime);
}

bool DirectionalSpawner::IsCrowded() const {
    if (!isWanderer || !Townsfolk()) return false;
    int wanderers = 0;
    // Wanderers are told apart by their object's name alone, so the objects to copy must have
    // "wanderer" in theirs.
    for (const Handle<Object>& person : Townsfolk()->Children()) wanderers += person->name.find("wanderer") != std::string::npos;
    return wanderers >= wandererMax;
}

// ---- One batch

Routine DirectionalSpawner::SpawnObject() {
    if (objectsToSpawn.IsEmpty()) co_return;
    // The local copy matters: spawnIndex is shared, and another batch may change it while this one
    // waits. In order, three kinds go 0, 1, 2 and 0 again.
    const int kind = spawnIndex = spawnInOrder ? (spawnIndex + 1) % objectsToSpawn.Count() : Random::Whole(0, objectsToSpawn.Count());
    // Clips pair with kinds by index, and a kind beyond the list is silent.
    if (playAudio && myAudioSource && kind < spawnerClips.Count()) {
        myAudioSource->volume = 1;
        myAudioSource->PlayOnce(spawnerClips[kind], 0.4f * Tracker::ST->settingsController->masterSoundVolume);
    }
    // Taken once for the whole batch, so the copies don't follow a player who moves meanwhile.
    const Vec3 centre = (useAlternatePos ? alternateTransform : player)->Position();
    if (!asSpell) destPos = centre + Vec3(Random::Real(xDest.x, xDest.y), Random::Real(yDest.x, yDest.y));
    const int size = BatchSize();
    for (int left = size; left > 0; --left) {
        // Asked again for each copy, since the time of day may change during the waits. A copy
        // that may not come is dropped without a wait.
        if (!MayComeNow()) continue;
        // Each wait is at most 1 / size, so 10 copies wait up to 0.1 seconds each and the batch
        // about a second in all.
        co_await Seconds(Random::Real(0, 1 / float(size)));
        Spawn(kind, centre, left == 1);
    }
    if (!asSpell) co_return;
    // Waits as long as the last piece flies, so that shake and attack come as it arrives.
    co_await Seconds(reachCount);
    CameraShake::Shake(0.3f, 0.04f);
    // Run by combatAbilities and not by this object, which is destroyed two seconds later.
    combatAbilities->Run(combatAbilities->DelayMagicAttack(thisSpell, 0, effectName, applyEffect, attemptEnd, endDelayTime));
    co_await Seconds(2);
    object.Destroy();
}

void DirectionalSpawner::Spawn(int kind, Vec3 centre, bool isLast) {
    // Counted before each copy, so a batch stops adding people once wandererMax is reached.
    if (IsCrowded()) return;
    // A position from the list comes first, then a random point in the bounds, and otherwise a
    // spot within 1 of the centre.
    const Handle<Object> start = spawnPositionsFromList ? spawnPositions[Random::Whole(0, spawnPositions.Count())] : Handle<Object>();
    Vec3 place = centre + Vec3(Random::Real(-1, 1), Random::Real(-1, 1));
    if (start) place = start->Position();
    else if (areaSpawn) place = GF::RandomPointInBounds(myBounds->Bounds().Centre(), myBounds->Bounds().Size() / 2);

    Object& made = *objectsToSpawn[kind]->Copy(place);
    made.SetLocalScale(made.LocalScale() * distanceScale);
    if (const Handle<Animator> anim = made.Get<Animator>(); anim && animationSpeed != 1) anim->speed = animationSpeed;
    if (const Handle<SpriteRenderer> picture = made.Get<SpriteRenderer>(); picture && !isWanderer) {
        // Kinds without an entry of their own take the common layer and order. Wanderers keep
        // those they were made with.
        picture->sortingLayer = kind < renderLayers.Count() ? renderLayers[kind] : renderLayer;
        picture->sortingOrder = kind < renderNums.Count() ? renderNums[kind] : renderNum;
        picture->flipX = place.x > destPos.x;
    }
    if (const Handle<FleeController> runner = made.Get<FleeController>()) SendOff(*runner, kind, isLast);
    if (!start && particleContianer) made.SetParent(particleContianer);
    else if (isWanderer) made.SetParent(Townsfolk());
    if (!isWanderer) return;
    EntityController& person = *made.Get<EntityController>();
    person.pos = place;
    RegisterWanderer(person);
    if (start) SetWandererOnPath(person, *start);
}

void DirectionalSpawner::SendOff(FleeController& it, int kind, bool isLast) {
    // Spell pieces end within half a unit of the target; others are off by a whole number from -5
    // to 4 on each axis.
    const auto aside = [this] { return asSpell ? Random::Real(-0.5f, 0.5f) : float(Random::Whole(-5, 5)); };
    it.destPos = {destPos.x + aside(), destPos.y + aside(), 0};
    // Start has filled spawnSpeeds up with zeros, so each kind has an entry.
    it.speed = Clamp(spawnSpeeds[kind] + (asSpell ? Random::Real(6, 15) : Random::Real(randomMin, randomMax)), minSpeed, maxSpeed);
    // A distance of 12 at speed 8 makes 1.5 seconds.
    if (isLast) reachCount = Distance(it.object.Position(), it.destPos) / it.speed;
}

// ---- Wanderers

void DirectionalSpawner::RegisterWanderer(EntityController& it) const {
    if (!it.wandererController) it.wandererController = New<WandererController>();
    WandererController& walk = *it.wandererController;
    walk.wandererName = it.object.name;
    walk.locX = it.object.Position().x;
    walk.locY = it.object.Position().y;
    walk.amountAlongPath = 0;
    // Without a scene record the wanderer still has its controller, but it isn't listed anywhere
    // here.
    if (!Scene().thisScene) return;
    List<Ref<WandererController>>& recorded = Scene().thisScene->_wandererControllers;
    if (!recorded) recorded = newList;
    // The list holds the same controller as the person, so places written into it later show in
    // the record too.
    recorded.Add(it.wandererController);
}

// Half of them come the other way.
void DirectionalSpawner::SetWandererOnPath(EntityController& it, const Object& start) const {
    WandererController& walk = *it.wandererController;
    List<Vec3> way(newList);
    // The start's siblings, in their order in the tree, are the points of the path.
    for (const Handle<Object>& place : start.Parent()->Children()) way.Add(place->Position());
    const bool isBackwards = Random::Whole(0, 2) == 1;
    // Both the walked path and the recorded one are made from this list, so it must be turned
    // before either.
    if (isBackwards) std::reverse(&way[0], &way[0] + way.Count());
    it.myPath = way;
    walk.pathX = newList;
    walk.pathY = newList;
    for (const Vec3 place : way) { walk.pathX.Add(place.x); walk.pathY.Add(place.y); }
    walk.wanderer = true;
    if (!isBackwards) return;
    // Turned round, the path begins at its former last point, so the person is moved there from
    // where Spawn put it.
    it.object.SetPosition(way[0]);
    it.pos = way[0];
}
