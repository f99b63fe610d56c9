/*
 * Moves goods and gold between the party and a keeper. PileUp joins equal stacks before the window
 * lists them, PutPrice sets the currentBarterPrice that both kinds of trade multiply by the count,
 * and IsForSale says what the party may part with. Buying and selling keep myShopItems in step
 * with the objects under myItemsForSaleHolder. Both expect a count from 1 to the size of the
 * stack.
 */
#include "economy/ShopController.h"
#include "core/GameVariables.h"
#include "core/ParserInventory.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "economy/Goods.h"
#include "economy/ShopBase.h"
#include "exploration/PartyController.h"
#include "presentation/DayNightController.h"
#include "rules/EntityStats.h"
#include "rules/Things.h"
#include "ui/Bag.h"
#include "ui/UIState.h"
#include "world/SceneController.h"
#include "world/StashBase.h"
#include "world/StashController.h"

bool ShopController::TradesNow() const { return offersGoods || shopBase->offersGoodsNow; }

void ShopController::PileUp() {
    if (isGenerating || Scene().generatingItems) return;
    std::vector<Handle<Object>> piles;
    for (const Handle<Object>& thing : entityStats->myItemsForSaleHolder->Children()) {
        const Ref<ItemBase> item = Things::RecordOf(thing);
        const auto pile = std::ranges::find_if(piles, [&](const Handle<Object>& other) {
            const ItemBase& goods = *Things::RecordOf(other);
            // A pile has room for one lastExchangedFor, so things sold to the keeper at different
            // prices stay apart.
            return goods.lastExchangedFor == item->lastExchangedFor && Shown().Bags().CheckForStacking(goods, *item);
        });
        if (pile == piles.end()) { piles.push_back(thing); continue; }
        ItemBase& goods = *Things::RecordOf(*pile);
        goods.numberInStack += item->numberInStack;
        // A pile is as fresh as its newest part: 3 and 7 give 7. With -1 and 7 it stays -1.
        const auto [older, newer] = std::minmax(goods.timeCreated, item->timeCreated);
        goods.timeCreated = older == -1 ? older : newer;            // -1: it never goes
        shopBase->myShopItems.Remove(item);
        Goods::Remove(thing);
    }
}

void ShopController::PutPrice(ItemBase& item, bool isOfParty) const {
    item.CalculateValue();
    ShopBase::PutPrice(item, Party().GetSharedSkill(Shown().currentCharacter, "Barter", true, false), isOfParty, shopBase.OrNull());
}

bool ShopController::IsFull(const StashBase& stash) {
    // Blank slots do not count, but gold alone makes a chest full, and a full chest cannot be
    // sold.
    for (const Ref<ItemBase>& inside : stash.myItems) if (inside && !Things::IsBlank(*inside)) return true;
    return stash.goldCoins > 0;
}

bool ShopController::IsForSale(const Handle<Object>& thing) {
    const ItemBase& item = *Things::RecordOf(thing);
    const Handle<StashController> chest = item.chest ? thing->Get<StashController>() : nullptr;
    return !Things::IsBlank(item) && item.canBeSold && !item.sellLock && !(chest && IsFull(*chest->stashBase));
}

void ShopController::BuySelectedItem(const Handle<Object>& thing, int count) {
    PartyController& party = Party();
    const Ref<ItemBase> offered = Things::RecordOf(thing);
    // The product is taken in 64 bits, as 50,000 times 50,000 would not fit an int. Once it is
    // known to be no more than the party's gold, it can be narrowed again.
    const std::int64_t price = std::int64_t(offered->currentBarterPrice) * count;
    if (price > party.goldCoins) return;
    party.goldCoins -= int(price);

    const bool isAll = count == offered->numberInStack;
    // The record leaves the shop only with the whole stack. Otherwise Split makes the bought piece
    // and the rest stays on offer.
    if (isAll) shopBase->myShopItems.Remove(offered);
    const Handle<Object> bought = isAll ? thing : Goods::Split(thing, entityStats->myItemsForSaleHolder, count);
    const Ref<ItemBase> item = Things::RecordOf(bought);
    if (item->unique && !Progress().uniquesObtained.Contains(item->identifiedName)) Progress().uniquesObtained.Add(item->identifiedName);
    if (item->m_ItemType == ItemBase::ItemType::Recipe) {           // it is learned at once
        Variables().AddRecipe(*item);
        return Goods::Remove(bought);
    }
    Goods::Receive(bought);
    if (item->prefabName == "moonstones_1-1") Progress().moonstoneCount = Parser::GetItemNumberInGroupInvAndChests("Moonstones");
    if (const Handle<StashController> chest = item->chest ? bought->Get<StashController>() : nullptr) {
        // The coins are cleared first, so a bought chest brings no gold.
        chest->stashBase->goldCoins = 0;
        chest->CreateDropStash(false);
    }
}

void ShopController::SellSelectedItem(const Handle<Object>& thing, int count) {
    PartyController& party = Party();
    const Handle<Object> goods = entityStats->myItemsForSaleHolder;
    Ref<ItemBase> item = Things::RecordOf(thing);
    // The sum is made in 64 bits and capped at the largest int, so a great sale cannot turn the
    // purse negative.
    const std::int64_t purse = party.goldCoins + std::int64_t(item->currentBarterPrice) * count;
    party.goldCoins = int(std::min<std::int64_t>(purse, std::numeric_limits<int>::max()));

    if (count < item->numberInStack) item = Things::RecordOf(Goods::Split(thing, goods, count));
    else Shown().Bags().ReplaceItemWithBlank(thing, party.inventoryHolder, thing->SiblingIndex(), false)->SetParent(goods);
    item->markedForSale = false;
    item->lastsForever = item->lastsForever || item->unique;
    // A value of 50 stays 5 days and one of 500 stays 10, the most; the least is 1. Uniques are
    // marked above to last forever.
    item->daysUntilRemoval = float(Clamp(item->value / 10, 1, 10));
    item->timeCreated = Clock().WorldTime();
    // The price paid is kept on the record, and the window uses it to show that the party sold
    // this.
    item->lastExchangedFor = item->currentBarterPrice;
    shopBase->myShopItems.Add(item);
}
