/*
 * Shows a creature to the player: its idle, work and taunt animations, its sounds, the ground and
 * water at its feet and its order in the picture. Actions start through Begin, and StopAnimation
 * counts their loops until enough are done and cuts the action short. FeelGround looks up the tile
 * and leaves the surface and the water state behind; PlayFootsteps and FadeWater work from these,
 * so they follow the last ground check and not the present position. Each sound is scaled by the
 * master volume from the settings.
 */
#include "world/EntityController.h"
#include "combat/CombatController.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "lifecycle/SettingsController.h"
#include "platform/Animator.h"
#include "platform/AudioSource.h"
#include "platform/NumberText.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "platform/Tilemap.h"
#include "platform/Time.h"
#include "presentation/EntityShadow.h"
#include "presentation/FakeRimLighting.h"
#include "presentation/SoundController.h"
#include "presentation/TimeController.h"
#include "rules/EntityStats.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

// ---- Standing about

void EntityController::Begin(const char* action, const char* flag, float loopSpeed, float loops, float more, bool dailyAction) {
    lastAction = action;
    // Both counts restart, whichever action begins, because StopAnimation checks both each time.
    idleLoopsTaken = workLoopsTaken = 0;
    animDelay = 1;
    anim->SetBool(flag, true);
    pickAction = false;
    // With speed 1, two loops and 0.5 more this gives 4, and waitCounter becomes 6, or 106 for an
    // action of the daily schedule.
    actionCounter = loopSpeed * 1.75f * loops + more;
    waitCounter = actionCounter + 2 + (dailyAction ? 100 : 0);
    anim->SetBool("Constantly_Idling", false);
    anim->SetEnabled(true);
}

void EntityController::InitiateIdleAction(bool dailyAction) {
    if (entityState->sleepAfterIdle) anim->SetBool("Sleeping", true);
    // Clears what a work action may have left behind, so that the two loops don't run together.
    anim->SetBool("LoopWork", false);
    Begin("Idle", "Idling", idleSpeed, idleLoops, 0.5f, dailyAction);
    anim->SetFloat("AnimalIdleSpeed", idleSpeed);
}

void EntityController::InitiateWorkAction(bool dailyAction) {
    anim->SetBool("LoopIdle", false);
    Begin("Work", "Working", workSpeed, workLoops, 0.5f, dailyAction);
    anim->SetFloat("AnimalWorkSpeed", workSpeed);
}

void EntityController::InitiateTauntAction(bool dailyAction) {
    anim->SetBool("LoopWork", false);
    // Borrows speed and loops from idling but adds nothing: speed 1 and two loops give 3.5 instead
    // of 4.
    Begin("Taunt", "Taunt", idleSpeed, idleLoops, 0, dailyAction);
    anim->SetFloat("AnimalIdleSpeed", idleSpeed);
}

void EntityController::ActivateConstantIdling() {
    // Going to sleep shows in any of three ways, and each must stop the small motion at rest. A
    // petrified creature, or one whose alwaysIdling is not 1, keeps its flags as they are.
    const bool isFallingAsleep = transitioningToSleep || anim->GetBool("GoingToSleep") || (anim->GetBool("Idling") && entityState->sleepAfterIdle);
    if (entityState->sleeping || isFallingAsleep || anim->GetBool("Taunt")) {
        anim->SetBool("Constantly_Idling", false);
    } else if (alwaysIdling == 1 && !entityState->petrified) {
        anim->SetBool("Constantly_Idling", true);
        anim->SetFloat("AnimalConstantlyIdleSpeed", idlingSpeed);
        anim->SetEnabled(true);
    }
}

void EntityController::TurnOffAnimations() {
    for (const char* flag : {"Idling", "Working", "Constantly_Idling"}) anim->SetBool(flag, false);
    anim->SetFloat("MoveX", 0);
    anim->SetFloat("MoveY", 0);
    // A held end frame leaves the animator off, so it is switched on again for the cleared flags
    // to show.
    anim->SetEnabled(true);
}

void EntityController::ShowWay(Animator& anim, Vec2 way) {
    // Standing still has no direction, so the last one stays.
    if (way == Vec2{}) return;
    anim.SetFloat("WayX", std::abs(way.x));         // to the left it is mirrored
    anim.SetFloat("WayY", way.y);
}

// Called at the end of a pass. With two loops the first call counts 1 and swaps the flag for the
// loop flag; SetIdling or SetWorking swaps them back, and the second call counts 2 and ends the
// action. The match must be exact, and a loop count of 0 matches right after Begin.
void EntityController::FinishLoops(float& taken, float loops, const char* flag, const char* loopFlag) {
    if (anim->GetBool(flag)) {
        ++taken;
        anim->SetBool(flag, false);
        anim->SetBool(loopFlag, true);
    }
    if (taken != loops) return;
    for (const char* off : {flag, loopFlag, "Constantly_Idling"}) anim->SetBool(off, false);
    actionCounter = 0.05f;
}

void EntityController::StopAnimation() {
    // The light of a creature that falls asleep after idling goes out here.
    if (entityState->sleepAfterIdle && enhanceLight) enhanceLight->object.SetActive(false);
    FinishLoops(idleLoopsTaken, idleLoops, "Idling", "LoopIdle");
    FinishLoops(workLoopsTaken, workLoops, "Working", "LoopWork");
}

void EntityController::EndTaunt() { anim->SetBool("Taunt", false); }
void EntityController::SetIdling() { anim->SetBool("Idling", true); anim->SetBool("LoopIdle", false); }
void EntityController::SetWorking() { anim->SetBool("Working", true); anim->SetBool("LoopWork", false); }

void EntityController::HaltAnimations() {
    const bool idle = anim->GetBool("Idling") && holdIdleEndFrame, work = anim->GetBool("Working") && holdWorkEndFrame;
    if (!idle && !work) return;
    // Switching the animator off freezes the picture on its present frame until the routine below
    // releases it.
    anim->SetEnabled(false);
    Run(IncreaseLoops(idle, work));
}

Routine EntityController::IncreaseLoops(bool idle, bool) {
    // Two seconds for each full loop: 2.7 loops are cut to 2 and hold for 4 seconds. If both
    // actions are held, the idle loops decide.
    co_await Seconds(2 * TowardZero(idle ? idleLoops : workLoops));
    Run(ResetAnimationsAfterHold());
}

Routine EntityController::ResetAnimationsAfterHold() {
    co_await Seconds(0.01f);
    if (anim->IsEnabled()) co_return;               // it has long been doing something else
    TurnOffAnimations();
    if (alwaysIdling == 1) ActivateConstantIdling();
}

// ---- Sounds

static float MasterVolume() { return Tracker::ST->settingsController->masterSoundVolume; }

void EntityController::PlayActionSound(const char* flag, const List<Ref<Clip>>& sounds, float delay, bool isHeld) {
    if (isHeld) return;
    // Cleared first, so that audioClip is empty when the flag is off, time is being skipped or
    // there is no sound.
    audioClip = nullptr;
    if (!anim->GetBool(flag) || Tracker::ST->timeController->timeAdvancing || sounds.IsEmpty()) return;
    // The upper limit is not drawn itself, so the count fits as a limit for an index.
    audioClip = sounds[Random::Whole(0, sounds.Count())];
    Run(PlaySound(audioClip, 1, delay));
}

void EntityController::PlayIdling() { PlayActionSound("Idling", idleSounds, idleSoundDelay, holdIdleEndFrame && idleLoopsTaken >= 1); }
void EntityController::PlayWorking() { PlayActionSound("Working", workSounds, workSoundDelay, holdWorkEndFrame && workLoopsTaken >= 1); }
void EntityController::PlayAwaken() {
    if (!awakenSounds.IsEmpty()) Run(PlaySound(awakenSounds[Random::Whole(0, awakenSounds.Count())], 1, awakenSoundDelay));
}

// The clip is taken by value because the routine outlives its caller's variables while it waits.
Routine EntityController::PlaySound(Ref<Clip> thisClip, float playVolume, float delayTime) {
    co_await Seconds(delayTime);
    myAudioSource->PlayOnce(thisClip, playVolume * MasterVolume());
}

void EntityController::PlaySoundReg(const Ref<Clip>& thisClip, float playVolume, float) {
    // Comes from the common player and without delay, unlike PlaySound, which uses the creature's
    // own source.
    Sounds().sfxPlayer->PlayOnce(thisClip, MasterVolume() * playVolume);
}

int EntityController::PickAnother(int count) {
    // Draws until the pick differs from the last: with three sounds and 1 played before, 0 or 2
    // comes out. A single sound skips the loop, which could otherwise never end.
    int pick = Random::Whole(0, count);
    while (count > 1 && pick == lastPlayIndex) pick = Random::Whole(0, count);
    return lastPlayIndex = pick;
}

// What each ground sounds like, by the first letters of its tiles. Water is heard from the ripples; on everything else feet
// sound as on dirt.
struct Surface { std::string_view tiles, name; List<Ref<Clip>> SoundController::*steps; float volume; };
// No prefix begins another, so the order of rows doesn't matter to the search, except that the
// first row is what PlayFootsteps falls back on.
static constexpr Surface surfaces[] = {
    {"tdi", "dirt", &SoundController::footstepsDirt, 0.04f},    {"tgrav", "grit", &SoundController::footstepsGrit, 0.065f},
    {"tgras", "grass", &SoundController::footstepsGrass, 0.03f}, {"tst", "stone", &SoundController::footstepsStone, 0.2f},
    {"tw", "wood", &SoundController::footstepsWood, 0.25f},     {"tc", "carpet", &SoundController::footstepsCarpet, 0.3f},
};

void EntityController::PlayFootsteps() {
    if (!makeFootsepSounds) return;
    const SoundController& sounds = Sounds();
    // "water" has no row and so ends up with the first one, dirt.
    const Surface* ground = std::ranges::find(surfaces, surfaceType, &Surface::name);
    if (ground == std::end(surfaces)) ground = surfaces;
    const List<Ref<Clip>>& steps = !isFlying ? sounds.*ground->steps : wingSounds.IsEmpty() ? sounds.wingFlaps : wingSounds;
    if (steps.IsEmpty()) return;
    audioVolume = !isFlying ? ground->volume : wingVolume == 1 ? 0.25f : wingVolume;
    audioClip = steps[PickAnother(steps.Count())];
    // Sneaking takes a quarter off: stone at 0.2 becomes 0.15. Wings are not dampened.
    myAudioSource->PlayOnce(audioClip, audioVolume * MasterVolume() * (!isFlying && entityState->sneaking ? 0.75f : 1));
}

// ---- The ground

// The last number in a tile's name, such as 12 in "water_12", says which picture of its sheet it is.
static int PictureNumber(std::string_view sprite) {
    // Four letters are enough: "water_12" leaves "r_12", and the part after the underscore is 12.
    // Without a number there the result is 0.
    const std::string_view end = sprite.substr(sprite.size() < 4 ? 0 : sprite.size() - 4);
    return ReadWhole(end.substr(end.rfind('_') + 1)).value_or(0);
}

// Halves round to the even neighbour and then 1 is taken off: 2.5 gives cell 1 and 3.5 gives cell
// 3.
static Cell CellUnder(Vec3 place) { return {int(HalfEven(place.x)) - 1, int(HalfEven(place.y)) - 1, 0}; }

std::string EntityController::CheckTileType(Vec3 testPos) const {
    if (isFlying) return "";
    const Cell cell = CellUnder(testPos);
    const List<Handle<Tilemap>>& maps = SceneController::sceneController->avoidanceTilemaps;
    std::string tile;
    // Goes from the last map to the first and stops at the first tile found, so later maps cover
    // earlier ones. An empty name means no tile, which is also the answer for whatever flies.
    for (int i = maps.Count() - 1; i >= 0 && tile.empty(); --i) {
        if (!maps[i]) continue;
        const Vec3 origin = maps[i]->object.Position();
        tile = maps[i]->SpriteNameAt({cell.x - int(origin.x), cell.y - int(origin.y), 0});
    }
    return tile;
}

// Both the tile name and the water layer must agree. Wood can't be mistaken for it, since its
// tiles begin with "tw".
static bool IsWater(const std::string& tile, Vec3 place, Layers water) { return tile.starts_with("w") && Physics::At(place, water); }
bool EntityController::IsInWaterAt(Vec3 testPos) const { return IsWater(CheckTileType(testPos), testPos, waterMask); }

void EntityController::FeelGround(Vec3 place) {
    if (isFlying) return;
    waterFading = true;
    // Dry ground is assumed until Wade sets 1.
    fadeDestination = 0;
    // Starts from the opacity now shown, so that stepping in and out quickly doesn't make the
    // overlay jump.
    if (waterOverlay) fadeStart = waterOverlay->color.a;
    testPosInt = CellUnder(place);
    const std::string tile = previousTileName = CheckTileType(place);
    // An active creature out of view keeps its old surface, unless it stands in water; an inactive
    // one is treated as seen.
    const bool isSeen = mySpriteRenderer->IsVisible() || !object.IsActiveInScene(), isWet = foundWater = IsWater(tile, place, waterMask);
    const Surface* ground = std::ranges::find_if(surfaces, [&](const Surface& s) { return tile.starts_with(s.tiles); });
    if (isSeen && ground != std::end(surfaces)) surfaceType = ground->name;
    if (isWet) {
        surfaceType = "water";
        const List<Ref<Sprite>>& atlas = Variables().waterAtlas;
        // Pictures come in groups of eight that share one overlay: 8 to 15 all give 8 + 15 = 23.
        // If the atlas is too short, the former overlay stays.
        const int overlay = PictureNumber(tile) / 8 * 8 + 15;
        if (waterOverlay && overlay < atlas.Count()) waterOverlay->sprite = atlas[overlay];
    }
    Wade(isWet);
}

void EntityController::Wade(bool isWet) {
    inWater = isWet;
    if (entityShadows) entityShadows->waterMod = isWet ? 0.075f : 1;
    if (!isWet) return;
    fadeDestination = 1;
    if (!entityStats) return;
    entityStats->statChange.RemoveIf([](const Handle<StatChange>& effect) { return !effect; });
    // Water puts out fire. The loop runs over a copy, so it stays valid if an effect takes itself
    // off the list.
    for (const Handle<StatChange>& effect : entityStats->statChange.Copy())
        if (effect && effect->SB->statChangeTitle == "OnFire") effect->ReturnStatsToNormal();
}

void EntityController::FadeWater(float speed, int above) {
    // Needs a waterOverlay. Order and layer are set even when no fade runs, since the creature's
    // own may change at any time.
    waterOverlay->sortingOrder = mySpriteRenderer->sortingOrder + above;
    waterOverlay->sortingLayer = mySpriteRenderer->sortingLayer;
    if (!waterFading) return;
    if (fadeStart == fadeDestination) { waterFading = false; return; }
    fadeStart = MoveTowards(fadeStart, fadeDestination, speed * Time::frame);
    waterOverlay->color.a = fadeStart;
    const Vec3 place = waterOverlay->object.LocalPosition();
    // The overlay rises as it appears: at opacity 0.25 it sits 0.15 too low, at 1 exactly in
    // place.
    waterOverlay->object.SetLocalPosition({place.x, (1 - fadeStart) * -0.2f, place.z});
}

bool EntityController::HasTileAt(Vec3 place, const List<std::string>& names) const {
    // Cuts fractions off where CellUnder rounds: 3.7 gives cell 2 here and 3 there.
    const Cell cell{int(place.x) - 1, int(place.y) - 1, 0};
    for (const Handle<Tilemap>& map : avoidanceTilemaps)
        if (map) if (const Ref<Tile> tile = map->TileAt(cell); tile && names.Contains(tile->name)) return true;
    return false;
}

bool EntityController::CheckAvoidanceTiles(Vec3 testPos) const { return !avoidanceTiles.IsEmpty() && HasTileAt(testPos, avoidanceTiles); }
bool EntityController::CheckRefusalTiles(Vec3 testPos) const { return !refusalTiles.IsEmpty() && HasTileAt(testPos, refusalTiles); }
// Turned round from the two above: with no names listed every place passes.
bool EntityController::CheckAdherenceTiles(Vec3 testPos) const { return adherenceTiles.IsEmpty() || HasTileAt(testPos, adherenceTiles); }

void EntityController::MakeRipples() {
    if (isFlying || rippleTimer >= 0) return;
    // On dry ground it looks again after 0.05, so ripples start soon after stepping in; in water
    // they come every 0.175 or so.
    if (!Physics::At(object.Position(), waterMask)) { rippleTimer = 0.05f; return; }
    rippleTimer = 0.175f;
    const GameVariables& game = Variables();
    if (game.rippleTrail) {
        // Set before the copy below is made. One ripple is drawn in front of the creature and the
        // other behind it, so it seems to stand in the middle.
        for (const auto& [ripple, order] : {std::pair(game.botRippleRenderer, 10), std::pair(game.topRippleRenderer, -10)}) {
            ripple->sortingLayer = "Characters";
            ripple->sortingOrder = mySpriteRenderer->sortingOrder + order;
        }
        game.rippleTrail->Copy(object.Position())->SetActive(true);
    }
    const List<Ref<Clip>>& splashes = Sounds().footstepsWater;
    if (splashes.IsEmpty()) return;
    audioVolume = 0.5f;
    myAudioSource->PlayOnce(splashes[PickAnother(splashes.Count())], audioVolume * MasterVolume());
}

// ---- In the picture

void EntityController::CheckFlip(float pos1x, float pos2x) {
    if (pos1x != pos2x) {
        // The first value is the goal and the second the present place: a goal to the left mirrors
        // the picture. Equal values keep the last direction.
        mySpriteRenderer->flipX = pos1x < pos2x;
        if (myShadowSpriteRenderer) myShadowSpriteRenderer->flipX = pos1x < pos2x;
    }
    entityState->_lookup_entityFlipX = mySpriteRenderer->flipX;
    if (combatController) combatController->FlipOutliners();
}

void EntityController::SetCharacterLayer() {
    if (!mySpriteRenderer->IsVisible()) return;
    const bool isMember = Party().partyMembers.Contains(object);
    // Lower on the screen means further in front: y 2.5 gives -190 and y 1 gives -40. A party
    // member gets 1 more and so wins a tie.
    const int order = eleveation + int(HalfEven(object.Position().y * -100)) + 60 + isMember;
    mySpriteRenderer->sortingOrder = order;
    if (entityShadows && entityShadows->fakeRimLighting) if (const Handle<SpriteMask> rim = entityShadows->fakeRimLighting->rimMaskRenderer) {
        // The range from order to order + 2 takes in the icons and the water overlay, which lie at
        // order + 1.
        rim->frontOrder = order + 2;
        rim->backOrder = order;
    }
    if (combatController) for (const Handle<SpriteRenderer>& icon : combatController->buffs) if (icon) icon->sortingOrder = order + 1;
    if (!waterOverlay) return;
    waterOverlay->sortingOrder = order + 1;
    waterOverlay->sortingLayer = mySpriteRenderer->sortingLayer;
}

Routine EntityController::Fade(float speed, float amountToFadeIn, float startingFade) {
    // MoveTowards stops exactly on the goal, so the comparison does come out equal.
    while (startingFade != amountToFadeIn) {
        // Tested on each round, because the sprite may vanish or another caller may want to stop
        // the fade during the wait.
        if (std::exchange(interruptFade, false) || !mySpriteRenderer) co_return;
        startingFade = MoveTowards(startingFade, amountToFadeIn, speed * Time::frame);
        mySpriteRenderer->OwnMaterial().SetFloat("_ShaderAlpha", startingFade);
        co_await Seconds(0.01f);
    }
}
