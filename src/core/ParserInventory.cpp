/*
 * Answers questions about what the party owns, by name or by kind. Most searches take one path:
 * Find copies the full list from Belongings::All and drops whatever fails a test of place (in the
 * bag, carried, worn) or a test of name. The order of that list is kept, so First can take its
 * head as the answer, while Stacks walks along it and adds up stack sizes. Slot searches give a
 * position in the bag, or 999999 for none.
 */
#include "core/ParserInventory.h"
#include "core/Services.h"
#include "exploration/PartyController.h"
#include "platform/Log.h"
#include "platform/Unicode.h"
#include "rules/Belongings.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/ItemGeneration.h"
#include "rules/ItemHolder.h"
#include "rules/Things.h"
#include "ui/Bag.h"
#include "ui/UIState.h"
#include "world/StashBase.h"

using Belongings::Belonging;
// The value of nowhere is compared like a real slot: ReturnSlotInGroupInv finds it beyond the slot
// count and so gives an empty handle. Passing all as an amount lets Stacks run through the whole
// list.
static constexpr int nowhere = 999999, all = std::numeric_limits<int>::max();

// ---- Where to look

static bool InBag(const Belonging& held) { return !held.satchel && !held.isWorn; }
static bool Carried(const Belonging& held) { return !held.isWorn; }
// What lies directly in the bag counts in any case; what lies in a satchel counts if that satchel
// has dropStash set.
static bool CarriedSinceBattle(const Belonging& held) { return !held.isWorn && (!held.satchel || held.satchel->dropStash); }
static bool Worn(const Belonging& held) { return held.isWorn; }

// ---- By which name

using Match = std::function<bool(const ItemBase&)>;

// The view is captured, not its letters, so a Match must not outlive the name it was made from. An
// empty name matches nothing here, not even an item without an identified name.
static Match Exactly(std::string_view name) { return [name](const ItemBase& item) { return !name.empty() && item.identifiedName == name; }; }
static Match InAnyCase(std::string_view name) { return [name](const ItemBase& item) { return Unicode::AreSame(item.identifiedName, name); }; }
static Match OfAnyQuality(std::string_view name) { return [name](const ItemBase& item) { return Unicode::AreSame(Belongings::PlainName(item), name); }; }

// ---- What is found

static std::vector<Belonging> Find(bool (*isThere)(const Belonging&), const Match& matches) {
    std::vector<Belonging> found = Belongings::All();
    std::erase_if(found, [&](const Belonging& held) { return !isThere(held) || !matches(*held.item); });
    return found;
}

static Handle<Object> First(const std::vector<Belonging>& found) { return found.empty() ? Handle<Object>() : found[0].thing; }
static int FirstSlot(const Match& matches) {
    // Satchels are left out because the sibling index of a thing inside one would not be a slot of
    // the bag.
    const Handle<Object> thing = First(Find(InBag, matches));
    return thing ? thing->SiblingIndex() : nowhere;
}

// As many stacks as it takes to have so many.
struct Stacks {
    List<Handle<Object>> things{newList};
    int sum = 0;
    // The amount is checked after a stack is added, so the stack that reaches it is included
    // whole: stacks of 3, 4 and 5 with an amount of 6 give two things and a sum of 7. An amount of
    // 0 still takes the first stack.
    Stacks(const std::vector<Belonging>& found, int amount) {
        for (const Belonging& held : found) {
            things.Add(held.thing);
            if ((sum += held.item->numberInStack) >= amount) break;
        }
    }
};

// ---- The bag

int Parser::FindItemIndexInGroupInv(std::string_view itemName) { return FirstSlot(InAnyCase(itemName)); }
// Gives the sum reached, not a yes or no; the caller compares it with numberToFind.
int Parser::EnoughItemsInGroupInv(std::string_view itemName, int numberToFind) { return Stacks(Find(InBag, Exactly(itemName)), numberToFind).sum; }

Handle<Object> Parser::ReturnSlotInGroupInv(std::string_view itemName) {
    const int slot = FirstSlot(Exactly(itemName));
    const List<Handle<Object>>& slots = Shown().Bags().ItemInvSlot;
    return slot < slots.Count() ? slots[slot] : Handle<Object>();               // others are on a later page
}

static int FirstSlotWithLine(const Match& matches) {
    const int slot = FirstSlot(matches);
    // The slot also serves as an index into inventoryItems, so that list has to keep the order of
    // the bag's objects.
    if (slot != nowhere) Log::Line(Party().inventoryItems[slot]->prefabName);
    return slot;
}

int Parser::FindFirstEquippableItem() {
    const int slot = FirstSlotWithLine([](const ItemBase& item) { return item.canBeEquipped; });
    // The slot was looked up before this call, so the caller must search again to learn where the
    // new item lies.
    if (slot == nowhere) GF::AddWeakItem("Weapon/shepherds_crook_1-1");
    return slot;
}

int Parser::FindFirstConsumableItem() {
    const int slot = FindFirstItemOfType("Food");
    if (slot == nowhere) GF::AddWeakItem("Food/moldy_bread_1-1");
    return slot;
}

int Parser::FindFirstItemOfType(std::string_view thisType) { return FirstSlotWithLine([&](const ItemBase& item) { return NameOf(item.m_ItemType) == thisType; }); }

// ---- And its satchels

Handle<Object> Parser::FindItemInGroupInv(std::string_view itemName, int numRequirement) {
    const Match isPlain = OfAnyQuality(itemName);
    // One stack must be large enough by itself: two stacks of 3 do not meet a requirement of 5.
    return First(Find(Carried, [&](const ItemBase& item) { return item.numberInStack >= numRequirement && isPlain(item); }));
}

Handle<Object> Parser::ReturnItemInGroupInv(std::string_view itemName) { return First(Find(Carried, Exactly(itemName))); }
List<Handle<Object>> Parser::FindItemObjInGroupInv(std::string_view itemName) { return Stacks(Find(Carried, InAnyCase(itemName)), all).things; }
Handle<Object> Parser::FindItemInGroupInvAndChests(std::string_view itemName) { return FindItemInGroupInvAndChestsWNumReq(itemName, 0); }

Handle<Object> Parser::FindItemInGroupInvAndChestsWNumReq(std::string_view itemName, int numRequirement) {
    // Stacks that are too small are passed over until one suffices. With a requirement of 0 the
    // first stack of the name is taken.
    for (const Belonging& held : Find(Carried, InAnyCase(itemName))) {
        if (held.satchel) Log::Line("Matched");
        if (held.item->numberInStack >= numRequirement) return held.thing;
    }
    return {};
}

int Parser::GetItemNumberInGroupInvAndChests(std::string_view itemName) { return Stacks(Find(Carried, InAnyCase(itemName)), all).sum; }

int Parser::EnoughItemsInGroupAndChestInv(std::string_view itemName, int numRequirement) {
    return Stacks(Find(CarriedSinceBattle, OfAnyQuality(itemName)), numRequirement).sum;
}

List<Handle<Object>> Parser::FindItemListInGroupAndChestInv(std::string_view itemName, int numRequirement) {
    const Stacks stacks(Find(CarriedSinceBattle, OfAnyQuality(itemName)), numRequirement);
    // The empty case is tested apart, since a sum of 0 would meet a requirement of 0.
    return !stacks.things.IsEmpty() && stacks.sum >= numRequirement ? stacks.things : nullptr;
}

void Parser::DestroyAllSharedItemsWithName(std::string_view itemToDestroy) {
    // Find returns a vector of its own, so the loop does not walk the bag's own list while things
    // are taken out.
    for (const Belonging& held : Find(Carried, [&](const ItemBase& item) { return Things::Holds(item.prefabName, itemToDestroy); }))
        Belongings::Take(held.thing, all);
}

// ---- Worn

Handle<Object> Parser::FindItemInAllCharInv(std::string_view itemName) {
    return First(Find(Worn, [&](const ItemBase& item) { return Belongings::PlainName(item) == itemName; }));
}

Handle<Object> Parser::ReturnItemInCharInv(std::string_view itemName) { return First(Find(Worn, Exactly(itemName))); }

Handle<Object> Parser::ReturnWeaponInCharInv(std::string_view itemName) {
    // Looks at the weapon place of each member in party order, and at no other worn piece.
    for (const Handle<EntityStats>& member : Party().allCharacterStats)
        if (member->_ItemWeapon->Get<ItemHolder>()->itemBase->identifiedName == itemName) return member->_ItemWeapon;
    return {};
}

List<std::string> Parser::FindItemAttributesForThisCharInv(const EntityStats& characterStats) {
    const List<std::string> words(newList);
    for (const Handle<Object>& worn : characterStats.myWornEquipment) {
        if (Things::IsBlank(worn)) continue;
        const ItemBase& item = *worn->Get<ItemHolder>()->itemBase;
        // Four words for each thing, in this order and with repeats, so two worn things give
        // eight.
        for (const std::string& word : {NameOf(item.m_WeaponClass), NameOf(item.m_WeaponType), NameOf(item.m_ItemType), NameOf(item.m_MaterialType)}) words.Add(word);
    }
    return words;
}
