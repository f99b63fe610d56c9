#include "core/ParserInventory.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "platform/Log.h"
#include "platform/Unicode.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/ItemGeneration.h"
#include "rules/ItemHolder.h"
#include "rules/Things.h"
#include "ui/Bag.h"
#include "ui/UIState.h"
#include "world/StashBase.h"

static constexpr int nowhere = 999999;

// ---- Names

static std::string Without(std::string text, std::initializer_list<std::string_view> words) {
    for (const std::string_view word : words)
        for (std::size_t at = 0; (at = text.find(word, at)) != text.npos;) text.erase(at, word.size());
    return text;
}

using Match = std::function<bool(const ItemBase&)>;

static Match Exactly(std::string_view name) { return [name = std::string(name)](const ItemBase& item) { return item.identifiedName == name; }; }
static Match InAnyCase(std::string_view name) { return [name = Unicode::ToLower(name)](const ItemBase& item) { return Unicode::ToLower(item.identifiedName) == name; }; }
static Match OfAnyQuality(std::string_view name) {
    return [name = Unicode::ToLower(name)](const ItemBase& item) {
        return Without(Unicode::ToLower(item.identifiedName), {"fine ", "honed ", "exquisite ", "superior "}) == name;
    };
}
static Match WornOfAnyQuality(std::string_view name) {
    return [name = std::string(name)](const ItemBase& item) { return Without(item.identifiedName, {"Fine ", "Honed ", "Exquisite ", "Superior "}) == name; };
}

// ---- Places

static Handle<Object> SharedObject(int slot) { return Party().inventoryHolder->Child(slot); }

static int FirstSlot(const Match& matches) {
    const List<Ref<ItemBase>>& items = Party().inventoryItems;
    for (int i = 0; i < items.Count(); ++i) if (matches(*items[i])) return i;
    return nowhere;
}

// Calls `visit` with each match and its object until it says that it has seen enough: true then.
using Visit = std::function<bool(const ItemBase&, Handle<Object>)>;

static bool VisitSlots(const Match& matches, const Visit& visit) {
    const List<Ref<ItemBase>>& items = Party().inventoryItems;
    for (int i = 0; i < items.Count(); ++i) if (matches(*items[i]) && visit(*items[i], SharedObject(i))) return true;
    return false;
}

static bool VisitContainers(const Match& matches, bool onlyDropped, const Visit& visit) {
    const List<Ref<StashBase>>& containers = Party().inventoryItemsSB;
    for (int i = 0; i < containers.Count(); ++i) {
        if (onlyDropped && !containers[i]->dropStash) continue;
        const List<Ref<ItemBase>>& items = containers[i]->myItems;
        for (int j = 0; j < items.Count(); ++j) if (matches(*items[j]) && visit(*items[j], SharedObject(i)->Child(0)->Child(j))) return true;
    }
    return false;
}

static bool VisitWorn(const Match& matches, const Visit& visit) {
    for (const Handle<EntityStats>& member : Party().allCharacterStats)
        for (const Handle<Object>& worn : member->equipmentHolder->Children()) {
            const Ref<ItemBase> item = worn->Get<ItemHolder>()->itemBase;
            if (matches(*item) && visit(*item, worn)) return true;
        }
    return false;
}

static Visit KeepFirst(Handle<Object>& found) { return [&found](const ItemBase&, Handle<Object> thing) { found = thing; return true; }; }

// ---- The shared inventory

Handle<Object> Parser::FindItemInGroupInv(std::string_view itemName, int numRequirement) {
    Handle<Object> found;
    const Match isPlain = OfAnyQuality(itemName);
    VisitSlots([&](const ItemBase& item) { return isPlain(item) && (numRequirement == 0 || item.numberInStack >= numRequirement); }, KeepFirst(found));
    return found;
}

int Parser::FindItemIndexInGroupInv(std::string_view itemName) { return FirstSlot(InAnyCase(itemName)); }

int Parser::EnoughItemsInGroupInv(std::string_view itemName, int numberToFind) {
    int sum = 0;
    VisitSlots(Exactly(itemName), [&](const ItemBase& item, Handle<Object>) { return (sum += item.numberInStack) >= numberToFind; });
    return sum;
}

Handle<Object> Parser::ReturnItemInGroupInv(std::string_view itemName) {
    Handle<Object> found;
    if (!itemName.empty()) VisitSlots(Exactly(itemName), KeepFirst(found));
    return found;
}

Handle<Object> Parser::ReturnSlotInGroupInv(std::string_view itemName) {
    const int slot = FirstSlot(Exactly(itemName));
    const List<Handle<Object>>& slots = Shown().Bags().ItemInvSlot;
    return slot < slots.Count() ? slots[slot] : Handle<Object>();               // others are on a later page
}

static int FirstSlotWithLine(const Match& matches) {
    const int slot = FirstSlot(matches);
    if (slot != nowhere) Log::Line(Party().inventoryItems[slot]->prefabName);
    return slot;
}

int Parser::FindFirstEquippableItem() {
    const int slot = FirstSlotWithLine([](const ItemBase& item) { return item.canBeEquipped; });
    if (slot == nowhere) GF::AddWeakItem("Weapon/shepherds_crook_1-1");
    return slot;
}

int Parser::FindFirstConsumableItem() {
    const int slot = FindFirstItemOfType("Food");
    if (slot == nowhere) GF::AddWeakItem("Food/moldy_bread_1-1");
    return slot;
}

int Parser::FindFirstItemOfType(std::string_view thisType) { return FirstSlotWithLine([&](const ItemBase& item) { return NameOf(item.m_ItemType) == thisType; }); }

void Parser::DestroyAllSharedItemsWithName(std::string_view itemToDestroy) {
    PartyController& party = Party();
    for (int i = 0; i < party.inventoryItems.Count(); ++i)
        if (party.inventoryItems[i]->prefabName.find(itemToDestroy) != std::string::npos) {
            const Handle<Object> thing = SharedObject(i);
            Shown().Bags().ReplaceItemWithBlank(thing, party.inventoryHolder, thing->SiblingIndex(), true);
        }
}

// ---- And its containers

List<Handle<Object>> Parser::FindItemObjInGroupInv(std::string_view itemName) {
    const List<Handle<Object>> found(newList);
    const Match matches = InAnyCase(itemName);
    const Visit keep = [&](const ItemBase&, Handle<Object> thing) { found.Add(thing); return false; };
    VisitSlots(matches, keep);
    VisitContainers(matches, false, keep);
    return found;
}

Handle<Object> Parser::FindItemInGroupInvAndChests(std::string_view itemName) { return FindItemInGroupInvAndChestsWNumReq(itemName, 0); }

Handle<Object> Parser::FindItemInGroupInvAndChestsWNumReq(std::string_view itemName, int numRequirement) {
    Handle<Object> found;
    const Visit keepLargeStack = [&](const ItemBase& item, Handle<Object> thing) {
        if (numRequirement != 0 && item.numberInStack < numRequirement) return false;
        found = thing;
        return true;
    };
    const Match matches = InAnyCase(itemName);
    if (!VisitSlots(matches, keepLargeStack))
        VisitContainers(matches, false, [&](const ItemBase& item, Handle<Object> thing) { Log::Line("Matched"); return keepLargeStack(item, thing); });
    return found;
}

int Parser::GetItemNumberInGroupInvAndChests(std::string_view itemName) {
    int sum = 0;
    const Match matches = InAnyCase(itemName);
    const Visit add = [&](const ItemBase& item, Handle<Object>) { sum += item.numberInStack; return false; };
    VisitSlots(matches, add);
    VisitContainers(matches, false, add);
    return sum;
}

int Parser::EnoughItemsInGroupAndChestInv(std::string_view itemName, int numRequirement) {
    int sum = 0;
    const Match matches = OfAnyQuality(itemName);
    const Visit add = [&](const ItemBase& item, Handle<Object>) { return (sum += item.numberInStack) >= numRequirement; };
    if (!VisitSlots(matches, add)) VisitContainers(matches, true, add);
    return sum;
}

List<Handle<Object>> Parser::FindItemListInGroupAndChestInv(std::string_view itemName, int numRequirement) {
    int sum = 0;
    const List<Handle<Object>> found(newList);
    const Match matches = OfAnyQuality(itemName);
    const Visit keep = [&](const ItemBase& item, Handle<Object> thing) { found.Add(thing); return (sum += item.numberInStack) >= numRequirement; };
    return VisitSlots(matches, keep) || VisitContainers(matches, true, keep) ? found : nullptr;
}

// ---- Worn

Handle<Object> Parser::FindItemInAllCharInv(std::string_view itemName) {
    Handle<Object> found;
    VisitWorn(WornOfAnyQuality(itemName), KeepFirst(found));
    return found;
}

Handle<Object> Parser::ReturnItemInCharInv(std::string_view itemName) {
    Handle<Object> found;
    if (!itemName.empty()) VisitWorn(Exactly(itemName), KeepFirst(found));
    return found;
}

Handle<Object> Parser::ReturnWeaponInCharInv(std::string_view itemName) {
    for (const Handle<EntityStats>& member : Party().allCharacterStats)
        if (member->_ItemWeapon->Get<ItemHolder>()->itemBase->identifiedName == itemName) return member->_ItemWeapon;
    return {};
}

List<std::string> Parser::FindItemAttributesForThisCharInv(const EntityStats& characterStats) {
    const List<std::string> words(newList);
    for (const Handle<Object>& worn : characterStats.myWornEquipment) {
        if (Things::IsBlank(worn)) continue;
        const ItemBase& item = *worn->Get<ItemHolder>()->itemBase;
        for (const std::string& word : {NameOf(item.m_WeaponClass), NameOf(item.m_WeaponType), NameOf(item.m_ItemType), NameOf(item.m_MaterialType)}) words.Add(word);
    }
    return words;
}
