/*
 * Turns one blow of the present attacker into hit points lost by the present defender. DealDamage
 * leads the way: the weapon's range is thrown, SumUp adds up what counts, and then come the
 * strength penalty, the critical hit, armour, mana shield and parry before hit points go down. The
 * steps hand their results on through members such as damageDealt, minDamage, minStrMod,
 * naturalMod and popUpSize more than through arguments, so their order is part of the calculation.
 * Stealing, the number on screen, the records and open wounds come last, because they depend on
 * the damage that got through.
 */
#include "combat/CombatCalculator.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/FeatController.h"
#include "combat/GFPools.h"
#include "combat/Gear.h"
#include "combat/WeaponController.h"
#include "core/AbilityBase.h"
#include "core/GameVariables.h"
#include "core/ParserLevels.h"
#include "core/ParserRecords.h"
#include "core/SkillsHolder.h"
#include "core/VariableBase.h"
#include "lifecycle/AchievementBase.h"
#include "lifecycle/StatTracker.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/Things.h"

using Type = ItemBase::ItemType;
using Weapon = ItemBase::WeaponType;
using WeaponClass = ItemBase::WeaponClass;

void CombatCalculator::DealDamage(bool includeWeapon, bool useStr, float damageOverride) {
    const bool usesStrength = useStr && attackerWeaponIB->useSTR;
    if (thisAbility) AssessAbilityTypes(*thisAbility);
    CalculateDamageTypes(*attackerEntityStats);
    defenderController->featController->RunTraits("preDamage");
    // Must come before SumUp: AddStrength multiplies the minDamage set here, and the thrown amount
    // is split into the damage types that SumUp adds.
    if (includeWeapon) ThrowWeapon();

    damageDealt = SumUp(includeWeapon, usesStrength);
    // Neighbours get their share of the plain sum, before the strength penalty, the critical hit
    // and the defender's armour change it.
    HurtNeighbours();
    if (const float ease = usesStrength ? GetWeaponSTRPenalty(*attackerEntityStats) : 1; ease < 1) {
        Log::Line("Reduction Amount: ", ease);
        // The clamp matters for very weak attackers: lacking 12 points of strength gives an ease
        // of -0.2, which would turn the damage negative.
        damageDealt = HalfEven(damageDealt * Clamp(ease, 0.f, 1.f));
        Log::Line("Reduction Damage: ", damageDealt);
    }
    ThrowCritical();
    // Set here so that the checks below and the armour calculation already work with the override.
    // PassArmor returns it once more, so armour cannot lower it, but noDamage, the mana shield and
    // parries still can.
    if (damageOverride != 0) damageDealt = damageOverride;

    // These four run whatever the armour lets through later; a blow reduced to 0 has already
    // passed them.
    Run(CheckForStun(thisAbility));
    Run(CheckForRoot());
    Run(CheckForDiminish());
    Run(CheckForFear());

    // lastDamageDealt keeps the value after armour, but before noDamage, mana shield and parry
    // take their part.
    damageDealt = lastDamageDealt = PassArmor(damageOverride);
    if (attackerWeaponIB->noDamage) damageDealt = 0;
    // The inner call goes first: the mana shield takes what it can, and parries deal with the
    // rest.
    damageDealt = DeductParry(*defenderEntityStats, DeductManaShield(*defenderEntityStats, damageDealt));
    GF::CalcualteHPLoss(*defenderEntityStats, int(damageDealt));
    Log::Line("New DAMAGE DEALT: ", damageDealt);
    Steal();
    Log::Line(currentDefender->name, " hit points: ", defenderEntityStats->hitPoints);

    const bool hurts = damageDealt > 0;
    // Damage from a ward shows its number at once; the others wait for the strike, and longer for
    // a shot than for a blow at close quarters.
    const float delay = wardDamage ? 0 : IsRanged() ? 1.575f : 0.825f;
    ShowNumber(*currentDefender, damageDealt, hurts ? gameVariables->damageColor[predominateDamageType] : white, delay, popUpModifier, hurts ? TowardZero(popUpSize) : 1);
    // A blow that was stopped completely shows its white number, but counts for no record and
    // opens no wound.
    if (!hurts) return;
    CountRecords();
    CheckForBleeding();
    CheckForManaBleeding();
}

// ---- The weapon

// Who stands firm strikes a little harder.
void CombatCalculator::GetMinMaxDamage() {
    const int firm = attackerController->hasMoved ? 0 : 1;
    if (firm) Log::Line("Min Damage Bonus for not moving: ", firm);
    if (attackerWeapon) {
        const WeaponController& weapon = *attackerWeaponController;
        const List<Ref<ItemAttributeModifier>> bonuses = Gear::Bonuses(*attackerWeaponIB);
        minDamage = int(weapon.minDamage) + int(Gear::Sum(bonuses, &ItemAttributeModifier::modMinDamage)) + firm + int(weapon.modMinDamage);
        // The bonuses may lift the minimum above the maximum, so the maximum is raised to at least
        // the minimum.
        maxDamage = std::max(minDamage, int(Gear::Sum(bonuses, &ItemAttributeModifier::modMaxDamage)) + int(weapon.maxDamage) + int(weapon.modMaxDamage));
        secondaryMinDamage = int(weapon.secondaryMinDamage);
        secondaryMaxDamage = int(weapon.secondaryMaxDamage);
    } else {
        const EntityStats& stats = *attackerEntityStats;
        minDamage = firm + int(stats.minDamage);
        maxDamage = std::max(minDamage, int(stats.maxDamage));
        secondaryMinDamage = int(stats.secondaryMinDamage);
        secondaryMaxDamage = int(stats.secondaryMaxDamage);
    }
    const int material = int(attackerWeaponIB->materialDmgBonus);
    minDamage = Clamp(minDamage + material, 0, 999999);
    // Keeps the maximum above the minimum after the material bonus. With 5 to 5 and no bonus it
    // becomes 5 to 6; with 4 to 6 and a bonus of -5 the minimum stops at 0 and the maximum is 1.
    maxDamage = maxDamage + material > minDamage ? std::min(maxDamage + material, 9999999) : minDamage + 1;
}

void CombatCalculator::ThrowWeapon() {
    GetMinMaxDamage();
    // The upper bound of Random::Whole is not thrown itself, hence the + 1 that lets maxDamage
    // come up.
    ConvertMinMaxToDamageType(*attackerWeaponIB, float(Random::Whole(minDamage, maxDamage + 1)));
}

float CombatCalculator::GetWeaponSTRPenalty(const EntityStats& attackerStats) {
    const ItemBase& weapon = *attackerWeaponIB;
    // Only the first modifier of the weapon can ease the demand for strength, and it eases the
    // two-handed demand by the same amount.
    const float easier = weapon.itemAttributeModifiers.IsEmpty() ? 0 : weapon.itemAttributeModifiers[0]->modStrReq;
    const float strength = attackerStats.totalSTR, needed = weapon.strReq - easier;
    if (strength >= needed && attackerStats.totalAGI >= weapon.agiReq) return 1;
    Log::Line("Cannot use this weapon one-handed");
    // Too weak for one hand but strong enough for two costs nothing.
    if (strength < needed && strength >= weapon.strReqTwoHanded - easier) {
        Log::Line("Can using this weapon two-handed", attackerStats.object.name);
        return 1;
    }
    Log::Line("Cannot use this weapon two-handed either");
    // A tenth is lost for each missing point. If 16 is needed and the attacker has 13, with 15
    // asked for two hands, 0.7 is left, or 0.6 with a shield.
    const float ease = 1 - 0.1f * (needed - strength);
    if (!attackerStats._ItemShield || Things::IsBlank(attackerStats._ItemShield)) return ease;
    Log::Line("Using a shield as well");
    return ease - 0.1f;
}

// The skill that this blow has already used may have grown since.
void CombatCalculator::RefreshWeaponSkill() const {
    EntityStats& stats = *attackerEntityStats;
    // Monsters keep the weaponSkill they have; the lookup below is for the others.
    if (stats.isMonster) return;
    Log::Line("Checking Weapon");
    if (!stats._ItemWeapon || Things::IsBlank(stats._ItemWeapon)) return;
    Ref<ItemBase>& worn = stats.myWornEquipmentIB[EntityStats::Place::Weapon];
    // Fills the cache of worn equipment on first use, so the item has to be fetched just once
    // while the entry stands.
    if (!worn) worn = stats._ItemWeapon->Get<ItemHolder>()->itemBase;
    const Weapon type = worn->m_WeaponType;
    const bool isNatural = type == Weapon::Claws || type == Weapon::Teeth || type == Weapon::Suck;
    // Claws, teeth and sucking have no skill of their own here and are looked up under
    // hand-to-hand.
    stats.weaponSkill = HalfEven(Parser::GetSkillLvl(stats, stats.skillsHolder->mySkills, NameOf(isNatural ? Weapon::HandToHand : type) + "Weapons"));
}

// ---- The sum

// Into minStrMod and naturalMod, before the defender's hide has its say.
void CombatCalculator::AddStrength(bool includeWeapon) {
    const EntityStats& stats = *attackerEntityStats;
    const ItemBase& weapon = *attackerWeaponIB;
    const Weapon type = weapon.m_WeaponType;
    const float strength = stats.totalSTR / 10;
    float factor = strength;
    if (type == Weapon::Ranged) factor = (stats.totalSTR + stats.totalAGI - 10) / 10;
    // Bare hands draw on a second attribute: strength 14 and SPI 12 give (14 + 12 - 10) / 10 =
    // 1.6.
    if (type == Weapon::HandToHand) factor = (stats.totalSTR + stats.totalSPI - 10) / 10;
    naturalMod = 0;
    if (includeWeapon) {
        const float levels = stats.LVL - 1;
        // Grows with the levels above the first, so level 1 adds nothing. A monster of level 5
        // with strength 15 gets 4 * 0.75 + 4 * 1.5 = 9. The lower bound of 1 keeps weak monsters
        // from falling behind their level.
        if (attackerController->isMonster) naturalMod = levels * 0.75f + levels * Clamp(strength, 1.f, 999999.f);
        else if (weapon.m_WeaponClass == WeaponClass::Natural) naturalMod = levels * stats.totalSTR / 10 * (stats.isAnimal ? 1 : 0.5f);

        // With strength 15 two hands give 1.5 * 1.33333 - 1, about 1, and one hand gives 0.5. On a
        // minDamage of 4 that adds 4 or 2. Below strength 10 a one-handed weapon gets a negative
        // factor, and the blow loses damage.
        if (type == Weapon::TwoHanded || (type != Weapon::Ranged && weapon.usingTwoHanded)) factor = strength * 1.33333f - 1;
        else if (type == Weapon::OneHanded || type == Weapon::Ranged || type == Weapon::Teeth) factor = strength - 1;
    }
    minStrMod = HalfEven(factor * float(minDamage));
}

float CombatCalculator::ThrowBackstab() {
    if (!canBackstab) return 0;
    const EntityStats& stats = *attackerEntityStats;
    // The throw is 1 to 20. With backstab 4, backstabMod 2 and a resistance of 15 it takes a 10 or
    // more, since the resistance must be beaten and not just met. The result stays in canBackstab
    // for whoever asks later.
    canBackstab = defenderEntityStats->resistPhysical < TowardZero(stats.backstab) + float(Random::Whole(1, 21)) + HalfEven(backstabMod);
    return canBackstab ? stats.backstab + backstabMod : 0;
}

// Spears want room.
bool CombatCalculator::IsTooNear() const {
    // Measured flat, without height. A defender one step away on both axes is 1.41 off and too
    // near; one two steps away on a single axis is not. Monsters are exempt, and so are reach
    // weapons with a maxRange of 1 or less.
    return attackerWeaponIB->m_WeaponClass == WeaponClass::Reach && !attackerEntityStats->isMonster && attackerWeaponIB->maxRange > 1 &&
        Distance(Vec2(attacker->Position()), Vec2(currentDefender->Position())) <= 1.89f;
}

// What somebody wears for the sake of its blows. Quivers serve bows, orbs serve staves.
static bool Counts(const ItemBase& item, const ItemBase& weapon) {
    switch (item.m_ItemType) {
        case Type::Armor: case Type::Shield: case Type::Charm: case Type::Ring: case Type::Necklace: case Type::Weapon: case Type::Arrow: return true;
        case Type::Quiver: return weapon.m_WeaponType == Weapon::Ranged;
        case Type::Orb: return weapon.m_WeaponClass == WeaponClass::Staff;
        default: return false;
    }
}

float CombatCalculator::SumUp(bool includeWeapon, bool usesStrength) {
    const EntityStats &stats = *attackerEntityStats, &defender = *defenderEntityStats;
    const List<Ref<ItemBase>> items = Gear::Worn(stats);
    items.RemoveIf([&](const Ref<ItemBase>& item) { return !Counts(*item, *attackerWeaponIB); });
    const float elemental = AssessItemElementalTypes(items, defender);
    const float left = GetWeaponDamageResistances(defender);
    CheckForWeaponClass();

    AddStrength(includeWeapon);
    const float hide = LeftBy(CheckForIncorporealNullification() * defender.resistPhysicalDamage - materialResist);
    // Without strength in play both parts fall to 0. This has to follow AddStrength, which sets
    // them anew for the blow.
    minStrMod = usesStrength ? minStrMod * hide : 0;
    naturalMod = usesStrength ? left * naturalMod * hide : 0;

    float backstab = ThrowBackstab(), flank = defenderController->isFlanked ? stats.flanking : 0;
    RefreshWeaponSkill();
    // The rounding makes this a switch: a hide of 0.4 rounds to 0 and wipes out loreBoost, while
    // 0.7 rounds to 1 and leaves it whole.
    if (HalfEven(hide) < 1) loreBoost *= HalfEven(hide);            // what does not hurt it is no weak spot
    // Half the level is added only to a bonus that exists, so the level alone gives nothing for
    // flanking or a backstab.
    if (flank > 0) flank += stats.LVL * 0.5f;
    if (backstab > 0) backstab += stats.LVL * 0.5f;

    // Standing too near halves everything that comes from the weapon, but not the elemental or
    // ability damage added below.
    const float ofWeapon = multDamageMod * (IsTooNear() ? 0.5f : 1) * (minStrMod + flank + backstab + slashingDmg + piercingDmg + bluntDmg + naturalMod);
    const float sum = bonusDamageMult * (elemental + abilityDamage + ExtraDamage() + addDamageMod + ofWeapon);
    // Resonance, loreBoost and the void mark stay outside bonusDamageMult and are not multiplied
    // by it.
    return TowardZero(stats.resonance) + loreBoost + HalfEven(sum) + HalfEven(defender.modVoidMark);
}

// ---- What becomes of it

void CombatCalculator::HurtNeighbours() {
    // The share is a fraction of the damage: 0.25 of 20 sends 5 to the neighbours. Without a
    // weaponIB there is no share.
    const float share = attackerController->weaponIB ? Gear::Sum(attackerController->weaponIB->itemAttributeModifiers, &ItemAttributeModifier::modCollateral) : 0;
    if (share > 0) ApplyCollateral(*defenderController->entityStats, HalfEven(share * damageDealt), false, true);
}

void CombatCalculator::ThrowCritical() {
    const EntityStats& stats = *attackerEntityStats;
    // Chances are fractions and the throw is 1 to 100: a total of 0.25 becomes 25, so throws of 1
    // to 25 are critical, and a chance of 0 never is.
    if ((attackerWeaponIB->criticalChance + stats.modCriticalRate) * 100 < float(Random::Whole(1, 101))) return;
    popUpSize = 2;
    damageDealt *= attackerWeaponIB->criticalMultiplier + stats.modCriticalMultiplier;
}

float CombatCalculator::PassArmor(float damageOverride) {
    // Has to be called before damageReduction is read below, because it adds defence and armour to
    // it.
    const float unstoppable = float(CalculateArmorResistance());
    const float factor = CalculateTypeMult();
    defenderController->featController->RunTraits("postDamage");

    const float least = unstoppable < 0 ? 0 : std::min(damageDealt, unstoppable);
    const float damage = HalfEven(Clamp(factor * damageDealt - damageReduction, 0.f, 999999.f));
    // Piercing guarantees a least damage. With damage 12, factor 1.5 and a reduction of 15 only 3
    // would pass, but if 5 is unstoppable, 5 is returned.
    return damageOverride != 0 ? damageOverride : std::max(damage, least);
}

void CombatCalculator::Steal() {
    EntityStats& thief = *attackerEntityStats;
    if (thief.totalHitPoints <= 0) return;                          // its ward has outlived it
    // Puts the thief's number after the victim's: 1.2375 against 0.825 for a blow, 1.6125 against
    // 1.575 for a shot.
    const float delay = (IsRanged() ? 1.575f : 0.825f) * 0.5f + 0.825f;
    // No more can be stolen than the blow has dealt: a lifeSteal of 5 on a damage of 3 gives 3,
    // and a blow without damage gives nothing.
    if (const float life = std::min(thief.lifeSteal, damageDealt); life > 0) {
        GF::GainLifeAndMana(thief, life, 0, false, true);
        ShowNumber(thief.object, life, {0, 1, 1, 1}, delay, popUpModifier);
    }
    if (const float mana = std::min(thief.manaSteal, damageDealt); mana > 0) {
        GF::GainLifeAndMana(thief, 0, mana, false, true);
        // Mana changes hands: the defender is charged the same amount that the thief gains.
        GF::GainLifeAndMana(*defenderEntityStats, 0, -mana, false, true);
        ShowNumber(thief.object, mana, {1, 0, 1, 1}, delay, popUpModifier);
    }
}

void CombatCalculator::CountRecords() {
    const VariableBase& progress = *gameVariables->myVariables;
    if (damageDealt >= 500)
        if (const Ref<AchievementBase> single = Parser::GetAchievementBase(progress.allAchievements, "ACH_DEAL_500_DAMAGE_SINGLE")) single->CompleteAchievement();
    if (const Ref<AchievementBase> all = Parser::GetAchievementBase(progress.allAchievements, "ACH_DEAL_200000_DAMAGE")) {
        // The tally is overwritten with the running total, not added to, so coming here often does
        // not count damage twice.
        all->tallyRecieved = float(progress.statTracker->damageDealt);
        if (all->tallyRecieved >= 200000) all->CheckTally();
    }
}
