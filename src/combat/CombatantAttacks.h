#pragma once
#include "combat/CombatantWalk.h"

class AbilityBase;

// Attacks with weapons. They begin on whom they are meant for; the attacker is always the one whose turn it is.
class CombatantAttacks : public CombatantWalk {
    DESCRIBED(CombatantAttacks, CombatantWalk)
    void MakeAnAttack();                            // on this one, if need be after a walk
    void MoveToAndAttackTarget();

    void InitiateAttackAnimation();                 // on the attacker
    void EndAttackAnimation(CombatController& cC);
    void GenerateAttackEffect();                    // the clip of the blow calls it

protected:
    void WatchBlow();                               // the turn ends with it, unless an ability goes on

private:
    void TakeBlow();
    void ComeNearer();
    void FindWayAround();
    void ChooseAnother();
    Ref<AbilityBase> AbilityInUse() const;
};
