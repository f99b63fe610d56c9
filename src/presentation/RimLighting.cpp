/*
 * Gives rim lights their shared parts: the links to scene, thing and light, the light's colour,
 * and the steps by which a rim takes on its colour and place. Created links first, then sets the
 * material.
 */
#include "presentation/RimLighting.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/DayNightController.h"
#include "presentation/ShadowController.h"
#include "presentation/ToggleLight.h"
#include "world/SceneController.h"

DESCRIBE(RimLighting);

void RimLighting::Link() {
    sceneController = SceneController::sceneController;
    shadowController = Tracker::ST ? Tracker::ST->shadowController : nullptr;
    myMoverEntity = object.Parent();
    if (myMoverEntity) myParentEntity = myMoverEntity->Parent();
    // Comes last, because it reads the shadowController found above.
    FindLights();
}

void RimLighting::FindLights() { if (shadowController) playerLight = shadowController->playerLight; }

void RimLighting::Created() {
    Link();
    if (!mySpriteRenderer || !Tracker::ST) return;
    if (Tracker::ST->gameVariables) mySpriteRenderer->SetMaterial(Variables().fakeRimLightingMaterial);
}

// Where no sun reaches, it is the party's own light that shines.
Color RimLighting::LightColor(float alpha) {
    const DayNightController& clock = Clock();
    const bool isInSun = clock.sun && !clock.underGround && !clock.insideStructure;
    const Color light = isInSun ? clock.sun->color : Tracker::ST->toggleLight->lightColor;
    // Two thirds of the light's strength: a channel of 0.9 becomes 0.6. Alpha is set afterwards,
    // so the scaling does not touch it.
    return (light * (1 / 1.5f)).WithAlpha(alpha);
}

void RimLighting::ShineTowards(float quickest) {
    // The blend share rises and falls in a triangle. With quickest 0.1 it is 0 at 0 seconds, 0.1
    // at 0.1 and 0 again at 0.2; quickest must not be 0.
    const float wave = float(std::fmod(Time::game, double(quickest) * 2));
    mySpriteRenderer->color = Blend(mySpriteRenderer->color, shadowAlpha, quickest - std::abs(wave - quickest));
}

Vec2 RimLighting::StartOf(Vec2 wayToLight, float near, float far, float rise) {
    // A way of 0 would divide by zero, so it gives 0. With near 2 and far 1, an x of 5 gives 1 /
    // -0.5 = -2, while an x of 1 gives -0.1.
    const auto share = [](float part, float way) { return way == 0 ? 0 : part / (way * -0.1f); };
    return {std::abs(wayToLight.x) > near ? share(far, wayToLight.x) : wayToLight.x * -0.1f, share(rise, wayToLight.y)};
}
