#pragma once
#include "platform/References.h"

class HeroBase;
class ItemBase;
class Object;

// What the party is given.
namespace Gifts {

// Onto a stack of its kind, or into the first free place of the shared inventory; the next message shows its picture. A recipe is learned instead.
void Keep(Handle<Object> thing, const Ref<ItemBase>& item);

// Somebody hands over so many of what they carry, and no more than they have.
void TakeFrom(HeroBase& giver, Handle<Object> thing, int amount);

} // namespace Gifts
