#pragma once
#include "combat/MonsterKnowledge.h"

class EntityStats;

// What the fallen leave behind. It gathers unseen below `combatItems`, from where the window of the results shows it.
class BattleLoot : public MonsterKnowledge {
    DESCRIBED(BattleLoot, MonsterKnowledge)
    void GenerateLootDrop(Handle<Object> deadEnemy, int trainingValue);         // 4 after a training fight, which brings less; otherwise 1
    void GenerateItemFill();                        // free places behind it: whole rows, and at least two more of them

private:
    void DropHeld(const EntityStats& enemy) const;
    void DropWorn(const EntityStats& enemy, int trainingValue) const;
    void DropRolled(const EntityStats& enemy, int trainingValue);
    void CountSpoils() const;
};
