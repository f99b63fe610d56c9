#pragma once
#include "abilities/AbilityEffects.h"

// How an ability or spell runs: step by step, each an operation found by its name.
//
//     Slam            the first step aims. It raises the battle controller's flags for the answer that it needs (`attackAbility`, `castingSpell`,
//                     `moveAbility`, `selectTilePosition`), or acts at once.
//     Slam_Phase2     runs with the answer: the player's press, or that of whoever plays by itself. The target is in the calculator's
//                     `defenders` or in `releasedPos`. If it will not do, `activeAbilityName` becomes "Slam" again, and the player may choose anew.
//     Slam_Phase3     and so on: what takes time.
//
// It ends in one way: with the turn (a weapon's blow, or EndSpellCasting), with another action of the same combatant (ResetButtonOnDelay), or
// given up (ResetButton). Whoever plays by itself tries something else then (RebootActions).
class AbilityPhases : public AbilityEffects {
    DESCRIBED(AbilityPhases, AbilityEffects)
    void callAbilityFunction(const std::string& abilityName, EntityStats& callerEntityStats);       // what waits already is given up instead
    bool MessageSender(const std::string& messageToSend);           // runs a step and nothing else; false: there is none of that name

    void AllowCancel();                                             // while the player chooses
    void ResetButton(bool showAttackOptions);                       // gives up whatever was chosen
    void ResetAfterTurnContinuation();
    Routine EndSpellCasting(float timeToExecute, bool endTurn);
    Routine ResetButtonOnDelay(float delayTime);                    // the same combatant goes on
    void RebootActions();                                           // only for those who play by themselves
    void AbortAbility(const std::string& reason);

    bool IsAutomated(const CombatController& entityToTest) const;   // a monster, or on automatic
    void PrepSpell(CombatController& combatController);             // it stands still in the pose of casting
    Routine DeactivateSelection();

    void Blank();                                                   // what an empty place on the quick bar does
    void Cocoon() {}

private:
    bool WaitsForAnswer() const;
    void ShowWeaponOptions(const CombatController& caster);
};
