/*
 * Turns the sun's rotation into the lean, length and darkness that shadows use, and picks the
 * light that casts the party's shadows. One controller is kept across scenes, and later ones
 * destroy themselves in Start. Update does nothing until a clock and its sun are linked.
 */
#include "presentation/ShadowController.h"
#include "combat/CombatCycler.h"
#include "core/ParameterIds.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "platform/Material.h"
#include "platform/SpriteRenderer.h"
#include "presentation/DayNightController.h"
#include "ui/UIState.h"
#include "world/SceneController.h"

DESCRIBE(ShadowController);

ClassWide<bool> ShadowController::shadowControllerExists;

constexpr float fullNight = 1.25f;

void ShadowController::FindLights() {
    const Tracker& all = **Tracker::ST;
    const Handle<CombatCycler> battle = all.uiController ? Shown().combatCycler : nullptr;
    const bool isBattle = SceneController::sceneController && SceneController::sceneController->inCombat && battle && battle->combatTorchImage && all.combatTorch;
    playerLight = isBattle ? all.combatTorch : all.shadowingLightObj;
}

void ShadowController::Start() {
    if (shadowControllerExists) { object.Destroy(); return; }
    shadowControllerExists = true;
    if (!object.IsKept()) object.KeepAcrossScenes();
    treeMyHorizontalSkew = 0.5f;
    treeVerticalReScale = buildingVerticalReScale = 1;
    treeReScale = buildingReScale = {1, 1, 1};
    dnController = Tracker::ST->dayNightController;
    if (dnController) sunLight = dnController->proxySun;
}

void ShadowController::Update() {
    if (!dnController || !sunLight) return;
    const DayNightController& clock = *dnController;
    const Turn sun = sunLight->Rotation();
    if (clock.nightTime) FallAtNight(sun);
    else if (clock.dayTime) FallByDay(sun);
    // Must follow the two calls above, which set this value themselves.
    if (clock.underGround) shadowNightAlpha = fullNight;
    sunRotation = std::abs(sun.y);
}

static void Lean(SpriteRenderer& shadow, float skew, float opacity) {
    Material& look = shadow.OwnMaterial();
    look.SetFloat(ParameterIds::shadows_HorizontalSkew, skew);
    look.SetFloat(ParameterIds::fade_ShaderAlpha, opacity);
}

void ShadowController::LeanFromSun(SpriteRenderer& shadow, float skew) { Lean(shadow, skew, 1); }
// A skew of 3 and a stretch of 4 have length 5, so opacity is 0.2; up to length 1 it stays full.
void ShadowController::LeanFromLight(SpriteRenderer& shadow, float skew, float stretch) { Lean(shadow, skew, 1 / std::max(1.f, Length(Vec2{skew, stretch}))); }

void ShadowController::FallAtNight(const Turn& sun) {
    // Uses the last frame's rotation: 0.8 gives 0, 0.9 gives 0.9, and from about 0.94 the limit
    // holds.
    shadowNightAlpha = Clamp((std::abs(sunRotation) - 0.8f) * 9, 0.f, fullNight);
    treeVerticalReScale = Limited(sun.x * -5);
    shadowDayAlpha = 0;
}

// The further from noon, the lower stands the sun.
void ShadowController::FallByDay(const Turn& sun) {
    DayNightController& clock = *dnController;
    const float height = std::abs(1 - sunRotation);
    shadowNightAlpha = fullNight;
    // At a height of 1 this is 0.8 outside, and 1.2 cut to 0.6 inside.
    shadowDayAlpha = clock.insideStructure ? Clamp((height - 0.4f) * 2, 0.f, 0.6f) : height - 0.2f;
    // Written back to the clock. Outside, a time of 0.5 gives about -16 and 0.25 about -32; the
    // 0.0001 prevents division by zero at 0 and 1.
    clock.upDownAngle = clock.insideStructure ? 10 : -20 / ((0.5f - std::abs(0.5f - clock.currentTimeOfDay) + 0.0001f) * 2.5f);
    treeMyHorizontalSkew = buildingMyHorizontalSkew = Limited(sun.y * 3);
    treeVerticalReScale = buildingVerticalReScale = treeReScale.y = buildingReScale.y = Limited(sun.x * -5);
}
