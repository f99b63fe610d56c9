/*
 * Runs particle effects by the hour and sends single motes on their way. ParticleController takes
 * over a system's rate, starting or stopping it when its time begins or ends. ParticleMaker hands
 * its two places to particleToMakeC and then copies particleToMake at intervals; ParticleCollector
 * moves a mote by two pulls at once and destroys it on arrival.
 */
#include "presentation/Motes.h"
#include "core/Services.h"
#include "platform/ParticleSystem.h"
#include "platform/Random.h"
#include "platform/Time.h"
#include "presentation/DayNightController.h"

DESCRIBE(ParticleController);
DESCRIBE(ParticleMaker);
DESCRIBE(ParticleCollector);

// ---- Day and night

void ParticleController::Start() {
    if (!thisParticle) return;
    // Has to be read before the rate is overwritten below.
    baseRate = thisParticle->AuthoredRate();
    thisParticle->rateMultiplier = 1;
    thisParticle->rateCurve.Clear();                        // from now on the hour decides
    thisParticle->rate = Rate();
    thisParticle->Stop();
    ChooseState();
    if (prewarm && isPlaying) thisParticle->Simulate(thisParticle->duration);
}

void ParticleController::ChooseState() {
    const DayNightController& clock = Clock();
    const bool isItsTime = (nightOnly && clock.nightTime) || (dayOnly && clock.dayTime) || (!nightOnly && !dayOnly);
    // Play and Stop are called only on a change, not every frame.
    if (isItsTime == isPlaying) return;
    isPlaying = isItsTime;
    isPlaying ? thisParticle->Play() : thisParticle->Stop();
}

float ParticleController::Rate() const {
    const float sun = Clock().sunRotation;
    // With maxRate 1000, a sunRotation of 0.9 gives 100 with fadeNightLevels, and 0.3 gives 700
    // with fadeDayLevels. If both are set, the night wins.
    const float rate = fadeNightLevels ? Clamp((sun - 0.8f) * maxRate, 0.f, maxRate) : fadeDayLevels ? Clamp((1 - sun) * maxRate, 0.f, maxRate) : baseRate;
    return rate <= clampNum ? 0 : rate;
}

void ParticleController::Update() {
    if (!thisParticle) return;
    ChooseState();
    thisParticle->rate = Rate();
}

// ---- Away and home

void ParticleMaker::Start() {
    particleToMakeC->trajectory = myWarpLoc;
    particleToMakeC->destination = myDestination;
    intervalTimer = creationInterval;
}

void ParticleMaker::Update() {
    intervalTimer -= Time::frame;
    if (intervalTimer > 0) return;
    intervalTimer = creationInterval;
    newParticle = particleToMake->Copy(object.Position(), object);
    newParticle->SetActive(true);
}

// Scatters the motes, which would otherwise all head for the same point.
void ParticleCollector::Start() { trajectory += Vec3(float(Chance::Whole(-10, 16)), float(Chance::Whole(-10, 16))); }

void ParticleCollector::Update() {
    particleSpeed -= Time::frame;
    collectSpeed += Time::frame;
    Vec3 place = object.Position();
    const Vec2 away = Vec2(trajectory) - Vec2(place);
    const float far = Length(away);
    // The test prevents a division by zero, and the minimum keeps a mote from overshooting the
    // point.
    if (far > 0) place += Vec3(away / far * std::min(particleSpeed * Time::frame, far));       // below 0 it turns round
    place = MoveTowards({Vec2(place), 0}, {Vec2(destination), 0}, collectSpeed * Time::frame);
    object.SetPosition(place);
    object.SetLocalScale({Vec2(MoveTowards({Vec2(object.LocalScale()), 0}, {Vec2(destinationSize), 0}, sizeSpeed * Time::frame)), 0});
    // MoveTowards ends exactly on its goal, so this tiny tolerance is enough.
    if (Distance(Vec2(place), Vec2(destination)) < 0.00001f) object.Destroy();
}
