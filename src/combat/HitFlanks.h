#pragma once
#include "combat/HitEffects.h"

// Who is struck from two sides, or from behind.
class HitFlanks : public HitEffects {
    DESCRIBED(HitFlanks, HitEffects)
    void CheckForFlanking();                                        // a friend of the attacker stands on the defender's other side
    bool CheckForBackstabbing(Object& thisDefender, const CombatController& defController, Object& thisAttacker, const CombatController& attController,
                              const ItemBase& weaponIB);
};
