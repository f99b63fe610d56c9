/*
 * Derives the sun's turn, strength and colour from currentTimeOfDay, and lets the rainTime
 * countdown drive the drops, their sound and the share of the sun they leave. UpdateSun sets the
 * sun's intensity, which SetLight reads to weigh the leader's light before it hands on to
 * ColorSky. SetRain changes nothing but rainTime; CheckRain then eases the drop rate after it. The
 * two routines spread their change of colour or hour over many frames.
 */
#include "presentation/DayNightController.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "lifecycle/SettingsController.h"
#include "magic/SpellDetails.h"
#include "platform/AudioSource.h"
#include "platform/Graphic.h"
#include "platform/ParticleSystem.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/CameraController.h"
#include "presentation/GradientGenerator.h"
#include "presentation/ToggleLight.h"
#include "world/SceneController.h"

static bool Etherwalks() { return Tracker::ST->spellDetails->etherwalkTimer < 1; }

// ---- The sun

constexpr Color etherGrey{0.08f, 0.08f, 0.08f, 1};

void DayNightController::UpdateSun() {
    // Midnight gives -180 degrees, noon 0 and 0.75 gives 90.
    proxySun->SetLocalRotation(Turn::Degrees({upDownAngle, 360 * currentTimeOfDay - 180, 0}));
    if (sun) sun->intensity = Variables().curseMode || !sunGradient ? 1 : sunGradient->GetSunIntensity(currentTimeOfDay).r;
}

void DayNightController::ColorSky() {
    const bool isOpen = !underGround && !Etherwalks();
    if (isOpen && sun && sunGradient) sun->color = sunGradient->GetSunColor(currentTimeOfDay);
    if (sun && Etherwalks()) sun->color = etherGrey;
    if (!sundialSun) return;
    // The factors stretch both parts of sunRotation to about 0 to 1: 0.35 is half way from day to
    // dusk, 0.85 half way from dusk to night.
    sundialSun->color = !isOpen ? sundialNightColor : sunRotation < 0.7f ? Blend(sundialDayColor, sundialDuskDawnColor, sunRotation * 1.42f)
                                                                         : Blend(sundialDuskDawnColor, sundialNightColor, (sunRotation - 0.7f) * 3.33f);
}

// With sunRotation 1 and no daylight the sum is mainLightVariance + 4.5 * lightEnhancement; with
// 0, full daylight and a sunReducer of 6 it is -2.5 * lightEnhancement. Under the ground or while
// etherwalking, a burning torch keeps the intensity it has.
void DayNightController::SetLight() {
    const ToggleLight& torch = *toggleLight;
    const float daylight = sun ? sun->intensity : 1;
    if (shadowingLight && !underGround && !Etherwalks())
        shadowingLight->intensity = sunRotation * mainLightVariance + (4.5f - daylight * sunReducer - (1 - sunRotation)) * torch.lightEnhancement;
    else if (shadowingLight && !torch.torchStatus) shadowingLight->intensity = mainLightVariance;
    ColorSky();
}

void DayNightController::SetSunColor() {
    if (!sun) return;
    // A higher lightMult darkens the battle colour: 1 gives a blue of 1/6, 1.5 half of that.
    const float dim = 2 - Scene().lightMult;
    if (underGround) sun->color = Scene().inCombat ? Color{dim * 0.125f, dim * 0.125f, dim / 6, 1} : Color{0, 0, 0, 1};
    // Comes last, so that the grey also wins under the ground.
    if (Etherwalks()) sun->color = etherGrey;
}

// Compares by squared distance, since blended floats may miss the target by a hair.
static bool AreOne(Color a, Color b) {
    const float r = a.r - b.r, g = a.g - b.g, blue = a.b - b.b, alpha = a.a - b.a;
    return r * r + g * g + blue * blue + alpha * alpha < 1e-10f;
}

Routine DayNightController::TransitionSunColor(Color target, float progressTime) {
    if (!sun) co_return;
    const Color start = sun->color;
    // The sun is looked for again after each wait, because it may be gone by then.
    for (float passed = 0; sun && !AreOne(sun->color, target);) {
        sun->color = progressTime > 0 ? Blend(start, target, passed / progressTime) : target;
        passed += Time::frame;
        co_await Seconds(0.01f);
    }
}

// Here progressTime is the hour to reach, not a duration. The largest step is passed / speed and
// grows with passed, hence the acceleration. From 0.9 to 0.1 the hour runs backward through noon.
Routine DayNightController::RapidTimeShift(float progressTime, float speed) {
    for (float passed = 0; currentTimeOfDay != progressTime;) {
        currentTimeOfDay = speed > 0 ? MoveTowards(currentTimeOfDay, progressTime, passed / speed) : progressTime;
        if (currentTimeOfDay == progressTime) co_return;            // from here on the clock goes on by itself
        passed += Time::frame;
        co_await Seconds(0.05f);
    }
}

// ---- Rain

void DayNightController::CheckRain() {
    float& rainTime = Progress().rainTime;
    // A battle holds the countdown still, but the drop rate below goes on changing.
    if (!Scene().inCombat) rainTime -= Time::frame;
    const Handle<CameraController> camera = Tracker::ST->cameraController;
    if (!camera || !camera->rainParticles) return;
    ParticleSystem& drops = *camera->rainParticles;
    if (rainTime < -1000) drops.rate = 0;
    // Taken before the rate moves on: 1000 drops leave half of the sun.
    rainModulator = 1 - drops.rate / 2000;
    drops.object.SetActive(Scene().canRain || Scene().rainSoundOnly);
    // At 20 a second, a full 1000 drops take 50 seconds to build up or die away.
    drops.rate = MoveTowards(drops.rate, rainTime > 0 ? rainIntensity : 0, 20 * Time::frame);
    if (Scene().canRain) Sound(0, drops.rate / 1000 * 0.125f);
    else if (Scene().rainSoundOnly) Sound(1, drops.rate / 1000 / 6);
    else if (camera->rainSound) camera->rainSound->volume = 0;
    if (Scene().canRain != drops.IsPlaying()) Scene().canRain ? drops.Play() : drops.Stop();
    isRaining = drops.rate > 0;
}

void DayNightController::Sound(int kind, float volume) {
    const CameraController& camera = *Tracker::ST->cameraController;
    if (!camera.rainSound || kind >= camera.rainSounds.Count()) return;
    AudioSource& source = *camera.rainSound;
    // Play is called on a change of clip alone; calling it every frame would keep starting the
    // sound over.
    if (source.clip != camera.rainSounds[kind]) {
        source.clip = camera.rainSounds[kind];
        source.Play();
    }
    source.volume = volume * Tracker::ST->settingsController->masterSoundVolume;
}

void DayNightController::SetRain() {
    float& rainTime = Progress().rainTime;
    // Lifts a long dry spell to 0 first, so it does not eat up the new shower: -900 and a roll of
    // 200 give 200, not -700. At the upper end, 250 and 300 give 400.
    rainTime = Clamp(rainTime, 0.f, 400.f);
    if (Scene().rainChance >= float(Random::Whole(0, 300))) rainTime = Clamp(rainTime + float(Random::Whole(200, 400)), -1.f, 400.f);
}
