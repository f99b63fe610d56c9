#pragma once
#include "combat/BattleLoot.h"

// The window of the results: what was found, how the heroes fared, and the fallen one after the other.
class BattleSpoils : public BattleLoot {
    DESCRIBED(BattleSpoils, BattleLoot)
protected:
    void OpenResults(int trainingValue);
    void CloseFight();
    Routine ShowFallen(float experience);           // half a second for each
    void PutOutTorch() const;                       // if it was out before

private:
    void GatherSpoils(int trainingValue);
    void ShowInCascade(const Handle<Object>& fallen, struct Cascade& cascade) const;
    void ShowGold(int trainingValue) const;
    void ShowLeader() const;
    void RestoreHeroes();
    static void Disarm(CombatController& fighter);
    void TendWounds(const List<Handle<EntityStats>>& healthy, const List<Handle<EntityStats>>& wounded) const;
    void WriteMessages() const;
};
