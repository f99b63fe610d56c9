/*
 * Writes the name and the description of one item as coloured text, seen from the hands of one
 * hero. Of gathers the item, the thing worn in the same place, the rival to compare with and the
 * weapon's controller, and brings damage and names up to date; it has to come first. Write then
 * joins the sections in a fixed order, and those that do not apply come back empty. With a rival,
 * figures turn green or red, and Damage, Range and Critical also leave the rival's totals on its
 * record.
 */
#include "ui/ItemCardText.h"
#include "combat/WeaponController.h"
#include "core/AuraBase.h"
#include "core/ParserLevels.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "lifecycle/Database.h"
#include "platform/NumberText.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemRequirements.h"
#include "rules/Things.h"
#include "text/LocalizationHelper.h"
#include "ui/Bag.h"
#include "ui/ButtonTimer.h"
#include "ui/UIState.h"

using Type = ItemBase::ItemType;
using Hands = ItemBase::WeaponType;
using Block = ItemAttributeModifier;

// ---- Words and colours

namespace {

constexpr const char *gold = "#FAC960", *pink = "#FFA6FF", *violet = "#D76EFF", *better = "#00FF00", *worse = "#FF0000", *bonus = "#00ffffff", *blue = "#0080FF",
                     *magenta = "#FF00FF", *white = "#FFFFFF", *orange = "#FF954F", *cream = "#FFF4C2", *pale = "#FDFFB8";
constexpr const char *gap = ":     ", *table = "ItemInfo_Main";

// The colour is closed where it was opened, so sections can be joined in any order without one
// tinting the next.
std::string In(const char* color, const std::string& text) { return std::string("<color=") + color + ">" + text + "</color>"; }
std::string Word(const std::string& english) { return LocalizationHelper::GetItemInfo(english, table); }
std::string Phrase(const char* key, const char* english) { return LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", key, english); }
std::string Phrased(const char* key, const char* english, const std::vector<Insert>& inserts) {
    return LocalizationHelper::GetLocalizedStringOrFallback(table, key, english, inserts);
}

// The member pointer picks which number is added up over all blocks of the item; an item without
// blocks gives 0.
float Sum(const ItemBase& item, float Block::*number) {
    float sum = 0;
    for (const Ref<Block>& block : item.itemAttributeModifiers) sum += (*block).*number;
    return sum;
}

// Green if the item does better than the one worn
std::string Judged(const std::string& text, float own, float rival) { return own > rival ? In(better, text) : own < rival ? In(worse, text) : text; }
// Equal figures stay without a colour.
std::string Judged(float own, float rival) { return Judged(NumberText(own), own, rival); }

// As the hero changes it
std::string Changed(const std::string& text, float total, float own) { return total > own ? In(bonus, text) : total < own ? In(worse, text) : text; }
// Turns a fraction into a percentage with two decimals: 0.12346 becomes 1234.6, is rounded to 1235
// and gives 12.35.
float Percent(float part) { return HalfEven(part * 10000) / 100; }

} // namespace

// ---- The whole

ItemCardText ItemCardText::Of(const Object& thing, const EntityStats& hero, bool isCompared) {
    // The object must carry an ItemHolder; there is no check for it.
    const Ref<ItemBase> item = thing.Get<ItemHolder>()->itemBase;
    const Handle<WeaponController> weapon = thing.Get<WeaponController>();
    // The sections read minDamage and maxDamage from the controller, so they are worked out here,
    // before any text is written.
    if (weapon) weapon->CalculateWeaponDamage(*item);
    Bag::NameByQuality(*item);
    const bool isWorn = thing.Parent() == hero.equipmentHolder;
    // For a worn item, worn is the item itself; TakesBothHands relies on that to tell whether the
    // hero holds it. It may be null when nothing matches.
    const Ref<ItemBase> worn = isWorn ? item : Shown().Bags().WornInstead(hero, *item);
    // A rival needs a real thing in the same place and an item that is not worn itself. Spell
    // books are never compared, even when one is worn.
    const bool hasRival = isCompared && !isWorn && worn && !Things::IsBlank(*worn) && item->m_ItemType != Type::SpellBook;
    return {item, hero, hasRival ? worn : nullptr, worn, weapon};
}

std::string ItemCardText::Write() const {
    std::string text = item->canBeEquipped ? "" : "\n";
    // Only an item still unknown, with time left since identifyTimeLog, gets this line.
    if (item->needsIdentification && !item->identified && ButtonTimer::Left(item->identifyTimeLog) > 0)
        text += In(violet, Phrase("It keeps its secret for now", "It keeps its secret for now")) + "\n\n";
    text += Notes() + (IsReadable() ? "\n" : "") + Spells() + Set();
    // These three read the weapon's controller without asking, so they may run only when there is
    // one.
    if (weapon) text += Damage() + Kind() + Range();
    text += Armour() + Needs() + Critical() + Specials() + Bonuses() + Growth();
    // Sections end in line breaks of their own, which are cut off here. If nothing but blanks is
    // left, the search gives npos, and npos + 1 is 0, so the whole text goes.
    text.erase(text.find_last_not_of(" \n") + 1);
    return text;
}

bool ItemCardText::IsReadable() const {
    // A thing that teaches a skill can be read until it is used; books and notes have no such
    // limit here.
    return item->canBeBookRead || item->canBeNoteRead || (item->invokeOnGenerate.starts_with("LearnSkill") && !item->used);
}

std::string ItemCardText::Name() const {
    // An engraved name wins over everything, even over the question marks of an unknown item.
    if (!item->engravedName.empty()) return item->engravedName;
    const auto named = [](const std::string& name) { return LocalizationHelper::GetComplexItemName(name, table); };
    if (item->needsIdentification && !item->identified) return In(violet, "??? " + named(item->unidentifiedName) + " ???");
    const std::string prefix = item->namePrefix.empty() ? "" : Word(item->namePrefix);
    if (item->needsIdentification) return prefix + named(item->identifiedName);
    // An item that never needed identification goes by its unidentifiedName, unless it has a
    // modifiedName. So that field holds the ordinary name for such items, not a secret.
    return prefix + named(item->modifiedName.empty() ? item->unidentifiedName : item->modifiedName);
}

static bool HasNotes(const ItemBase& item) {
    // Kinds outside this list have no notes looked up, apart from the one prefab named below.
    static constexpr Type noted[] = {Type::Book, Type::SpellBook, Type::LoreBook, Type::Note, Type::Recipe, Type::Potion, Type::Special, Type::Key, Type::Ingredient, Type::Food, Type::Chest};
    return std::ranges::find(noted, item.m_ItemType) != std::end(noted) || item.prefabName == "moonstones_1-1";
}

// Nothing, if nobody has written about it
static std::string NotesOn(const ItemBase& item) {
    const std::string name = NameOf(item.m_ItemType) + "_" + item.prefabName, notes = LocalizationHelper::GetItemNotes(name, "ItemNotes_Main");
    // Getting the key itself back means that no entry was found, and the key must not appear on
    // the card.
    return notes == name ? "" : notes;
}

std::string ItemCardText::Notes() const {
    const std::string notes = HasNotes(*item) ? NotesOn(*item) : "";
    return notes.empty() ? "" : notes + "\n";
}

std::string ItemCardText::Spells() const {
    if (item->m_ItemType != Type::SpellBook) return "";
    std::string text = "\n" + In(gold, Word("Spells") + ":");
    // The book lists its spells by name, and they appear in the order of the book. A name that
    // matches no skillName among the default spells adds nothing.
    for (const std::string& name : item->attributeList)
        for (const Ref<SpellBase>& spell : Saved().defaultSkillsHolder->mySpells)
            if (spell->skillName == name) text += "\n\n" + In(pink, LocalizationHelper::GetSkillInfo(spell, LocalizationHelper::SkillTextType::Text, "Skills_Main"));
    return text;
}

// In a book it is what the book is about. What matches them all is told among the specials.
std::string ItemCardText::Set() const {
    // "Any" is left to Specials, which has a line of its own for it.
    if (item->setName.empty() || item->setName == "Any" || !item->canBeEquipped) return "";
    return "\n\n" + In(gold, Word("Set") + gap) + Word(item->setName) + "\n";
}

// ---- Weapons

static bool IsHand(const ItemBase& item) { return item.m_WeaponType == Hands::HandToHand || item.m_WeaponType == Hands::Teeth || item.m_WeaponType == Hands::Claws; }

bool ItemCardText::TakesBothHands() const {
    // A large weapon takes both hands of anyone who can't use it as one. A smaller one does so
    // only while the hero wears this very item with the two-handed grip chosen, so one lying in
    // the bag is reckoned with one hand.
    if (item->m_WeaponType == Hands::TwoHanded && !hero.useTwoHandedAsOne) return true;
    return item->usingTwoHanded && item == worn && item->m_WeaponType != Hands::Ranged;
}

// Weapons without a weapon: the stronger and the more experienced, the harder the blow. People make half as much of it as beasts.
static int NaturalBonus(const EntityStats& hero, const ItemBase& item) {
    if (item.m_WeaponClass != ItemBase::WeaponClass::Natural) return 0;
    // At level 1 this is 0. At level 5 with a strength of 20 it is 4 times 2, so 8 for a beast and
    // 4 for a person; the half is rounded down.
    const int full = int(HalfEven((hero.LVL - 1) * (hero.totalSTR / 10)));
    return hero.isAnimal ? full : full / 2;
}

static int SkillBonus(const EntityStats& hero, const ItemBase& item) {
    if (item.m_ItemType != Type::Weapon || !hero.skillsHolder || hero.skillsHolder->mySkills.IsEmpty()) return 0;
    // Claws, teeth and sucking have no skill of their own and use that of bare hands. A third of
    // the level counts: level 6 adds 2.
    const bool isGrown = item.m_WeaponType == Hands::Claws || item.m_WeaponType == Hands::Teeth || item.m_WeaponType == Hands::Suck;
    return int(HalfEven(Parser::GetSkillLvl(hero, hero.skillsHolder->mySkills, NameOf(isGrown ? Hands::HandToHand : item.m_WeaponType) + "Weapons") / 3));
}

// What strength, skill and traits add to a blow
int ItemCardText::HeroBonus() const {
    const UIState& shown = Shown();
    // Agility above 10 helps with ranged weapons, as spirit does with bare hands, teeth and claws.
    // Below 10 both lower the bonus: an agility of 8 gives -2.
    const float aim = item->m_WeaponType == Hands::Ranged ? TowardZero(hero.totalAGI - 10) : 0;
    const float spirit = IsHand(*item) ? TowardZero(hero.totalSPI - 10) : 0;
    const float traits = shown.Bags().GetTraitValues(hero, IsHand(*item) ? "HandToHand" : NameOf(item->m_WeaponType)) + shown.Bags().GetTraitValues(hero, NameOf(item->m_WeaponClass));
    const float added = Sum(*item, &Block::modMinDamage) + weapon->modMinDamage;
    const float grip = TakesBothHands() ? 1.33333f : 1;
    // The less one takes out the blow itself and leaves what strength adds to it. With a base of 8
    // and a strength of 15, one hand adds 8 times 0.5, so 4; both hands raise the factor by a
    // third and add about 8. A strength of 10 in one hand adds nothing. Whether strength counts is
    // read from the worn item, so with nothing worn in that place the plain additions are used.
    const float strength = worn && worn->useSTR ? (added + weapon->minDamage + item->materialDmgBonus) * (grip * ((spirit + aim + hero.totalSTR) / 10) - 1)
                                                : added + item->materialDmgBonus;
    return NaturalBonus(hero, *item) + SkillBonus(hero, *item) + int(TowardZero(traits)) + int(HalfEven(strength));
}

std::string ItemCardText::Damage() const {
    const float least = weapon->minDamage + weapon->modMinDamage + item->materialDmgBonus, most = weapon->maxDamage + weapon->modMaxDamage + item->materialDmgBonus;
    // The upper figure is never shown below the lower one, nor above 9999 unless the lower one is
    // higher still: 10 and 8 read as 10 - 10. Only the text is limited; the comparison below uses
    // the full figure.
    const std::string shownMost = NumberText(Clamp(most, least, std::max(least, 9999.f)));
    std::string range = NumberText(least) + " - " + shownMost;
    // The rival's figures come from the weapon in the hero's hand. Without one there is nothing to
    // measure against, and the range stays without colour.
    if (const Handle<WeaponController> held = hero.myWeaponController; rival && held) {
        rival->totalMinDmg = held->minDamage + held->modMinDamage + rival->materialDmgBonus;
        rival->totalMaxDmg = held->maxDamage + held->modMaxDamage + rival->materialDmgBonus;
        range = Judged(least, rival->totalMinDmg) + " - " + Judged(shownMost, most, rival->totalMaxDmg);
    }
    const int more = HeroBonus();
    const std::string resonance = hero.modResonance > 0 ? In(blue, " +" + NumberText(hero.resonance)) : "";
    // A negative number brings its own minus, so a plus is written only from 0 upwards.
    return Word("Damage") + gap + "(" + range + ") " + In(bonus, (more >= 0 ? "+" : "") + std::to_string(more)) + resonance + "\n";
}

std::string ItemCardText::Kind() const {
    std::string kinds = Word(NameOf(item->m_WeaponType)) + " / " + Word(NameOf(item->m_DamageType));
    if (item->m_OtherDamageType != ItemBase::OtherDamageType::None) kinds += " / " + Word(NameOf(item->m_OtherDamageType));
    return "   " + In(gold, kinds) + "\n\n";
}

std::string ItemCardText::Range() const {
    std::string range = NumberText(weapon->weaponMinRange) + " - " + NumberText(weapon->weaponMaxRange + hero.modRange);
    if (const Handle<WeaponController> held = hero.myWeaponController; rival && held) {
        rival->totalMinRange = held->weaponMinRange;
        rival->totalMaxRange = held->weaponMaxRange;
        // In a comparison hero.modRange is left out of the maximum, and what the rival's blocks
        // add is taken off: 12 against blocks that add 2 is judged and shown as 10.
        range = Judged(weapon->weaponMinRange, rival->totalMinRange) + " - " + Judged(weapon->weaponMaxRange - Sum(*rival, &Block::modRange), rival->totalMaxRange);
    }
    std::string text = Word("Range") + gap + "(" + range + ") ";
    if (item->noMinRange) text += "\n" + In(gold, Phrase("No_minimum_range", "No minimum range")) + "\n";
    // What the hero and the item's blocks add is told apart from the range itself, and only when
    // the sum is above 0.
    if (const float more = Sum(*item, &Block::modRange) + hero.modRange; more > 0) text += In(magenta, " " + NumberText(more));
    return text + "\n";
}

std::string ItemCardText::Critical() const {
    if (item->m_ItemType != Type::Weapon || item->criticalChance == 0) return "";
    float chance = item->criticalChance + hero.modCriticalRate, factor = item->criticalMultiplier + hero.modCriticalMultiplier;
    if (!rival) {
        // The hero's share is rounded to four decimals before it is added, so a trace of it does
        // not colour the figure. An item with 0.05 and a hero with 0.1 show 15% in the colour of a
        // bonus.
        chance = HalfEven(hero.modCriticalRate * 10000) * 0.0001f + item->criticalChance;
        return Word("Critical") + gap + Changed(NumberText(Percent(chance)) + "%", chance, item->criticalChance) + Changed(" X" + NumberText(factor), factor, item->criticalMultiplier) + "\n";
    }
    // The hero's own bonus goes into both sides, so it raises the figures shown without deciding
    // which of the two is better.
    rival->totalCritChance = rival->criticalChance + hero.modCriticalRate;
    rival->totalCritMult = rival->criticalMultiplier + hero.modCriticalMultiplier;
    // Only the difference between the blocks tips the scale. Two items of 0.05 on a hero with 0.1,
    // with blocks that add 0.02 and 0.01, give 0.16 against 0.15, which is shown in green.
    chance += Sum(*item, &Block::modCriticalRate) - Sum(*rival, &Block::modCriticalRate);
    factor += Sum(*item, &Block::modCriticalMultiplier) - Sum(*rival, &Block::modCriticalMultiplier);
    return Word("Critical") + gap + Judged(NumberText(Percent(chance)), chance, rival->totalCritChance) + "% X" + Judged(factor, rival->totalCritMult) + "\n";
}

// ---- Armour, and what the item asks for

std::string ItemCardText::Armour() const {
    const float own = float(item->armorRating + item->armorBoost);
    if (own <= 0) return "";
    if (!rival) return Word("Armor") + gap + NumberText(own) + "\n";
    // The blocks are weighed along with the rating. A rating of 12 with 3 from blocks, against a
    // rival of 13 with 1 from blocks, gives 14 against 13 and turns green, though 12 alone would
    // be red.
    const float compared = own + Sum(*item, &Block::modArmorRating) - Sum(*rival, &Block::modArmorRating);
    return Word("Armor") + gap + Judged(compared, float(rival->armorRating + rival->armorBoost)) + "\n";
}

std::string ItemCardText::Needs() const {
    std::string text;
    const auto needed = [&](bool withBothHands, const char* before) {
        const float strength = Requirements::StrengthFor(*item, withBothHands);
        // The colour is judged by the full figure; the limits apply to the text alone.
        return In(hero.totalSTR >= strength ? white : worse, before + NumberText(Clamp(strength, 0.f, 9999.f)));
    };
    if (item->strReq > 0) {
        // The first figure is for one hand and the second, for weapons, is for both. A two-handed
        // weapon has dashes in place of the first, and other items show a single figure.
        text += In(white, Word("STR REQ") + gap) + (item->m_WeaponType == Hands::TwoHanded ? In(white, "--") : needed(false, ""));
        if (item->m_ItemType == Type::Weapon) text += needed(true, " / ");
        text += "\n";
    }
    if (item->agiReq > 0) {
        // The same test as for the equip button in ShowButtons: where this line is red, the button
        // is locked. Change both together.
        const char* color = item->agiReq <= hero.totalAGI ? white : worse;
        text += In(color, Phrase("AGI_REQ", "AGI REQ") + ":") + "     " + In(color, NumberText(item->agiReq)) + "\n";
    }
    return text;
}

// ---- What else there is to it

static std::string AuraOf(const ItemBase& item) {
    if (item.auraName.empty()) return "";
    const Ref<AuraBase> aura = Parser::GetAuraBase(Saved().defaultSkillsHolder->myAuras, item.auraName);
    // An aura that is not among the default ones leaves no line. One without damage keeps its
    // name, with nothing in the second insert.
    return aura ? In(gold, Phrased("ItemInfo_AuraDisplayFormat", "Aura: {0}     {1}", {Word(item.auraName), aura->maxDamage > 0 ? NumberText(aura->maxDamage) : ""})) + "\n" : "";
}

std::string ItemCardText::Specials() const {
    std::string text = AuraOf(*item);
    if (item->setName == "Any") text += In(gold, Phrase("Matches_All_Sets", "Matches All Sets")) + "\n";
    const struct { const char* name; float chance; } chances[] = {{"Stun", item->stunChance}, {"Root", item->rootChance}, {"Diminish", item->diminishChance}};
    // The bare figure is shown, not a percentage, and only chances above 0 get a line.
    for (const auto& [name, chance] : chances) if (chance > 0) text += In(gold, Word(name) + gap + NumberText(chance)) + "\n";
    if (item->diminishChance > 0) text += In(gold, "        " + Phrase("Suspress_Abilities", "Suspress Abilities")) + "\n";
    if (item->versatile) text += In(gold, Phrase("Versatile:_Increases_all_melee_skills", "Versatile: Increases all melee skills")) + "\n";
    // specialInfo only tells that there is something to say; the words themselves come from the
    // notes on the item's kind and prefab.
    if (!item->specialInfo.empty()) text += In(orange, NotesOn(*item));
    text += "\n";
    if (item->unique) text += In(cream, "----- " + Phrase("Unique", "Unique") + " -----") + "\n";
    return text;
}

// Above what a block adds. Ordinary ones share one heading.
static std::string HeadingOf(const Block& block, const EntityStats& hero, const ItemBase& item) {
    std::string text;
    // A block gets one of these headings at most, in this order: a set comes before a moon, and a
    // moon before sharpening.
    if (block.temp) text += "\n" + In(gold, Phrased("ItemInfo_SetPieceBonusFormat", "{0} Set Piece Bonus:", {Word(block.setName)})) + "\n";
    else if (const char* moon = block.miala ? "Miala Moon Bonus" : block.gammon ? "Gammon Moon Bonus" : block.tethrys ? "Tethrys Moon Bonus" : nullptr) text += "\n" + In(gold, Word(moon) + ":") + "\n";
    else if (block.sharpened) text += "\n" + In(gold, Word("Sharpened") + ": " + NumberText(block.modMinDamage)) + "\n";
    if (block.modResonance != 0) {
        // Not what the block adds but the hero's whole resonance is shown, cut to a whole number
        // and without its sign: -3.7 reads as 3. It can follow any of the headings above, or stand
        // alone.
        text += "\n" + In(white, Phrased("ItemInfo_MaterialResonanceFormat", "{0} Resonance: {1}", {Word(NameOf(item.m_MaterialType)), In(blue, NumberText(std::abs(TowardZero(hero.resonance))))}));
        text += "\n" + In(pale, Phrase("Raises_Resonance", "Other worn things of this material raise it."));
    }
    return text;
}

std::string ItemCardText::Bonuses() const {
    const bool isKnown = !item->needsIdentification || item->identified;
    const std::string& hidden = Shown().Bags().fakeLine;
    std::string text;
    bool hasHeading = false;
    for (const Ref<Block>& block : item->itemAttributeModifiers) {
        if (!isKnown) {
            // For an unknown item only enchantments are veiled; its other blocks still show their
            // figures, but without the common heading.
            if (block->enchantment) { text += In(violet, hidden + "??? ??? ???") + "\n"; continue; }
            if (block->temp) text += "\n" + In(gold, Phrased("ItemInfo_SetBonusFormat", "{0} Set Bonus:", {Word(block->setName)}) + " ") + "\n";
            text += block->CheckForBonuses(item) + "\n";
            continue;
        }
        const std::string lines = block->CheckForBonuses(item);
        const bool isOrdinary = !block->enchantment && !block->miala && !block->gammon && !block->tethrys && !block->temp && !block->sharpened;
        // The exchange stands last on purpose: it runs only for an ordinary block that has lines,
        // so an empty block does not use up the single heading.
        if (!lines.empty() && isOrdinary && !std::exchange(hasHeading, true)) text += In(gold, Word("Bonus") + ":") + "\n";
        text += HeadingOf(*block, hero, *item) + lines + (block->attributesModifiedSoFar.IsEmpty() ? "" : "\n");
    }
    return text;
}

std::string ItemCardText::Growth() const {
    // Only consumables that can grow again tell their time: an ingredient does unless it is a
    // mineral, while food, potions and special items never do.
    const bool grows = item->consumable && item->m_MaterialType != ItemBase::MaterialType::Mineral && item->m_ItemType != Type::Food && item->m_ItemType != Type::Potion && item->m_ItemType != Type::Special;
    return grows ? "\n" + In(pale, Word("Regrowth Time") + gap) + NumberText(item->growthTime) + "\n" : "";
}
