#pragma once
#include "combat/CombatArrivals.h"

// What light the battle is fought by: the camp's fire, or a torch that lies on the ground or is in somebody's hand.
class CombatLight : public CombatArrivals {
    DESCRIBED(CombatLight, CombatArrivals)
    void DetermineLightType();
    void FindCampPlacement();                           // where an ambushed party wakes up

    void CreateDummyLight(Handle<Object> attachTo);     // a held torch has a light of its own
    void DropTorch();
    void PickUpTorch(Handle<Object> torchHolder);

    // False: weapons and shields go back to the things worn while the inventory is open. True: they are taken up again.
    void PutItemsBackIntoPlace(bool activate);
};
