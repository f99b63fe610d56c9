#pragma once
#include "platform/Component.h"
#include <initializer_list>

class CombatController;
class CombatCycler;
class EntityStats;
class MonsterBase;
class StatChange;
class TraitBase;

// The end of a battle: experience, loot and what the party learns of the fallen, then the window with all of it. The party leaves the
// arena when the player closes that. It stands beside the battle's CombatCycler, whose lists it reads.
class BattleEnd : public Component {
    DESCRIBED(BattleEnd)
    FIELD(int, itemsAccumulated);

    // ---- CombatResults.cpp
    // Once in each arena. GameVariables tells how it ended: `justFled`, `allDied`, or neither after a victory.
    Routine CombatResolution();

    // ---- MonsterKnowledge.cpp
    // What the party learns of the monsters that it has defeated. Knowledge only grows.

    // A battle teaches once about each kind, however many of it fell. Whoever meets a new kind first writes a page about it.
    void AddNewEnemiesToLore();
    float AssessLoreLearning(EntityStats& entityStats) const;           // drawn anew with every call; 0 for a party without the skill
    void TallyMonsterKills() const;

    // ---- BattleLoot.cpp
    // What the fallen leave behind. It gathers unseen below `combatItems`, from where the window of the results shows it.
    void GenerateLootDrop(Handle<Object> deadEnemy, int trainingValue);         // 4 after a training fight, which brings less; otherwise 1
    void GenerateItemFill();                        // free places behind it: whole rows, and at least two more of them

private:
    CombatCycler& Battle() const;

    // ---- CombatResults.cpp
    struct Gain { int trainingValue = 1; float experience = 0; bool hasNewLevel = false; };

    void CloseInterface() const;
    void StopFight();
    void EndEffects() const;
    void EndPoses() const;
    float ExperienceOfEach(int trainingValue) const;
    void Reward(int member, Gain& gain);
    void CelebrateLevel(int member);
    void CountFlight() const;
    bool OpenEndAlert(const std::string& alert) const;          // false: there is nothing to tell
    void FitMessageLog() const;

    // ---- BattleSpoils.cpp
    void OpenResults(int trainingValue);
    void CloseFight(float experience);
    Routine ParadeFallen(float experience);           // half a second for each
    void PutOutTorch() const;                       // if it was out before
    void GatherSpoils(int trainingValue);
    void ShowInCascade(const Handle<Object>& fallen, struct Cascade& cascade) const;
    void ShowGold(int trainingValue) const;
    void ShowLeader() const;
    void RestoreHeroes();
    static void Disarm(CombatController& fighter);
    void TendWounds(const List<Handle<EntityStats>>& healthy, const List<Handle<EntityStats>>& wounded) const;
    void WriteMessages(float experience) const;

    // ---- BattleLoot.cpp
    void DropHeld(const EntityStats& enemy) const;
    void DropWorn(const EntityStats& enemy, int trainingValue) const;
    void DropRolled(const EntityStats& enemy, int trainingValue);
    void CountSpoils() const;

    // ---- MonsterKnowledge.cpp
    void Learn(const List<Ref<TraitBase>>& entries, std::initializer_list<std::string> kinds, EntityStats& monster) const;
    void Remember(TraitBase& entry, float amount, const EntityStats& monster) const;
    void StudyPage(MonsterBase& page, EntityStats& monster) const;
};
