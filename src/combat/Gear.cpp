/*
 * Collects the items that somebody wears and the blocks of bonuses on each, and adds up one chosen
 * bonus over such a list.
 */
#include "combat/Gear.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/StatChangeBase.h"
#include "rules/Things.h"

List<Ref<ItemBase>> Gear::Worn(const EntityStats& stats) {
    const List<Ref<ItemBase>> items(newList);
    // Empty places, blank things and things without an item are left out; the same item worn twice
    // is listed twice.
    for (const Handle<Object>& thing : stats.myWornEquipment) {
        if (!thing || Things::IsBlank(thing)) continue;
        const Handle<ItemHolder> holder = thing->Get<ItemHolder>();
        if (holder && holder->itemBase) items.Add(holder->itemBase);
    }
    return items;
}

List<Ref<ItemAttributeModifier>> Gear::Bonuses(const ItemBase& item) {
    // A copy, because the lines below add and remove entries, and the item's own list must stay as
    // it is.
    const List<Ref<ItemAttributeModifier>> all = item.itemAttributeModifiers.Copy();
    for (const Ref<StatChangeBase>& change : item.statChangeBase) if (change) all.AddAll(change->itemAttributeModifiers);
    all.RemoveIf([](const Ref<ItemAttributeModifier>& bonuses) { return !bonuses; });
    return all;
}

float Gear::Sum(const List<Ref<ItemAttributeModifier>>& bonuses, float ItemAttributeModifier::*bonus) {
    float sum = 0;
    // Blocks of 1.5, null and 2 give 3.5; an empty list gives 0.
    for (const Ref<ItemAttributeModifier>& block : bonuses) if (block) sum += (*block).*bonus;
    return sum;
}
