/*
 * Checks the names that an item's record refers to, sets some of its kinds by name, works its
 * metal into its numbers and derives its value. The metal changes the armour boost and the first
 * block of bonuses, both of which the value is made from, so CalculateValue has to follow
 * MakeMaterialAdjustments. The value is worked out anew each time and may be asked for again,
 * whereas the metal's numbers are added to what is there.
 */
#include "rules/ItemBase.h"
#include "abilities/CombatAbilities.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "economy/ForgeController.h"
#include "magic/FieldMagic.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemUseController.h"
#include "rules/StatChangeBase.h"
#include "story/ActionFamily.h"

DESCRIBE(ItemBase);

// Reports only the first problem that it meets; a later one shows once the earlier is gone.
std::string ItemBase::Problem(const Object*) const {
    if (!onConsume.empty() && !ItemUseController::StaticInfo().FindOperation(onConsume)) return "nobody knows how to use it up: " + onConsume;
    // Only for spell books, since other items keep recipes or kinds of items in this list. A spell
    // may be known to combat or to field magic; one of them is enough.
    if (m_ItemType == ItemType::SpellBook && attributeList) for (const std::string& spell : attributeList)
        if (!CombatAbilities::HasStep(spell) && !FieldMagic::Has(spell)) return "there is no spell " + spell;
    return ScriptedActions::ProblemOf(Invoker::StaticInfo(), invokeString);
}

// Changes the material alone: strength needed, armour boost and value stay as they were until they
// are worked out again.
void ItemBase::SetMaterialType(std::string_view materialName) { m_MaterialType = ValueOf<MaterialType>(materialName).value_or(m_MaterialType); }
void ItemBase::SetBodyType(std::string_view placementName) { m_BodyPlacement = ValueOf<BodyPlacement>(placementName).value_or(m_BodyPlacement); }
void ItemBase::SetDamageType(std::string_view damageName) { m_DamageType = ValueOf<DamageType>(damageName).value_or(m_DamageType); }

// ---- Metals

namespace {

struct Metal {
    ItemBase::MaterialType material;
    std::string_view inName;            // templates made for this metal say so, and have its effects already
    struct { float strReq, damage, findsGems; } weapon;         // only pickaxes find gems
    struct { float strReq; int rating; float resistsMagic; } armour;
};

constexpr Metal metals[] = {
    {ItemBase::MaterialType::Iron,     "",         {0, 0, 1}, {0, 0, 0}},
    {ItemBase::MaterialType::Silver,   "silver",   {1, 0, 3}, {1, 0, 5}},
    {ItemBase::MaterialType::Corundum, "corundum", {2, 1, 5}, {0, 1, 0}},
};
constexpr float enoughResistance = 10;      // metal adds none to that

// While the forge works, it changes only what it was asked to change.
bool IsLeftAloneByForge(ItemBase::MaterialType material) {
    // Without a forge, or while it is not applying anything, no material is left alone. While it
    // applies silver, an iron item keeps its numbers.
    const Handle<ForgeController> forge = Tracker::ST->forgeController;
    return forge && forge->applyingFromForge && forge->onlyApplyChangesTo != NameOf(material);
}

} // namespace

void ItemBase::MakeMaterialAdjustments() {
    using enum ItemType;
    // Set before any return, so an item that gets nothing counts as done too. The flag is not
    // tested here: the caller has to, or a second call adds the numbers again.
    madeAdjustments = true;
    const Metal* metal = std::ranges::find(metals, m_MaterialType, &Metal::material);
    if (metal == std::end(metals) || IsLeftAloneByForge(m_MaterialType)) return;
    // Every name contains an empty text, so a metal without a name part has to skip this search or
    // it would never have an effect.
    if (!metal->inName.empty() && prefabName.find(metal->inName) != prefabName.npos) return;

    if (m_ItemType == Weapon) {
        strReqMod += metal->weapon.strReq;
        materialDmgBonus += metal->weapon.damage;
        // Set, not added, so it replaces what the pickaxe had. The item must have its first block
        // here.
        if (prefabName.find("pickaxe") != prefabName.npos) itemAttributeModifiers[0]->modFindGems = metal->weapon.findsGems;
    } else if (m_ItemType == Armor || m_ItemType == Shield) {
        strReqMod += metal->armour.strReq;
        armorBoost += metal->armour.rating;
        // Leaves before the first block is touched, so armour of a metal without magic resistance
        // needs none.
        if (metal->armour.resistsMagic == 0) return;
        // The limit is tested before adding, so the result may pass it: with silver, 8 becomes 13,
        // but 10 stays 10.
        if (float& resistance = itemAttributeModifiers[0]->modResistMagic; resistance < enoughResistance) resistance += metal->armour.resistsMagic;
    }
}

// ---- Value

namespace {

// In whole coins, however small the fraction that a bonus has. Prices of strong items of a high tier outgrow an int before
// they are limited.
using Coins = std::int64_t;
// The cast cuts towards 0: a bonus of 0.9 is worth nothing, and so is one of -0.9.
Coins Whole(float bonus) { return Coins(bonus); }

// Paid on top of the difficulty. Strength 2 in a ring without enchantment brings 2 * 5 by its
// difficulty and 2 * 25 from here, 60 in all.
struct Price { float ItemAttributeModifier::*bonus; Coins coins; };

constexpr Price prices[] = {
    {&ItemAttributeModifier::modHoned, 6},
    {&ItemAttributeModifier::modFine, 7},
    {&ItemAttributeModifier::modExquisite, 8},
    {&ItemAttributeModifier::modSTR, 25},
    {&ItemAttributeModifier::modAGI, 25},
    {&ItemAttributeModifier::modRES, 25},
    {&ItemAttributeModifier::modMND, 25},
    {&ItemAttributeModifier::modSPI, 25},
    {&ItemAttributeModifier::modSPD, 25},
    {&ItemAttributeModifier::modSpellRange, 4000},
    {&ItemAttributeModifier::modMaxAbilityLvl, 2500},
    {&ItemAttributeModifier::modMaxSpellLvl, 2750},
    {&ItemAttributeModifier::modStrReq, 500},
    {&ItemAttributeModifier::modResistAllWeaponDamage, 100},
    {&ItemAttributeModifier::manaCostReduction, 100},
};

// What each point of difficulty is worth.
Coins Weight(ItemBase::ItemType type) {
    using enum ItemBase::ItemType;
    switch (type) {
        case Potion: return 6;
        case Ingredient: return 5 + 3;
        case SpellBook: return 5 + 95;
        case Orb: return 5 + 100;
        default: return 5;
    }
}

Coins ValueOfBlock(const ItemAttributeModifier& block, ItemBase::ItemType type) {
    const Coins difficulty = Whole(block.GetIdentificationDifficulty());
    if (type == ItemBase::ItemType::Food) return difficulty;
    // A difficulty of 12 on an enchanted ring gives 12 * (5 + 60) = 780. The lower limit makes
    // even an empty block worth one point; food has left before that.
    Coins value = Clamp<Coins>(difficulty, 1, 9999) * (Weight(type) + (block.enchantment ? 60 : 0));
    for (const Price& price : prices) value += Whole(block.*price.bonus) * price.coins;
    return value;
}

bool IsCommonPotion(std::string_view prefabName) {
    static constexpr std::string_view names[] = {"healing_1", "mana_1", "rejuvination_1"};
    return std::ranges::any_of(names, [&](std::string_view name) { return prefabName.find(name) != prefabName.npos; });
}

} // namespace

void ItemBase::CalculateValue() {
    Coins sum = 0;
    // Every block counts, also those that are lent by a set or not yet identified.
    for (const Ref<ItemAttributeModifier>& block : itemAttributeModifiers) sum += ValueOfBlock(*block, m_ItemType);
    // A bow with ranges 2 and 8 gets -1 + 7 * 3 = 20; ranges of 1 and 1 add nothing.
    if (m_WeaponClass != WeaponClass::None) sum += Whole(1 - minRange) + Whole(maxRange - 1) * 3;
    // The table is indexed by the number of the enum member, so its order has to follow
    // MaterialType.
    sum += Variables().materialValue[int(m_MaterialType)];

    // Whole division: tier 1 gives 0 and is lifted to 1, tier 2 gives 2, tier 3 gives 4 and tier 5
    // gives 12.
    const Coins tierFactor = Clamp<Coins>(Coins(itemTier) * itemTier / 2, 1, 9999);
    // The first point of armour is free: a rating of 4 with a boost of 1 gives 400, while 0 and 1
    // both give 0.
    const Coins armour = Clamp<Coins>((Coins(armorRating) + armorBoost) * 100 - 100, 0, 999999);
    // The tier multiplies only the blocks, ranges and material. With tier 3, a sum of 60, a unique
    // value of 100 and no armour it is 100 + 60 * 4 = 340, of which a charm keeps 85.
    sum = uniqueValue + sum * tierFactor + armour;

    if (m_ItemType == ItemType::Charm) sum /= 4;
    if (IsCommonPotion(prefabName)) sum /= 4;

    value = int(Clamp<Coins>(sum, INT_MIN, INT_MAX));
    // The value itself may be 0 or less, but the price is at least 1. This overwrites whatever
    // bartering had made of the price.
    currentBarterPrice = Clamp(value, 1, 9999999);
}
