#pragma once
#include "combat/CombatantEntry.h"

// How a combatant holds itself: ready to strike, casting, at rest.
class CombatantStances : public CombatantEntry {
    DESCRIBED(CombatantStances, CombatantEntry)
    void DetermineStance();                         // by its weapon
    void ToggleStanceOn();
    void ToggleStanceOff();                         // that of whose turn it is, whoever calls
    void TurnOffAllAnimations();
    void ActivateConstantIdling();
    void ResetWeaponOffset();                       // its taunt, waking or spell is over; the first time it checks in
    void InitiateMagicAnimation();

protected:
    enum class Grip { None, OneHand, TwoHands, Bow };
    Grip GripOn(const Ref<ItemBase>& weapon) const;
    void ShowTurnMark(bool isShown) const;          // under whose turn it is
};
