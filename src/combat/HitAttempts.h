#pragma once
#include "combat/HitFlanks.h"

// Attacks with weapons, and abilities that always land. Whoever calls has filled `attackers` and `defenders`.
class HitAttempts : public HitFlanks {
    DESCRIBED(HitAttempts, HitFlanks)
    void Created() override;
    void Start() override;

    // Every attacker strikes at every defender. Without `updateLevel` nobody learns.
    void AttemptToHit(Ref<AbilityBase> abilityUsed, bool shakeCamera, bool endAfter, float damageOverride, bool updateLevel);
    // One ability for each attacker; the last one serves the rest. Without `updateLevel` nothing is hurt.
    void AttemptAbility(const List<Ref<AbilityBase>>& abilityUsed, bool shakeCamera, bool useStr, float damageOverride, bool updateLevel);

    // ---- Their steps
    void InitiateAttempt();                                         // everything that belongs to one defender begins anew
    void SetUpAttacker();
    void GetWeapon();                                               // of whose turn it is
    void OncePerActionSetup();
    void ResetValues();
};
