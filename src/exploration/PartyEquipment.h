#pragma once
#include "exploration/PartyModel.h"

// What the members wear and carry, thing by thing: the twelve places of each, and the shared inventory.
class PartyEquipment : public PartyModel {
    DESCRIBED(PartyEquipment, PartyModel)
    void Created() override;

    void AssignWearableItems(EntityStats& stats);                   // the twelve places are the first children of its holder
    void RegenerateEquipSetup(EntityStats& childEntityStats);       // fills gaps with empty items and removes what is too much
    void RefillMIssingItems();
    void CalculateAllEquipmentBonuses();
    bool CheckGoldAmount(int price) const { return goldCoins >= price; }

    // Shows what works on the members: on their own objects, and for the first also on the one that walks.
    void SetCharacterBuffPositions(bool onPlayer);
    void MatchOutlinersToPlayer();

    Handle<Object> GenerateItem(const std::string& itemName, const std::string& itemType);     // "sword_1-1", "Items/Weapon"; an empty item if there is none such
    bool SetEmptyWeapon(EntityStats& stats);                        // empty hands become a weapon: fists, claws, teeth
    void GenerateSharedItems();                                     // makes the objects of the saved inventory
};
