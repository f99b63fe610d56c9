#pragma once
#include "combat/CombatReach.h"

// What the battle looks after in every frame: clocks, keys, who stands behind what.
class CombatFrames : public CombatReach {
    DESCRIBED(CombatFrames, CombatReach)
    void Update() override;
    void AfterUpdate() override;

    Routine FramDelayFunction(Handle<CombatController> cC, std::string functionToDelay, int functionInt);       // at the end of this frame
    void DelayedShake(float duration, float amount, float delayTime);
    Routine DelayedShakeIE(float duration, float amount, float delayTime);
    void RemoveQuickPressDelay();                       // with the end of this frame
    Routine RemoveQuickPressDelayIE();
    void CycleEntities(Vec3 direction);                 // the pad's frame moves to the next combatant that way

private:
    bool HasTurnTimedOut() const;
    void FollowPointer();
    void FindHidden();
    void ShowHidden(CombatController& fighter) const;
    void TakeAbilityKeys() const;
    void TakeTurnKeys();
    bool TakePanelKey() const;                          // false: the player is typing
    void TakeDeveloperKeys();
    void DismissTutorialTexts() const;
};
