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

    // What harms somebody turn by turn: fire, frost, poison, bonds, silence. The effect's name is that of its look, "on_fire_1-1", and decides
    // what else it does. It has begun.
    struct Affliction {
        std::string effect, title, damageType;
        float turns = 0;                                // the caster's skill in transmutation adds to them
        float vulnerability = 0;                        // the resistance against it
        float difficulty = 0;                           // to break free
        float least = 0, most = 0;                      // damage each turn
        bool isOngoing = true, hurts = true;
    };
    StatChange& AttachSpellEffect(const Ref<SpellBase>& spellBase, CombatController& defenderController, const Affliction& affliction);

    void GenericRoot(CombatController& attackerCC, CombatController& defenderCC, float rootValue);
    Routine CollateralRift(Vec3 atLocation, float delay);
    void AttachWeaponEffect(Handle<class WeaponController> weaponController, Object& defender, CombatController& defenderController, float vulnerability, float timerStart,
                            const std::string& effectName, bool onGoingEffect, const std::string& statChangeTitle, const std::string& damageType, float minDmg, float maxDmg,
                            const std::string& statModType);
    Routine AttachSpellEffectIE(Ref<SpellBase> spellBase, EntityStats& attackerStats, Handle<Object> spellDefender, std::string effectType, float spellDifficultyMult);
    // The spell hits whoever is its target by then.
    Routine DelayMagicAttack(Ref<SpellBase> thisSpell, float timeToExecute, std::string effectName, bool applyEffect, bool attemptEnd, float endDelayTime);
    // Everybody around the target who isn't behind a wall gains so many hit points, or loses them.
    void ApplySplash(EntityStats& thisTarget, float amountToChange, bool fillStatBoxes, bool flash);
};
