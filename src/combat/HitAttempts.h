#pragma once
#include "combat/HitFlanks.h"
#include "text/MessageQueuer.h"

// Attacks with weapons, and abilities that always land. Whoever calls has filled `attackers` and `defenders`.
class HitAttempts : public HitFlanks {
    DESCRIBED(HitAttempts, HitFlanks)
    void Created() override;

    // Every attacker strikes at every defender. Without `updateLevel` nobody learns.
    void AttemptToHit(Ref<AbilityBase> abilityUsed, bool shakeCamera, bool endAfter, float damageOverride, bool updateLevel);
    // One ability for each attacker; the last one serves the rest. Without `updateLevel` nothing is hurt.
    void AttemptAbility(const List<Ref<AbilityBase>>& abilityUsed, bool shakeCamera, bool useStr, float damageOverride, bool updateLevel);

    // ---- Their steps
    void InitiateAttempt();                                         // everything that belongs to one defender begins anew
    void SetUpAttacker();
    void GetWeapon();                                               // of whose turn it is, whoever attacks
    void OncePerActionSetup();
    void ResetValues();

protected:
    bool IsProtected(const Handle<Object>& defender) const;         // the present ability spares it, or it is gone
    void TakeDefender(Object& defender);
    void Tell(MessageQueuer::MessageType what, const std::string& subject, const std::string& amount);
    void EndAbility();                                              // the heroes' side is done with it

private:
    void BeginAttempts();
    void Face(Handle<Object> next, const std::function<void(Object&)>& strike);             // all defenders, one by one
    void Meet(Object& defender, const Ref<AbilityBase>& ability, const std::string& special);
    bool ThrowToHit();
    void Land();
    void Miss();
    void LeaveDefender();
    void LeaveAttacker(const Ref<AbilityBase>& ability, bool shakeCamera);
};
