/*
 * Drives a light, or the colours of sprites and tilemaps, anew each frame. Start settles what to
 * move and draws the random pulse bounds; Update then either pulses or flickers, and may let the
 * light drift besides. The leader's light sets its own intensity bounds from the clock and the
 * torch before it draws, and hands the clock a variance in return. Both flickers go through
 * Smoothed, which keeps a queue and its running sum together.
 */
#include "presentation/LightFlicker.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PlayerController.h"
#include "magic/AbilityDetails.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "platform/Tilemap.h"
#include "platform/Time.h"
#include "presentation/DayNightController.h"
#include "presentation/ToggleLight.h"

DESCRIBE(LightFlicker);

void LightFlicker::Start() {
    if (!light) light = Get<PointLight>();
    lightObj = light ? Handle<Object>(light->object) : Handle<Object>(object);
    if (!mySpriteRenderer.IsEmpty()) {
        pulseValue = mySpriteRenderer[0]->color;
        Run(ColorShader());
    }
    if (!pulsing) return;
    if (!myTilemap.IsEmpty()) pulseValue = myTilemap[0]->color;
    // The maximum comes first because the minimum is drawn against it. From a pulseMin of 0, a
    // maximum of 0.4 allows a minimum from 0 to 0.2; above 0.25 it is cut off.
    if (randomPulseMax) pulseMax = Chance::Real(pulseMin + 0.1f, 1);
    if (randomPulseMin) pulseMin = Clamp(Chance::Real(pulseMin, pulseMax * 0.5f), 0.f, 0.25f);
}

Routine LightFlicker::ColorShader() {
    co_await EndOfFrame;
    // The handle is tested again because the sprite may have gone during the wait.
    if (mySpriteRenderer[0]) mySpriteRenderer[0]->OwnMaterial().SetColor("_ShaderColor", shaderColor);
}

void LightFlicker::Update() {
    if (pulsing) Pulse();
    else if (light) {
        if (light->object.tag == "PlayerLight") ShineForLeader();
        else FlickerOn();
        if (lightToSprite) for (const Handle<SpriteRenderer>& sprite : mySpriteRenderer) if (sprite) sprite->color = pulseValue.WithAlpha(light->intensity / 6);
    }
    if (positionJitter) Wander();
}

// Up to pulseMax and down again
void LightFlicker::Pulse() {
    // A triangle wave: with pulseMax 1 and pulseSpeed 5 the alpha is 0.5 after 2.5 seconds, 1
    // after 5, 0.5 after 7.5 and 0 after 10.
    const auto there = float(std::fmod(Time::game / double(pulseSpeed), double(pulseMax) * 2));
    pulseAlpha = pulseMax - std::abs(there - pulseMax);
    pulseClamp = Clamp(pulseAlpha, pulseMin, pulseMax);
    pulseValue.a = pulseClamp;
    for (const Handle<SpriteRenderer>& sprite : mySpriteRenderer) if (sprite) sprite->color = pulseValue;
    for (const Handle<Tilemap>& map : myTilemap) if (map) map->color = pulseValue;
}

// The sum must belong to the queue it is passed with, as it is only adjusted and not added up
// again. Room is made before the new value goes in: if most falls from 10 to 8, a full queue drops
// to 7 and ends at 8. The floor of 1 keeps the queue from being popped when empty.
float LightFlicker::Smoothed(std::deque<float>& last, float& sum, int most, float value) const {
    while (int(last.size()) >= std::max(most, 1)) {
        sum -= last.front();
        last.pop_front();
    }
    last.push_back(value);
    sum += value;
    return sum / float(last.size());
}

void LightFlicker::FlickerOn() {
    newVal = Chance::Real(minIntensity, maxIntensity);
    light->intensity = Smoothed(smoothQueue_, lastSum, smoothing, newVal);
}

void LightFlicker::ShineForLeader() {
    DayNightController& clock = Clock();
    const ToggleLight& torch = *Tracker::ST->toggleLight;
    const float farther = Tracker::ST->abilityDetails->zoomLightRangeBonus;
    const float night = clock.sunRotation * torch.lightEnhancement;
    smoothing = clock.underGround ? 10 : 8;
    minIntensity = clock.underGround ? 2 : 3 * night;
    maxIntensity = clock.underGround ? 6 : 5 * night;
    if (torch.torchStatus) {
        newVal = Chance::Real(minIntensity, maxIntensity);
        newVal2 = Chance::Real(8, 15);
        light->range = Smoothed(rangeSmoothQueue_, lastSum2, 30, newVal2) + torch.torchLightRangeAdd + farther;
        light->intensity = Smoothed(smoothQueue_, lastSum, smoothing, newVal);
    } else {
        // Without the torch the intensity isn't touched here and keeps its last value.
        Leader().lightPos.z = clock.underGround ? -0.5f : -2.5f;
        light->range = clock.underGround ? farther + 13 : 20;
    }
    if (clock.underGround) clock.mainLightVariance = torch.torchStatus ? 6 : 2;
    else if (clock.insideStructure && !torch.torchStatus) clock.mainLightVariance = 2;
    else clock.mainLightVariance = (minIntensity + maxIntensity) * 2 - (torch.torchStatus ? 10.f : 12.f) * std::abs(0.5f - clock.currentTimeOfDay);
    clock.SetLight();
}

// Nothing pulls it back to where it began.
void LightFlicker::Wander() {
    if (jitterTimer <= 0) {
        positionJitterVec = {Chance::Real(-0.075f, 0.075f), Chance::Real(-0.075f, 0.075f), positionJitterVec.z};
        jitterTimer = jitterMax;
    }
    const Vec3 here = lightObj->Position();
    // The goal is relative to the present place, so the light goes on in one direction until the
    // timer draws another.
    lightObj->SetPosition(MoveTowards(here, here + positionJitterVec, jitterSpeed * Time::frame));
    jitterTimer -= Time::frame;
}
