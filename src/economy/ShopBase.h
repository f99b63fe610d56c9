#pragma once
#include "platform/Describe.h"

class ItemBase;

// A keeper's stock, and what the keeper makes and takes. Kinds are item types, weapon classes, materials or templates, by
// name.
class ShopBase : public Record {
    DESCRIBED(ShopBase)
    FIELD(bool, iHaveBeenUpdated);                                  // it holds what the scene says; from then on it counts, not the scene
    FIELD(bool, offersGoodsNow);                                    // although the scene says otherwise
    FIELD(List<std::string>, availableMetals, {"Iron", "Silver"});  // the first is the most likely
    FIELD(List<Ref<ItemBase>>, myShopItems, newList);               // in the order in which they came
    FIELD(List<std::string>, alwaysMakeOne, newList);
    FIELD(float, lastRecordedSpawnTime);                            // when the shelves were last filled
    FIELD(List<std::string>, itemsThatWillNotBeBought, newList);    // kinds
    FIELD(List<std::string>, typeLimitationAcception, newList);     // kinds that are bought
    FIELD(List<std::string>, doNotGenerate, newList);               // kinds that never appear; "unique" also lets unique goods go stale
    FIELD(List<std::string>, additionalItemsICanGenerate, newList);
    FIELD(List<std::string>, specialItemsIBuy, newList);            // templates that are bought whatever their kind
    FIELD(bool, timePastGenerate);          // saved, and read by nobody
    FIELD(float, generateInterval, 1);                              // new goods in a day
    FIELD(float, generateTimer, 1);         // saved, and read by nobody
    FIELD(bool, generatedStartingItems);    // saved, and read by nobody

    bool Buys(const ItemBase& item, bool alsoSpecial = true) const;         // at the full price
    bool Refuses(const ItemBase& item) const;                               // to buy it in bulk, even at half the price
    static int PriceToParty(const ItemBase& item, float barter);
    static int PriceToKeeper(const ItemBase& item, float barter, bool isWanted);        // what is not wanted brings half

    // Writes on the item what it costs, or what `buyer` gives for it. What was traded before keeps the price of that time; returned is
    // what it would cost otherwise.
    static int PutPrice(ItemBase& item, float barter, bool isOfParty, const ShopBase* buyer);
};
