/*
 * Puts the party's shared inventory in order. Each SortBy method supplies a key for a single item;
 * Sort works out the keys, derives an order from them, and Rearrange carries that order over to
 * the records, the chest contents and the child objects, which must agree place by place.
 * Afterwards Sort drops the selection, because the object that was chosen may now lie elsewhere.
 */
#include "ui/Bag.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "economy/ShopBase.h"
#include "exploration/PartyController.h"
#include "input/ButtonLists.h"
#include "input/Navigation.h"
#include "presentation/SoundNames.h"
#include "rules/ItemBase.h"
#include "ui/UIState.h"
#include <numeric>

using Type = ItemBase::ItemType;

void Bag::ToggleSortingMenu() {
    sortingMenu->SetActive(!sortingMenu->IsActive());
    Sounds().Play(Cues::placesGrow, 0.5f);
    const List<Handle<Object>>& buttons = Tracker::ST->buttonLists->sortButtons;
    Navigation::Offer(buttons, buttons.Count() > 1 ? buttons[1] : nullptr);
}

// Records, the contents of chests and objects move together.
static void Rearrange(PartyController& party, const std::vector<int>& order) {
    // The copies are needed because the loop overwrites the lists it would read from. order[i]
    // names the former place of what comes to place i: with {2, 0, 1}, place 0 gets what lay at 2.
    const auto items = party.inventoryItems.Copy();
    const auto chests = party.inventoryItemsSB.Copy();
    const List<Handle<Object>> things = party.inventoryHolder->Children();
    for (int i = 0; i < items.Count(); ++i) {
        const int former = order[std::size_t(i)];
        party.inventoryItems[i] = items[former];
        party.inventoryItemsSB[i] = chests[former];
        // Places below i are final already, and the child moved now comes from i or beyond, so it
        // shifts only those still to be placed.
        things[former]->SetSiblingIndex(i);
    }
}

// The lowest key comes first.
template <class Key> void Bag::Sort(const Key& key) {
    Sounds().Play(Cues::bagIsSorted);
    PartyController& party = Party();
    std::vector<decltype(key(*party.inventoryItems[0]))> keys;
    // Keys are worked out once for each item, before the sorting, because a key may change its
    // item, as the one in SortByValue does.
    for (const Ref<ItemBase>& item : party.inventoryItems) keys.push_back(key(*item));
    std::vector<int> order(keys.size());
    std::iota(order.begin(), order.end(), 0);
    std::ranges::stable_sort(order, {}, [&](int place) { return keys[std::size_t(place)]; });
    Rearrange(party, order);

    currentItem = currentlySelectedItem = nullptr;
    currentItemBase = nullptr;
    for (const Handle<Object>& panel : {itemStatsDisplay, markForSaleButton, sortingMenu}) if (panel) panel->SetActive(false);
    ToggleShowStats();
    ChangeInventoryRangeMax(0);
    if (!Shown().shopping) SetUpInventoryButtons();
}

// ---- The chosen ones, the rest, free places

enum Group { first, rest, freePlaces };
// The order of the enum is the order in the bag. The choice is asked before the type, so a free
// place that passed the caller's test would come first.
static Group GroupOf(const ItemBase& item, bool isChosen) { return isChosen ? first : item.m_ItemType == Type::Blank ? freePlaces : rest; }

static bool IsOre(const ItemBase& item) {
    static constexpr std::string_view ores[] = {"Iron Ore", "Silver Ore", "Corundum Ore", "Manatite", "Elder Stone"};
    return std::ranges::find(ores, item.identifiedName) != std::end(ores);
}

void Bag::SortByItemType(Handle<Object> thisButton) {
    std::vector<std::string> kinds;
    std::string_view rest = thisButton->name;
    // What stands before the first slash is dropped: "Sort/Weapon/Shield" gives Weapon, then
    // Shield. A name without a slash gives no kinds, and then only the free places are told apart
    // from the rest.
    for (std::size_t slash; (slash = rest.find('/')) != rest.npos;) {
        rest.remove_prefix(slash + 1);
        kinds.emplace_back(rest.substr(0, rest.find('/')));
    }
    const auto has = [&](std::string_view kind) { return std::ranges::find(kinds, kind) != kinds.end(); };
    const std::string wanted = kinds.empty() ? "" : kinds[0];
    // Ore is looked for among gems, not among herbs.
    Sort([&](const ItemBase& item) {
        // Only the first kind on the button counts here: "Sort/Ingredient" leaves ore with the
        // rest even if its type is Ingredient.
        if (IsOre(item) && (wanted == "Gem" || wanted == "Ingredient")) return GroupOf(item, wanted == "Gem");
        return GroupOf(item, has(NameOf(item.m_ItemType)) || (has("Book") && item.unidentifiedName == "Codex"));
    });
}

void Bag::SortByUnidentified(Handle<Object>) {
    Sort([](const ItemBase& item) { return GroupOf(item, item.needsIdentification && !item.identified); });
}

void Bag::SortBySellable(Handle<Object>) {
    const ShopBase& shop = *KeepersShop();
    Sort([&](const ItemBase& item) { return GroupOf(item, shop.Buys(item)); });
}

// ---- By numbers

void Bag::SortByNewest() {
    // Negated, so that the latest comes first: times of 300 and 120 give -300 and -120.
    Sort([](const ItemBase& item) { return item.prefabName.starts_with("blank_") ? std::numeric_limits<float>::max() : -item.gatherGlobalTime; });
}

void Bag::SortByValue() {
    UIState& shown = Shown();
    const float barter = Party().GetSharedSkill(shown.currentCharacter, "Barter", true, false);
    const Ref<ShopBase> keeper = KeepersShop();
    Sort([&](ItemBase& item) {
        if (item.prefabName.starts_with("blank_")) return item.currentBarterPrice = 0;
        item.CalculateValue();
        return -ShopBase::PutPrice(item, barter, shown.shopping || shown.servicing, keeper.OrNull());
    });
}

// ---- Kind by kind, in the order in which they lie there

static std::string KindOf(const ItemBase& item) {
    if (item.m_ItemType == Type::Ingredient && item.isOre) return "Ore";
    if (item.m_ItemType == Type::Special && item.isMoldyBook) return "Book";
    return NameOf(item.m_ItemType);
}

void Bag::SortByAll() {
    std::vector<std::string> kinds;
    const auto place = [&](const std::string& kind) { return int(std::ranges::find(kinds, kind) - kinds.begin()); };
    const auto add = [&](const std::string& kind) { if (place(kind) == int(kinds.size())) kinds.push_back(kind); };
    for (const Ref<ItemBase>& item : Party().inventoryItems) {
        const std::string kind = KindOf(*item);
        add(kind);
        // Arrows and quivers take neighbouring places, whichever is met first: Potion, Quiver,
        // Weapon, Arrow becomes Potion, Quiver, Arrow, Weapon.
        if (kind == "Arrow") add("Quiver");
        if (kind == "Quiver") add("Arrow");
    }
    // Blank can stand in the list of kinds too, even early; the size of the list lies beyond every
    // place in it.
    Sort([&](const ItemBase& item) { return item.m_ItemType == Type::Blank ? int(kinds.size()) : place(KindOf(item)); });
}
