#pragma once
#include "combat/CombatDressing.h"

// How a battle begins: the arena is made ready and everybody set on their way onto the field.
class CombatSetUp : public CombatDressing {
    DESCRIBED(CombatSetUp, CombatDressing)
    void Created() override;
    void Enabled() override;
    void Start() override;

    void DisablePlayer();                               // the leader's walking figure leaves the field
    void SetTirednessValues();
    Routine DestroyViewBlocker();
};
