#pragma once
#include "platform/Component.h"

class CombatController;
class EntityStats;
class SpellBase;
class WeaponController;

// What combatants can do in a battle.
class CombatAbilities : public Component {
    DESCRIBED(CombatAbilities)
    FIELD(List<float>, distancesToTargets, newList);        // of what was last put in order by distance
    FIELD(bool, activelySummoning);                         // creatures are on their way onto the field
    FIELD(List<Handle<Object>>, protectedEntities, newList);        // the present ability never hits them
    FIELD(float, splashMod);                                // the part of the damage that neighbours take

    // What the present ability adds to its attack
    FIELD(float, addToHitMod);
    FIELD(float, addDamageMod);
    FIELD(float, multDamageMod, 1);
    FIELD(float, backstabMod);
    FIELD(bool, nonMagicalDamage);
    FIELD(int, numberOfProjectiles, 1);
    void ResetMods();

    FIELD(bool, executingAbilityOrSpell);                   // presses wait
    FIELD(int, spiralNum);

    void EmptyHighlightHolder();
    void EmptySecondaryHighlightHolder();
    void DisableOutliners(bool disableAll);
    void ResetButton(bool showAttackOptions);               // gives up whatever was chosen
    void ShowAttackOptions(Vec3 fromThisPosition, Handle<CombatController> cC, bool showHighlighters, bool ignoreLOS, bool highlightAllLiving, const std::string& creatureType);
    Handle<CombatController> GetEntityAtLocation(Vec3 getPosition);         // also a body that still lies in the way
    Handle<Object> CreateHiddenOutliner(CombatController& cC);              // shines through what stands before it; hidden until then
    Routine PopInIcon(Handle<Object> iconToPop, float speed, Vec3 destinationSize);
    // The spell hits whoever is its target by then.
    Routine DelayMagicAttack(Ref<SpellBase> thisSpell, float timeToExecute, std::string effectName, bool applyEffect, bool attemptEnd, float endDelayTime);

    // Runs an ability, a spell or one of its later parts ("Slam_Phase2").
    void callAbilityFunction(const std::string& abilityName, EntityStats& callerEntityStats);
    Routine EndSpellCasting(float timeToExecute, bool endTurn);
    // Who stands on these tiles around a place, up to so many of them.
    List<Handle<Object>> GetNearbyEntities(CombatController& cC, bool disableOnLocation, Vec3 attackerPos, int howManyTargets, bool getBlocked, bool getEnemies,
                                           bool getAllies, bool addToDefenders, const List<Vec3>& potentialTiles);
    void ToggleEntityVisibility(CombatController& cC, bool makeVisible);

    // ---- What blows and spells leave behind
    void GenericKnockback(Object& affectedEntity, Vec3 startPosition, Vec3 currentPosition, bool changeBuffers);
    void ExtremeKnockback(CombatController& myTarget, CombatController& thisAttacker, float lastDamageDealt);
    void GenericRoot(CombatController& attackerCC, CombatController& defenderCC, float rootValue);
    Routine CollateralRift(Vec3 atLocation, float delay);
    void AttachWeaponEffect(Handle<WeaponController> weaponController, Object& defender, CombatController& defenderController, float vulnerability, float timerStart,
                            const std::string& effectName, bool onGoingEffect, const std::string& statChangeTitle, const std::string& damageType, float minDmg, float maxDmg,
                            const std::string& statModType);
    Routine AttachSpellEffectIE(Ref<SpellBase> spellBase, EntityStats& attackerStats, Handle<Object> spellDefender, std::string effectType, float spellDifficultyMult);
};
