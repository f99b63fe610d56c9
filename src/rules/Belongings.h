#pragma once
#include "platform/References.h"

class ItemBase;
class Object;
class StashBase;

// All that the party has, wherever it lies.
namespace Belongings {

struct Belonging {
    Handle<Object> thing;
    Ref<ItemBase> item;
    Ref<StashBase> satchel;         // none: it lies in the bag itself, or is worn
    bool isWorn = false;
};

// First the bag, then its satchels, then what the members wear: so that is the last to be given away. Nobody has yet what lies
// behind a lock.
std::vector<Belonging> All();

std::string PlainName(const ItemBase& item);        // without its quality: "Sword" for a "Superior Fine Sword"

// The first of that name, plain or whole. Letter case does not count.
Handle<Object> Find(std::string_view name);

// Out of where it lies. Of a stack, only so many.
void Take(const Handle<Object>& thing, int amount);

} // namespace Belongings
