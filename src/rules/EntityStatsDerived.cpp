/*
 * Turns attributes, level and the summed bonuses into the numbers that the rest of the game reads.
 * RecalculateStats runs the steps in a fixed order: total attributes first, since pools, defenses
 * and resistances are all worked out from them, then traits, then the caps of abilities and
 * spells. The check for things that are too heavy comes last, as it may set off a whole new count.
 * A call made by a trait does the arithmetic again but stops before the traits.
 */
#include "rules/EntityStats.h"
#include "combat/CombatController.h"
#include "combat/FeatController.h"
#include "core/ParserLevels.h"
#include "core/ParserRecords.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "lifecycle/SettingsController.h"
#include "rules/Attributes.h"
#include "world/EntityController.h"

void EntityStats::RecalculateStats(const List<Ref<SkillBase>>& skillBase) {
    SumUpAttributes();
    totalledDefense = modDefense;
    armorRating += modArmorRating;
    SetPools();
    // Without the skill, evasion counts as 0 and no level is looked up.
    SetDefenses(Parser::HasSkill(skillsHolder->mySkills, "Evasion") ? Parser::GetSkillLvl(static_cast<EntityStats&>(*this), skillBase, "Evasion") : 0);
    SetResistances();
    // Set while traits run, so one that calls this again gets fresh numbers without starting the
    // traits over endlessly.
    if (isFinishing) return;
    {
        // The braces end the guard before CheckForSTRReqFailures. If the flag were still set
        // there, a count begun by that check would leave out the traits and the caps.
        const Busy finishing(isFinishing);
        RunTraits("afterStatCalc");
    }
    CapLevels();
    static_cast<EntityStats&>(*this).CheckForSTRReqFailures();
}

void EntityStats::SumUpAttributes() {
    // Never below 1: an own value of 10 with 2 enhanced and a bonus of -15 makes -3, and counts as
    // 1.
    for (const HeroAttribute& a : heroAttributes) this->*a.total = Clamp(this->*a.own + this->*a.enhanced + this->*a.mod, 1.f, 10000.f);
    if (heroBase) heroBase->totalMND = totalMND;
}

// ---- Life and mana

// What each level brings: 10 is an ordinary attribute, and the helping one counts half.
static float PerLevel(float base, float attribute, float helper, float least) {
    // With a base of 8 and both attributes at 14 this is 8 + (4 + 4 * 0.5) = 14 for each level.
    return Clamp(base + HalfEven((attribute - 10) + (helper - 10) * 0.5f), least, 9999.f);
}

void EntityStats::SetPools() {
    if (!isMonster) {           // monsters keep what their level gave them
        // The least value holds for each level, before LVL multiplies it: 14 at level 2.5 makes
        // 35.
        maxHP = PerLevel(hitPointBase, totalRES, totalSTR, 3) * LVL;
        maxMP = PerLevel(magicPointBase, totalMND, totalSPI, 3) * LVL;
    }
    hitPointLeveler = PerLevel(hitPointBase, totalRES, totalSTR, 1);
    magicPointLeveler = PerLevel(magicPointBase, totalMND, totalSPI, 1);

    totalMaxHP = maxHP + modMaxHP;
    totalMaxMP = maxMP + modMaxMP;
    hitPoints = Clamp(hitPoints, 0.f, 9999.f);          // more than the maximum is possible
    // Mana, unlike life, is cut to its maximum, so totalMaxMP must be set before this.
    manaPoints = Clamp(manaPoints, 0.f, totalMaxMP);
    // The bonus goes into the total only. Added to hitPoints itself, it would pile up with every
    // count.
    totalHitPoints = modHitPoints + hitPoints;
    totalManaPoints = modManaPoints + manaPoints;
}

// ---- In a battle

void EntityStats::SetDefenses(float evasion) {
    willpower = HalfEven(modWillpower + MND * (totalRES / 10));
    reflex = HalfEven(evasion * 0.25f + (modReflex + SPD * (totalAGI / 10)));
    // Here and in the four below, the first attribute counts in full and the second by a tenth:
    // RES 14 and STR 20 give 14 + 2 = 16 before the bonus.
    resistPhysical = HalfEven(modResistPhysical + (totalRES + totalSTR / 10));
    resistFear = HalfEven(modResistFear + (totalSTR + totalMND / 10));
    resistMagic = HalfEven(modResistMagic + (totalSPI + totalRES / 10));
    resistMind = HalfEven(modResistMind + (totalAGI + totalMND / 10));
    resistAlteration = HalfEven(modResistAlteration + (totalRES + totalMND / 10));
    initiative = HalfEven(totalSPD + modInitiative);
    // Difficulty makes monsters faster, but not in their steps.
    const float difficulty = isMonster && usedDifficulty ? Tracker::ST->settingsController->directDifficultyScale : 1;
    // The bonus is divided along with the speed: SPD 18, a bonus of 3 and a scale of 1.5 give (6 +
    // 3) / 1.5 = 6.
    movementRate = HalfEven((totalSPD / 3 + modMovementRate) / difficulty);
    flanking = modFlanking;
    backstab = modBackstab;
    toHit = HalfEven((totalAGI + totalSPD) * 0.5f + ((modToHit + weaponSkill) + LVL));
    dodge = HalfEven((evasion + modDodge) + LVL);
    // Reads totalledDefense, which RecalculateStats has to set before it calls this.
    defense = totalledDefense + HalfEven(totalRES / 10);
}

void EntityStats::SetResistances() {
    // RES below 10 takes away: RES 8 with a bonus of 5 leaves 3.
    const auto hardened = [this](float mod) { return (totalRES - 10) + HalfEven(mod); };
    resistSlashing = hardened(modResistSlashing);
    resistPiercing = hardened(modResistPiercing);
    resistBlunt = hardened(modResistBlunt);
    resistEarth = hardened(modResistEarth);
    resistFire = hardened(modResistFire);
    resistIce = hardened(modResistIce);
    resistShock = hardened(modResistShock);
    resistAcid = hardened(modResistAcid);
    resistPoison = hardened(modResistPoison);
    resistHoly = hardened(modResistHoly + 100);         // only the damned are hurt by it
    resistEvil = hardened(modResistEvil);

    resistStaff = HalfEven(modResistStaff);
    resistSword = HalfEven(modResistSword);
    resistAxe = HalfEven(modResistAxe);
    resistBow = HalfEven(modResistBow);
    resistClub = HalfEven(modResistClub);
    resistHammer = HalfEven(modResistHammer);
    resistReach = HalfEven(modResistReach);
    // RES multiplies the bonus instead of adding to it: 20 at RES 15 becomes 30, and without a
    // bonus there is nothing.
    resistPhysicalDamage = HalfEven(modResistPhysicalDamage * (totalRES / 10));
}

// ---- Traits, and how far abilities and spells go

Handle<CombatController> EntityStats::Combatant() const { return entityController ? entityController->combatController : nullptr; }

void EntityStats::RunTraits(std::string_view moment) const {
    const Handle<CombatController> combatant = Combatant();
    if (combatant && combatant->featController) combatant->featController->RunTraits(moment);
}

// A cap follows every change of the bonus to all caps, and never goes beyond `limit`.
static void MoveCap(AbilityBase& ability, float formerBonus, float bonus, float limit) {
    // From a bonus of 1 to one of 3 the difference is -2, so a cap of 4 rises to 6. A fraction is
    // cut off and moves nothing.
    ability.cappedLevel -= int(TowardZero(formerBonus) - bonus);
    ability.cappedLevel = Clamp(ability.cappedLevel, 1, int(limit));
}

void EntityStats::CapLevels() {
    // Former and present bonus start out equal, so for anybody outside allCharacterStats whole
    // bonuses shift no cap, and only the limits are applied.
    float formerAbilityBonus = modMaxAbilityLvl, formerSpellBonus = modMaxSpellLvl;
    // Whoever waits somewhere wears nothing there: what was lent to the hero's spells is not forgotten.
    if (heroBase && Tracker::ST->partyController->allCharacterStats.Contains(*this)) {
        // The hero remembers the bonus last applied. Storing the new one in the same step keeps
        // the next count from moving the caps again for the same bonus.
        formerAbilityBonus = std::exchange(heroBase->modMaxAbilityLvl, modMaxAbilityLvl);
        formerSpellBonus = std::exchange(heroBase->modMaxSpellLvl, modMaxSpellLvl);
    }
    for (const Ref<AbilityBase>& ability : skillsHolder->myAbilities)
        MoveCap(*ability, formerAbilityBonus, modMaxAbilityLvl, float(ability->max_Level) + modMaxAbilityLvl);
    for (const Ref<SpellBase>& spell : skillsHolder->mySpells)
        MoveCap(*spell, formerSpellBonus, modMaxSpellLvl, modMaxSpellLvl + float(spell->max_Level + spell->bonusLevels));
}
