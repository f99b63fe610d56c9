#pragma once
#include "platform/Component.h"
#include <deque>

class PointLight;
class SpriteRenderer;
class Tilemap;

// Makes a light live: it flickers, pulses, or wanders a little. The light tagged "PlayerLight" goes with the leader; its strength and
// its reach follow the torch, the place and the hour, and it tells the clock to look at the sky.
class LightFlicker : public Component {
    DESCRIBED(LightFlicker)
    FIELD(Handle<PointLight>, light);                       // none: the one beside it

    // Flicker: the mean of the last few random intensities
    FIELD(float, minIntensity);
    FIELD(float, maxIntensity, 1);
    FIELD(int, smoothing, 5);                               // so many of them
    FIELD(float, lastSum);
    FIELD(float, lastSum2);                                 // of the leader's range
    FIELD(float, newVal);
    FIELD(float, newVal2);

    // Pulse, in place of the flicker: sprites and maps fade up and down
    FIELD(bool, pulsing);
    FIELD(bool, lightToSprite);                             // sprites are as opaque as the light is strong
    FIELD(List<Handle<SpriteRenderer>>, mySpriteRenderer, newList);
    FIELD(List<Handle<Tilemap>>, myTilemap, newList);
    FIELD(Color, pulseValue);
    FIELD(float, pulseClamp);
    FIELD(float, pulseAlpha);
    FIELD(float, pulseSpeed, 5);                            // seconds from 0 to an amplitude of 1
    FIELD(float, pulseMax, 1);
    FIELD(float, pulseMin);
    FIELD(bool, randomPulseMax);                            // drawn when it starts
    FIELD(bool, randomPulseMin);
    FIELD(Color, shaderColor);

    // Wandering
    FIELD(bool, positionJitter);
    FIELD(Handle<Object>, lightObj);
    FIELD(Vec3, positionJitterVec);
    FIELD(float, jitterSpeed, 1);                           // units a second
    FIELD(float, jitterTimer);
    FIELD(float, jitterMax, 0.1f);                          // seconds until it takes another way

    void Start() override;
    void Update() override;

private:
    Routine ColorShader();
    void Pulse();
    void FlickerOn();
    void ShineForLeader();
    void Wander();
    float Smoothed(std::deque<float>& last, float& sum, int most, float value) const;
    std::deque<float> smoothQueue_, rangeSmoothQueue_;      // the oldest first
};
