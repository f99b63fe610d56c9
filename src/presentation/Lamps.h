#pragma once
#include "platform/Component.h"

class Collider;
class LightFlicker;
class PointLight;
class SpriteRenderer;

// Lets a light go out slowly, and switches its object off then.
class FadeLight : public Component {
    DESCRIBED(FadeLight)
    NEEDED(Handle<PointLight>, thisLight);
    FIELD(Handle<SpriteRenderer>, lightImage);              // its glow
    FIELD(Handle<LightFlicker>, thisFlicker);               // rests meanwhile
    FIELD(float, startingIntensity);
    FIELD(float, targetIntensity);
    FIELD(float, fadeSpeed, 1);                             // a second
    FIELD(float, startingImageAlpha);
    void Created() override;
    void Setup();                                           // before it is switched on
    void Update() override;
};

// The farther away the leader is, to the side or up and down, the weaker it shines.
class LightDistanceFade : public Component {
    DESCRIBED(LightDistanceFade)
    NEEDED(Handle<PointLight>, lightToFade);
    FIELD(float, distanceToBeginFade);
    FIELD(float, distanceToEndFade);
    FIELD(Vec3, lightPosition);                             // where it stood at first
    FIELD(float, fadeLength);
    FIELD(float, xDiff);
    FIELD(float, yDiff);
    FIELD(float, higherDiff);
    FIELD(float, startingIntensity);
    void Start() override;
    void Update() override;
};

// Lit windows and lamps: on in the evening, off in the morning; or what glows by day only.
class NightLightingFade : public Component {
    DESCRIBED(NightLightingFade)
    FIELD(Handle<SpriteRenderer>, mySpriteRenderer);        // the glow
    FIELD(Handle<Object>, childGameLight);                  // its first child: the light itself
    FIELD(Handle<Object>, lightSub);                        // something else that goes on and off
    FIELD(Handle<FadeLight>, childLight);                   // lets the light go out slowly, but not as the scene begins
    FIELD(Handle<PointLight>, enhanceLight);                // as strong as the day
    FIELD(Color, shadowAlpha, Color{1, 1, 1, 0});

    // When it goes on and off, as parts of a day, and how brightly it glows then: usually a little different each day
    FIELD(float, onTime, 0.6f);
    FIELD(float, offTime, 0.25f);
    FIELD(float, minBrightness, 0.75f);
    FIELD(float, maxBrightness, 1);
    FIELD(bool, randomTimes, true);
    FIELD(bool, randomMinMaxes, true);

    // One of these
    FIELD(bool, nightLight);
    FIELD(bool, dayLight);
    FIELD(bool, precisionFadeRange);                        // brighter from the evening to midnight, and fainter until the morning

    FIELD(bool, contantFade);                               // at night: follows the sun instead
    FIELD(bool, imOn);
    FIELD(bool, imOff);
    FIELD(bool, sceneStart, true);

    FIELD(bool, rotateWithSun, true);                       // by day
    FIELD(bool, invertDirection);
    FIELD(float, invertAmount);

    FIELD(Handle<Collider>, boxCollider);                   // there while it glows, and with it these, unless the container is empty
    FIELD(List<Handle<Object>>, otherThingsToHide, newList);
    FIELD(Handle<class StashController>, stashLink);

    void Created() override;
    void Start() override;
    void Update() override;

private:
    void Glow(float alpha);
    void DrawBrightness();
    void FadeThroughNight(float hour);
    void KeepHours(float hour);
    void GoOut();
};

// A sprite as opaque as the day is bright.
class LightAmountToAlpha : public Component {
    DESCRIBED(LightAmountToAlpha)
    FIELD(float, maxAlpha, 1);
    FIELD(float, minAlpha);
    FIELD(bool, strongerInDay, true);
    FIELD(bool, strongerInNight);                           // means the same
    FIELD(bool, scaleValues);                               // up to maxAlpha, in place of cutting what lies above
    FIELD(bool, matchShadowController);                     // as strong as shadows are at night
    NEEDED(Handle<SpriteRenderer>, thisSpriteRenderer);
    FIELD(Color, myColor);
    FIELD(float, alphaAmount);
    void Start() override { ProcessAlpha(); }
    void Update() override { ProcessAlpha(); }
    void ProcessAlpha();
};
