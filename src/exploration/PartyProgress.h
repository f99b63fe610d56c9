#pragma once
#include "exploration/PartyInventory.h"

// How good the party is, and what it is given.
class PartyProgress : public PartyInventory {
    DESCRIBED(PartyProgress, PartyInventory)
    // One member leads, the others help with their average. Without a hero: the average of all.
    float GetSharedSkill(Handle<Object> hero, const std::string& skill, bool test, bool includeDead) const;
    float GetSkillBonuses(const EntityStats& hero, std::string_view skillToCheck) const;        // aptitude: 1 for attributes of 10
    float GetStatBonus(float stat) const { return (stat - 10) * 0.5f; }
    bool GetHighestSkill(Handle<Object> hero, const std::string& skill) const;                  // nobody else is better

    int AssessPartyLevel(bool includeDead) const;                   // the average
    int AssessPartyCombatLevel(bool includeDead) const;             // the sum
    int AssessPartyLevelTotal() const { return AssessPartyCombatLevel(true); }

    void EXPTrigger(int exp, float delay);                          // every member gets all of it
    void SkillPointTrigger(int points, float delay);
    void GiveRewards(const List<std::string>& itemsForReward);      // "folder/template", then perhaps "/material" and "/count"
    void IdentifyItem(const Ref<ItemBase>&) {}
};
