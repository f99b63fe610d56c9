/*
 * Builds the rich text that lists an item's bonuses, one line for each table row that passes its
 * test. The work is laid out in constant tables: a row names a float field of the block, a label,
 * a pattern, and how and when to show the number. Lines walks such a table, finds each field by
 * name and also records the noted bonuses in two lists of the block. Those lists must be fresh
 * before the first table is read, so CheckForBonuses resets them, then joins heading, tables,
 * monster lines and spell line in the order of the card.
 */
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "lifecycle/Database.h"
#include "platform/NumberText.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "text/LocalizationHelper.h"

// The lines on an item's card that tell what it adds.

namespace {

using Block = ItemAttributeModifier;

// Serves all labels and formats here; only the name of a lent spell is looked up in Skills_Main
// instead.
constexpr const char* table = "ItemInfo_Main";
std::string Translated(const std::string& english) { return LocalizationHelper::GetItemInfo(english, table); }
// The pattern is the English text to fall back on, so its places {0} and {1} must mean the same as
// those of the entry under the key.
std::string Composed(const char* key, const char* pattern, const std::vector<Insert>& inserts) {
    return LocalizationHelper::GetLocalizedStringOrFallback(table, key, pattern, inserts);
}
std::string Gain(const std::string& amount, const std::string& of) { return Composed("ItemInfo_BonusValueFormat", "+{0} {1}", {amount, of}); }

// Signs are never shown: a weakness reads like a strength.
std::string Amount(float bonus) { return NumberText(std::abs(bonus)); }

using Holder = ItemBase::ItemType;      // the kind of item that has the bonus; Blank if nobody says

// What {1} of a line says. `word` is English.
using Figure = std::string (*)(float bonus, const char* word, Holder);
std::string Number(float bonus, const char*, Holder) { return Amount(bonus); }
// For fields that hold a fraction: 0.25 reads as 25. The pattern of the row has to supply the %
// sign.
std::string Percent(float bonus, const char*, Holder) { return Amount(bonus * 100); }
std::string More(float bonus, const char* word, Holder) { return Gain(Amount(bonus), Translated(word)); }
// Makes the whole text of an element's line, so those rows leave their label empty. A Fire bonus
// of 4 gives "Fire Spell Damage: 4" on an orb and "Fire Weapon Damage: 4" on any other holder,
// Blank included.
std::string Damage(float bonus, const char* word, Holder item) {
    return Composed("ItemInfo_ElementalDamageFormat", "{0} {1} Damage: {2}", {Translated(word), Translated(item == Holder::Orb ? "Spell" : "Weapon"), Amount(bonus)});
}

using Condition = bool (*)(float bonus, Holder);
bool IsThere(float bonus, Holder) { return bonus != 0; }
bool IsAboveNone(float bonus, Holder) { return bonus > 0; }
// With no item given the holder is Blank, so these lines stay hidden even if the bonus is there.
bool IsOnWeapon(float bonus, Holder item) { return bonus != 0 && item == Holder::Weapon; }
// Exactly 9999 means all armour, and the line then shows no number. A float holds 9999 without
// rounding, so the plain comparison works.
bool IsAll(float bonus, Holder) { return bonus == 9999; }
// Together with IsAll this splits one field over two rows: 9999 passes only IsAll, 20 passes only
// IsPart, and 0 passes neither.
bool IsPart(float bonus, Holder) { return bonus != 0 && bonus != 9999; }

// {0} is the label.
constexpr const char* plain = "\n{0}:    {1}";
// The sign is mere text and scales nothing: a resistance of 15 is shown as 15%, while a fraction
// needs Percent as its figure as well.
constexpr const char* percent = "\n{0}:    {1}%";
constexpr const char* brief = "\n{0}: {1}";
constexpr const char* raised = "\n{0}:    +{1}";
constexpr const char* noColon = "\n{0}    {1}";
constexpr const char* attribute = "\n<color=#FCDF86>{0}:</color>    {1}";
constexpr const char* blade = "\n<color=#D1D1D1>{0}:          {1}</color>";
constexpr const char* school = "\n<color=#85ACFF>{0}:</color>    \n   {1}";
constexpr const char* belowIt = "\n   {1}";
// The figure is still worked out for such a row, but with no {1} to take it, it does not show.
constexpr const char* labelOnly = "\n{0}";

constexpr bool noted = true;        // a consumed item gives it

// The members are filled by position, so their order is part of the tables. A row that stops after
// the pattern gets the defaults: not noted, the bare number, no word, and shown whenever the bonus
// is not 0.
struct Line {
    // Must be the exact name of a float field of ItemAttributeModifier, because Lines follows the
    // result of FieldOf without a test. Whoever renames a field has to change the string here too.
    const char* bonus;      // the name of its field
    // May be empty when {1} carries the whole text or when the row continues the one above it.
    const char* label;
    const char* pattern;
    bool isNoted = false;
    Figure figure = Number;
    const char* word = "";
    Condition when = IsThere;
};

// Kept apart from the other rows so that the lines against monsters can come in between. The first
// three need a weapon as holder; the reduced weight shows for any holder.
constexpr Line quality[] = {
    {"modHoned",     "MIN Dmg Bonus",     brief, false, Number, "", IsOnWeapon},
    {"modFine",      "MAX Dmg Bonus",     brief, false, Number, "", IsOnWeapon},
    {"modExquisite", "MIN/MAX Dmg Bonus", brief, false, Number, "", IsOnWeapon},
    {"modStrReq",    "Reduced Weight",    plain},
};

// The rows appear on the card in this order, and the noted ones enter the lists in it too. A field
// may have several rows: modVoidMark gets a second line of explanation, modIgnoreArmor uses one of
// two. No more than one row of a field may be noted, or its value would be recorded twice.
constexpr Line bonuses[] = {
    {"modResistAllElements",     "Resist All Elements:",     "\n{0} {1}%",  noted},
    {"modFear",                  "Fear",                     brief,         noted},
    {"modResistAllWeaponDamage", "Resist All Weapon Damage", "\n{0}: {1}%", noted},

    {"modSTR", "STR", attribute, noted},
    {"modAGI", "AGI", attribute, noted},
    {"modMND", "MND", attribute, noted},
    {"modSPI", "SPI", attribute, noted},
    {"modRES", "RES", attribute, noted},
    {"modSPD", "SPD", attribute, noted},

    {"modHitPoints",  "HP",        plain, noted},
    {"modManaPoints", "MP",        plain, noted},
    {"modDefense",    "Defense",   plain, noted},
    {"modMaxHP",      "MaxHP",     plain, noted},
    {"modMaxMP",      "MaxMP",     plain, noted},
    {"modWillpower",  "Willpower", plain, noted},
    {"modReflex",     "Reflex",    plain, noted},

    {"modResistSlashing",   "Resist Slashing",         percent, noted},
    {"modResistPiercing",   "Resist Piercing",         percent, noted},
    {"modResistBlunt",      "Resist Blunt",            percent, noted},
    {"modResistPhysical",   "Resist Physical Effects", percent, noted},
    {"modResistFear",       "Resist Fear",             percent, noted},
    {"modResistMind",       "Resist Mind",             percent, noted},
    {"modResistMagic",      "Resist Magic",            percent, noted},
    {"modResistEarth",      "Resist Earth",            percent, noted},
    {"modResistFire",       "Resist Fire",             percent, noted},
    {"modResistIce",        "Resist Ice",              percent, noted},
    {"modResistShock",      "Resist Shock",            percent, noted},
    {"modResistAcid",       "Resist Acid",             percent, noted},
    {"modResistPoison",     "Resist Poison",           percent, noted},
    {"modResistHoly",       "Resist Holy",             percent, noted},
    {"modResistEvil",       "Resist Evil",             percent, noted},
    {"modResistAlteration", "Resist Alteration",       percent, noted},

    {"modInitiative",   "Initiative",           plain,   noted},
    {"modMovementRate", "Movement Rate",        plain,   noted},
    {"modFlanking",     "Flanking",             plain,   noted},
    {"modBackstab",     "Backstab",             plain,   noted},
    {"modVoidMark",     "Void Mark",            plain,   noted},
    {"modVoidMark",     "Takes Damage on Hit",  "\n        {0}"},
    {"modCollateral",   "Collateral Damage",    percent, noted, Percent},

    {"modMagicDamage",  "", "\n<color=#CA00C7>{1}</color>", false, Damage, "Magic"},
    {"modFireDamage",   "", "\n<color=#FF5800>{1}</color>", false, Damage, "Fire"},
    {"modIceDamage",    "", "\n<color=#00D3EE>{1}</color>", false, Damage, "Ice"},
    {"modShockDamage",  "", "\n<color=#FFF828>{1}</color>", false, Damage, "Shock"},
    {"modEarthDamage",  "", "\n<color=#C56400>{1}</color>", false, Damage, "Earth"},
    {"modPoisonDamage", "", "\n<color=#00FF01>{1}</color>", false, Damage, "Poison"},
    {"modAcidDamage",   "", "\n<color=#D6FF00>{1}</color>", false, Damage, "Acid"},
    {"modHolyDamage",   "", "\n<color=#FDFFB8>{1}</color>", false, Damage, "Holy"},
    {"modSlashingDamage", "Slashing Damage", blade},
    {"modPiercingDamage", "Piercing Damage", blade},
    {"modBluntDamage",    "Blunt Damage",    blade},

    {"modToHit",              "To Hit",           plain, noted},
    {"modDodge",              "Dodge",            plain, noted},
    {"modArmorRating",        "Armor Rating",     plain, noted},
    {"modIgnoreArmor",        "Ignore All Armor", labelOnly, false, Number, "", IsAll},
    {"modIgnoreArmor",        "Ignore Armor",     plain,     false, Number, "", IsPart},
    {"modRange",              "Range Bonus",      plain, noted},
    {"modCriticalRate",       "Critical Rate",    percent, noted, Percent},
    {"modCriticalMultiplier", "Critical X",       plain, noted},
    {"modLifeSteal",          "Life Steal",       plain, noted},
    {"modManaSteal",          "Mana Steal",       plain, noted},
    {"modBleeding",           "Bleeding",         plain, noted},
    {"modManaBleed",          "Mana Bleed",       plain, noted},

    {"modHandToHandWeapons", "Hand-To-Hand Weapons", plain},
    {"modAwareness",         "Awareness",            plain},
    {"modEvasion",           "Evasion",              plain},
    {"modOneHandedWeapons",  "One-Handed Weapons",   plain},
    {"modTwoHandedWeapons",  "Two-Handed Weapons",   plain},
    {"modRangedWeapons",     "Ranged Weapons",       plain},
    {"modMonsterLore",       "Monster Lore",         plain},
    {"modSurvival",          "Survival",             plain},
    {"modFirstAid",          "First Aid",            plain},
    {"modMusic",             "Music",                plain},
    {"modDisarm",            "Disarm",               plain},
    {"modStealth",           "Stealth",              plain, noted},
    {"modIdentify",          "Identify",             noColon},
    {"modBarter",            "Barter",               noColon},
    {"modBrew",              "Craft",                noColon},

    {"modFindGold",    "Find Extra Gold",   percent, noted},
    {"modFindGems",    "Find Extra Gems",   percent, noted},
    {"modDigChance",   "Find Buried Items", plain,   noted},
    {"modLearnChance", "Learn Faster",      percent, noted},
    {"modHealthRegen", "Health Regen",      plain,   noted},
    {"modManaRegen",   "Mana Regen",        plain,   noted},

    {"modDestructionMagic",   "Destruction Magic",   school,  false, More, "Damage"},
    {"modBindingMagic",       "Binding Magic",       school,  false, More, "Effects, Memorize"},
    {"modProtectionMagic",    "Protection Magic",    school,  false, More, "Effects"},
    {"modSummoningMagic",     "Summoning Magic",     "\n<color=#85ACFF>{0}:</color>    \n   +{1}"},
    {"modSummoningMagic",     "Monster Health Bonus", "\n   {0}"},
    {"modTravellingMagic",    "Travelling Magic",    school,  false, More, "Effects, Memorize"},
    {"modTransmutationMagic", "Transmutation Magic", school,  false, More, "Memorize All"},
    {"modTransmutationMagic", "",                    belowIt, false, More, "Spell Duration"},
    {"modTransferenceMagic",  "Transference Magic",  school,  false, More, "Effects, Memorize"},

    {"modMaxAbilityLvl",  "Max Ability Lvl",       raised},
    {"modMaxSpellLvl",    "Max Spell Lvl",         raised},
    {"modSpellRange",     "Spell Range",           raised},
    {"manaCostReduction", "Mana Cost Reduction",   "\n{0}: +{1}"},
    {"modItemMultiplier", "Item Benefit Increase", "\n{0}: +{1}%", false, Percent},
};

// A table of its own because this line follows the spell line. It shows a label without a number,
// and a negative value keeps it hidden.
constexpr Line afterAll[] = {
    {"modKnockback", "Knockback", labelOnly, false, Number, "", IsAboveNone},
};

// Taking the array by reference lets the template learn its length, so a new row in a table needs
// no other change.
template <std::size_t count> std::string Lines(const Line (&lines)[count], const Block& block, Holder item) {
    std::string text;
    for (const Line& line : lines) {
        const float bonus = *FieldOf<float>(block, line.bonus);
        // A row that fails here is neither shown nor noted, whatever its isNoted says.
        if (!line.when(bonus, item)) continue;
        text += Compose(line.pattern, {*line.label ? Translated(line.label) : "", line.figure(bonus, line.word, item)}).text;
        if (!line.isNoted) continue;
        // The two lists are parallel: entry i of one belongs to entry i of the other, so both must
        // grow together. The value keeps its sign and scale: a modCollateral of -0.25 is shown as
        // 25% but recorded as -0.25.
        block.attributesModifiedSoFar.Add(line.bonus);
        block.attributeValuesModifiedSoFar.Add(bonus);
    }
    return text;
}

std::string MonsterLines(const Block& block) {
    std::string text;
    for (int i = 0; i < block.modMonsterType.Count(); ++i) {
        // An empty name is passed over together with the multiplier at the same index, so the
        // later pairs still match.
        if (block.modMonsterType[i].empty()) continue;
        const float more = block.modMonsterTypeMult[i];
        // Here the sign does show: 0.5 becomes +50% and -0.5 becomes -50%, while 0 gets a plus as
        // well. The line break stays outside the format, so a translation need not contain it.
        text += "\n" + Composed("ItemInfo_DamageVsTypeFormat", "{0} damage <color=#86C0FF>vs</color> {1}",
                                {(more < 0 ? "" : "+") + NumberText(more * 100) + "%", Translated(block.modMonsterType[i])});
    }
    return text;
}

std::string SpellLine(const Block& block) {
    if (block.modExtraSpell.empty()) return "";
    // The block holds only the spell's name; the default skills supply the record from which the
    // shown name is taken.
    const Ref<SpellBase> spell = Parser::GetSpellBase(Saved().defaultSkillsHolder->mySpells, block.modExtraSpell);
    return "\n<color=#BFA3FF>" + Translated("Spell") + ":</color>    " + Gain("1", LocalizationHelper::GetSkillInfo(spell, LocalizationHelper::SkillTextType::Text, "Skills_Main"));
}

// Of several enchantments only the first has the heading.
bool IsHeadingHere(const Block& block, const Ref<ItemBase>& item) {
    // Compares addresses, so the block itself must be in the item's list; an equal copy would not
    // count as the first. Without an item, or with no enchanted block in it, the answer is yes.
    if (item) for (const Ref<Block>& other : item->itemAttributeModifiers) if (other->enchantment) return other.OrNull() == &block;
    return true;
}

} // namespace

// More than a query: each call replaces both lists of noted bonuses, so they describe the latest
// call. The item may be null, as it only supplies its kind and decides about the heading.
std::string ItemAttributeModifier::CheckForBonuses(const Ref<ItemBase>& itemBase) {
    const Holder item = itemBase ? itemBase->m_ItemType : Holder::Blank;
    // New lists instead of additions to the old ones, or a second call would record each noted
    // bonus twice.
    attributesModifiedSoFar = newList;
    attributeValuesModifiedSoFar = newList;

    std::string text;
    // If the first enchanted block has one of these three flags, the heading is left out
    // altogether, since a later block does not take it over.
    if (enchantment && IsHeadingHere(*this, itemBase) && !miala && !tethrys && !gammon) text += "\n<color=#D76EFF>" + Translated("Enchantments:") + "</color>\n";
    // Opened after the heading, which closes its own colour, and closed under the same condition
    // below. The text of such a block is therefore not empty, even if it has no bonus to show.
    if (cannotStrip) text += "<color=#FAC960>";
    text += Lines(quality, *this, item);
    text += MonsterLines(*this);
    text += Lines(bonuses, *this, item);
    text += SpellLine(*this);
    text += Lines(afterAll, *this, item);
    if (cannotStrip) text += "</color>";
    return text;
}
