/*
 * Moves the weather of a place: clouds, fog, drops in caves and local rain. CloudGenerator keeps
 * its clouds and moves them itself, whereas FogGenerator hands each bank its speed and direction
 * once and leaves the drifting to FogController. DropletController only makes drops, which then
 * fall and remove themselves. LocalizedRain follows the rain time in the progress.
 */
#include "presentation/Weather.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "lifecycle/SettingsController.h"
#include "platform/AudioSource.h"
#include "platform/Collider.h"
#include "platform/Content.h"
#include "platform/ParticleSystem.h"
#include "platform/Random.h"
#include "platform/Time.h"
#include "presentation/CameraController.h"

DESCRIBE(CloudGenerator);
DESCRIBE(FogGenerator);
DESCRIBE(FogController);
DESCRIBE(DropletController);
DESCRIBE(CaveDroplet);
DESCRIBE(LocalizedRain);

// ---- Clouds

void CloudGenerator::Start() {
    nextSpawnTime = Chance::Real(minSecondsToSpawn, maxSecondsToSpawn);
    // These are tries, not a promised number: Place gives up a cloud that would touch another.
    for (int i = 0; float(i) < preSpawnNum; ++i) Place(Chance::Real(spawnX, killOnX));
}

void CloudGenerator::Place(float x) {
    if (cloudObjects.IsEmpty()) return;
    spawnLoc = {x, Chance::Real(spawnYMin, spawnYMax)};
    const Handle<Object> cloud = cloudObjects[Chance::Whole(0, cloudObjects.Count())]->Copy(spawnLoc);
    const Handle<Collider> box = cloud->Get<Collider>();
    // The box exists only once the copy does, so the copy is made first and destroyed if it
    // touches. It joins neither list then, which keeps the two in step.
    for (const Handle<Collider>& other : myCloudsBoxes) if (!box || (other && other->Bounds().Touches(box->Bounds()))) return cloud->Destroy();
    cloud->SetParent(object);
    myClouds.Add(cloud);
    myCloudsBoxes.Add(box);
}

void CloudGenerator::Update() {
    spawnTimer += Time::frame;
    if (spawnTimer >= nextSpawnTime) {
        // The wait starts over even if Place finds no room, so a blocked cloud is not tried again
        // in the next frame.
        spawnTimer = 0;
        nextSpawnTime = Chance::Real(minSecondsToSpawn, maxSecondsToSpawn);
        Place(spawnX);
    }
    // Backwards, because RemoveAt moves up what comes after. Cloud and box share an index and must
    // go together.
    for (int i = myClouds.Count() - 1; i >= 0; --i) {
        Object& cloud = *myClouds[i];
        cloud.SetPosition(cloud.Position() + moveVector * (cloudSpeed * Time::frame));
        if (cloud.Position().x < killOnX) continue;
        cloud.Destroy();
        myClouds.RemoveAt(i);
        myCloudsBoxes.RemoveAt(i);
    }
}

// ---- Fog

void FogGenerator::Start() {
    fogDirection = {Chance::Real(-0.25f, 0.25f), Chance::Real(0, 0.05f)};
    for (int i = 0; i < fogDensity && !avalableBanks.IsEmpty(); ++i) {
        fogPlacement = {float(Chance::Whole(-15, 15)), float(Chance::Whole(-7, 7))};
        const Handle<Object> bank = avalableBanks[Chance::Whole(0, avalableBanks.Count())]->Copy(Vec3(fogPlacement));
        fogBanks.Add(bank);
        FogController& drift = *bank->Get<FogController>();
        // Set before the bank is switched on. One direction serves all banks, but each has its own
        // speed.
        drift.fogSpeed = Chance::Real(0.01f, fogMasterSpeed + 0.2f);
        drift.fogDirection = fogDirection;
        drift.cameraLoc = Tracker::ST->camera;
        bank->SetActive(true);
    }
    object.SetActive(false);
}

void FogController::Update() {
    if (!cameraLoc) return;
    const Vec3 start = object.Position(), view = cameraLoc->Position();
    Vec3 place = MoveTowards(start, start + fogDirection, fogSpeed * Time::frame);
    const auto comeRound = [&](float& part, float middle, float reach) {
        if (std::abs(part - middle) <= reach) return;
        // Twice the reach lands it just inside the other edge: with the view at x = 10, a bank at
        // 25.2 goes to -4.8, and the edge is at -5.
        part += part > middle ? -2 * reach : 2 * reach;
        place.z = 0;
    };
    comeRound(place.x, view.x, 15);
    comeRound(place.y, view.y, 7);
    object.SetPosition(place);
}

// ---- Drops

void DropletController::Update() {
    if (Time::scale == 0) return;
    // Drawn afresh in each frame rather than counted down: with a waitRange of 59, one frame in 60
    // brings a drop on average.
    waitCounter = Chance::Whole(0, waitRange + 1);
    if (waitCounter != waitRange) return;
    if (const Handle<Object> drop = Content::Template("Prefabs/cave_droplet")) drop->Copy(dropContainer ? dropContainer : Handle<Object>(object));
}

void CaveDroplet::Start() {
    const Vec2 place = Tracker::ST->cameraController->thisCamera->ViewportToWorld({Chance::Real(0, 1), Chance::Real(0, 1)});
    object.SetPosition(Vec3(place));
    pos = Vec3(place) - Vec3(0, 4);
}

void CaveDroplet::Update() {
    if (Time::scale == 0) return;
    object.SetPosition(MoveTowards(object.Position(), pos, float(dropSpeed) * Time::frame));
    // Only the height changes on the way, and MoveTowards ends exactly on pos. The 4 units take a
    // third of a second at speed 12.
    if (object.Position().y == pos.y) object.Destroy();
}

// ---- Rain in one place

static float RainLeft() { return Progress().rainTime; }

void LocalizedRain::Pour(float rate) const { rainParticles->rate = splashParticles->rate = rate; }

void LocalizedRain::Created() {
    // When it is dry, the place begins silent and without drops instead of fading out from full
    // rain.
    if (RainLeft() > 0) return;
    rainSound->volume = 0;
    Pour(0);
}

void LocalizedRain::Update() {
    // The rate changes by 20 each second, so a full 1000 takes 50 seconds to build up or die away.
    // Only a rain time below -1000 cuts it off at once.
    const float rate = rainParticles->rate, change = 20 * Time::frame;
    if (RainLeft() < -1000) Pour(0);
    else if (RainLeft() <= 0 && rate > 0) Pour(std::max(rate - change, 0.f));
    else if (RainLeft() > 0 && rate < float(rainIntensity)) {
        Pour(rate + change);
        if (rainParticles->IsStopped()) {
            rainParticles->Play();
            splashParticles->Play();
        }
    }
    // Loudness follows the drops: a rate of 500 plays at half the master volume.
    rainSound->volume = rainParticles->rate / 1000 * Tracker::ST->settingsController->masterSoundVolume;
}
