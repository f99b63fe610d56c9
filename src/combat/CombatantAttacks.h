#pragma once
#include "combat/CombatantWalk.h"

// Attacks with weapons. They begin on whom they are meant for; the attacker is always the one whose turn it is.
class CombatantAttacks : public CombatantWalk {
    DESCRIBED(CombatantAttacks, CombatantWalk)
    void MakeAnAttack();                            // on this one, if need be after a walk
    void MoveToAndAttackTarget();

    void InitiateAttackAnimation();                 // on the attacker
    void EndAttackAnimation(CombatController& cC);
    void GenerateAttackEffect();                    // the clip of the blow calls it
};
