/*
 * Sets how strongly lights and glows shine: by time since they went out, by distance from the
 * player, by the hour, or by the strength of sun and shadows. NightLightingFade picks one way of
 * glowing per frame. When its hours end, it can set up and enable a FadeLight, which dims the
 * light and then switches off itself and its object.
 */
#include "presentation/Lamps.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/DayNightController.h"
#include "presentation/LightFlicker.h"
#include "presentation/ShadowController.h"
#include "world/StashBase.h"
#include "world/StashController.h"

DESCRIBE(FadeLight);
DESCRIBE(LightDistanceFade);
DESCRIBE(NightLightingFade);
DESCRIBE(LightAmountToAlpha);


// ---- Going out

void FadeLight::Created() { startingIntensity = thisLight->intensity; }

void FadeLight::Setup() {
    // Update reckons the glow as a share of this, so it has to be the strength from which the fade
    // begins.
    startingIntensity = thisLight->intensity;
    if (lightImage) startingImageAlpha = lightImage->color.a;
}

void FadeLight::Update() {
    const bool isOver = thisLight->intensity <= targetIntensity;
    if (thisFlicker) thisFlicker->SetEnabled(isOver);
    if (isOver) {
        SetEnabled(false);
        object.SetActive(false);
        return;
    }
    // At half the strength the share is 0.5. With a startingImageAlpha of 0.4 the glow therefore
    // stays at 0.4 until the light has fallen below 40 percent.
    if (lightImage && startingIntensity > 0) lightImage->color = {1, 1, 1, Clamp(thisLight->intensity / startingIntensity, 0.f, startingImageAlpha)};
    thisLight->intensity -= fadeSpeed * Time::frame;
}

// ---- Far away

void LightDistanceFade::Start() {
    startingIntensity = lightToFade->intensity;
    lightPosition = lightToFade->object.Position();
    fadeLength = distanceToEndFade - distanceToBeginFade;
}

void LightDistanceFade::Update() {
    const Vec3 leader = Tracker::ST->player->Position();
    xDiff = std::abs(lightPosition.x - leader.x);
    yDiff = std::abs(lightPosition.y - leader.y);
    // The larger of the two distances counts, so the lit area is a square, not a circle.
    const float beyond = std::max(xDiff, yDiff) - distanceToBeginFade;
    higherDiff = Clamp(beyond, 0.f, std::max(fadeLength, 0.f));
    // Beginning at 4 and ending at 10, a leader 7 away gives (6 - 3) / 6 = 0.5. Without a length
    // there is nothing to divide by: full strength up to the first distance, none beyond.
    const float part = fadeLength > 0 ? (fadeLength - higherDiff) / fadeLength : beyond <= 0 ? 1.f : 0.f;
    lightToFade->intensity = startingIntensity * part;
}

// ---- By the hour

void NightLightingFade::Created() {
    if (object.ChildCount() > 0) childGameLight = object.Child(0);
    if (mySpriteRenderer) mySpriteRenderer->color = shadowAlpha = {1, 1, 1, 0};
    if (invertDirection) invertAmount = 180;
}

void NightLightingFade::DrawBrightness() {
    minBrightness = Chance::Real(0.25f, 0.5f);
    // Drawn from the minimum upwards, so that the range used in KeepHours is never upside down.
    maxBrightness = Chance::Real(minBrightness, 1);
}

void NightLightingFade::Start() {
    if (randomTimes) {
        onTime = Chance::Real(0.6f, 0.8f);
        offTime = Chance::Real(0, 0.25f);
    }
    if (randomMinMaxes) DrawBrightness();
}

void NightLightingFade::Glow(float alpha) {
    shadowAlpha = {1, 1, 1, alpha};
    if (mySpriteRenderer) mySpriteRenderer->color = shadowAlpha;
}

void NightLightingFade::Update() {
    const float hour = Clock().currentTimeOfDay, night = Clock().sunRotation;
    // Takes the whole frame: the other ways and enhanceLight below are not reached.
    if (precisionFadeRange) return FadeThroughNight(hour);
    if (nightLight && contantFade) Glow(night);
    else if (nightLight) KeepHours(hour);
    else if (dayLight) {
        Glow(std::abs(night - 1) - 0.35f);
        const float turn = 100 * Clock().proxySun->Rotation().y;
        if (rotateWithSun) object.SetRotation(Turn::Degrees(invertDirection ? -(turn + invertAmount) : turn));
    }
    if (enhanceLight) enhanceLight->intensity = 1 - night;
}

void NightLightingFade::FadeThroughNight(float hour) {
    // With onTime at 0.7, an hour of 0.8 gives 0.3. After midnight the hour counts on past 1: with
    // offTime at 0.25, an hour of 0.1 gives 3 * (1 - 0.85) = 0.45, and it falls to 0 at offTime.
    Glow(hour > onTime ? 3 * Clamp(hour - onTime, 0.f, 1.f) : hour < offTime ? 3 * (1 - Clamp(hour + 1 - offTime, 0.f, 1.f)) : 0);
    if (!boxCollider) return;
    const bool isThere = shadowAlpha.a > 0, isEmpty = stashLink && stashLink->stashBase->empty;
    boxCollider->SetEnabled(isThere);
    for (const Handle<Object>& thing : otherThingsToHide) Show(thing, isThere && !isEmpty);
}

// From midnight to offTime what is on stays on; whoever comes in then finds it lit.
void NightLightingFade::KeepHours(float hour) {
    // Neither flag is set before the first decision. From then on one of them is, so that a switch
    // happens once and not in every frame.
    const bool hasJustBegun = !imOn && !imOff;
    if ((hour > onTime && !imOn) || (hour < offTime && hasJustBegun)) {
        Show(childGameLight, true);
        Show(lightSub, true);
        // The time itself serves as brightness. At an hour of 0.1 with onTime at 0.6, 0.6 is
        // taken, and a minimum of 0.75 would lift it to that.
        Glow(Clamp(std::max(hour, onTime), minBrightness, maxBrightness));
        imOn = true;
        imOff = false;
    } else if (hour > offTime && hour < onTime && !imOff) {
        GoOut();
        imOff = true;
        imOn = false;
    }
    // Drawn again in each frame of this short span, and the last draw holds for the day. The new
    // onTime is at least 0.5, so it is not yet due.
    if (randomTimes && hour > 0.49f && hour < 0.5f) {
        onTime = Chance::Real(0.5f, 0.7f);
        offTime = Chance::Real(0, 0.25f);
        DrawBrightness();
    }
}

void NightLightingFade::GoOut() {
    Show(lightSub, false);
    if (!childGameLight) return;
    // The light's first going out is sudden. Later a FadeLight is set up, then enabled, and
    // childGameLight stays active so that the fade can be seen.
    if (childLight && !sceneStart) {
        childLight->Setup();
        childLight->SetEnabled(true);
    } else {
        Glow(0);
        childGameLight->SetActive(false);
    }
    sceneStart = false;
}

void LightAmountToAlpha::ProcessAlpha() {
    // With maxAlpha at 0.5 and sunRotation at 0.2, scaling gives 0.8 * 0.5 = 0.4; without it 0.8
    // is cut to 0.5.
    if (strongerInDay || strongerInNight) alphaAmount = Clamp(std::abs(1 - Clock().sunRotation) * (scaleValues ? maxAlpha : 1), minAlpha, maxAlpha);
    // Comes second and so overrides the sun where both are set.
    if (matchShadowController) alphaAmount = Clamp(Tracker::ST->shadowController->shadowNightAlpha, minAlpha, maxAlpha);
    thisSpriteRenderer->color = myColor.WithAlpha(alphaAmount);
}
