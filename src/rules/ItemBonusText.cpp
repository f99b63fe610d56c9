#include "core/ParserRecords.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "lifecycle/Database.h"
#include "platform/NumberText.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "text/LocalizationHelper.h"

// The lines on an item's card that tell what it adds.

namespace {

using Block = ItemAttributeModifier;

constexpr const char* table = "ItemInfo_Main";
std::string Translated(const std::string& english) { return LocalizationHelper::GetItemInfo(english, table); }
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
std::string Percent(float bonus, const char*, Holder) { return Amount(bonus * 100); }
std::string More(float bonus, const char* word, Holder) { return Gain(Amount(bonus), Translated(word)); }
std::string Damage(float bonus, const char* word, Holder item) {
    return Composed("ItemInfo_ElementalDamageFormat", "{0} {1} Damage: {2}", {Translated(word), Translated(item == Holder::Orb ? "Spell" : "Weapon"), Amount(bonus)});
}

using Condition = bool (*)(float bonus, Holder);
bool IsThere(float bonus, Holder) { return bonus != 0; }
bool IsAboveNone(float bonus, Holder) { return bonus > 0; }
bool IsOnWeapon(float bonus, Holder item) { return bonus != 0 && item == Holder::Weapon; }
bool IsAll(float bonus, Holder) { return bonus == 9999; }
bool IsPart(float bonus, Holder) { return bonus != 0 && bonus != 9999; }

// {0} is the label.
constexpr const char* plain = "\n{0}:    {1}";
constexpr const char* percent = "\n{0}:    {1}%";
constexpr const char* brief = "\n{0}: {1}";
constexpr const char* raised = "\n{0}:    +{1}";
constexpr const char* noColon = "\n{0}    {1}";
constexpr const char* attribute = "\n<color=#FCDF86>{0}:</color>    {1}";
constexpr const char* blade = "\n<color=#D1D1D1>{0}:          {1}</color>";
constexpr const char* school = "\n<color=#85ACFF>{0}:</color>    \n   {1}";
constexpr const char* belowIt = "\n   {1}";
constexpr const char* labelOnly = "\n{0}";

constexpr bool noted = true;        // a consumed item gives it

struct Line {
    float Block::*bonus;
    const char* label;
    const char* pattern;
    bool isNoted = false;
    Figure figure = Number;
    const char* word = "";
    Condition when = IsThere;
};

constexpr Line quality[] = {
    {&Block::modHoned,     "MIN Dmg Bonus",     brief, false, Number, "", IsOnWeapon},
    {&Block::modFine,      "MAX Dmg Bonus",     brief, false, Number, "", IsOnWeapon},
    {&Block::modExquisite, "MIN/MAX Dmg Bonus", brief, false, Number, "", IsOnWeapon},
    {&Block::modStrReq,    "Reduced Weight",    plain},
};

constexpr Line bonuses[] = {
    {&Block::modResistAllElements,     "Resist All Elements:",     "\n{0} {1}%",  noted},
    {&Block::modFear,                  "Fear",                     brief,         noted},
    {&Block::modResistAllWeaponDamage, "Resist All Weapon Damage", "\n{0}: {1}%", noted},

    {&Block::modSTR, "STR", attribute, noted},
    {&Block::modAGI, "AGI", attribute, noted},
    {&Block::modMND, "MND", attribute, noted},
    {&Block::modSPI, "SPI", attribute, noted},
    {&Block::modRES, "RES", attribute, noted},
    {&Block::modSPD, "SPD", attribute, noted},

    {&Block::modHitPoints,  "HP",        plain, noted},
    {&Block::modManaPoints, "MP",        plain, noted},
    {&Block::modDefense,    "Defense",   plain, noted},
    {&Block::modMaxHP,      "MaxHP",     plain, noted},
    {&Block::modMaxMP,      "MaxMP",     plain, noted},
    {&Block::modWillpower,  "Willpower", plain, noted},
    {&Block::modReflex,     "Reflex",    plain, noted},

    {&Block::modResistSlashing,   "Resist Slashing",         percent, noted},
    {&Block::modResistPiercing,   "Resist Piercing",         percent, noted},
    {&Block::modResistBlunt,      "Resist Blunt",            percent, noted},
    {&Block::modResistPhysical,   "Resist Physical Effects", percent, noted},
    {&Block::modResistFear,       "Resist Fear",             percent, noted},
    {&Block::modResistMind,       "Resist Mind",             percent, noted},
    {&Block::modResistMagic,      "Resist Magic",            percent, noted},
    {&Block::modResistEarth,      "Resist Earth",            percent, noted},
    {&Block::modResistFire,       "Resist Fire",             percent, noted},
    {&Block::modResistIce,        "Resist Ice",              percent, noted},
    {&Block::modResistShock,      "Resist Shock",            percent, noted},
    {&Block::modResistAcid,       "Resist Acid",             percent, noted},
    {&Block::modResistPoison,     "Resist Poison",           percent, noted},
    {&Block::modResistHoly,       "Resist Holy",             percent, noted},
    {&Block::modResistEvil,       "Resist Evil",             percent, noted},
    {&Block::modResistAlteration, "Resist Alteration",       percent, noted},

    {&Block::modInitiative,   "Initiative",           plain,   noted},
    {&Block::modMovementRate, "Movement Rate",        plain,   noted},
    {&Block::modFlanking,     "Flanking",             plain,   noted},
    {&Block::modBackstab,     "Backstab",             plain,   noted},
    {&Block::modVoidMark,     "Void Mark",            plain,   noted},
    {&Block::modVoidMark,     "Takes Damage on Hit",  "\n        {0}"},
    {&Block::modCollateral,   "Collateral Damage",    percent, noted, Percent},

    {&Block::modMagicDamage,  "", "\n<color=#CA00C7>{1}</color>", false, Damage, "Magic"},
    {&Block::modFireDamage,   "", "\n<color=#FF5800>{1}</color>", false, Damage, "Fire"},
    {&Block::modIceDamage,    "", "\n<color=#00D3EE>{1}</color>", false, Damage, "Ice"},
    {&Block::modShockDamage,  "", "\n<color=#FFF828>{1}</color>", false, Damage, "Shock"},
    {&Block::modEarthDamage,  "", "\n<color=#C56400>{1}</color>", false, Damage, "Earth"},
    {&Block::modPoisonDamage, "", "\n<color=#00FF01>{1}</color>", false, Damage, "Poison"},
    {&Block::modAcidDamage,   "", "\n<color=#D6FF00>{1}</color>", false, Damage, "Acid"},
    {&Block::modHolyDamage,   "", "\n<color=#FDFFB8>{1}</color>", false, Damage, "Holy"},
    {&Block::modSlashingDamage, "Slashing Damage", blade},
    {&Block::modPiercingDamage, "Piercing Damage", blade},
    {&Block::modBluntDamage,    "Blunt Damage",    blade},

    {&Block::modToHit,              "To Hit",           plain, noted},
    {&Block::modDodge,              "Dodge",            plain, noted},
    {&Block::modArmorRating,        "Armor Rating",     plain, noted},
    {&Block::modIgnoreArmor,        "Ignore All Armor", labelOnly, false, Number, "", IsAll},
    {&Block::modIgnoreArmor,        "Ignore Armor",     plain,     false, Number, "", IsPart},
    {&Block::modRange,              "Range Bonus",      plain, noted},
    {&Block::modCriticalRate,       "Critical Rate",    percent, noted, Percent},
    {&Block::modCriticalMultiplier, "Critical X",       plain, noted},
    {&Block::modLifeSteal,          "Life Steal",       plain, noted},
    {&Block::modManaSteal,          "Mana Steal",       plain, noted},
    {&Block::modBleeding,           "Bleeding",         plain, noted},
    {&Block::modManaBleed,          "Mana Bleed",       plain, noted},

    {&Block::modHandToHandWeapons, "Hand-To-Hand Weapons", plain},
    {&Block::modAwareness,         "Awareness",            plain},
    {&Block::modEvasion,           "Evasion",              plain},
    {&Block::modOneHandedWeapons,  "One-Handed Weapons",   plain},
    {&Block::modTwoHandedWeapons,  "Two-Handed Weapons",   plain},
    {&Block::modRangedWeapons,     "Ranged Weapons",       plain},
    {&Block::modMonsterLore,       "Monster Lore",         plain},
    {&Block::modSurvival,          "Survival",             plain},
    {&Block::modFirstAid,          "First Aid",            plain},
    {&Block::modMusic,             "Music",                plain},
    {&Block::modDisarm,            "Disarm",               plain},
    {&Block::modStealth,           "Stealth",              plain, noted},
    {&Block::modIdentify,          "Identify",             noColon},
    {&Block::modBarter,            "Barter",               noColon},
    {&Block::modBrew,              "Craft",                noColon},

    {&Block::modFindGold,    "Find Extra Gold",   percent, noted},
    {&Block::modFindGems,    "Find Extra Gems",   percent, noted},
    {&Block::modDigChance,   "Find Buried Items", plain,   noted},
    {&Block::modLearnChance, "Learn Faster",      percent, noted},
    {&Block::modHealthRegen, "Health Regen",      plain,   noted},
    {&Block::modManaRegen,   "Mana Regen",        plain,   noted},

    {&Block::modDestructionMagic,   "Destruction Magic",   school,  false, More, "Damage"},
    {&Block::modBindingMagic,       "Binding Magic",       school,  false, More, "Effects, Memorize"},
    {&Block::modProtectionMagic,    "Protection Magic",    school,  false, More, "Effects"},
    {&Block::modSummoningMagic,     "Summoning Magic",     "\n<color=#85ACFF>{0}:</color>    \n   +{1}"},
    {&Block::modSummoningMagic,     "Monster Health Bonus", "\n   {0}"},
    {&Block::modTravellingMagic,    "Travelling Magic",    school,  false, More, "Effects, Memorize"},
    {&Block::modTransmutationMagic, "Transmutation Magic", school,  false, More, "Memorize All"},
    {&Block::modTransmutationMagic, "",                    belowIt, false, More, "Spell Duration"},
    {&Block::modTransferenceMagic,  "Transference Magic",  school,  false, More, "Effects, Memorize"},

    {&Block::modMaxAbilityLvl,  "Max Ability Lvl",       raised},
    {&Block::modMaxSpellLvl,    "Max Spell Lvl",         raised},
    {&Block::modSpellRange,     "Spell Range",           raised},
    {&Block::manaCostReduction, "Mana Cost Reduction",   "\n{0}: +{1}"},
    {&Block::modItemMultiplier, "Item Benefit Increase", "\n{0}: +{1}%", false, Percent},
};

constexpr Line afterAll[] = {
    {&Block::modKnockback, "Knockback", labelOnly, false, Number, "", IsAboveNone},
};

std::string NameOfBonus(float Block::*bonus) {
    static const Block any;
    const auto place = reinterpret_cast<const char*>(&(any.*bonus)) - static_cast<const char*>(dynamic_cast<const void*>(&any));
    return std::string(std::ranges::find(any.Info().fields, std::uint32_t(place), &Field::offset)->name);
}

template <std::size_t count> std::string Lines(const Line (&lines)[count], const Block& block, Holder item) {
    std::string text;
    for (const Line& line : lines) {
        const float bonus = block.*line.bonus;
        if (!line.when(bonus, item)) continue;
        text += Compose(line.pattern, {*line.label ? Translated(line.label) : "", line.figure(bonus, line.word, item)}).text;
        if (!line.isNoted) continue;
        block.attributesModifiedSoFar.Add(NameOfBonus(line.bonus));
        block.attributeValuesModifiedSoFar.Add(bonus);
    }
    return text;
}

std::string MonsterLines(const Block& block) {
    std::string text;
    for (int i = 0; i < block.modMonsterType.Count(); ++i) {
        if (block.modMonsterType[i].empty()) continue;
        const float more = block.modMonsterTypeMult[i];
        text += "\n" + Composed("ItemInfo_DamageVsTypeFormat", "{0} damage <color=#86C0FF>vs</color> {1}",
                                {(more < 0 ? "" : "+") + NumberText(more * 100) + "%", Translated(block.modMonsterType[i])});
    }
    return text;
}

std::string SpellLine(const Block& block) {
    if (block.modExtraSpell.empty()) return "";
    const Ref<SpellBase> spell = Parser::GetSpellBase(Tracker::ST->database->defaultSkillsHolder->mySpells, block.modExtraSpell);
    return "\n<color=#BFA3FF>" + Translated("Spell") + ":</color>    " + Gain("1", LocalizationHelper::GetSkillInfo(spell, LocalizationHelper::SkillTextType::Text, "Skills_Main"));
}

// Of several enchantments only the first has the heading.
bool IsHeadingHere(const Block& block, const Ref<ItemBase>& item) {
    if (item) for (const Ref<Block>& other : item->itemAttributeModifiers) if (other->enchantment) return other.OrNull() == &block;
    return true;
}

} // namespace

std::string ItemAttributeModifier::CheckForBonuses(const Ref<ItemBase>& itemBase) {
    const Holder item = itemBase ? itemBase->m_ItemType : Holder::Blank;
    attributesModifiedSoFar = newList;
    attributeValuesModifiedSoFar = newList;

    std::string text;
    if (enchantment && IsHeadingHere(*this, itemBase) && !miala && !tethrys && !gammon) text += "\n<color=#D76EFF>" + Translated("Enchantments:") + "</color>\n";
    if (cannotStrip) text += "<color=#FAC960>";
    text += Lines(quality, *this, item);
    text += MonsterLines(*this);
    text += Lines(bonuses, *this, item);
    text += SpellLine(*this);
    text += Lines(afterAll, *this, item);
    if (cannotStrip) text += "</color>";
    return text;
}
