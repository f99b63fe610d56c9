#pragma once
#include "combat/CombatDecisions.h"

// What the battle looks after in every frame: clocks, keys, who stands behind what.
class CombatFrames : public CombatDecisions {
    DESCRIBED(CombatFrames, CombatDecisions)
    void Update() override;
    void AfterUpdate() override;

    Routine FramDelayFunction(Handle<CombatController> cC, std::string functionToDelay, int functionInt);       // at the end of this frame
    void DelayedShake(float duration, float amount, float delayTime);
    Routine DelayedShakeIE(float duration, float amount, float delayTime);
    void RemoveQuickPressDelay();                       // with the end of this frame
    Routine RemoveQuickPressDelayIE();
    void CycleEntities(Vec3 direction);                 // the pad's frame moves to the next combatant that way
};
