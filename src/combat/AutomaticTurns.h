#pragma once
#include "combat/AutomaticMoves.h"

class AbilityBase;

// Monsters, allies and heroes on automatic choose for themselves what to do.
//
// The actions of a combatant are texts of four words:
//     what       Attack, Move, Ability, Spell
//     on whom    a rule of TargetChoice::SelectTarget
//     with       Ability: the one named next; anything else: its weapon, or its feet
//     name       of an ability or spell it has, or Random
class AutomaticTurns : public AutomaticMoves {
    DESCRIBED(AutomaticTurns, AutomaticMoves)
    // One attempt. It ends in a walk, an attack, an ability, another attempt, or with the turn.
    void AutoTurnPhase1();
    void SetUpFillingTargets();
    void DetermineAction();                             // one that is possible, or what was tried last
    void RunActionSetup();                              // goes on after a walk
    void PerformAction();

    // Enough mana. A boss always has.
    bool TestIfAbilityCanBeUsed(const std::string& actionName) const;
    bool TestIfSpellCanBeUsed(const std::string& actionName) const;
    // Uses left in this battle
    bool CanIStillUseThisAbility(const std::string& thisAbilityName) const;
    bool CanIStillUseThisSpell(const std::string& thisSpellName) const;

private:
    bool ChooseAction();
    bool ChooseStep(const std::string& name, bool isAttack);
    bool ChooseAbility(const std::string& name);
    bool ChooseSpell(const std::string& name);
    bool MayRepeat(const std::string& name, bool doesRepeat) const;
    void ChooseRange(const Ref<AbilityBase>& ability, bool needsSight);
    void ForgetAbility();

    void StrikeTarget();
    void TryAnotherTarget();
    void UseAbility();
};
