#pragma once
#include "platform/Component.h"
#include "platform/Layers.h"

class AbilityBase;
class Animator;
class ItemBase;
class SpellBase;

// The attempt that is being resolved: who attacks whom with what, and what comes of it. Whoever attacks fills the two lists and
// the modifiers first; traits of both sides change them on the way.
class CombatCalculatorState : public Component {
    DESCRIBED(CombatCalculatorState)
    FIELD(Handle<class UIController>, uiController);
    FIELD(Handle<class GameVariables>, gameVariables);
    FIELD(Handle<class Leveler>, leveler);
    FIELD(Handle<class PartyController>, partyController);
    FIELD(Handle<class CombatCycler>, combatCycler);
    FIELD(Handle<class MessageQueuer>, messageQueuer);
    FIELD(Handle<class CombatAbilities>, combatAbilities);
    FIELD(std::string, messageString);                      // the line of the log about the present defender

    FIELD(Handle<Object>, attacker);                        // the present one of each
    FIELD(List<Handle<Object>>, attackers, newList);
    FIELD(Handle<Object>, currentDefender);
    FIELD(List<Handle<Object>>, defenders, newList);
    FIELD(Ref<SpellBase>, currentSpell);
    FIELD(Ref<AbilityBase>, thisAbility);                   // none for a plain attack
    FIELD(Handle<Object>, attackerWeapon);
    FIELD(Handle<class WeaponController>, attackerWeaponController);
    FIELD(Ref<ItemBase>, attackerWeaponIB);
    FIELD(Handle<Object>, alternateItemBaseObj);            // strikes in the weapon's place, such as a shield
    FIELD(Ref<ItemBase>, alternateItemBase);
    FIELD(Handle<class CombatController>, attackerController);
    FIELD(Handle<CombatController>, defenderController);
    FIELD(Handle<Animator>, defenderAnimator);
    FIELD(Handle<class EntityStats>, attackerEntityStats);
    FIELD(Handle<EntityStats>, defenderEntityStats);

    // Damage of the present hit
    FIELD(float, damageDealt);
    FIELD(float, lastDamageDealt);                          // kept after the attempt
    FIELD(float, hitAttempt);                               // the highest that attack and dodge can throw
    FIELD(float, dodgeAttempt);
    FIELD(float, damageReduction);                          // by armour
    FIELD(float, minStrMod);
    FIELD(float, naturalMod);
    FIELD(int, minDamage);
    FIELD(int, maxDamage);
    FIELD(int, secondaryMinDamage);
    FIELD(int, secondaryMaxDamage);
    FIELD(float, spellDamage);
    FIELD(float, abilityDamage);
    FIELD(float, addDamageMod);
    FIELD(List<float>, dividedDamages, newList);            // shares of a spell on several
    FIELD(float, preDamageMod);
    FIELD(float, multDamageMod);
    FIELD(float, backstabMod);
    FIELD(float, materialResist);                           // taken off the defender's resistance, in percent
    FIELD(float, dynamicDefenseMod);
    FIELD(float, dynamicDodgeMod);
    FIELD(float, dynamicToHitMod);
    FIELD(float, addToHitMod);
    FIELD(std::string, attackerTypeAdvantage);              // a kind of creature
    FIELD(float, attackerTypeAdvantageDmgMult, 1);
    FIELD(float, spellBonusMult);
    FIELD(float, bonusDamageMult, 1);
    FIELD(int, predominateDamageType);                      // colours the number: a place in GameVariables::damageColor

    // What came of it
    FIELD(bool, missed);
    FIELD(bool, didAnythingGetHit);                         // the last defender
    FIELD(bool, hitFull);                                   // by a spell
    FIELD(bool, hitHalf);
    FIELD(bool, wardDamage);
    FIELD(bool, nonMagicalDamage);
    FIELD(List<Handle<Object>>, entitiesToDie, newList);
    FIELD(bool, finished);
    FIELD(bool, canBackstab);
    FIELD(bool, madeSkillCheck);
    FIELD(bool, hitByPoison);

    FIELD(float, weaponVulnerability);                      // to each kind of damage of the weapon
    FIELD(float, weaponVulnerability2);
    FIELD(float, loreBoost);                                // by what the party knows of such monsters

    FIELD(float, popUpSize, 1);
    FIELD(Vec3, popUpModifier);
    FIELD(Layers, attackMask);
    FIELD(Layers, attackMaskMinor);
    FIELD(Layers, attackMaskMajor);
    FIELD(float, shakeTime, 0.15f);
    FIELD(float, shakeAmount, 0.04f);
    FIELD(std::string, hitType);                            // what it sounds like: "slash", "pierce/blunt", "generic_big"

    FIELD(float, magicDmg);
    FIELD(float, earthDmg);
    FIELD(float, fireDmg);
    FIELD(float, iceDmg);
    FIELD(float, shockDmg);
    FIELD(float, acidDmg);
    FIELD(float, poisonDmg);
    FIELD(float, holyDmg);
    FIELD(float, voidDmg);
    FIELD(float, slashingDmg);
    FIELD(float, piercingDmg);
    FIELD(float, bluntDmg);

    FIELD(bool, canUseKnockback, true);
    FIELD(bool, endAfterAttacks, true);
    FIELD(bool, alreadyCheckForSpellIncrease);
    FIELD(bool, notUsingWeapon);
    FIELD(bool, multipleCheck);
    FIELD(bool, splashDamage);
    FIELD(bool, preventAlliedDamage);

    CombatCalculatorState();
};
