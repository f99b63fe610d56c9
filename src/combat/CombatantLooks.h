#pragma once
#include "combat/CombatantPoses.h"

// How a combatant stands in the picture: what of it lies above what, and which way it looks. Mirrored it looks to the left.
class CombatantLooks : public CombatantPoses {
    DESCRIBED(CombatantLooks, CombatantPoses)
    static constexpr float byPlace = 9999;
    void SetMainLayers(float overrideNum);          // a sorting order, or `byPlace`: who stands lower covers the others

    void TurnTo(float x);                           // with all that it holds; right above or below it nothing changes
    void FlipOutliners();                           // as the body is turned
    void FlipWeapon();                              // that of whose turn it is, whoever calls
    void CheckFlipWWeapon(CombatController& attackerController, Object& defender);      // turns the attacker toward the other

    void ShowBody();                                // with its shadow
    void ToggleMyIcons(bool toggleState);
    void ToggleMyOutlines(bool toggleState);        // what is seen of the effects that work on it
    void ToggleMyHealthBar(bool toggleState);

private:
    void SetWeaponLayers(int order);
    void TurnBody(bool left);
    void TurnWeapon();
};
