/*
 * Gives an item a randomly drawn bonus. ApplyBonuses hands the block, the item, the allowed names
 * and the level to a short-lived NewBonus, whose Add picks a name, works out an amount and writes
 * it into the block, perhaps with a moon flag or a spell. The order matters, since the level
 * limits the amount and the amount limits the spell. Besides that, the item's name can get an
 * ending that fits the bonus, and a monster type can enter the saved list of known ones.
 */
#include "combat/CombatController.h"
#include "combat/FeatController.h"
#include "combat/TraitHolder.h"
#include "core/GameVariables.h"
#include "core/Named.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/TraitBase.h"
#include "exploration/PartyController.h"
#include "lifecycle/Database.h"
#include "platform/Random.h"
#include "rules/Attributes.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemGeneration.h"

// How chance adds a bonus to an item.

namespace {

// Not a float field like the names that AddAmount handles: it fills two parallel lists, so
// IsUsable and Add treat it separately.
constexpr std::string_view againstMonsters = "modMonsterType";

bool IsOneOf(std::string_view name, std::initializer_list<std::string_view> names) { return std::ranges::find(names, name) != names.end(); }
bool IsQuality(std::string_view name) { return IsOneOf(name, {"modHoned", "modFine", "modExquisite"}); }

// An element hurts now and then more than once.
struct Element { std::string_view damage; float ItemBase::*ownChance; float ItemAttributeModifier::*chance; };
constexpr Element elements[] = {
    {"modFireDamage",   &ItemBase::chanceToBurn,   &ItemAttributeModifier::modChanceToBurn},
    {"modIceDamage",    &ItemBase::chanceToChill,  &ItemAttributeModifier::modChanceToChill},
    {"modPoisonDamage", &ItemBase::chanceToPoison, &ItemAttributeModifier::modChanceToPoison},
};
const Element* ElementOf(std::string_view damage) {
    const Element* element = std::ranges::find(elements, damage, &Element::damage);
    return element == std::end(elements) ? nullptr : element;
}

// One of the names that pass, each place of the list with the same chance; empty if none does.
template <class Test> std::string Draw(const List<std::string>& names, Test&& passes) {
    std::vector<std::string> fitting;
    for (const std::string& name : names) if (passes(name)) fitting.push_back(name);
    return fitting.empty() ? "" : fitting[std::size_t(Random::Whole(0, int(fitting.size())))];
}

class NewBonus {
public:
    NewBonus(ItemAttributeModifier& block, ItemBase& item, const List<std::string>& names, int level)
        : block_(block), item_(item), names_(names), level_(level) {}

    void Add() {
        MaybeBindToMoon();
        ChooseName();
        if (name_.empty()) return;
        // Attributes grow slowly: level 3 counts as 1, level 4 as 2, and 6 or more as 3.
        if (HeroAttribute::IsBonus(name_)) level_ = Clamp(level_ / 2, 1, 3);
        const int steps = Random::Whole(1, level_ + 1);
        // At level 4 there are 1 to 4 steps, so a resistance gets 5, 10, 15 or 20, and another
        // bonus 1 to 4.
        amount_ = name_.find("Resist") != name_.npos ? 5 * steps : steps;
        LendSpell();
        if (name_ == againstMonsters) AddMonsterType();
        else AddAmount();
    }

private:
    void MaybeBindToMoon() {
        // Happens one time in a hundred, and before the level is used, so that the two extra
        // levels can raise the amount.
        if (Random::Whole(0, 100) != 0) return;
        using Block = ItemAttributeModifier;
        static constexpr bool Block::*moons[] = {&Block::tethrys, &Block::gammon, &Block::miala};
        block_.*moons[Random::Whole(1, 4) - 1] = true;
        level_ += 2;
    }

    bool IsUsable(const std::string& name) const {
        if (name == "modStrReq" && item_.strReq <= 0) return false;             // it is light enough
        // FieldOf yields nothing for a name that is no float field, and such a name must not reach
        // AddAmount, which writes through the result.
        return name == againstMonsters || (name != "modHitPoints" && name.find("null") == name.npos && FieldOf<float>(block_, name));
    }

    void ChooseName() {
        name_ = Draw(names_, [](const std::string&) { return true; });
        if (const Element* element = ElementOf(name_)) {
            // Only these two kinds get the extra chance, and the item's own chance narrows it:
            // with 20, the addition lies between 0 and 81. For other items the name is drawn again
            // without the elements.
            if (item_.m_BodyPlacement == ItemBase::BodyPlacement::Trinket || item_.m_BodyPlacement == ItemBase::BodyPlacement::Weapon)
                block_.*element->chance += HalfEven(Random::Real(0, 101 - item_.*element->ownChance));
            else name_ = Draw(names_, [](const std::string& name) { return !ElementOf(name); });
        }
        // This draw may still bring an element to what is worn; it hurts, but only once.
        if (!IsUsable(name_)) name_ = Draw(names_, [&](const std::string& name) { return IsUsable(name); });

        // A weapon teaches the skill that it needs, if it can.
        if (item_.m_ItemType == ItemBase::ItemType::Weapon && name_.ends_with("Weapons"))
            if (const std::string fitting = "mod" + NameOf(item_.m_WeaponType) + "Weapons"; names_.Contains(fitting)) name_ = fitting;
    }

    void LendSpell() {
        using enum ItemBase::ItemType;
        if (item_.m_ItemType != Ring && item_.m_ItemType != Orb && item_.m_WeaponClass != ItemBase::WeaponClass::Staff) return;
        const List<std::string> lent(newList);
        // All blocks count, not just this one, so a spell that the item already lends is not drawn
        // again.
        for (const Ref<ItemAttributeModifier>& block : item_.itemAttributeModifiers) lent.Add(block->modExtraSpell);
        // An amount of 5 allows spells up to tier 3, while 1 to 3 allow only tier 1. Resistances
        // reach further, as their amount is already multiplied by five.
        const std::string spell = GF::GetSpellWithinRange(Clamp(amount_ - 2, 1, 9999), lent);
        if (!spell.empty()) block_.modExtraSpell = spell;
    }

    void AddMonsterType() {
        // A copy, because types are added and removed below and the shared list must stay as it
        // is.
        const List<std::string> kinds = Variables().typeAttributes.Copy();
        kinds.AddAll(Party().allCharacterCC[0]->featController->CreateTypeList());
        for (const char* harmless : {"Bird", "Livestock", "Pet", "Human", "Acid", "Shock"}) kinds.Remove(harmless);
        block_.modMonsterType.Add(kinds[Random::Whole(0, kinds.Count())]);
        // Added right after the name to keep both lists in step. An amount of 5 is stored as 0.5,
        // which the card shows as +50%.
        block_.modMonsterTypeMult.Add(float(amount_) / 10);
        block_.AssignExtraNames(item_, againstMonsters);
    }

    // For a shield or armour of better quality this calls ApplyBonuses again. That second run can
    // draw only modStrReq, which is no quality, so it goes no deeper.
    void AddAmount() {
        *FieldOf<float>(block_, name_) += float(amount_);
        if (!IsQuality(name_) && name_ != "modStrReq") item_.needsIdentification = true;
        block_.AssignExtraNames(item_, name_);
        // Well made armour is lighter too.
        if (IsQuality(name_) && (item_.m_ItemType == ItemBase::ItemType::Shield || item_.m_ItemType == ItemBase::ItemType::Armor))
            block_.ApplyBonuses(item_, {"modStrReq"}, level_);
    }

    ItemAttributeModifier& block_;
    ItemBase& item_;
    const List<std::string>& names_;
    int level_;
    std::string name_;
    int amount_ = 0;
};

} // namespace

void ItemAttributeModifier::ApplyBonuses(ItemBase& thisItem, const List<std::string>& attributesToUse, int enchantLevel) {
    NewBonus(*this, thisItem, attributesToUse, enchantLevel).Add();
}

void ItemAttributeModifier::AssignExtraNames(ItemBase& thisItem, std::string_view modName) const {
    if (IsQuality(modName)) return;
    const List<std::string> endings = Parser::GetAttributeModifiedName(modName);
    // Once the two names differ no further ending is added, so the first bonus that has endings
    // names the item.
    if (!endings || thisItem.unidentifiedName != thisItem.identifiedName) return;
    // Tiers up to 4 take the first ending, 5 to 9 the second, and 10 or more the third.
    thisItem.identifiedName += " of " + endings[Clamp(thisItem.itemTier / 5, 0, 2)];
}

Ref<TraitBase> ItemAttributeModifier::SelectLowestLoreType(const ItemBase& thisItem) const {
    Database& database = Saved();
    if (const Ref<TraitBase> known = Named::Last(database._knownMonsterTypes, &TraitBase::assignmentIdentifier, thisItem.setName)) {
        known->amountKnown = std::max(known->amountKnown, 1.f);
        return known;
    }
    // Copied so that setting the amount leaves the trait holder's entry alone. The result is null
    // if no type has this name, and then nothing is stored.
    const Ref<TraitBase> learned = DeepCopy(Named::First(database.traitHolder->typeTraits, &TraitBase::assignmentIdentifier, thisItem.setName));
    if (learned) {
        learned->amountKnown = 1;
        database._knownMonsterTypes.Add(learned);
    }
    return learned;
}
