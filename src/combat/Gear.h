#pragma once
#include "platform/References.h"

class EntityStats;
class ItemAttributeModifier;
class ItemBase;

// What somebody wears, and what it adds up to.
namespace Gear {

List<Ref<ItemBase>> Worn(const EntityStats& stats);                             // free places left out
List<Ref<ItemAttributeModifier>> Bonuses(const ItemBase& item);                 // its own, then those of what works on it
float Sum(const List<Ref<ItemAttributeModifier>>& bonuses, float ItemAttributeModifier::*bonus);

} // namespace Gear
