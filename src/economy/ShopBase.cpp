#include "economy/ShopBase.h"
#include "rules/ItemBase.h"

DESCRIBE(ShopBase);

bool ShopBase::Buys(const ItemBase& item, bool alsoSpecial) const {
    const std::string kinds[] = {NameOf(item.m_ItemType), NameOf(item.m_WeaponClass), NameOf(item.m_MaterialType)};
    const auto holds = [&](const List<std::string>& list) {
        return std::ranges::any_of(kinds, [&](const std::string& kind) { return list.Contains(kind); });
    };
    const bool isSpecial = alsoSpecial && specialItemsIBuy && specialItemsIBuy.Contains(item.prefabName);
    return (isSpecial || holds(typeLimitationAcception)) && !holds(itemsThatWillNotBeBought) && !itemsThatWillNotBeBought.Contains(item.prefabName);
}

static int Whole(float price) { return int(Clamp(HalfEven(price), 1.f, 9999990.f)); }

int ShopBase::PriceToParty(const ItemBase& item, float barter) {
    const float value = float(item.value);
    return Whole(value - barter / 100 * value);
}

int ShopBase::PriceToKeeper(const ItemBase& item, float barter, bool isWanted) {
    return Whole((isWanted ? 1 : 0.5f) * (barter / 100 * float(item.value) + float(item.value / 2)));
}
