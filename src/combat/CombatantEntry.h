#pragma once
#include "combat/CombatantLooks.h"

// How a combatant comes onto the field, and how it runs from what it fears. It checks in when its clip of taunting or waking ends: the
// first round begins once everybody has.
class CombatantEntry : public CombatantLooks {
    DESCRIBED(CombatantEntry, CombatantLooks)
    Routine EnterFieldDelayer();                    // when its turn to come in is there
    void EnterField(float pointX, float pointY);    // sets out to that tile, as far as its steps reach
    Routine InitiateStaticEntry();                  // it wakes where it lies
    void InitialWaking();
    void InitialTaunt();

    void Afraid(Handle<Object> afraidCaster);       // runs from that one
    void EndAfraid();

private:
    void WalkIn();
    void PlanEntry();
    void BeginPose();
    bool IsBound() const;
};
