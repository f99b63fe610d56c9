#pragma once
#include "platform/Component.h"
#include "platform/Layers.h"
#include "text/MessageQueuer.h"
#include <string>

class AbilityBase;
class Animator;
class EntityController;
class ItemAttributeModifier;
class ItemBase;
class SpellBase;
class StatChange;
struct DamageKind;

// Resolves attacks, abilities and spells into hits and damage. Its sources are named below, each with what it does.
class CombatCalculator : public Component {
    DESCRIBED(CombatCalculator)

    // ---- The attempt that is being resolved: who attacks whom with what, and what comes of it. Whoever attacks fills the two lists and
    // the modifiers first; traits of both sides change them on the way.
    FIELD(Handle<class UIController>, uiController);
    FIELD(Handle<class GameVariables>, gameVariables);
    FIELD(Handle<class Leveler>, leveler);
    FIELD(Handle<class PartyController>, partyController);
    NEEDED(Handle<class CombatCycler>, combatCycler);
    FIELD(Handle<class MessageQueuer>, messageQueuer);
    NEEDED(Handle<class CombatAbilities>, combatAbilities);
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
    FIELD(Handle<class EntityStats>, attackerEntityStats);
    FIELD(Handle<EntityStats>, defenderEntityStats);

    // Damage of the present hit
    FIELD(float, damageDealt);
    FIELD(float, lastDamageDealt);                          // kept after the attempt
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
    FIELD(float, backstabMod);                              // the ability's own, and for this defender what traits add to it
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
    FIELD(bool, canBackstab);                               // it stands behind the defender; after ThrowBackstab: it has stabbed there
    FIELD(bool, madeSkillCheck);
    FIELD(bool, hitByPoison);

    FIELD(float, weaponVulnerability2);
    FIELD(float, loreBoost);                                // by what the party knows of such monsters

    FIELD(float, popUpSize, 1);
    FIELD(Vec3, popUpModifier);
    FIELD(Layers, attackMask);
    FIELD(Layers, attackMaskMinor);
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

    CombatCalculator();

    // ---- HitSigns.cpp
    // What everybody sees of a blow: numbers and icons over those who take part, and their names in the log.

    // Something new that works on a combatant, with its icon. Fill in its numbers and begin it.
    StatChange& Attach(CombatController& fighter, const std::string& icon, const std::string& title, float turns);

    // ---- HitTiles.cpp
    // Where on the field somebody may stand or be sent to. A tile is named by its middle. Combatants stand in the way only while
    // their blockers are on.
    static constexpr Vec3 noTile{-100, -100, -100};

    // Those around a place that nothing on the mask's layers covers or hides; the fallen don't count. `toggleBuffers` puts the living
    // in the way. The creature changes nothing.
    List<Vec3> GetFreeTiles(Vec3 targetPos, Handle<EntityController> checkerEC, Layers checkMask, bool toggleBuffers);
    List<Vec3> GetFreeTilesLimitedScope(Vec3 targetPos, Handle<EntityController> checkerEC, Layers checkMask, bool toggleBuffers,
                                        float minX, float maxX, float minY, float maxY);                // and within these bounds

    // One of a list, or noTile
    Vec3 GetClosestTile(Vec3 startPos, const List<Vec3>& availableTiles) const;
    Vec3 GetFurthestTile(Vec3 awayFrom, Vec3 startPos, const List<Vec3>& availableTiles, Layers checkMask) const;      // a free one, far from `awayFrom`
    // Behind the middle point as seen from the start, if it lies on the same row or column; else a free one far from the start.
    Vec3 GetOppositeTile(Vec3 startPos, Vec3 middlePoint, const List<Vec3>& availableTiles, Layers checkMask) const;

    void DisableAllEntityBuffers(bool skipMine);                    // "mine": of whose turn it is
    bool CheckForClearPath(Vec3 startPos, Vec3 endPos, Handle<EntityController> entityEC, Layers useMask) const;
    void CheckForEnemiesInPath(Vec3 startPos, Vec3 endPos);         // they become the defenders, the nearest first

    // ---- HitDeaths.cpp
    // How combatants fall.
    Routine InitiateDeath(Handle<Object> entityToKill);             // in lessons nobody dies
    void RemoveAllStatChanges(EntityStats& target, bool isFrozen);  // but the permanent ones

    // ---- HitAftermath.cpp
    // What a blow leaves behind: the noise, the marks, and the dead.

    // The end of every attempt: `finished` tells when it is over.
    Routine DetectDeath(bool shakeCamera);
    int CheckForMarks() const;                                      // how strong a mark of the void the attacker's gear leaves

    // ---- HitStatuses.cpp
    // What a blow may do to its victim besides the damage, a moment after it fell.
    Routine CheckForStun(Ref<AbilityBase> ability);                 // by the ability, or else by the weapon
    Routine CheckForRoot();
    Routine CheckForDiminish();
    Routine CheckForFear();

    // ---- HitTypes.cpp
    // The kinds of damage in one blow, and what the defender's resistances leave of each.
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

    // ---- HitDefenses.cpp
    // What stands between a blow and the body, and what the blow does to others and later.
    int CalculateArmorResistance();                                 // sets damageReduction; gives the damage that no armour stops
    float CalculateTypeMult() const;                                // by what the attacker's gear can do to this kind of creature

    float DeductManaShield(EntityStats& thisES, float thisDmg);     // both give what is left of the damage
    float DeductParry(EntityStats& thisES, float thisDmg);

    void CheckForBleeding();
    void Bleed(CombatController& victim, float harm, float lastHarm, float difficulty);       // each round by half of the last harm
    void CheckForManaBleeding();
    void ApplyCollateral(EntityStats& thisTarget, float amountToChange, bool fillStatBoxes, bool flash);       // to enemies beside the target

    // ---- HitDamage.cpp
    // What one blow with a weapon, or with an ability that strikes like one, costs its victim.

    // The whole blow of the present attacker against the present defender. An override other than 0 is the damage, whatever else counts.
    void DealDamage(bool includeWeapon, bool useStr, float damageOverride);
    void GetMinMaxDamage();
    float GetWeaponSTRPenalty(const EntityStats& attackerStats);    // 1, or less for a weapon that is too heavy

    // ---- HitEffects.cpp
    // What a weapon sets off in whom it hits, and what its bearer learns.
    Routine AttemptToAtttachWeaponEffect();                         // fire, frost and poison that last
    void PerformWeaponSkillCheck();
    void PerformAbilitySkillCheck(const std::string& abilityName);  // once in an attempt

    // ---- HitFlanks.cpp
    // Who is struck from two sides, or from behind.
    void CheckForFlanking();                                        // a friend of the attacker stands on the defender's other side
    bool CheckForBackstabbing(Object& thisDefender, const CombatController& defController, Object& thisAttacker, const CombatController& attController,
                              const ItemBase& weaponIB);

    // ---- HitAttempts.cpp
    // Attacks with weapons, and abilities that always land. Whoever calls has filled `attackers` and `defenders`.
    void Created() override;

    // Every attacker strikes at every defender. Without `updateLevel` nobody learns.
    void AttemptToHit(Ref<AbilityBase> abilityUsed, bool shakeCamera, bool endAfter, float damageOverride, bool updateLevel);
    // One ability for each attacker; the last one serves the rest. Without `updateLevel` nothing is hurt.
    void AttemptAbility(const List<Ref<AbilityBase>>& abilityUsed, bool shakeCamera, bool useStr, float damageOverride, bool updateLevel);

    // In percent, for a blow with the weapon from where they stand. What stirs only as the blow falls may still change it.
    int ChanceToHit(const CombatController& attacking, const CombatController& defending);

    // ---- Their steps
    void InitiateAttempt();                                         // everything that belongs to one defender begins anew
    void SetUpAttacker();
    void GetWeapon();                                               // of whose turn it is, whoever attacks
    void OncePerActionSetup();
    void ResetValues();

    // ---- HitSpells.cpp
    // Spells: none ever misses, but whoever resists takes half.

    // One spell for each attacker, on every defender. `attachEffect` is what it leaves behind: "Fire", or nothing. `zeroDamage`: it is
    // not meant to hurt. `overrideDmg` is a fixed damage, and 0 none. With `deathBlow` it takes all life, from those who resist a
    // quarter; with an override of 999999 all life from them too.
    void AttemptMagic(const List<Ref<SpellBase>>& currentSpells, bool attemptEnd, const std::string& attachEffect, bool applyEffect, float thisDmgMod,
                      bool zeroDamage, bool deathBlow, float overrideDmg, float endDelay, bool updateSpellLvl);
    Routine AddDelay(float amountToDelay);                          // and the turn ends

    // What a spell does by itself, added to spellDamage. Both give how much the defender's resistances count in its throw.
    float AssessPhysicalSpellTypes(const SpellBase& spellBase, const EntityStats& entityStats);
    float AssessSpellTypes(const SpellBase& spellBase, const EntityStats& entityStats);

    // Nobody asks for these.
    FIELD(Handle<Animator>, defenderAnimator);
    FIELD(float, weaponVulnerability);                      // to each kind of damage of the weapon
    FIELD(Layers, attackMaskMajor);

    std::string NameFor(const EntityStats& stats) const;            // in the player's language; heroes have one name everywhere

private:
    // ---- HitSigns.cpp
    static constexpr Color white{1, 1, 1, 1}, black{0, 0, 0, 1};

    void ShowNumber(Object& over, float amount, Color color, float delay, Vec3 offset = {}, float size = 1);
    void ShowWord(Object& over, const std::string& english, Color color, float delay);

    // ---- HitDeaths.cpp
    static bool& UsingWard();                                       // the blow is a ward's
    static bool IsSpared(EntityStats& stats);                       // in a lesson. A point of life is left.
    void TakeAlong(CombatController& fighter);
    void TellOfFall(CombatController& fighter);
    void LayDown(CombatController& fighter);
    void CountFallenHero(CombatController& fighter);
    void CountFallenEnemy(CombatController& fighter);
    void TurnToIce(CombatController& fighter);
    void ClearAway(CombatController& fighter);

    // ---- HitAftermath.cpp
    void FeelBlow();
    bool MarkVictim();                                              // true: something happened that takes a moment
    void FindDead();
    void Thaw(EntityStats& stats);
    void RememberVictim();

    // ---- HitStatuses.cpp
    // Who struck whom with what. What follows a moment later keeps it: by then the next blow may have fallen.
    struct Blow {
        Handle<CombatController> attacker, defender;
        Ref<ItemBase> weapon;
        bool HasVictim() const;                                     // who still lives
    };
    Blow PresentBlow() const { return {attackerController, defenderController, attackerWeaponIB}; }
    // Whose turn it is tries its skill against a resistance of the victim. What the weapon does by itself is helped by its strength and the
    // bearer's aim.
    bool Overcomes(const Blow& blow, const std::string& skill, float EntityStats::*resistance, float strength) const;

    // ---- HitTypes.cpp
    static float LeftBy(float resistance);                          // of each point of damage. Above 100 percent it heals.
    static float AtLevel(const AbilityBase& ability, const DamageKind& kind, float levelsAboveFirst);
    float MoonOf(const DamageKind& kind) const;                     // moonstones help the party
    void Note(const DamageKind& kind) const;                        // the defender remembers what struck it
    struct Edges;
    Edges EdgesOfBlow() const;

    // ---- HitDefenses.cpp
    bool IsRanged() const;
    float ExtraDamage() const;                                      // what works on the two of them adds to every blow
    struct Screen;
    struct WoundKind;
    float Deduct(EntityStats& defender, float damage, const Screen& screen);
    float WeaponBonus(float ItemAttributeModifier::*bonus) const;
    StatChange& Wound(CombatController& victim, const WoundKind& kind, float difficulty);

    // ---- HitDamage.cpp
    void CountRecords();                                            // of the highest damage
    void ThrowWeapon();
    float SumUp(bool includeWeapon, bool usesStrength);
    void AddStrength(bool includeWeapon);
    float ThrowBackstab();
    bool IsTooNear() const;
    void RefreshWeaponSkill() const;
    void ThrowCritical();
    void HurtNeighbours();
    float PassArmor(float damageOverride);
    void Steal();

    // ---- HitAttempts.cpp
    bool IsProtected(const Handle<Object>& defender) const;         // the present ability spares it, or it is gone
    void TakeAttacker();
    void TakeDefender(Object& defender);
    void Tell(MessageQueuer::MessageType what, const std::string& subject, const std::string& amount);
    void EndAbility();                                              // the heroes' side is done with it
    void BeginAttempts();
    void Face(Handle<Object> next, const std::function<void(Object&)>& strike);             // all defenders, one by one
    void Meet(Object& defender, const Ref<AbilityBase>& ability);
    struct Throws { int blowFrom, blowTo, bonus, dodgeTo; };        // a dodge is thrown from 0 on
    Throws ThrowsOf(const CombatController& attacking, const EntityStats& dodging, float toHitFactor, float dodgeFactor, float lore) const;
    float LoreOf(const CombatController& monster) const;            // what the party knows of its kind helps to hit it
    bool ThrowToHit();
    void Land();
    void Miss();
    void LeaveDefender();
    void LeaveAttacker(const Ref<AbilityBase>& ability, bool shakeCamera);

    // ---- HitSpells.cpp
    struct Casting;
    void Cast(const Casting& casting);
    void AddNeighbours();
    bool IsSplashed(int place) const;
    int TakeRepeats(int place) const;
    void Enchant(const Casting& casting, int place, int hits);
    float Throw(const Casting& casting, int place);
    float Damage(int place);
    void Show(const Casting& casting, int place);
    void LeaveEffect(const std::string& effect);

    std::vector<Handle<Object>> splashed_;                  // who suffers only because somebody beside them was hit
};
