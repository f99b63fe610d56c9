/*
 * Judges and grows a block of bonuses by walking one table of the numeric bonuses, where a row
 * holds the weight in difficulty, the growth and whether it keeps items apart. Difficulty and
 * comparison only read the block, while making it superior or amplifying it changes it in place
 * through one shared helper. The lists about kinds of monster are not in the table, so the methods
 * handle them separately. CanBeSuperior has to be asked before MakeSuperior, which sets the flag
 * without looking at it. ItemBase turns the difficulty into coins, so a changed weight here
 * changes prices too.
 */
#include "rules/ItemAttributeModifier.h"
#include "platform/Random.h"

DESCRIBE(ItemAttributeModifier);

namespace {

using Block = ItemAttributeModifier;

// The pointer to member lets one loop reach any bonus of any block. A bonus without a row has no
// part in difficulty, stacking or growth, so a new field needs one.
struct Bonus {
    float Block::*amount;
    // With 10, a resistance of 12 adds ceil(12 / 10) = 2 and one of 10 adds 1. A negative amount
    // lowers the sum: -12 adds -1.
    int difficulty;     // how it adds to the difficulty of identifying: 0 not at all, 1 as it is, else one for so many begun
    // MakeSuperior only cares whether this is 0; the size matters to AmplifyEnchantment alone.
    int growth;         // per step of an enchantment made stronger; 0: it never grows
    bool tellsApart;    // two items that differ in it don't lie in one stack
};

constexpr Bonus bonuses[] = {
    // Difficulties are added up in this order.
    {&Block::modResistAllElements,     3, 1, true},
    {&Block::modResistAllWeaponDamage, 3, 1, true},
    {&Block::modSTR,                   1, 1, true},
    {&Block::modAGI,                   1, 1, true},
    {&Block::modMND,                   1, 1, true},
    {&Block::modSPI,                   1, 1, true},
    {&Block::modRES,                   1, 1, true},
    {&Block::modSPD,                   1, 1, true},
    {&Block::modHitPoints,             1, 1, true},
    {&Block::modManaPoints,            1, 1, true},
    {&Block::modDefense,               1, 1, true},
    {&Block::modMaxHP,                 1, 1, true},
    {&Block::modMaxMP,                 1, 1, true},
    {&Block::modWillpower,             1, 1, true},
    {&Block::modReflex,                1, 1, true},

    {&Block::modResistSlashing,       10, 5, true},
    {&Block::modResistPiercing,       10, 5, true},
    {&Block::modResistBlunt,          10, 5, true},
    {&Block::modResistPhysical,       10, 5, true},
    {&Block::modResistFear,           10, 5, true},
    {&Block::modResistMind,           10, 5, true},
    {&Block::modResistMagic,           5, 5, true},
    {&Block::modResistEarth,          10, 5, true},
    {&Block::modResistFire,           10, 5, true},
    {&Block::modResistIce,            10, 5, true},
    {&Block::modResistShock,          10, 5, true},
    {&Block::modResistAcid,           10, 5, true},
    {&Block::modResistPoison,         10, 5, true},
    {&Block::modResistHoly,           10, 5, true},
    {&Block::modResistAlteration,     10, 5, true},
    {&Block::modResistEvil,            0, 5, true},

    {&Block::modInitiative,            1, 1, true},
    {&Block::modMovementRate,          1, 1, true},
    {&Block::modFlanking,              1, 1, true},
    {&Block::modBackstab,              1, 1, true},
    {&Block::modVoidMark,              1, 1, true},
    {&Block::modCollateral,            1, 1, true},
    {&Block::modToHit,                 1, 1, true},
    {&Block::modDodge,                 1, 1, true},
    {&Block::modArmorRating,           1, 1, true},
    {&Block::modIgnoreArmor,           1, 1, true},

    {&Block::modEvasion,               1, 1, true},
    {&Block::modHandToHandWeapons,     1, 1, true},
    {&Block::modAwareness,             1, 1, true},
    {&Block::modOneHandedWeapons,      1, 1, true},
    {&Block::modTwoHandedWeapons,      1, 1, true},
    {&Block::modRangedWeapons,         1, 1, true},
    {&Block::modMonsterLore,           1, 1, true},
    {&Block::modSurvival,              1, 1, true},
    {&Block::modFirstAid,              1, 1, true},
    {&Block::modMusic,                 1, 1, true},
    {&Block::modDisarm,                1, 1, true},
    {&Block::modStealth,               1, 1, true},
    {&Block::modIdentify,              1, 1, true},
    {&Block::modBarter,                1, 1, true},
    {&Block::modBrew,                  1, 1, true},

    {&Block::modFear,                  1, 1, true},
    {&Block::modFireDamage,            1, 1, true},
    {&Block::modIceDamage,             1, 1, true},
    {&Block::modShockDamage,           1, 1, true},
    {&Block::modAcidDamage,            1, 1, true},
    {&Block::modEarthDamage,           1, 1, true},
    {&Block::modPoisonDamage,          1, 1, true},
    {&Block::modHolyDamage,            1, 1, true},
    {&Block::modMagicDamage,           1, 1, true},
    {&Block::modResonance,             1, 0, true},
    {&Block::modFindGold,              1, 1, true},
    {&Block::modFindGems,              1, 1, true},
    {&Block::modDigChance,             1, 1, true},
    {&Block::modLearnChance,           1, 1, true},

    {&Block::modDestructionMagic,      1, 1, true},
    {&Block::modBindingMagic,          1, 1, true},
    {&Block::modProtectionMagic,       1, 1, true},
    {&Block::modSummoningMagic,        1, 1, true},
    {&Block::modTravellingMagic,       1, 1, true},
    {&Block::modTransmutationMagic,    1, 1, true},
    {&Block::modTransferenceMagic,     1, 1, true},
    {&Block::modSlashingDamage,        1, 1, false},
    {&Block::modPiercingDamage,        1, 1, false},
    {&Block::modBluntDamage,           1, 1, false},
    {&Block::modRange,                 1, 0, false},
    {&Block::modLifeSteal,             1, 1, true},
    {&Block::modBleeding,              1, 1, true},
    {&Block::modManaBleed,             1, 1, true},
    {&Block::modManaSteal,             1, 1, true},
    {&Block::modHealthRegen,           1, 1, true},
    {&Block::modManaRegen,             1, 1, true},

    {&Block::modChanceToBurn,          0, 1, true},
    {&Block::modChanceToChill,         0, 1, true},
    {&Block::modChanceToPoison,        0, 1, true},
    {&Block::modHoned,                 0, 0, true},
    {&Block::modFine,                  0, 0, true},
    {&Block::modExquisite,             0, 0, true},
    {&Block::modMaxAbilityLvl,         0, 0, true},
    {&Block::modMaxSpellLvl,           0, 0, true},
    {&Block::modSpellRange,            0, 0, true},
    {&Block::modKnockback,             0, 0, true},
    {&Block::modCriticalRate,          0, 0, false},
    {&Block::modCriticalMultiplier,    0, 0, false},
    {&Block::modMinDamage,             0, 0, false},
    {&Block::modMaxDamage,             0, 0, false},
    {&Block::chanceToOngoingMagic,     0, 0, false},
    {&Block::modStrReq,                0, 0, false},
    {&Block::modAgiReq,                0, 0, false},
    {&Block::modItemMultiplier,        0, 0, false},
    {&Block::manaCostReduction,        0, 0, false},

    // What heals grows twice.
    {&Block::modHealthRegen,           0, 1, true},
    {&Block::modManaRegen,             0, 1, true},
};
// 106 bonuses and two rows that repeat one of them, so a new bonus raises the first number. The
// repeats have a difficulty of 0, otherwise regeneration would count twice there as well.
static_assert(std::size(bonuses) == 106 + 2);

// Lists of different lengths are not compared: an item made against monsters joins those that are not.
template <class T> bool Differ(const List<T>& a, const List<T>& b) {
    // The lengths are tested in the loop's condition: with unequal counts the body never runs and
    // the answer is false. This also keeps b[i] within its list.
    for (int i = 0; i < a.Count() && a.Count() == b.Count(); ++i) if (a[i] != b[i]) return true;
    return false;
}

} // namespace

// ---- Judging

float ItemAttributeModifier::GetIdentificationDifficulty() const {
    float sum = 0;
    for (const Bonus& bonus : bonuses) {
        const float amount = this->*bonus.amount;
        // Rows of 0 have to be skipped here, because the last branch would divide by it.
        if (bonus.difficulty > 0) sum += bonus.difficulty == 1 ? amount : std::ceil(amount / float(bonus.difficulty));
    }
    // Rounded up for each kind of monster, not for their sum: three multipliers of 0.1 add
    // ceil(0.3) = 1 each, so 3 in all.
    for (const float multiplier : modMonsterTypeMult) sum += std::ceil(3 * multiplier);
    return sum;
}

// Amounts have to match exactly, so 2 and 2.5 keep two items apart. Rows whose tellsApart is false
// may differ, and so may setName and flags such as superior or enchantment, which are not looked
// at.
bool ItemAttributeModifier::CompareToThis(const ItemAttributeModifier& compareToThis) const {
    for (const Bonus& bonus : bonuses) if (bonus.tellsApart && this->*bonus.amount != compareToThis.*bonus.amount) return false;
    // Lists of equal length are compared place by place: the same kinds of monster in another
    // order count as different.
    return !Differ(modMonsterType, compareToThis.modMonsterType) && !Differ(modMonsterTypeMult, compareToThis.modMonsterTypeMult)
        && monsterType == compareToThis.monsterType && modExtraSpell == compareToThis.modExtraSpell;
}

// ---- Growing

// `more` tells how much by the bonus's growth.
template <class More> static void Raise(Block& block, const More& more) {
    // A bonus of 0 is one that the block lacks, and it stays 0, so growing never adds a new kind
    // of bonus. The amount is a reference, so a field with two rows grows a second time from its
    // new value: a health regeneration of 2, amplified by 3, becomes 5 and then 8.
    for (const Bonus& bonus : bonuses) if (float& amount = block.*bonus.amount; bonus.growth != 0 && amount != 0) amount += more(bonus.growth);
}

bool ItemAttributeModifier::CanBeSuperior() const {
    const auto canGrow = [&](const Bonus& bonus) { return bonus.growth != 0 && this->*bonus.amount != 0; };
    // A list of monster multipliers is enough by itself, because MakeSuperior adds to each of
    // them, whatever it holds.
    return !superior && (std::ranges::any_of(bonuses, canGrow) || !modMonsterTypeMult.IsEmpty());
}

void ItemAttributeModifier::MakeSuperior(float amplifier) {
    // An amplifier of 5.5 gives int(5.5) - 2 = 3, so the draw below runs from 3 to 6.5. An
    // amplifier of 1 would give -1, is lifted to 1, and the draw runs from 1 to 2.
    const int least = Clamp(int(amplifier) - 2, 1, 9999);
    // Drawn once, before anything grows, so that the whole block shares the same amount.
    const float more = HalfEven(Random::Real(float(least), amplifier + 1));
    superior = true;
    // The growth of the row is ignored: a resistance gains no more than strength does.
    // Regeneration still gains twice, by its two rows.
    Raise(*this, [&](int) { return more; });
    // Multipliers are fractions, hence the tenth: a draw of 4 adds 0.4.
    for (int i = 0; i < modMonsterTypeMult.Count(); ++i) modMonsterTypeMult[i] += more / 10;
}

void ItemAttributeModifier::AmplifyEnchantment(float amplifier) {
    // With an amplifier of 2, strength 3 becomes 5, while a fire resistance of 10 becomes 10 + 2 *
    // 5 = 20. Resistance to all elements has a growth of 1 and gains only 2. Repeated calls add
    // up, and the superior flag is left as it is.
    Raise(*this, [&](int growth) { return amplifier * float(growth); });
    // An amplifier of 1 turns 0.25 into 0.75. Unlike in MakeSuperior, a multiplier of 0 stays 0.
    for (int i = 0; i < modMonsterTypeMult.Count(); ++i) if (float& multiplier = modMonsterTypeMult[i]; multiplier != 0) multiplier += amplifier * 0.5f;
}
