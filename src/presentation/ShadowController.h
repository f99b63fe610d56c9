#pragma once
#include "platform/World.h"

class DayNightController;
class SpriteRenderer;
struct Turn;

// Where the shadows of the scene fall, and how dark they are. By day they follow the sun, at night and underground the light of the party.
class ShadowController : public Component {
    DESCRIBED(ShadowController)
    static ClassWide<bool> shadowControllerExists;

    FIELD(Handle<Object>, playerLight);     // the one that now casts the shadows of the party
    FIELD(Handle<DayNightController>, dnController);
    FIELD(Handle<Object>, sunLight);
    FIELD(float, sunRotation);              // as the last frame ended: from 0 at noon to about 1 at midnight

    // By day: how far shadows lean, and how long they are
    FIELD(float, treeMyHorizontalSkew, 0.5f);
    FIELD(float, treeVerticalReScale, 1);
    FIELD(Vec3, treeReScale, Vec3{1, 1, 1});
    FIELD(float, buildingMyHorizontalSkew);
    FIELD(float, buildingVerticalReScale, 1);
    FIELD(Vec3, buildingReScale, Vec3{1, 1, 1});

    FIELD(float, shadowDayAlpha);
    FIELD(float, shadowNightAlpha);

    static void LeanFromSun(SpriteRenderer& shadow, float skew);
    static void LeanFromLight(SpriteRenderer& shadow, float skew, float stretch);       // the longer, the fainter: no black streaks
    static float Limited(float length) { return Clamp(length, -6.f, 6.f); }     // no shadow is longer, or leans further

    void FindLights();
    void Start() override;
    void Update() override;

private:
    void FallAtNight(const Turn& sun);
    void FallByDay(const Turn& sun);
};
