/*
 * Works a metal into weapons, armour and shields for ore and gold. metal_ is an index into the
 * table of metals and the material buttons alike, and it stays chosen from one thing to the next.
 * Prepare names the price and foresees the result with Improve; Do pays, sets the rest of a stack
 * aside and runs the same Improve before luck is tried. Both get their figures from CostOf, so
 * offer and bill agree while thing, metal and skill stay the same.
 */
#include "economy/ForgeController.h"
#include "core/ParserInventory.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "economy/Crafting.h"
#include "economy/Goods.h"
#include "exploration/PartyController.h"
#include "platform/Label.h"
#include "platform/NumberText.h"
#include "platform/Random.h"
#include "platform/Widgets.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "text/LocalizationHelper.h"

DESCRIBE(ForgeController, SetMaterialType);

using Type = ItemBase::ItemType;
using Stuff = ItemBase::MaterialType;

struct Metal { Stuff material; const char *name, *ore; int price; };
// The order must match materialButtons, which Gather and Prepare walk by the same index, and the
// constant silver below.
static constexpr Metal metals[] = {
    // material           name        ore             gold for each point of difficulty
    {Stuff::Iron,     "Iron",     "Iron Ore",     30},
    {Stuff::Silver,   "Silver",   "Silver Ore",   60},
    {Stuff::Corundum, "Corundum", "Corundum Ore", 90},
};
static constexpr int silver = 1;

// ---- What can be done

bool ForgeController::Takes(const ItemBase& item) const {
    return item.m_ItemType == Type::Weapon || item.m_ItemType == Type::Armor || item.m_ItemType == Type::Shield;
}

static bool CanBeForged(const ItemBase& item) {
    static constexpr Stuff workable[] = {Stuff::Wood, Stuff::Bone, Stuff::Iron, Stuff::Silver, Stuff::Corundum};
    return item.materialUpgradable && std::ranges::find(workable, item.m_MaterialType) != std::end(workable);
}

// A weapon of tier 3 with strReqMod 2, materialDmgBonus 1 and one block of modMaxDamage 1 has
// difficulty 5. A skill of 9 takes off 3, so iron costs 6 ore and 2 * 30 * 3 = 180 gold. Armour
// with rating 5 and boost 2 needs 4 iron ore but only 3 silver ore, as the boost does not count
// for silver. Earlier work can raise the price, since Improve adds to modMaxDamage or armorBoost.
ForgeController::Cost ForgeController::CostOf(const ItemBase& item, int metal, float skill) {
    const int rating = item.armorRating + (metal == silver ? 0 : item.armorBoost);
    const int ore = item.m_ItemType == Type::Weapon ? 2 * item.itemTier : (rating + 1) / 2;
    int difficulty = int(item.strReqMod + item.materialDmgBonus) + 1;
    for (const Ref<ItemAttributeModifier>& block : item.itemAttributeModifiers) difficulty += int(block->modMaxDamage);
    difficulty = Clamp(difficulty - Crafting::Relief(skill), 1, 9999);
    return {Clamp(ore, 1, 999999), difficulty * metals[metal].price * item.itemTier};
}

// ---- The offer

void ForgeController::Gather() {
    for (int i = 0; i < std::ssize(metals); ++i) {
        const Handle<Object> text = materialButtons[i]->object.Child("Text");
        text->Get<TextGraphic>()->text = LocalizationHelper::GetItemInfo(metals[i].ore, "ItemInfo_Main") + " " + NumberText(Goods::Count(metals[i].ore));
    }
    Workbench::Gather();
}

void ForgeController::SetMaterialType(const std::string& materialName) {
    for (int i = 0; i < std::ssize(metals); ++i) if (metals[i].name == materialName) metal_ = i;
    // isAsked_ holds only during this one refresh, so the metal stays chosen but the next thing
    // has to be asked for anew. An unknown name leaves the metal as it was and still counts as
    // asking.
    isAsked_ = true;
    Chosen({});
    isAsked_ = false;
}

static std::string Effect(const ItemBase& item, int metal) {
    const auto say = [](const char* key, const char* english) { return LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", key, english); };
    if (item.m_ItemType == Type::Weapon)
        return say("Upgrade_Material", "Upgrade Material") + ": " + LocalizationHelper::GetItemInfo(metals[metal].name, "ItemInfo_Main");
    if (metal == silver) return say("Lower_Armor_Weight_By_2", "Lower Armor Weight By 2");
    return metal == 0 ? say("Increase_Armor_Rating_By_1", "Increase Armor Rating By 1") : say("Increase_Armor_Rating_By_2", "Increase Armor Rating By 2");
}

void ForgeController::Prepare(const Piece& piece) {
    const ItemBase& item = *piece.item;
    const bool isWorkable = CanBeForged(item);
    for (int i = 0; i < materialButtons.Count(); ++i) {
        materialButtons[i]->interactable = isWorkable;
        materialButtons[i]->Get<Image>()->color = GF::ChoiceColor(i == metal_);
    }
    // What is not of these metals cannot be made better as it is. It can take one of them on, but only if the player says which.
    const bool isOfMetal = item.m_MaterialType == Stuff::Iron || item.m_MaterialType == Stuff::Silver;
    // Iron and silver things are offered at once, those of wood, bone or corundum only when a
    // metal was just asked for.
    const bool isOffered = isWorkable && (isOfMetal || isAsked_);
    offer->text = isOffered ? Effect(item, metal_) : Line("Cannot_Upgrade_This_Material", "Cannot Upgrade This Material");
    if (!isOffered) return;
    const Cost cost = CostOf(item, metal_, Crafting::Skill());
    const char* ore = metals[metal_].ore;
    const bool hasOre = Parser::EnoughItemsInGroupAndChestInv(ore, cost.ore) >= cost.ore, hasGold = Party().CheckGoldAmount(cost.gold);
    if (const std::string change = Foresee(piece, [this](ItemBase& model) { Improve(model); }); !change.empty()) offer->text += "\n" + change;
    offer->text += "\n" + Price(LocalizationHelper::GetItemInfo(ore, "ItemInfo_Main") + ": " + NumberText(cost.ore), hasOre)
        + "\n" + Price(Line("Gold_Cost", "Cost") + ": " + NumberText(cost.gold), hasGold);
    workButton->interactable = hasOre && hasGold;
}

// ---- The work

void ForgeController::Improve(ItemBase& item) {
    // Prepare also runs this for its forecast, so payment, luck and practice belong in Do.
    const Metal& metal = metals[metal_];
    ItemAttributeModifier& base = Crafting::Base(item);
    if (metal.material != Stuff::Iron) item.SetMaterialType(metal.name);         // iron strengthens what is there
    applyingFromForge = true;
    onlyApplyChangesTo = metal.name;
    item.MakeMaterialAdjustments();
    applyingFromForge = false;
    if (item.m_ItemType != Type::Weapon) item.armorBoost += metal_ != silver;
    else if (metal.material == Stuff::Iron) base.modMaxDamage += 1;
}

void ForgeController::Do(const Piece& piece) {
    ItemBase& item = *piece.item;
    const float skill = Crafting::Skill();
    // Read before Improve, which can raise the very values that the cost is built from.
    const Cost cost = CostOf(item, metal_, skill);
    Party().goldCoins -= cost.gold;
    Goods::Take(metals[metal_].ore, cost.ore);
    Goods::KeepOne(piece.thing);
    Improve(item);
    ItemAttributeModifier& base = Crafting::Base(item);
    // Armour and shields can only become superior, and need a second roll of exactly 5 after the
    // one against skill.
    if (item.m_ItemType == Type::Weapon) Crafting::MayImprove(item, skill);
    else if (Random::Whole(0, 100) <= int(skill) && Random::Whole(0, 6) == 5 && base.CanBeSuperior()) base.MakeSuperior(2);
    Crafting::Practise(1);
}
