#pragma once
#include "combat/HitAftermath.h"

// What a blow may do to its victim besides the damage, a moment after it fell.
class HitStatuses : public HitAftermath {
    DESCRIBED(HitStatuses, HitAftermath)
    Routine CheckForStun(Ref<AbilityBase> ability);                 // by the ability, or else by the weapon
    Routine CheckForRoot();
    Routine CheckForDiminish();
    Routine CheckForFear();

protected:
    // Who struck whom with what. What follows a moment later keeps it: by then the next blow may have fallen.
    struct Blow {
        Handle<CombatController> attacker, defender;
        Ref<ItemBase> weapon;
        bool HasVictim() const;                                     // who still lives
    };
    Blow PresentBlow() const { return {attackerController, defenderController, attackerWeaponIB}; }

private:
    // Whose turn it is tries its skill against a resistance of the victim. What the weapon does by itself is helped by its strength and the
    // bearer's aim.
    bool Overcomes(const Blow& blow, const std::string& skill, float EntityStats::*resistance, float strength) const;
};
