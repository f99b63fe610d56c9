#pragma once
#include "platform/Component.h"
#include "platform/Layers.h"

class CombatController;
class EntityStats;

// What is known of the ability or spell in progress. What it waits for stands in the battle controller.
class CombatAbilitiesState : public Component {
    DESCRIBED(CombatAbilitiesState)
    FIELD(Handle<class CombatCycler>, combatCycler);        // both stand beside it
    FIELD(Handle<class CombatCalculator>, combatCalculator);
    FIELD(Handle<EntityStats>, thisEntityStats);            // who was named with the latest step
    FIELD(Handle<Object>, lastEffect);
    FIELD(Handle<class ProjectileController>, lastProjectile);
    FIELD(Ref<class SpellBase>, lastSpell);
    FIELD(std::string, summonName);                         // the creature that a spell is to call
    FIELD(List<std::string>, constrictTypes, newList);      // kinds of damage of what binds somebody

    FIELD(bool, executingAbilityOrSpell);                   // presses wait
    FIELD(bool, doNotEndFromAttack);                        // its blow does not end the turn
    FIELD(bool, activelySummoning);                         // creatures are on their way onto the field
    FIELD(bool, ignoreFXLayer);                             // searches don't meet combatants
    FIELD(List<Handle<Object>>, protectedEntities, newList);        // the present ability never hits them
    FIELD(List<float>, distancesToTargets, newList);        // of what was last put in order by distance
    FIELD(float, splashMod);                                // the part of the damage that neighbours take
    FIELD(int, spiralNum);

    // What the present ability adds to its attack
    FIELD(float, addToHitMod);
    FIELD(float, addDamageMod);
    FIELD(float, multDamageMod, 1);
    FIELD(float, backstabMod);
    FIELD(bool, nonMagicalDamage);
    FIELD(int, numberOfProjectiles, 1);
    void ResetMods();

    FIELD(Layers, blockMask);                               // what stops whoever is pushed
    FIELD(Layers, minorBlockMask);
    void Created() override;

protected:
    class CombatAbilities& Whole();                         // the families of its operations reach each other through it
};
