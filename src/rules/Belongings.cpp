/*
 * Lists what the party carries and wears, finds a thing in that list by name, and takes some or
 * all of a stack away. All builds the list anew at each call, and Find searches it in that order:
 * bag, satchels, then worn things.
 */
#include "rules/Belongings.h"
#include "core/Services.h"
#include "exploration/PartyController.h"
#include "platform/Unicode.h"
#include "rules/EntityStats.h"
#include "rules/Things.h"
#include "ui/Bag.h"
#include "ui/UIState.h"
#include "world/StashBase.h"

std::vector<Belongings::Belonging> Belongings::All() {
    const PartyController& party = Party();
    std::vector<Belonging> all;
    const auto add = [&](const Handle<Object>& thing, const Ref<ItemBase>& item, const Ref<StashBase>& satchel, bool isWorn) {
        if (item && !Things::IsBlank(*item)) all.push_back({thing, item, satchel, isWorn});
    };
    // What has gone out of the game has a record, but is not there.
    const auto addAll = [&](const Object& holder, const List<Ref<ItemBase>>& items, const Ref<StashBase>& satchel) {
        // Child and record belong together by index, so the shorter of the two ends the walk.
        for (int i = 0; i < std::min(items.Count(), holder.ChildCount()); ++i) add(holder.Child(i), items[i], satchel, false);
    };
    const Object& bag = *party.inventoryHolder;
    addAll(bag, party.inventoryItems, nullptr);
    for (int i = 0; i < std::min(party.inventoryItemsSB.Count(), bag.ChildCount()); ++i)
        if (const Ref<StashBase> satchel = party.inventoryItemsSB[i]; satchel && !satchel->locked && !satchel->myItems.IsEmpty())
            addAll(*bag.Child(i)->Child(0), satchel->myItems, satchel);
    for (const Handle<EntityStats>& hero : party.allCharacterStats)
        for (const Handle<Object>& worn : hero->equipmentHolder->Children()) add(worn, Things::RecordOf(worn), nullptr, true);
    return all;
}

std::string Belongings::PlainName(const ItemBase& item) {
    std::string name = item.identifiedName;
    // After an erasure the search goes on at the same spot, so "Fine Honed Sword" becomes "Sword"
    // wherever the words stand.
    for (const std::string_view quality : {"Fine ", "Honed ", "Exquisite ", "Superior "})
        for (std::size_t at = 0; (at = name.find(quality, at)) != name.npos;) name.erase(at, quality.size());
    return name;
}

Handle<Object> Belongings::Find(std::string_view name) {
    // The first match wins: asked for "Sword", it may return a "Fine Sword" that lies earlier.
    for (const Belonging& held : All())
        if (Unicode::AreSame(held.item->identifiedName, name) || Unicode::AreSame(PlainName(*held.item), name)) return held.thing;
    return {};
}

void Belongings::Take(const Handle<Object>& thing, int amount) {
    // A reference, so the subtraction changes the record itself. Taking 2 of 5 leaves 3; taking 3
    // or more of 3 puts a blank in its place.
    int& stack = Things::RecordOf(thing)->numberInStack;
    if (stack > amount) stack -= amount;
    else Shown().Bags().ReplaceItemWithBlank(thing, thing->Parent(), thing->SiblingIndex(), true);
}
