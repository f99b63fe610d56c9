#pragma once
#include "combat/CombatSetUp.h"

// Takes the combatant whose turn comes. Whatever lasts for a number of its turns is a turn shorter then.
class CombatNext : public CombatSetUp {
    DESCRIBED(CombatNext, CombatSetUp)
    void HookScripts();
    void SetUpScriptConnections();

private:
    bool MustPassOver() const;
    void PassOver();
    void CountDownItsSpells() const;
    void CountDownItsEffects();
};
