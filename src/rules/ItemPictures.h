#pragma once
#include "platform/References.h"

class ItemBase;
class Object;

// Rings, necklaces and chests that can be carried come in many looks. An item draws its own once, from the tier of pictures
// that it belongs to, and keeps it. The object may be missing: then it shows its picture later.
namespace GF {

void CheckForRingThings(Handle<Object> thisItem, ItemBase& thisItemBase);
void CheckForNecklaceThings(Handle<Object> thisItem, ItemBase& thisItemBase);       // precious ones resound
void CheckForStashThings(Handle<Object> thisItem, ItemBase& thisItemBase);

// Whichever of the three the item needs, by its name and type.
void CheckForPictures(Handle<Object> thisItem, ItemBase& thisItemBase);

} // namespace GF
