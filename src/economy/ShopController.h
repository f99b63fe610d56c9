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
    FIELD(bool, offersServices);
    FIELD(int, costToTrain, 20);                            // for each level that the pupil has
    FIELD(bool, keepsUpWithPartyLevel);
    FIELD(List<bool>, servicesBools, newList);              // which services: identify, engrave, forge, enchant, sharpen
    FIELD(List<std::string>, trainSkills, newList);         // "Brew/1/5": it is taught from level 1 on, until 5
    FIELD(List<float>, metalChances, {70, 90, 98});         // in a hundred draws, those above make the second and the third metal
    FIELD(List<std::string>, itemsICanGenerate, newList);
    FIELD(float, daysToKeepItems, 3);
    FIELD(int, maxItemsToHold, 20);
    FIELD(float, timeMadeSpacer);                           // things to be made after this one at the same restocking: the first is the oldest
    FIELD(bool, isGenerating);                              // the objects are still being made

    ShopController();
    std::string Problem(const Object* bearer) const override;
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

    // ---- ShopTrade.cpp
    // Things for gold, at the price that stands on them. What went from the party to a keeper keeps the price it had then.
    bool TradesNow() const;
    void PileUp();                                          // what is alike becomes one stack, as fresh as the last of it
    void PutPrice(ItemBase& item, bool isOfParty) const;    // as the hero on show haggles
    static bool IsFull(const class StashBase& chest);       // there is anything in it
    static bool IsForSale(const Handle<Object>& thing);     // by the party: a container has to be empty, and the player may have locked it
    void BuySelectedItem(const Handle<Object>& thing, int count);       // if it can pay
    void SellSelectedItem(const Handle<Object>& thing, int count);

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
