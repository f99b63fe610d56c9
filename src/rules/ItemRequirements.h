#pragma once

class EntityStats;
class ItemBase;

// What an item asks of whoever uses it.
namespace Requirements {

float StrengthFor(const ItemBase& item, bool withBothHands);            // less what makes it lighter
bool IsStrongEnough(const EntityStats& hero, const ItemBase& item);     // with one hand, or with both
bool IsMadeFor(const EntityStats& hero, const ItemBase& item);          // for beasts, for people, for fairies

} // namespace Requirements
