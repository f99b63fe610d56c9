#pragma once
#include "exploration/PartyEquipment.h"

// What the party carries together.
class PartyInventory : public PartyEquipment {
    DESCRIBED(PartyInventory, PartyEquipment)
    // Makes the things of the saved inventory, place by place. Their records follow what the game says about them now, and what
    // earlier versions wrote wrongly is put right.
    void GenerateSharedItems();
    void RefillMIssingItems();                      // the same, if things and records differ in number
    bool CheckGoldAmount(int price) const { return goldCoins >= price; }

private:
    int FillChest(class StashController& chest, int places, const Ref<StashBase>& contents);    // gives the moonstones in it
};
