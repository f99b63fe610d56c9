#pragma once
#include "platform/Describe.h"

class ItemAttributeModifier;

// All the numbers of something that works on a character or weapon for a time, and its saved form. While it lasts, its "mod"
// fields are added to the bearer's of the same name.
class StatChangeBase : public Record {
    DESCRIBED(StatChangeBase)
    enum class EffectType { None, Magic, Earth, Fire, Ice, Shock, Poison, Holy, Generic, Acid, Piercing, Slashing, Blunt, Void };

    FIELD(std::string, statChangeTitle);                // what it is: effects of one title replace each other or add up
    FIELD(std::string, statModType);                    // the look of its icon, such as "buff_effect_1-1"
    FIELD(List<std::string>, buffIconName, newList);    // its icons over the bearer

    FIELD(float, modSTR); FIELD(float, modAGI); FIELD(float, modMND);
    FIELD(float, modSPI); FIELD(float, modRES); FIELD(float, modSPD);
    FIELD(float, nullNum);          // takes the amount of an effect that changes nothing
    FIELD(float, modMaxHP);
    FIELD(float, modHitPoints);     // damage uses these up first
    FIELD(float, modMaxMP);
    FIELD(float, modManaPoints);    // and spent mana these
    FIELD(float, modWillpower);
    FIELD(float, modReflex);

    FIELD(float, modResistSlashing);   FIELD(float, modResistPiercing); FIELD(float, modResistBlunt);
    FIELD(float, modResistPhysical);   FIELD(float, modResistFear);     FIELD(float, modResistMind);
    FIELD(float, modResistMagic);      FIELD(float, modResistEarth);    FIELD(float, modResistFire);
    FIELD(float, modResistIce);        FIELD(float, modResistShock);    FIELD(float, modResistAcid);
    FIELD(float, modResistPoison);     FIELD(float, modResistHoly);     FIELD(float, modResistEvil);
    FIELD(float, modResistAlteration);
    FIELD(float, modResistAllElements);
    FIELD(float, modResistStaff); FIELD(float, modResistSword); FIELD(float, modResistAxe);
    FIELD(float, modResistBow);   FIELD(float, modResistClub);  FIELD(float, modResistHammer);
    FIELD(float, modResistReach);
    FIELD(float, modResistPhysicalDamage); FIELD(float, modResistAllWeaponDamage);

    // Schools of magic
    FIELD(float, modDestructionMagic);  FIELD(float, modBindingMagic);    FIELD(float, modProtectionMagic);
    FIELD(float, modSummoningMagic);    FIELD(float, modTravellingMagic); FIELD(float, modTransmutationMagic);
    FIELD(float, modTransferenceMagic);

    FIELD(float, modManaShield);    // hits use these up
    FIELD(float, modParry);
    FIELD(float, modInitiative); FIELD(float, modMovementRate); FIELD(float, modFlanking);
    FIELD(float, modBackstab);   FIELD(float, modVoidMark);
    FIELD(float, modCriticalRate); FIELD(float, modCriticalMultiplier); FIELD(float, modToHit);
    FIELD(float, modDodge); FIELD(float, modDefense); FIELD(float, modArmorRating);
    FIELD(float, modRange); FIELD(float, modSpellRange);
    FIELD(float, modLifeSteal); FIELD(float, modManaSteal);

    // On a weapon: what its hits do besides
    FIELD(float, modFireDamage); FIELD(float, modIceDamage);   FIELD(float, modShockDamage);
    FIELD(float, modAcidDamage); FIELD(float, modEarthDamage); FIELD(float, modPoisonDamage);
    FIELD(float, modHolyDamage); FIELD(float, modMagicDamage);

    FIELD(float, modManaRegen); FIELD(float, modHealthRegen); FIELD(float, modFindGold);
    FIELD(float, modFindGems);  FIELD(float, modLearnChance);

    // The bearer suffers these while they are above 0.
    FIELD(float, rooted);
    FIELD(float, stunned);
    FIELD(float, frozen);
    FIELD(float, afraid);
    FIELD(float, silenced);
    FIELD(float, diminished);
    FIELD(float, blind);
    FIELD(float, mired);        // damage of each step; one more after every move
    FIELD(float, trailing);     // walls still to be dropped behind the bearer
    FIELD(float, teleporting);  // back to where the bearer was, with so much damage and 1 more

    FIELD(float, modStealth);
    FIELD(float, modDigChance);
    FIELD(float, modItemMultiplier);

    // Damage with each tick
    FIELD(std::string, damageType);     // name of an EffectType; unless empty, it decides m_EffectType
    FIELD(float, minDamagePerTurn);
    FIELD(float, maxDamagePerTurn);
    FIELD(float, minManaDamagePerTurn);
    FIELD(float, maxManaDamagePerTurn);
    FIELD(float, damageMultiplier, 1);
    FIELD(float, damageIncrement);      // added after every tick
    FIELD(float, vulnerabilityToDmg);   // percent less damage, and easier to break
    FIELD(float, difficultyToBreak);
    FIELD(float, torchLightRangeAdd);
    FIELD(float, statTimer);            // ticks left

    FIELD(float, extraDamage);
    FIELD(float, dealExtraDamage);
    FIELD(std::string, modMonsterType);     // the kind of monster it hurts more
    FIELD(float, modMonsterTypeMult);       // by this factor

    FIELD(bool, showHealthBar);             // for all to see
    FIELD(bool, visibleEffect);
    FIELD(bool, ongoingEffect);             // acts on every tick, and may be broken
    FIELD(bool, ongoingDamage);
    FIELD(std::string, ongoingEffectName);  // the field that it changes
    FIELD(bool, cycleEveryTurn);            // damage comes at everybody's turn, in parts
    FIELD(float, accumulatedDamage);        // fractions left for the next part
    FIELD(float, accumulatedManaDamage);
    FIELD(bool, attachedToWeapon);          // saved, and read by nobody
    FIELD(bool, persistOutOfCombat);        // saved, and read by nobody

    // An outline around the bearer
    FIELD(bool, hasOutliner);
    FIELD(float, outlinerR);
    FIELD(float, outlinerG);
    FIELD(float, outlinerB);
    FIELD(float, outlinerA);

    FIELD(bool, permanent);             // never runs out
    FIELD(bool, clearAfterEachScene);
    FIELD(bool, clearAtDayNightChange);
    FIELD(int, unquenchable);           // harder to break
    FIELD(float, lastDamageDealt);
    FIELD(float, lastManaDamageDealt);
    FIELD(bool, halveDamageEachRound);  // until it is down to 1
    FIELD(std::string, effectName);     // its look: "Prefabs/Effects/" + effectName
    FIELD(EffectType, m_EffectType);

    // The tint that the bearer keeps when it ends
    FIELD(bool, useHSV);
    FIELD(float, H);
    FIELD(float, S, 1);
    FIELD(float, V);

    FIELD(List<Ref<ItemAttributeModifier>>, itemAttributeModifiers, newList);   // blessings of a weapon; they also soak up damage

    void SetEffectType(std::string_view name);      // a name that means no kind changes nothing
    float Strength() const;                         // the sum of all bonuses; penalties count against it
    void Take(const StatChangeBase& other);         // adds the other's bonuses
};
