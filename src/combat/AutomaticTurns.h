#pragma once
#include "platform/Component.h"

class AbilityBase;
class CombatCycler;

// Monsters, allies and heroes on automatic choose for themselves whom to meet, with what, and from where. It stands beside the battle's
// CombatCycler: whose turn it is, and what that one has done, is told there.
class AutomaticTurns : public Component {
    DESCRIBED(AutomaticTurns)
    FIELD(int, chooseAction);
    FIELD(std::string, whoToTarget);

    // ---- AutomaticTurns.cpp
    // The actions of a combatant are texts of four words:
    //     what       Attack, Move, Ability, Spell
    //     on whom    a rule of SelectTarget
    //     with       Ability or Spell: the one named next; Weapon: that, or its feet
    //     name       of an ability or spell it has, or Random

    // Tries to do something, as often as that fails: 11 attempts end the turn. A player who sent the hero has it back after the first.
    static constexpr int mostAttempts = 11;             // in one turn
    void AutoTurnPhase1();
    void BeginTurn() { hasSeenToFriends_ = false; }
    void RouseIdler();                                  // in every frame: whoever stands about tries again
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

    // ---- AutomaticMoves.cpp
    // Walks to where the target can be hit, if it cannot be hit from here.
    bool DetermineMoveNeed();
    void PrepareToMoveToTarget();                       // the others stand in the way
    void MoveToOpenTile();                              // where it could attack from; RunActionSetup goes on after the walk
    Vec3 FindOpenTile(const Handle<Object>& target) const;          // CombatCalculator::noTile: no way leads there

    // ---- TargetChoice.cpp
    // Whom an automatic turn is meant for. The second word of its action in `strCut2` names the rule.

    // Everybody of a side who can be attacked, in the order of turns: "Heroes" or "Monsters". The list is `potentialTargets`.
    List<Handle<Object>> FillPotentialTargets(const std::string& targetType);

    // All of them leave the target in `currentTarget`. Of several equally good ones the first is taken. Where nobody will do, most
    // rules leave the target as it was.
    void SelectTarget();
    static bool IsTarget(std::string_view word);    // whether an action can aim so
    void SelectRandomTarget(const List<Handle<Object>>& available);
    void SelectNearestTarget(const List<Handle<Object>>& available);
    void SelectFurthestTarget(const List<Handle<Object>>& available);
    void SelectMiddleXTarget(const List<Handle<Object>>& available);            // neither the leftmost nor the rightmost
    void SelectSingleTarget(const List<Handle<Object>>& available);             // the same in every turn, until it falls
    void SelectWeakestTarget(const List<Handle<Object>>& available);
    void SelectMostChargedTarget(const List<Handle<Object>>& available);        // who has most mana
    void SelectAlliedTarget();                                                  // anybody of its own side, itself included

    Handle<Object> SelectTargetInRange();               // from where it stands; whom it cannot hit joins `failedTargets`

    // Nobody asks for these.
    FIELD(std::string, actionToTake);

private:
    CombatCycler& Battle() const;

    // ---- AutomaticTurns.cpp
    bool isTrying_ = false, wantsAttempt_ = false;
    float idleTime_ = 0;                                // of an automatic turn
    bool hasSeenToFriends_ = false;                     // in this turn
    template <class Step> void Try(Step&& first);
    bool IsUnderWay() const;
    void Attempt();
    void Act();
    void AnswerAbility();
    bool ChooseToHeal();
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

    // ---- AutomaticMoves.cpp
    void GiveUpTurn();                                  // the watch ends it at once
    bool MustHandBack() const;
    void HandBack();
    void StrikeFromHere();
    void DropAction();
    void ChooseTile();
    void MarkUnreachable();
    void TryNextTarget();

    // ---- TargetChoice.cpp
    struct TargetRule;
    void AddFailedTarget(const Handle<Object>& target);
    bool IsEligible(const Handle<Object>& one) const;
    float DistanceTo(const Object& one) const;
    Handle<Object> FindNearest(const List<Handle<Object>>& available) const;
};
