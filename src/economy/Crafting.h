#pragma once

class ItemAttributeModifier;
class ItemBase;

// The craft of the hero who looks on in a workshop. Its skill is named "Brew".
namespace Crafting {

float Skill();                                          // 0 if nobody of the party looks on
int Relief(float skill);                                // what it takes off the difficulty of the smith's work
void Practise(int level);                               // on something of that level

ItemAttributeModifier& Base(ItemBase& item);            // the item's own block of bonuses
void MayImprove(ItemBase& item, float skill);           // a lucky hand makes it fine, honed, exquisite or superior

} // namespace Crafting
