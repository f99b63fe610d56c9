/*
 * Runs the game's clock and what depends on it. Update adds each frame's share of a day to
 * currentTimeOfDay, which goes from 0 to 1, and to globalTime. A change between day and night
 * wakes creatures or puts them to sleep, ends effects bound to it and picks the fog ring; a new
 * step lets the party heal and drain, grows plants and queues shops for new goods. Dials and day
 * or night are worked out before the clock moves, steps after it. SetSceneType stands apart and
 * sets underGround, on which sleep and fog depend.
 */
#include "presentation/DayNightController.h"
#include "combat/CombatController.h"
#include "combat/FeatController.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "economy/ShopController.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "lifecycle/SettingsController.h"
#include "magic/SpellDetails.h"
#include "platform/Element.h"
#include "platform/Graphic.h"
#include "platform/Log.h"
#include "platform/Object.h"
#include "platform/ParticleSystem.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "platform/Values.h"
#include "platform/Widgets.h"
#include "presentation/CameraController.h"
#include "presentation/GradientGenerator.h"
#include "presentation/RotationController.h"
#include "presentation/ToggleLight.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

DESCRIBE(DayNightController, SetSceneType, SetRain);

void DayNightController::Created() {
    playerController = Tracker::ST->playerController;
    shadowingLight = Tracker::ST->shadowingLight;
    shadowingLightObj = Tracker::ST->shadowingLightObj;
    if (playerController && playerController->lightSpell) lightSpellAlphaAtStart = playerController->lightSpell->color.a;
    // The first controller is kept across scenes, so one that comes with a later scene removes
    // itself here before it sets up a sun or a clock.
    if (dayNightExists) { object.Destroy(); return; }
    dayNightExists = true;
    if (!object.IsKept()) object.KeepAcrossScenes();
    if (!proxySun) proxySun = Object::Make("proxySun", object);
    // Both trackers start equal, so the first CountSteps doesn't count the steps of the day that
    // lie before the start.
    currentTimeTracker = previousTimeTracker = StepNow();
}

void DayNightController::Start() {
    partyController = Tracker::ST->partyController;
    toggleLight = Tracker::ST->toggleLight;
    dayTime = dayMode = oldDayMode = true;
    upDownAngle = -10;
    GameVariables& game = Variables();
    // Set by hand because dayMode and oldDayMode start equal, and ChooseFogRing acts only when
    // they differ.
    game.fogTestLocations = game.fogRingTestLocationsDay;
}

void DayNightController::Update() {
    preventDoubleEvent -= Time::realFrame;
    systemTime = Time::Milliseconds();
    playTime += double(Time::realFrame);
    // Play time above runs on without a scene; everything below needs one.
    if (!SceneController::sceneController) return;
    sunRotation = std::abs(proxySun->Rotation().y);
    CheckRain();
    MoveDials();
    TellDayFromNight();
    ChooseFogRing();
    UpdateSun();
    ColorSky();
    Advance();
    if (shadowingLight) shadowingLight->color = Tracker::ST->spellDetails->etherwalkTimer < 1 ? Color{0, 0.7f, 1, 1} : toggleLight->lightColor;
    CountSteps();
    RestockShops();
    SetTirednessMeter();
}

// ---- Dials

void DayNightController::MoveDials() {
    const float radius = Tracker::ST->settingsController->simplerUI ? sunDialDistance / test1 : 20;
    for (const Handle<RotationController>& dial : rotationControllers) {
        if (!dial) continue;
        // A dial tied to neither clock keeps the angle it has.
        if (dial->tiedToDayCycle) dial->rotaterRotateAngle = (currentTimeOfDay + 0.5f) * dial->rotateSpeed;
        else if (dial->tiedToGlobalTime) dial->rotaterRotateAngle = dial->rotateSpeed * float(globalTime);
        const float angle = dial->rotaterRotateAngle;
        // The angle is in radians, and 0 puts the image at (0, radius) from the axis. With a
        // rotateSpeed of 2π, time 0.5 makes a full turn and lands there too.
        dial->rotaterImagePos->anchoredPosition = Vec2(dial->rotaterRotationAxis) + radius * Vec2{std::sin(angle), std::cos(angle)};
        // These two dials are known by their object names; under another name the multipliers
        // would no longer be updated.
        if (dial->object.name == "MoonDialGammon") {
            gammonFireMult = dial->north ? 1.25f : 1;
            gammonIceMult = dial->south ? 1.25f : 1;
            gammonHorizonMult = dial->east || dial->west ? 1.25f : 1;
        } else if (dial->object.name == "MoonDialMiala") mialaMagicMult = dial->risen ? 1.25f : 1;
    }
}

// ---- Day and night

void DayNightController::TellDayFromNight() {
    // Both bounds belong to the night: exactly 0.2 is still night and exactly 0.8 is night again.
    // Comparing with the log makes Begin run on a change, not on every frame.
    const bool isDay = currentTimeOfDay > 0.2f && currentTimeOfDay < 0.8f;
    if (isDay != (dayNightLog == "Day")) Begin(isDay);
}

void DayNightController::Begin(bool day) {
    // Must come before WakeSleepEntities, which reads the log to learn which half has begun.
    dayNightLog = day ? "Day" : "Night";
    // A day is counted when daylight begins, not at midnight.
    if (day) ++daysPassed;
    dayTime = day;
    nightTime = !day;
    WakeSleepEntities();
    const Handle<CameraController> camera = Tracker::ST->cameraController;
    if (camera && camera->nightParticles) camera->nightParticles->object.SetActive(!day);
    ResetDayDependantTraits();
}

void DayNightController::ResetDayDependantTraits() {
    // Walking through a copy keeps the loop sound should an effect leave the list while it is
    // being undone.
    for (const Handle<StatChange>& effect : Variables().globalStatChangesList.Copy())
        if (effect && effect->SB->clearAtDayNightChange) effect->ReturnStatsToNormal();
    for (const Handle<CombatController>& member : partyController->allCharacterCC) if (member->featController) member->featController->CatchUp();
}

// Some sleep by day, some only under the sky, and some are only sent to bed.
void DayNightController::WakeSleepEntities() {
    const bool isDay = dayNightLog == "Day";
    for (const Handle<EntityController>& creature : Scene().allEntities.Copy()) {
        if (!creature) continue;
        const EntityState& state = *creature->entityState;
        const int rule = state.dayNightSleepWake;
        const bool sleeps = isDay && (rule == 2 || (rule == 3 && !underGround) || rule == 4);
        // Rule 3 below ground wakes creatures at either change, while rule 4 has no waking here.
        // Creatures with proximityWake are passed over even when their rule says wake.
        const bool wakes = (rule == 2 && !isDay) || (rule == 3 && (!isDay || underGround));
        if (sleeps) creature->PutToSleep();
        else if (wakes && !state.proximityWake) creature->WakeUp();
    }
}

void DayNightController::ChooseFogRing() {
    dayMode = dayTime;
    // underGround counts only at the moment day and night change; until then the chosen ring
    // stays.
    if (dayMode == oldDayMode) return;
    oldDayMode = dayMode;
    GameVariables& game = Variables();
    game.fogTestLocations = dayTime && !underGround ? game.fogRingTestLocationsDay : game.fogRingTestLocationsNight;
}

// ---- Time passes

void DayNightController::Advance() {
    if (!Camps() && !Scene().dialogueOpen && !Scene().inCombat && !Scene().haltTime) {
        // The result is a fraction of a day: with 600 seconds in a day and a multiplier of 1, a
        // frame of 0.06 seconds adds 0.0001.
        const float passed = Time::frame / secondsInDay * timeMultiplier;
        currentTimeOfDay += passed;
        globalTime += double(passed);
    }
    // Falls back to the last finite value, since an infinite time could never advance or turn a
    // dial sensibly.
    if (std::isinf(globalTime) && globalTime > 0) globalTime = lastGlobalTime;
    lastGlobalTime = globalTime;
    // Only the time of day starts again; globalTime runs on across midnight.
    if (currentTimeOfDay >= 1) currentTimeOfDay = 0;
}

// Each step counts for the party, also when a frame jumps over several; over midnight it jumps back.
void DayNightController::CountSteps() {
    currentTimeTracker = StepNow();
    const int before = std::exchange(previousTimeTracker, currentTimeTracker);
    if (before == currentTimeTracker) return;
    // From 5 to 8 this makes three steps. After midnight the new number is the smaller one, so no
    // step is made, but rain and tiredness below still have their turn.
    for (int i = before; i < currentTimeTracker; ++i) Step();
    SetRain();
    float& tiredness = Progress().tiredness;
    // Added once per change, however many steps it spans, so about a hundred changes outside camp
    // lead from 0 to 1.
    tiredness = Clamp(tiredness + (Camps() ? 0 : 0.01f), 0.f, 1.f);
}

void DayNightController::Step() {
    partyController->HealStats();
    partyController->AssessDrainStats();
    Scene().GrowPlants(float(1 / cyclerPerDay), true);
    // A shop already waiting isn't added again, so several steps in one frame still mean one
    // restocking.
    for (const Handle<ShopController>& shop : Scene().activeShops) if (shop && shop->offersGoods && !waitingShops.Contains(shop)) waitingShops.Add(shop);
}

void DayNightController::RestockShops() {
    SceneController& scene = Scene();
    // While items are being generated the queue stays as it is and is tried again next frame.
    if (waitingShops.IsEmpty() || scene.generatingItems) return;
    scene.ForgetShopBatch();
    // Going backwards lets RemoveAt take out entries without shifting those still to come. Shops
    // that no longer exist are just dropped.
    for (int i = waitingShops.Count() - 1; i >= 0; --i) {
        if (const Handle<ShopController> shop = waitingShops[i]) {
            shop->CheckToRemoveOldItems();
            shop->GenerateMissing(true);
        }
        waitingShops.RemoveAt(i);
    }
    scene.StartBatchShopGeneration();
}

void DayNightController::SetTirednessMeter() {
    if (!tirednessMeter) return;
    // Clamped again because the value lives in Progress(), where other code can reach it.
    const float tiredness = Clamp(Progress().tiredness, 0.f, 1.f);
    tirednessMeter->SetValueQuietly(tiredness);
    if (tirednessMeterImg) tirednessMeterImg->color = Blend(sundialDuskDawnColor, sundialNightColor, tiredness);
}

void DayNightController::SetSceneType(const std::string& sceneState) {
    const auto kind = ValueOf<LocationState>(sceneState);
    // An unknown name leaves the former kind of place and its flags untouched. A known one sets
    // all four flags anew, so at most one is true.
    if (!kind) { Log::Warning("There is no kind of place \"", sceneState, "\"."); return; }
    m_locationState = *kind;
    outside = *kind == LocationState::Outdoor;
    insideStructure = *kind == LocationState::Indoor;
    underGround = *kind == LocationState::Underground;
    overWorld = *kind == LocationState::OverWorld;
}
