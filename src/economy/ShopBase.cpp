/*
 * Decides what a keeper buys and works out prices for both sides from an item's value and the
 * party's barter percentage. PutPrice picks the side and writes the result on the item.
 */
#include "economy/ShopBase.h"
#include "rules/ItemBase.h"

DESCRIBE(ShopBase);

static bool HoldsKindOf(const List<std::string>& list, const ItemBase& item) {
    return list.Contains(NameOf(item.m_ItemType)) || list.Contains(NameOf(item.m_WeaponClass)) || list.Contains(NameOf(item.m_MaterialType));
}

bool ShopBase::Refuses(const ItemBase& item) const { return HoldsKindOf(itemsThatWillNotBeBought, item) || itemsThatWillNotBeBought.Contains(item.prefabName); }

bool ShopBase::Buys(const ItemBase& item, bool alsoSpecial) const {
    const bool isSpecial = alsoSpecial && specialItemsIBuy && specialItemsIBuy.Contains(item.prefabName);
    // A refusal beats everything, even a template listed as special.
    return (isSpecial || HoldsKindOf(typeLimitationAcception, item)) && !Refuses(item);
}

// Rounds to whole gold, at least 1, so nothing is free.
static int Whole(float price) { return int(Clamp(HalfEven(price), 1.f, 9999990.f)); }

int ShopBase::PriceToParty(const ItemBase& item, float barter) {
    const float value = float(item.value);
    return Whole(value - barter / 100 * value);
}

// However well the party haggles, nobody pays more for a thing than it costs.
int ShopBase::PriceToKeeper(const ItemBase& item, float barter, bool isWanted) {
    // Value 100 and barter 30: wanted goods would bring 30 + 50 = 80, but the party buys at 70, so
    // 70 is paid; unwanted goods bring 40.
    return std::min(Whole((isWanted ? 1 : 0.5f) * (barter / 100 * float(item.value) + float(item.value / 2))), PriceToParty(item, barter));
}

int ShopBase::PutPrice(ItemBase& item, float barter, bool isOfParty, const ShopBase* buyer) {
    const int price = isOfParty ? PriceToKeeper(item, barter, buyer && buyer->Buys(item)) : PriceToParty(item, barter);
    item.currentBarterPrice = item.lastExchangedFor != 0 ? item.lastExchangedFor : price;
    return price;
}
