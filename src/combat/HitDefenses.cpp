/*
 * Holds what stands between a blow and its victim, and the wounds that remain afterwards.
 * CalculateArmorResistance gathers the reduction and returns the damage that nothing can stop,
 * while CalculateTypeMult weighs the kind of the defender; PassArmor joins the two. Mana shields
 * and parries then run down their charges through the same Deduct. If damage is left, bleeding and
 * mana bleeding are attached as status changes built by Wound. Attacker, defender, damageDealt and
 * damageReduction are shared members that must already be set for the present blow.
 */
#include "combat/CombatCalculator.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/FeatController.h"
#include "combat/GFPools.h"
#include "combat/Gear.h"
#include "core/AbilityBase.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "platform/Clip.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "presentation/SoundController.h"
#include "presentation/SoundNames.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"

bool CombatCalculator::IsRanged() const { return attackerWeaponIB && attackerWeaponIB->m_WeaponType == ItemBase::WeaponType::Ranged; }

float CombatCalculator::WeaponBonus(float ItemAttributeModifier::*bonus) const { return attackerWeaponIB ? Gear::Sum(attackerWeaponIB->itemAttributeModifiers, bonus) : 0; }

float CombatCalculator::ExtraDamage() const {
    float extra = 0;
    for (const Handle<StatChange>& change : defenderEntityStats->statChange) if (change) extra += change->SB->extraDamage;
    for (const Handle<StatChange>& change : attackerEntityStats->statChange) if (change) extra += change->SB->dealExtraDamage;
    // Rounds the sum and not its parts: two changes of 0.6 give 1, where rounding them singly
    // would give nothing.
    return Down(extra);
}

// ---- Armour and kind

int CombatCalculator::CalculateArmorResistance() {
    float pierced = WeaponBonus(&ItemAttributeModifier::modIgnoreArmor);
    // Large enough to exceed ordinary armour; the next line still limits the unstoppable part to
    // the damage itself.
    if (thisAbility && thisAbility->ignoresArmor) pierced = 9999;
    const float unstoppable = pierced < 0 ? 0 : std::min(pierced, damageDealt);
    float parried = 0;                                              // each point of defence stops one of damage, or none
    // One throw for each point of defence, so a defence of 4 stops 0 to 4. Zero or less throws
    // nothing.
    for (int i = 0; float(i) < HalfEven(defenderEntityStats->defense); ++i) parried += float(Random::Whole(0, 2));
    if (attackerWeaponIB) {
        // Armour is of no use against the strength behind the blow.
        const float most = damageDealt - minStrMod - HalfEven(naturalMod * 0.25f);
        // With damage 20, minStrMod 5 and no naturalMod, at most 15 can be stopped by armour. A
        // rating of 8 stays 8, and if 3 are pierced, 5 count.
        const float armor = defenderEntityStats->armorRating < 0 ? 0 : std::min(defenderEntityStats->armorRating, most);
        // damageReduction enters with what was gathered before and leaves as the total, so a
        // second call for the same blow would count armour twice.
        damageReduction = dynamicDefenseMod * (parried + damageReduction + Clamp(armor - pierced, 0.f, 999999.f));
    }
    // Falls below 0 when defence stops more than was pierced; PassArmor takes that as no least
    // damage.
    return int(unstoppable - parried);
}

float CombatCalculator::CalculateTypeMult() const {
    const FeatController& kind = *defenderController->featController;
    const EntityStats& stats = *defenderController->entityStats;
    const std::string first = NameOf(kind.m_CreatureType), second = NameOf(kind.m_CreatureTypeSecondary);
    const std::string words[] = {first, second, stats.displayName, NameOf(kind.m_BodyType), stats.isFlying ? "Flying" : "Walking", stats.isBig ? "Big" : "Normal",
                                 defenderController->summoned ? "Summoned" : ""};
    // A word must match exactly, capitals included.
    const auto fits = [&](const std::string& word) { return std::ranges::find(words, word) != std::end(words); };

    // The attacker's own advantage counts only against those in enemiesList; bonuses from
    // equipment and status changes work on everybody.
    const bool isItsEnemy = combatCycler->enemiesList.Contains(currentDefender) && (attackerTypeAdvantage == first || attackerTypeAdvantage == second);
    // The bonuses are added, not multiplied: 0.25 from the advantage and 0.5 from a ring give
    // 1.75.
    float factor = isItsEnemy ? 1 + attackerTypeAdvantageDmgMult : 1;
    for (const Ref<ItemBase>& item : Gear::Worn(*attackerEntityStats))
        for (const Ref<ItemAttributeModifier>& bonuses : item->itemAttributeModifiers) {
            if (!bonuses || !bonuses->modMonsterType) continue;
            // Words and factors are paired by position, so the shorter list sets the end. An item
            // that names two fitting words gives both bonuses.
            for (int i = 0; i < std::min(bonuses->modMonsterType.Count(), bonuses->modMonsterTypeMult.Count()); ++i)
                if (fits(bonuses->modMonsterType[i])) factor += bonuses->modMonsterTypeMult[i];
        }
    for (const Handle<StatChange>& change : attackerEntityStats->statChange)
        if (change && !change->SB->modMonsterType.empty() && fits(change->SB->modMonsterType)) factor += change->SB->modMonsterTypeMult;
    return factor;
}

// ---- Shields of mana, and parries

// Each charge may stop one point of damage, as long as whoever cast it has mana left.
struct CombatCalculator::Screen {
    // Points to the counter to run down, which lets shields and parries share one loop.
    float StatChangeBase::*charges;
    bool isMana;                                                    // it stops every point, and that costs the caster
    Cue sound;
    float volume, delay;
};

float CombatCalculator::Deduct(EntityStats& defender, float damage, const Screen& screen) {
    const float before = damage;
    // A copy, because a change whose charges run out is undone within the loop and may leave the
    // list.
    const List<Handle<StatChange>> changes = defender.statChange.Copy();
    for (int i = changes.Count() - 1; i >= 0; --i) {
        const Handle<StatChange> change = changes[i];
        const Handle<EntityStats> caster = change && change->caster ? change->caster->Get<EntityStats>() : nullptr;
        // A change whose caster is gone protects no longer, since there is no mana to measure it
        // by.
        if (!caster) continue;
        const Ref<StatChangeBase> numbers = change->SB;
        // A reference: the charges are taken from the status change itself and stay spent for the
        // next blow.
        float& charges = (*numbers).*screen.charges;
        if (charges <= 0) continue;
        float spent = 0;
        // Damage 5 against 3 charges of one's own mana shield, with 10 mana, leaves damage 2, no
        // charges and 3 spent. Cast by somebody else, the same shield costs that caster 6.
        while (damage > 0 && charges > 0 && caster->totalManaPoints > 0 && caster->totalManaPoints >= spent) {
            charges -= 1;
            // A parry uses up its charge even when the throw is 0 and nothing is stopped.
            damage -= screen.isMana ? 1 : float(Random::Whole(0, 2));
            spent += screen.isMana && caster.OrNull() != &defender ? 2 : 1;
        }
        if (charges <= 0) change->ReturnStatsToNormal();
        // For parries, spent only limits how many may be tried; the mana itself is charged for
        // shields alone.
        if (screen.isMana) GF::CalcualteMPLoss(*caster, int(spent));
    }
    // Silent if nothing was stopped.
    if (const Ref<Clip> sound = Sounds().ClipOf(screen.sound); sound && damage != before) Run(GF::PlayDelayedSound(sound, screen.volume, IsRanged() ? 0.75f : screen.delay));
    return damage;
}

float CombatCalculator::DeductManaShield(EntityStats& thisES, float thisDmg) {
    return Deduct(thisES, thisDmg, {&StatChangeBase::modManaShield, true, Cues::manaShieldHolds, 0.75f, 0.2625f});
}
float CombatCalculator::DeductParry(EntityStats& thisES, float thisDmg) {
    return Deduct(thisES, thisDmg, {&StatChangeBase::modParry, false, Cues::parrySparks, 1, 0.3f});
}

// ---- Wounds that stay open. They heal by half each round.

struct CombatCalculator::WoundKind { const char *icon, *title, *what, *look, *damageType; };

// Does not start the wound. The caller has to fill in the harm and then call Initiate, as Bleed
// and CheckForManaBleeding do.
StatChange& CombatCalculator::Wound(CombatController& victim, const WoundKind& kind, float difficulty) {
    StatChange& wound = Attach(victim, kind.icon, kind.title, 99);
    wound.caster = combatCycler->currentEntity;
    StatChangeBase& numbers = *wound.SB;
    numbers.ongoingEffect = numbers.ongoingDamage = numbers.halveDamageEachRound = true;
    numbers.ongoingEffectName = kind.what;
    numbers.effectName = kind.look;
    numbers.damageType = kind.damageType;
    numbers.difficultyToBreak = difficulty;
    return wound;
}

void CombatCalculator::CheckForBleeding() {
    const float bleeding = attackerWeapon ? WeaponBonus(&ItemAttributeModifier::modBleeding) : 0;
    // The deeper the blow, the harder to stanch: bleeding 3 and damage 12 give a difficulty of 15.
    if (bleeding > 0) Bleed(*defenderController, bleeding, damageDealt, bleeding + damageDealt);
}

void CombatCalculator::Bleed(CombatController& victim, float harm, float lastHarm, float difficulty) {
    StatChange& wound = Wound(victim, {"debuff_bleed", "Bleeding", "Bleed", "bleeding_1-1", "Generic"}, difficulty);
    // Minimum and maximum are the same, so the harm starts out without any spread.
    wound.SB->minDamagePerTurn = wound.SB->maxDamagePerTurn = harm;
    wound.SB->lastDamageDealt = lastHarm;
    wound.Initiate();
}

void CombatCalculator::CheckForManaBleeding() {
    const float bleeding = attackerWeapon ? WeaponBonus(&ItemAttributeModifier::modManaBleed) : 0;
    if (bleeding <= 0) return;
    StatChange& wound = Wound(*defenderController, {"debuff_mana_bleed", "Mana Bleeding", "ManaBleed", "mana_bleeding_1-1", "Magic"}, bleeding + damageDealt);
    wound.SB->minManaDamagePerTurn = wound.SB->maxManaDamagePerTurn = wound.SB->lastManaDamageDealt = bleeding;
    wound.Initiate();
    // Takes the first mana at once, while ordinary bleeding leaves the first harm to the status
    // change.
    GF::GainLifeAndMana(*defenderEntityStats, 0, -bleeding, false, false);
}

void CombatCalculator::ApplyCollateral(EntityStats& thisTarget, float amountToChange, bool fillStatBoxes, bool flash) {
    // The search below starts from the attacker, so without one nobody is hurt.
    if (!attackerEntityStats) return;
    const Vec3 place = thisTarget.object.Position();
    const List<Handle<Object>> neighbours(newList);
    for (const Handle<Object>& one : combatAbilities->GetNearbyEntities(*attackerController, true, place, 8, false, true, false, false, combatCycler->surroundingTiles)) {
        // The target has had its own damage, and nobody may be hit twice if the search returns the
        // same one again.
        if (!one || one.OrNull() == &thisTarget.object || neighbours.Contains(one)) continue;
        neighbours.Add(one);
        Log::Line("added ", one->name);
    }
    Run(combatAbilities->CollateralRift(place, 0.825f));
    for (const Handle<Object>& one : neighbours) {
        // The amount is positive for harm, hence the minus. A negative amount heals and shows in
        // another colour. No armour or parry is reckoned here.
        GF::GainLifeAndMana(*one->Get<EntityStats>(), -amountToChange, 0, fillStatBoxes, flash);
        ShowNumber(*one, amountToChange, amountToChange < 0 ? Color{0, 1, 0.75f, 1} : Color{1, 0, 0, 1}, 0.825f);
    }
}
