#pragma once
#include "platform/Component.h"

class CombatController;
class SpriteRenderer;

// Signs around creatures and on the ground. They run here, and so go on when whoever asked for them is gone.
class GameVariablesOutlines : public virtual Component {
    DESCRIBED(GameVariablesOutlines)

    // GF::ActivateOutlineFlash. Whether it is the leader changes nothing.
    void StartOutlineFlash(float delay, Handle<CombatController> cC, Handle<SpriteRenderer> sR, Color outlineColor, float outlineSize, float alphaValue,
                           float duration, bool turnOffAtEnd, bool fadeAway, float fadeSpeed, float fadeStart, float fadeEnd, bool isPlayer);

    // One more outline around a combatant, which whoever asked for it destroys.
    Handle<Object> CreateEntityOutliner(Handle<CombatController> cC, Color newColor, bool permanent);

    // A cone on the ground, as long as the way to the target unless a length is given.
    void CreatePieSlice(Vec3 emenateFrom, Vec3 target, float distanceFromSource);

    // Clears the fog around a place: how often, after how long, and at which interval.
    void StartFogDetectionFromSecure(int inputInt, float amount2, float amount, Vec3 locationPos);
};
