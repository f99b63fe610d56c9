#pragma once
#include "combat/CombatArrivals.h"

// The light by which the battle is fought: the camp's fire, or a torch on the ground or in somebody's hand.
class CombatLight : public CombatArrivals {
    DESCRIBED(CombatLight, CombatArrivals)
    void DetermineLightType();
    void FindCampPlacement();                           // where an ambushed party wakes up

    void CreateDummyLight(Handle<Object> attachTo);     // a held torch has a light of its own
    void DropTorch();
    void PickUpTorch(Handle<Object> torchHolder);

    // False: the heroes' weapons and shields go back to the things they wear, while the inventory is open. True: into their hands.
    void PutItemsBackIntoPlace(bool activate);

private:
    void LightCampFire();
    void LightTorch();
    Handle<WardController> MakeLightWard(const std::string& type, int stepsOutwards, float dimensions, const std::string& name);
    void GiveTorchWards(Handle<Object> carrier);
    void TakeUpWeapon(CombatController& hero);
    void PutAwayWeapon(CombatController& hero);
    void HandleShield(CombatController& hero, bool activate);
    void DropLostAuras(CombatController& hero);
};
