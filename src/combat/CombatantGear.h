#pragma once
#include "combat/CombatControllerState.h"

// How a combatant is made ready for the field: its size, and what it holds and wears.
class CombatantGear : public CombatControllerState {
    DESCRIBED(CombatantGear, CombatControllerState)
    void DetermineBrute();                          // a `brute` above 1 is settled already, otherwise chance decides
    void SetWeaponTypeNumber();                     // tells its clips what it holds
    void CreateMyWeapon();                          // takes the weapon that it wears into its hands; without one it fights as nature made it
    void GenerateMyShield();
    void MakeRandomArmor();
    Handle<Object> ChooseRandomItem(List<std::string> itemSelection);       // one of its kind's gear; none if there is no such template

    // "folder/template/material/tier/*": the last three may be missing, the material may be "Default", "*" stands for an enchantment.
    // "3/Random/Default/5//Ranged" draws a ranged weapon of up to tier 5 out of the fourth group of folders.
    Handle<Object> GenerateStringItems(const std::string& itemToMake);

private:
    void GrowStronger(int steps);
    void TakeWeapon(Object& weapon);
    void TakeNaturalWeapon();
    void WearAs(int place, Object& thing);
};
