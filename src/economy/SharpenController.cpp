/*
 * Raises a bladed weapon's damage for one stone and some gold. Prepare shows the foreseen change
 * and the price and unlocks the button only if both can be paid; Do then pays and applies the same
 * Sharpen that the preview used. The sharpened block on the item is also the record of earlier
 * work, from which CostOf derives the next price.
 */
#include "economy/SharpenController.h"
#include "core/Services.h"
#include "economy/Crafting.h"
#include "economy/Goods.h"
#include "exploration/PartyController.h"
#include "platform/Label.h"
#include "platform/NumberText.h"
#include "platform/Widgets.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "text/LocalizationHelper.h"

DESCRIBE(SharpenController);

static constexpr const char* stone = "Elder Stone";

bool SharpenController::Takes(const ItemBase& item) const {
    return item.m_ItemType == ItemBase::ItemType::Weapon && item.m_DamageType != ItemBase::DamageType::Blunt && item.m_WeaponClass != ItemBase::WeaponClass::Bow;
}

int SharpenController::CostOf(const ItemBase& item, float skill) const {
    int difficulty = 1;
    for (const Ref<ItemAttributeModifier>& block : item.itemAttributeModifiers) if (block->sharpened) difficulty += int(block->modMaxDamage);
    // With a base price of 250, tier 2, a sharpened block of 3 and a relief of 1 this gives (1 + 3
    // - 1) * 250 * 2 = 1500. However great the skill, the difficulty counts at least 1.
    return Clamp(difficulty - Crafting::Relief(skill), 1, 9999) * basePrice * item.itemTier;
}

static void Sharpen(ItemBase& item) {
    bool isFirstTime = true;
    const auto sharpen = [](ItemAttributeModifier& edge) { ++edge.modMinDamage; ++edge.modMaxDamage; };
    // Later work raises the existing block by one instead of adding another, so a weapon keeps a
    // single line for its edge.
    for (const Ref<ItemAttributeModifier>& block : item.itemAttributeModifiers)
        if (block->sharpened) { sharpen(*block); isFirstTime = false; }
    if (!isFirstTime) return;
    const Ref<ItemAttributeModifier> edge = New<ItemAttributeModifier>();
    edge->sharpened = true;
    sharpen(*edge);
    // Must come before the new block is added, or the edge could end up as the first.
    Crafting::Base(item);                                           // the first block is always its own
    item.itemAttributeModifiers.Add(edge);
}

void SharpenController::Prepare(const Piece& piece) {
    const int gold = CostOf(*piece.item, Crafting::Skill()), stones = Goods::Count(stone);
    const std::string name = LocalizationHelper::GetItemInfo(stone, "ItemInfo_Main");
    const std::string change = Foresee(piece, Sharpen);
    offer->text = Line("Sharpen_With", "Sharpen With") + ": " + name + "\n" + (change.empty() ? "" : change + "\n") + Price(name + ": 1 / " + NumberText(stones), stones > 0)
        + "\n" + Price(Line("Gold_Cost", "Cost") + ": " + NumberText(gold), Party().CheckGoldAmount(gold));
    workButton->interactable = stones > 0 && Party().CheckGoldAmount(gold);
}

void SharpenController::Do(const Piece& piece) {
    // Paid before Sharpen runs, because that raises the block CostOf reads and would make this
    // work cost more than was shown.
    Party().goldCoins -= CostOf(*piece.item, Crafting::Skill());
    Goods::Take(stone, 1);
    Goods::KeepOne(piece.thing);
    Sharpen(*piece.item);
}
