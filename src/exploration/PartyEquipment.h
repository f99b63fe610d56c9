#pragma once
#include "exploration/PartyModel.h"

// What the members wear, thing by thing, and what works on them for everybody to see.
class PartyEquipment : public PartyModel {
    DESCRIBED(PartyEquipment, PartyModel)
    void Created() override;

    void AssignWearableItems(EntityStats& stats);                   // its places are the first children of its holder
    void RegenerateEquipSetup(EntityStats& childEntityStats);       // twelve things, whatever was lost; what is too much goes
    void CalculateAllEquipmentBonuses();

    Handle<Object> GenerateItem(const std::string& itemName, const std::string& itemType);     // "sword_1-1", "Items/Weapon"; an empty item if there is none such
    bool SetEmptyWeapon(EntityStats& stats);                        // empty hands become a weapon: fists, claws, teeth. False: they hold one

    // What works on the members is shown on their own objects, and on the leader's for the first of them.
    void SetCharacterBuffPositions(bool onPlayer);
    void MatchOutlinersToPlayer();
};
