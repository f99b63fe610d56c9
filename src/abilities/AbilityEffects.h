#pragma once
#include "abilities/AbilityCosts.h"

class StatChange;

// What abilities leave on somebody for some turns.
class AbilityEffects : public AbilityCosts {
    DESCRIBED(AbilityEffects, AbilityCosts)
    // One number of a StatChangeBase, changed for the turns that the level gives:
    //
    //     CalculateStatChanges(rat, {.level = 4, .title = "Hamstring", .icon = "debuff_speed", .field = "modSPD", .amount = -4, .low = -100, .high = 100});
    struct NewEffect {
        int level = 1;
        std::string title, icon, field;
        std::string twin;                               // another number that changes alike
        float amount, low, high;                        // kept within the two
        float override = 0;                             // takes the place of the amount, unless it is 0
        std::string type = "debuff_effect_1-1";         // of its icon
        bool isOngoing = false;                         // acts on every tick
        bool endsWithBattle = true;
        bool countsCastersTurns = false;
    };
    // On a combatant or on a weapon. It has begun.
    StatChange& CalculateStatChanges(Object& reciever, const NewEffect& effect);

    void GenericRoot(CombatController& attackerCC, CombatController& defenderCC, float rootValue);
    Routine CollateralRift(Vec3 atLocation, float delay);
    void AttachWeaponEffect(Handle<class WeaponController> weaponController, Object& defender, CombatController& defenderController, float vulnerability, float timerStart,
                            const std::string& effectName, bool onGoingEffect, const std::string& statChangeTitle, const std::string& damageType, float minDmg, float maxDmg,
                            const std::string& statModType);
    Routine AttachSpellEffectIE(Ref<SpellBase> spellBase, EntityStats& attackerStats, Handle<Object> spellDefender, std::string effectType, float spellDifficultyMult);
    // The spell hits whoever is its target by then.
    Routine DelayMagicAttack(Ref<SpellBase> thisSpell, float timeToExecute, std::string effectName, bool applyEffect, bool attemptEnd, float endDelayTime);
};
