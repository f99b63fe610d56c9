#pragma once
#include "platform/Describe.h"

class ItemBase;
class TraitBase;

// A block of bonuses: what an item, a set of items or a timed effect adds. Bonuses are flat, unless a comment says
// otherwise, and are also found by name.
class ItemAttributeModifier : public Record {
    DESCRIBED(ItemAttributeModifier)
    FIELD(std::string, setName);    // the set whose bonus it is
    FIELD(bool, enchantment);       // the item's enchantment is its first such block
    FIELD(bool, cannotStrip);
    FIELD(bool, superior);
    FIELD(bool, temp);              // lent while the set is complete
    FIELD(bool, miala);             // counts only while this moon is up
    FIELD(bool, tethrys);           // likewise
    FIELD(bool, gammon);            // likewise
    FIELD(bool, sharpened);

    FIELD(float, modSTR); FIELD(float, modAGI); FIELD(float, modMND);
    FIELD(float, modSPI); FIELD(float, modRES); FIELD(float, modSPD);
    FIELD(float, modHealthRegen); FIELD(float, modManaRegen); FIELD(float, modMaxHP);
    FIELD(float, modHitPoints);   FIELD(float, modMaxMP);     FIELD(float, modManaPoints);
    FIELD(float, modWillpower); FIELD(float, modReflex);

    // Resistances, in percentage points
    FIELD(float, modResistPhysical);   FIELD(float, modResistFear);  FIELD(float, modResistMind);
    FIELD(float, modResistMagic);      FIELD(float, modResistEarth); FIELD(float, modResistFire);
    FIELD(float, modResistIce);        FIELD(float, modResistShock); FIELD(float, modResistAcid);
    FIELD(float, modResistPoison);     FIELD(float, modResistHoly);  FIELD(float, modResistEvil);
    FIELD(float, modResistAlteration);

    FIELD(float, modInitiative); FIELD(float, modMovementRate); FIELD(float, modFlanking);
    FIELD(float, modBackstab);
    FIELD(float, modResistAllElements);     // in percentage points
    FIELD(float, modFear);                  // caused by a hit
    FIELD(float, modVoidMark);
    FIELD(float, modCollateral);            // a fraction: 0.25 hurts neighbours with a quarter of the damage

    FIELD(float, modToHit);
    FIELD(float, modDodge);
    FIELD(float, modDefense);
    FIELD(float, modArmorRating);
    FIELD(float, modIgnoreArmor);   // damage that armour does not stop; 9999: all of it
    FIELD(float, modCriticalRate);  // a fraction
    FIELD(float, modCriticalMultiplier);
    FIELD(float, modMinDamage);
    FIELD(float, modMaxDamage);
    FIELD(float, modRange);         // in tiles

    // In percentage points
    FIELD(float, modResistSlashing); FIELD(float, modResistPiercing); FIELD(float, modResistBlunt);
    FIELD(float, modResistAllWeaponDamage);
    FIELD(float, modChanceToBurn); FIELD(float, modChanceToChill); FIELD(float, modChanceToPoison);
    FIELD(float, chanceToOngoingMagic);

    FIELD(float, modStrReq);    // less strength needed
    FIELD(float, modAgiReq);

    FIELD(float, modFireDamage); FIELD(float, modIceDamage);   FIELD(float, modShockDamage);
    FIELD(float, modAcidDamage); FIELD(float, modEarthDamage); FIELD(float, modPoisonDamage);
    FIELD(float, modHolyDamage); FIELD(float, modMagicDamage);
    FIELD(float, modResonance);
    FIELD(float, modSlashingDamage); FIELD(float, modPiercingDamage); FIELD(float, modBluntDamage);

    // Schools of magic
    FIELD(float, modDestructionMagic);  FIELD(float, modBindingMagic);    FIELD(float, modProtectionMagic);
    FIELD(float, modSummoningMagic);    FIELD(float, modTravellingMagic); FIELD(float, modTransmutationMagic);
    FIELD(float, modTransferenceMagic);

    // Skills, in their order
    FIELD(float, modHandToHandWeapons); FIELD(float, modAwareness);        FIELD(float, modEvasion);
    FIELD(float, modOneHandedWeapons);  FIELD(float, modTwoHandedWeapons); FIELD(float, modRangedWeapons);
    FIELD(float, modMonsterLore);       FIELD(float, modSurvival);         FIELD(float, modFirstAid);
    FIELD(float, modMusic);             FIELD(float, modDisarm);           FIELD(float, modStealth);
    FIELD(float, modIdentify);          FIELD(float, modBarter);           FIELD(float, modBrew);

    FIELD(float, modFindGold);                          // in percentage points
    FIELD(float, modFindGems);                          // likewise
    FIELD(float, modDigChance);
    FIELD(float, modLearnChance);                       // in percentage points
    FIELD(float, modItemMultiplier);                    // a fraction more from used items
    FIELD(List<std::string>, modMonsterType, newList);  // kinds of monster it hurts more
    FIELD(List<float>, modMonsterTypeMult, newList);    // by this fraction each

    // Quality of a weapon: least damage, greatest damage, both
    FIELD(float, modHoned); FIELD(float, modFine); FIELD(float, modExquisite);

    FIELD(float, modLifeSteal); FIELD(float, modManaSteal);
    FIELD(float, modBleeding); FIELD(float, modManaBleed);

    // The bonuses that its description lists, in the order of the lines: what a consumed item gives
    FIELD(List<std::string>, attributesModifiedSoFar, newList);
    FIELD(List<float>, attributeValuesModifiedSoFar, newList);

    FIELD(std::string, monsterType);
    FIELD(std::string, modExtraSpell);  // a spell that it lends
    FIELD(float, modMaxAbilityLvl);
    FIELD(float, modMaxSpellLvl);
    FIELD(float, modSpellRange);
    FIELD(float, manaCostReduction);
    FIELD(float, modKnockback);         // above 0: a hit pushes back

    // ---- Growing. `thisItem` is the item that holds the block.

    // One bonus more, drawn from a list of their names; now and then it depends on a moon. Rings, orbs and staves get a spell
    // too. The first bonus with a name of its own names the item.
    void ApplyBonuses(ItemBase& thisItem, const List<std::string>& attributesToUse, int enchantLevel);
    void AssignExtraNames(ItemBase& thisItem, std::string_view modName) const;
    bool CanBeSuperior() const;                     // it is not yet, and has something that can grow
    void MakeSuperior(float amplifier);             // all that it has grows by one random amount
    void AmplifyEnchantment(float amplifier);       // by a fixed amount, resistances by five times as much

    // The party learns about the kind of monster that the item's setName says. None: there is no such kind.
    Ref<TraitBase> SelectLowestLoreType(const ItemBase& thisItem) const;

    // ---- Judging

    float GetIdentificationDifficulty() const;
    bool CompareToThis(const ItemAttributeModifier& compareToThis) const;       // equal enough to lie in one stack

    // A line for each bonus, each beginning with a line break, in the player's language, with colour tags. Some bonuses only
    // show on some items; without an item the block speaks for itself. Notes what it listed in attributesModifiedSoFar.
    std::string CheckForBonuses(const Ref<ItemBase>& itemBase);
};
