#pragma once
#include "platform/Component.h"

class EntityStats;
class ItemBase;
class ShopBase;

// The shop of a keeper. Its sources are named below, each with what it does.
class ShopController : public Component {
    DESCRIBED(ShopController)

    // ---- ShopStock.cpp
    // What a keeper has for sale. For each thing in the record an object stands under the keeper's holder; that is what the trade shows.
    // 
    // What may be made is written "Weapon/long_sword_1-1/Random/*": folder or group, template or "Random", then perhaps a material
    // ("Random": any of the keeper's metals) and the highest tier, and a "*" for an enchantment.
    FIELD(Handle<EntityStats>, entityStats);
    FIELD(Ref<ShopBase>, shopBase);                         // as authored, until the keeper has a record
    FIELD(bool, offersGoods);
    FIELD(bool, keepsUpWithPartyLevel);
    FIELD(List<float>, metalChances, {70, 90, 98});         // in a hundred draws, those above make the second and the third metal
    FIELD(List<std::string>, itemsICanGenerate, newList);
    FIELD(float, daysToKeepItems, 3);
    FIELD(int, maxItemsToHold, 20);
    FIELD(float, timeMadeSpacer);                           // things still to be made at this restocking: the first is the oldest
    FIELD(bool, isGenerating);                              // the objects are still being made

    ShopController();
    void Start() override;

    void GenerateMissing(bool useSceneBatch);               // for the days since the last time; the batch is made by the scene
    void GenerateItemList(int timesToExecute, bool useSceneBatch);
    void GenerateAlwaysItems();
    bool MakeItem(const std::string& text);                 // false: there is no such template
    void CheckToRemoveOldItems();
    void CheckForExtraUniques();                            // of those that exist once, the last stays
    void SetItemLevelLimits();

    int GetRandomMetal() const;                             // its place in the record's list
    void ResetArmorMaterial(ItemBase& item) const;          // now and then it is better than iron

private:
    // ---- ShopStock.cpp
    struct Wish;
    Routine Open();
    Routine GenerateExistingIE();
    Routine GenerateStringItems(List<std::string> itemsToGenerate);
    Handle<Object> Make(const std::string& path) const;
    Ref<ItemBase> Stock(const Handle<Object>& thing, const Wish& wish) const;
    bool HasHad(const ItemBase& unique) const;
};
