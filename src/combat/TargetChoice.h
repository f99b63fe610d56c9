#pragma once
#include "combat/CombatFrames.h"

// Whom an automatic turn is meant for. The second word of its action in `strCut2` names the rule.
class TargetChoice : public CombatFrames {
    DESCRIBED(TargetChoice, CombatFrames)
    // Everybody of a side who can be attacked, in the order of turns: "Heroes" or "Monsters". The list is `potentialTargets`.
    List<Handle<Object>> FillPotentialTargets(const std::string& targetType);

    // All of them leave the target in `currentTarget`. Of several equally good ones the first is taken. Where nobody will do, most
    // rules leave the target as it was.
    void SelectTarget();
    void SelectRandomTarget(const List<Handle<Object>>& available);
    void SelectNearestTarget(const List<Handle<Object>>& available);
    void SelectFurthestTarget(const List<Handle<Object>>& available);
    void SelectMiddleXTarget(const List<Handle<Object>>& available);            // neither the leftmost nor the rightmost
    void SelectSingleTarget(const List<Handle<Object>>& available);             // the same in every turn, until it falls
    void SelectWeakestTarget(const List<Handle<Object>>& available);
    void SelectMostChargedTarget(const List<Handle<Object>>& available);        // who has most mana
    void SelectAlliedTarget();                                                  // anybody of its own side, itself included

    Handle<Object> SelectTargetInRange();               // from where it stands; whom it cannot hit joins `failedTargets`

protected:
    void AddFailedTarget(const Handle<Object>& target);

private:
    bool IsEligible(const Handle<Object>& one) const;
    float DistanceTo(const Object& one) const;
    Handle<Object> FindNearest(const List<Handle<Object>>& available) const;
};
