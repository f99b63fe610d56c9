/*
 * Starts outline effects, cone signs and fog clearing for callers that need not wait for them. The
 * longer effects are routines handed to Run, while a permanent outline and a cone are set up at
 * once and stay until something else removes them.
 */
#include "core/GameVariables.h"
#include "combat/CombatController.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "exploration/PlayerController.h"
#include "platform/SpriteRenderer.h"
#include "world/EntityController.h"

void GameVariables::StartOutlineFlash(float delay, Handle<CombatController> cC, Handle<SpriteRenderer> sR, Color outlineColor, float outlineSize,
                                              float alphaValue, float duration, bool turnOffAtEnd, bool fadeAway, float fadeSpeed, float fadeStart,
                                              float fadeEnd, bool) {
    Run(GF::ActivateOutlineFlash(delay, cC, sR, outlineColor, outlineSize, alphaValue, duration, turnOffAtEnd, fadeAway, fadeSpeed, fadeStart, fadeEnd));
}

Handle<Object> GameVariables::CreateEntityOutliner(Handle<CombatController> cC, Color newColor, bool permanent) {
    EntityController& creature = *cC->entityController;
    const Handle<SpriteRenderer> outline = GF::AddOutliner(*cC);
    if (permanent) {
        GF::SetOutline(*outline, newColor.WithAlpha(1), 1, 0.75f);
        // The direction is copied once, here, and is not followed when the creature turns later.
        outline->flipX = creature.mySpriteRenderer->flipX;
    } else {
        Run(GF::ActivateOutlineFlash(0, cC, outline, newColor.WithAlpha(1), 1, 0.75f, 0, false, false, 0, 0, 0));
    }
    // Listed with the creature so that others can find it: ActivateDeathMode destroys the leader's
    // outlines through this list.
    creature.extraOutliners.Add(outline);
    return outline->object;
}

void GameVariables::CreatePieSlice(Vec3 emenateFrom, Vec3 target, float distanceFromSource) {
    const auto& shared = static_cast<const GameVariables&>(*this);
    const Vec2 way = target - emenateFrom;
    const Handle<Object> slice = shared.pieSlice->object.Copy(Vec3());
    slice->SetActive(true);
    slice->SetParent(shared.pieSliceHolder);
    slice->SetPosition(emenateFrom);
    // A target straight above gives 90 - 90 = 0 and no turn, one to the right gives 0 - 90 = -90.
    slice->SetRotation(Turn::Degrees(std::atan2(way.y, way.x) * 180 / 3.1415927f - 90));        // it is drawn upwards
    // Half the length is the scale, so a way of 6 gives 3.
    slice->SetLocalScale({1.25f, (distanceFromSource == 0 ? Length(way) : distanceFromSource) * 0.5f, 1});
}

void GameVariables::StartFogDetectionFromSecure(int inputInt, float amount2, float amount, Vec3 locationPos) {
    PlayerController& leader = Leader();
    leader.fogDamper = 1;
    // Coordinates lose their fraction towards zero: 3.9 becomes 3 and -0.5 becomes 0.
    Run(leader.DetectFog(float(inputInt), amount2, amount, {int(locationPos.x), int(locationPos.y), int(locationPos.z)}));
}
