#pragma once
#include "platform/Component.h"

class AbilityBase;
class Bag;
class EntityStats;
class FeatController;
class HeroBase;
class ItemAttributeModifier;
class ItemBase;
class SkillBase;
class StatChangeBase;
class TextGraphic;
class TraitBase;
class UIController;

// The stat block of a hero, monster or townsperson. Its sources are named below, each with what it does.
class EntityStats : public Component {
    DESCRIBED(EntityStats)

    // ---- EntityStatsState.cpp
    // All numbers of a hero, monster or townsperson. Three kinds of them:
    //   - its own: attributes, level, natural weapon, what it starts with and leaves behind;
    //   - the "mod" ones and the states that bind it: sums over what it wears and what works on it, never changed one by one but
    //     counted anew by CalculateEquipmentBonuses, which everybody calls who changes something they come from;
    //   - those that follow from both.
    enum class NativeWeaponType { HandToHand = 0, OneHanded = 2, TwoHanded = 3, Ranged = 4, Claws = 5, Teeth = 6, Slime = 7 };
    enum class NativeDamageType { Slashing = 1, Piercing = 2, Blunt = 3, Acid = 4 };
    enum class NativeSecondaryDamageType { None, Earth, Fire, Ice, Shock, Poison, Acid };
    enum class NaturalFormationType { Random, Front, Rear, Set };
    enum class NaturalEntryType { Static, Move, Leap };

    // Where things are worn. The lists of things worn and the children of equipmentHolder follow this order; the places that
    // items name for themselves (ItemBase::BodyPlacement) do not.
    struct Place { enum { Back, Head, Neck, Weapon, Chest, Shield, SpellBook, Waist, Hands, Trinket, Feet, Finger, count }; };
    Handle<Object>& Worn(int place);                                // _ItemBack and so on

    FIELD(std::string, weaponType);                                 // the skill that its weapon trains: "OneHandedWeapons"
    FIELD(Handle<class UIController>, uiController);
    NEEDED(Handle<class EntityController>, entityController);
    FIELD(Handle<class CommentController>, commentController);      // heroes only
    NEEDED(Ref<HeroBase>, heroBase);                                // an empty one for everybody else
    FIELD(List<Handle<Object>>, destroyUs, newList);                // icons on their way out
    FIELD(float, LVL);                                              // need not be whole
    FIELD(float, alternateLVLMod);
    FIELD(int, startingLVL);                                        // a recruit is at least this good

    // Attributes: its own value, what elixirs and training added for good, the value that counts, and the bonuses of the moment
    FIELD(float, STR); FIELD(float, enhancedSTR); FIELD(float, totalSTR); FIELD(float, modSTR);
    FIELD(float, AGI); FIELD(float, enhancedAGI); FIELD(float, totalAGI); FIELD(float, modAGI);
    FIELD(float, SPI); FIELD(float, enhancedSPI); FIELD(float, totalSPI); FIELD(float, modSPI);
    FIELD(float, MND); FIELD(float, enhancedMND); FIELD(float, totalMND); FIELD(float, modMND);
    FIELD(float, RES); FIELD(float, enhancedRES); FIELD(float, totalRES); FIELD(float, modRES);
    FIELD(float, SPD); FIELD(float, enhancedSPD); FIELD(float, totalSPD); FIELD(float, modSPD);

    // What it is
    FIELD(bool, otherObject);                                       // not a character: nothing is counted for it
    FIELD(bool, isBoss);
    FIELD(bool, tauntShake);                                        // the field trembles when it enters
    FIELD(bool, isHumanoid);
    FIELD(bool, isAnimal);
    FIELD(bool, isMonster);
    FIELD(bool, alwaysIdling);
    FIELD(bool, isFlying);
    FIELD(bool, isBig);
    FIELD(bool, pixel64);                                           // drawn on squares of 64 pixels
    FIELD(float, outlineFillAmount, 20);
    FIELD(bool, useTwoHandedAsOne);
    FIELD(bool, resistKnockback);
    FIELD(bool, repeatAbilities);                                   // its automatic turns may repeat the last one
    FIELD(bool, repeatSpells, true);
    FIELD(bool, cannotBeStunned);
    FIELD(bool, cannotBeEngulfed);
    FIELD(bool, cannotBeFrozen);
    FIELD(bool, cannotBeChilled);
    FIELD(bool, cannotBeRooted);
    FIELD(bool, cannotBeSilenced);
    FIELD(bool, cannotBeDiminished);
    FIELD(bool, canBeBrute);
    FIELD(float, maxBruteSize, 1);
    FIELD(int, numberOfActions, 1);                                 // in each turn of a battle
    FIELD(bool, canJoinParty);
    FIELD(float, iconSize, 1);
    FIELD(float, rimLightMoveSpeed, 1);

    // Life and mana: maxHP and hitPoints are its own, the totals have the bonuses of the moment with them
    FIELD(float, hitPointBase);                                     // at level 1
    FIELD(float, hitPointLeveler);                                  // for each further level
    FIELD(float, hitPointModifier, 1);                              // of a monster
    FIELD(float, maxHP);
    FIELD(float, hitPoints);
    FIELD(float, totalMaxHP);
    FIELD(float, totalHitPoints);
    FIELD(float, modHitPoints);
    FIELD(float, hitPointsRemainder);                               // healed, but not yet a whole point
    FIELD(bool, freeMagic);
    FIELD(float, magicPointBase);
    FIELD(float, magicPointLeveler);
    FIELD(float, maxMP);
    FIELD(float, manaPoints);
    FIELD(float, totalMaxMP);
    FIELD(float, totalManaPoints);
    FIELD(float, modManaPoints);
    FIELD(float, manaPointsRemainder);
    FIELD(Color, magicColor, Color{0, 0, 0, 0});                    // of the light that its deeds throw
    FIELD(Color, textColor, Color{0, 0, 0, 0});

    FIELD(float, willpower);
    FIELD(float, reflex);
    FIELD(float, initiative);
    FIELD(float, rolledInitiative);
    FIELD(float, movementRate);                                     // tiles in a battle
    FIELD(float, flanking);
    FIELD(float, backstab);
    FIELD(float, experiencePoints);
    FIELD(int, skillPoints);                                        // still to be spent
    FIELD(int, abilityPoints);
    FIELD(int, traitPoints);

    // Resistances, in percent
    FIELD(float, resistPhysical);   FIELD(float, resistFear);     FIELD(float, resistMind);  FIELD(float, resistMagic);
    FIELD(float, resistEarth);      FIELD(float, resistFire);     FIELD(float, resistIce);   FIELD(float, resistShock);
    FIELD(float, resistAcid);       FIELD(float, resistPoison);   FIELD(float, resistHoly);  FIELD(float, resistEvil);
    FIELD(float, resistAlteration); FIELD(float, resistSlashing); FIELD(float, resistPiercing); FIELD(float, resistBlunt);
    FIELD(float, resonance);
    FIELD(float, resistStaff); FIELD(float, resistSword);  FIELD(float, resistAxe); FIELD(float, resistBow);
    FIELD(float, resistClub);  FIELD(float, resistHammer); FIELD(float, resistReach);
    FIELD(float, resistPhysicalDamage);

    FIELD(float, toHit);
    FIELD(float, dodge);
    FIELD(float, defense);
    FIELD(float, totalledDefense);
    FIELD(float, modDefense);
    FIELD(float, armorRating);

    FIELD(float, modCriticalRate);
    FIELD(float, modCriticalMultiplier);
    FIELD(float, modMinDmg);
    FIELD(float, modMaxDmg);
    FIELD(float, lifeSteal);                                        // shares of the damage dealt
    FIELD(float, manaSteal);
    FIELD(float, findGold);
    FIELD(float, findGems);
    FIELD(float, modDigChance);
    FIELD(float, modLearnChance);
    FIELD(float, modItemMultiplier);                                // of what it eats and drinks
    FIELD(float, modMaxAbilityLvl);
    FIELD(float, modMaxSpellLvl);
    FIELD(float, modManaCostReduction);
    FIELD(float, modManaShield);
    FIELD(float, modParry);
    FIELD(float, modVoidMark);

    // Natural weapon
    FIELD(NativeWeaponType, m_WeaponType);
    FIELD(NativeDamageType, m_DamageType);
    FIELD(NativeSecondaryDamageType, m_SecondaryDamageType);
    FIELD(NaturalFormationType, m_FormationType);
    FIELD(NaturalEntryType, m_EntryType);
    FIELD(std::string, naturalWeapon);                              // item template
    FIELD(float, minDamage);
    FIELD(float, maxDamage);
    FIELD(float, secondaryMinDamage);
    FIELD(float, secondaryMaxDamage);
    FIELD(float, naturalRange);

    FIELD(std::string, displayName);

    // What it starts with
    FIELD(Handle<Object>, myItemsForSaleHolder);
    FIELD(List<std::string>, myQuickChoices);
    FIELD(List<std::string>, myStartingAbilities);
    FIELD(List<std::string>, myRevisedStartingAbilities);
    FIELD(List<std::string>, myStartingSpells);
    FIELD(List<std::string>, myStartingSkillValues);                // "Stealth_30": its share of the skill points, in percent
    FIELD(List<std::string>, lockedSkills);
    FIELD(List<std::string>, myStartingTraits, newList);
    FIELD(std::string, specialAbilityName);
    FIELD(std::string, specialAbilityText);

    FIELD(List<Handle<class StatChange>>, statChange, newList);     // what works on it for a time
    FIELD(List<Ref<StatChangeBase>>, statChangeBase, newList);      // and the saved form of each
    NEEDED(Handle<Object>, equipmentHolder);                        // its children 0 to 11 are the things worn
    NEEDED(Handle<Object>, mySkillsHolder);
    FIELD(Handle<class SkillsHolder>, skillsHolder);

    // Gear and remains of a monster. Chances in percent.
    FIELD(List<std::string>, initialItems);                         // of a recruit
    FIELD(List<std::string>, weaponSelection);
    FIELD(List<std::string>, shieldSelection);
    FIELD(int, shieldChance);
    FIELD(List<std::string>, armorSelection);
    FIELD(int, armorChance);
    FIELD(float, experienceValue, 1);                               // for each of its levels
    FIELD(int, extraGoldCarried);
    FIELD(List<std::string>, alwaysItemDrops);
    FIELD(List<std::string>, commonItemDrops);
    FIELD(List<std::string>, uncommonItemDrops);
    FIELD(List<std::string>, rareItemDrops);
    FIELD(List<std::string>, uniqueItemDrops);
    FIELD(List<std::string>, excludeFromDrops);

    // Things worn. An empty place holds a "blank_item". The lists follow the order of the places.
    FIELD(Ref<ItemBase>, currentItemBase);
    FIELD(Handle<class WeaponController>, myWeaponController);
    FIELD(Handle<Object>, _ItemBack);
    FIELD(Handle<Object>, _ItemHead);
    FIELD(Handle<Object>, _ItemNeck);
    FIELD(Handle<Object>, _ItemWeapon);
    FIELD(Handle<Object>, _ItemChest);
    FIELD(Handle<Object>, _ItemShield);
    FIELD(Handle<Object>, _ItemSpellBook);
    FIELD(Handle<Object>, _ItemWaist);
    FIELD(Handle<Object>, _ItemHands);
    FIELD(Handle<Object>, _ItemTrinket);
    FIELD(Handle<Object>, _ItemFeet);
    FIELD(Handle<Object>, _ItemFinger);
    FIELD(List<Handle<Object>>, myWornEquipment, newList);
    FIELD(List<Ref<ItemBase>>, myWornEquipmentIB, newList);
    FIELD(List<Handle<Object>>, myCarriedItems, newList);           // to be handed over
    NEEDED(Handle<Object>, myCarriedHolder);
    FIELD(List<std::string>, setNames, newList);                    // of the sets it wears pieces of

    FIELD(float, modMaxHP);
    FIELD(float, modMaxMP);
    FIELD(float, modWillpower);
    FIELD(float, modReflex);
    FIELD(float, modResistSlashing); FIELD(float, modResistPiercing); FIELD(float, modResistBlunt);
    FIELD(float, modResistPhysical); FIELD(float, modResistFear);     FIELD(float, modResistMind); FIELD(float, modResistMagic);
    FIELD(float, modResistEarth);    FIELD(float, modResistFire);     FIELD(float, modResistIce);  FIELD(float, modResistShock);
    FIELD(float, modResistAcid);     FIELD(float, modResistPoison);
    FIELD(float, modResistHoly, 100);                               // until the first count
    FIELD(float, modResistEvil);     FIELD(float, modResistAlteration);
    FIELD(float, modResonance);
    FIELD(float, modResistStaff); FIELD(float, modResistSword);  FIELD(float, modResistAxe); FIELD(float, modResistBow);
    FIELD(float, modResistClub);  FIELD(float, modResistHammer); FIELD(float, modResistReach);
    FIELD(float, modResistPhysicalDamage);
    FIELD(float, modInitiative);
    FIELD(float, modMovementRate);
    FIELD(float, modFlanking);
    FIELD(float, modBackstab);
    FIELD(float, modToHit);
    FIELD(float, modDodge);
    FIELD(float, modArmorRating);
    FIELD(float, weaponSkill);                                      // level of the skill that its weapon trains
    FIELD(float, modRange);
    FIELD(float, modSpellRange);
    FIELD(float, modHealthRegen);
    FIELD(float, modManaRegen);
    FIELD(float, vulnerabilityToWeaponAxe);
    FIELD(float, vulnerabilityToWeaponSword);
    FIELD(float, vulnerabilityToWeaponStaff);
    FIELD(float, vulnerabilityToWeaponBow);

    // Schools of magic, found by name: "mod", the school, "Magic"
    FIELD(float, modDestructionMagic);
    FIELD(float, modBindingMagic);
    FIELD(float, modProtectionMagic);
    FIELD(float, modSummoningMagic);
    FIELD(float, modTravellingMagic);
    FIELD(float, modTransmutationMagic);
    FIELD(float, modTransferenceMagic);

    // Battles
    NEEDED(Handle<Object>, myBuffer);
    FIELD(Handle<Object>, secondaryBuffer);
    FIELD(List<std::string>, potentialActions);                     // its automatic turns choose among them
    FIELD(int, patternIndex);                                       // in patternActions
    FIELD(int, patternIndexBase);
    FIELD(List<std::string>, patternActions, newList);              // or go through these, round and round
    FIELD(bool, rooted);
    FIELD(bool, stunned);
    FIELD(bool, frozen);
    FIELD(bool, permanentFreeze);
    FIELD(bool, silenced);                                          // no spells
    FIELD(bool, diminished);                                        // no abilities
    FIELD(bool, blind);
    FIELD(bool, extremeKnockback);
    FIELD(bool, extremePull);
    FIELD(bool, usedDifficulty);                                    // the difficulty has changed its values already

    // ---- EntityStatsDerived.cpp
    // What follows from its attributes, its level and the bonuses of the moment.

    // The end of every count; traits that change a number afterwards call it too, and are not run by it again. Evasion is looked
    // up in `skillBase`.
    void RecalculateStats(const List<Ref<SkillBase>>& skillBase);

    // ---- EntityStatsIcons.cpp
    // The small icons beside the numbers of the character sheet, which tell where bonuses come from. Only the party has them.
    void FlushIcons();                  // all of them, whoever they belong to

    // A bonus comes from an effect, or from a block of an item. Items of one kind share an icon, which gets another line.
    // Nothing happens while the sheet does not show the numbers.
    void AddApplicableIcon(Handle<Object> whereToPutIcon, Handle<StatChange> thisStat, const Ref<ItemAttributeModifier>& thisModifier,
                           const Ref<ItemBase>& thisItemBase, float statValue);

    // ---- EntityStatsTally.cpp
    // Counts what its things and effects do for it. Nobody adds a bonus to the "mod" fields: whoever changes what it wears, what
    // works on it, its level or its attributes calls CalculateEquipmentBonuses, and all is counted anew.
    void CalculateEquipmentBonuses();       // and everything that follows: all numbers are right when it returns

    // ---- Its steps

    void CalculateWornEquipment();          // the lists of things worn, from the twelve places
    void CalculateSets();                   // three pieces of a set lend its bonus to each piece

    // Adds one block. `thisItem` is the item that holds it, or none for an effect's. Blocks of an unidentified item and of a moon
    // that is down do not count.
    void TallyAttributeModifiers(const Ref<ItemAttributeModifier>& newItemAttributeModifier, Handle<Object> item, const Ref<ItemBase>& thisItem);

    void CalculateResonance();              // a necklace resounds with every other thing of its material

    // Things that are too heavy no longer count, those that have become light enough count again; then all is counted once more,
    // until nothing changes. Not while a menu is open.
    void CheckForSTRReqFailures();

    bool AssessChilled() const;             // bosses never are

    // ---- EntityStatsLevels.cpp
    // How monsters and recruits come to the strength of their level, and which traits they get.
    void LevelMonster();                    // life and mana from those of level 1; attributes grow with every call
    void AddSpot();                         // Awareness, Stealth and Evasion at its level
    void LevelExtra();                      // the levels that its traits grant
    void LevelCharacter(int levelToStopSkillsAt);       // a recruit: points of later levels are the player's to spend
    void AssignTraits();                    // of its kind, its body, its species and its own; none twice
    void AssignWearableItems();             // the twelve places are the first children of equipmentHolder

    // ---- EntityStats.cpp
    std::string Problem(const Object* bearer) const override;
    bool IsStone() const;
    bool Stands() const;            // alive, and not of stone
    void Created() override;        // counts, and levels a monster
    void Start() override;          // counts again, now that everybody has filled its fields; also after loading

    // Nobody asks for these.
    FIELD(bool, cannotBeBlinded);
    FIELD(List<std::string>, myEquipment);
    FIELD(List<std::string>, mySkillPriorities);
    FIELD(Ref<ItemAttributeModifier>, currentItemMods);
    FIELD(Handle<class ItemHolder>, currentItemHolder);
    FIELD(Handle<Object>, _ItemSwap1);
    FIELD(Handle<Object>, _ItemSwap2);
    void AddSetsToStats() {}                // CalculateSets has done it
    void CalculateCharms();                 // adds the charms of the whole party

private:
    // ---- EntityStatsDerived.cpp
    struct Busy {                                           // with something that must not begin again before it is done
        bool& flag;
        explicit Busy(bool& f) : flag(f) { flag = true; }
        ~Busy() { flag = false; }
    };
    Handle<class CombatController> Combatant() const;       // none for those who never fight
    void RunTraits(std::string_view moment) const;
    void SumUpAttributes();
    void SetPools();
    void SetDefenses(float evasion);
    void SetResistances();
    void CapLevels();

    bool isFinishing = false;                               // traits have the last word on its numbers

    // ---- EntityStatsIcons.cpp
    bool IsInParty() const;             // by its object
    bool ShowsIcons() const;
    void ShowBonusIcons();              // in place of those that were there
    std::string TellOfItem(const ItemBase& item, bool isEnchanted, float amount) const;
    std::string TellOfEffect(const StatChange& effect, float amount) const;

    // ---- EntityStatsTally.cpp
    void ForgetBonuses();
    void AddWornItems();
    void AssessWeapon();
    void AddEffects();
    void AddEffect(Handle<StatChange> effect);
    void AddSpellLevel(const std::string& spell) const;
    void AddSkillLevels(const Ref<ItemAttributeModifier>& block, const Ref<ItemBase>& item);
    void WieldWithBothHands();
    void LendSetBonus(std::string_view set) const;
    bool DropWhatIsTooHeavy(const List<Ref<ItemBase>>& dropped) const;

    bool isSettling = false;                // CheckForSTRReqFailures is at work

    // What the last count found and the character sheet has a box for: by an effect, or by a block of an item.
    struct ShownBonus {
        Handle<class TextGraphic> Bag::*box;
        Handle<StatChange> effect;
        Ref<ItemAttributeModifier> block;
        Ref<ItemBase> item;
        float amount;
    };
    std::vector<ShownBonus> shownBonuses;

    // ---- EntityStatsLevels.cpp
    void RaiseToScene();
    void Grow();
    bool MeetsDifficulty() const;
    void ApplyDifficulty();
    void AssignTrait(const Ref<TraitBase>& trait, FeatController& feats) const;
};

namespace GF {

// As myStartingSkillValues shares them out. They become progress in the skills.
void DistributeSkillPoints(EntityStats& thisES, int skillPoints);

} // namespace GF
