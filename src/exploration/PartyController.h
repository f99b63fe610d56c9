#pragma once
#include "exploration/PartyModel.h"

// The party and what it does together.
class PartyController : public PartyModel {
    DESCRIBED(PartyController, PartyModel)
    float GetSkillBonuses(const EntityStats& hero, std::string_view skillToCheck) const;        // aptitude: 1 for attributes of 10
    void EXPTrigger(int exp, float delay);                          // every member gets all of it
    void GiveRewards(const List<std::string>& itemsForReward);
    Handle<Object> GenerateItem(const std::string& itemName, const std::string& itemType);     // "sword_1-1", "Items/Weapon"
};
