#pragma once
#include "combat/HitStatuses.h"

struct DamageKind;

// The kinds of damage in one blow, and what the defender's resistances leave of each.
class HitTypes : public HitStatuses {
    DESCRIBED(HitTypes, HitStatuses)
    void AssessAbilityTypes(const AbilityBase& ability);            // what the ability brings of its own
    void CalculateDamageTypes(const EntityStats& entityStats);      // what the trinket adds
    void ConvertMinMaxToDamageType(const ItemBase& weaponItemBase, float initialDamage);       // the throw for the weapon, by its kinds

    // Of all items and of what works on the attacker, against this defender. Gives the sum that gets through.
    float AssessItemElementalTypes(const List<Ref<ItemBase>>& itemBases, const EntityStats& entityStats);
    void GetAdditionalItemDamage();                                 // what a caster's gear adds to a spell

    // The resistances of the body. The first gives the factor of the last kind of damage that it met.
    float GetWeaponDamageResistances(const EntityStats& entityStats);
    void CheckForWeaponClass();
    float CheckForIncorporealNullification() const;                 // 0: the blow meets what has no body, and no hide protects it

    void GatherWeaponVulnerabilities();                             // and what the blow sounds like

protected:
    static float LeftBy(float resistance);                          // of each point of damage. Above 100 percent it heals.
    static float LevelsAboveFirst(float level, int cappedLevel);
    static float AtLevel(const AbilityBase& ability, const DamageKind& kind, float levelsAboveFirst);
    float MoonOf(const DamageKind& kind) const;                     // moonstones help the party
    void Note(const DamageKind& kind) const;                        // the defender remembers what struck it

private:
    struct Edges;
    Edges EdgesOfBlow() const;
};
