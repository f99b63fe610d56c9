#pragma once
#include "platform/References.h"

class ItemBase;
class Object;

// How things change hands and are used up in shops and workshops: nothing is lost on the way, and nothing made.
namespace Goods {

bool IsKnownRecipe(const ItemBase& item);                               // there is nothing to learn from it any more

struct Words { std::string name, text; };
Words Describe(const Handle<Object>& thing);                            // as the hero on show sees it

void Mark(ItemBase& item);                                              // for the next keeper, or not any more; what nobody may buy only clicks

// ---- Stacks
Handle<Object> Split(const Handle<Object>& thing, const Handle<Object>& holder, int count);     // so many of it, as a thing of their own
void KeepOne(const Handle<Object>& thing);                              // a thing is worked on alone: the others move to a free place of the bag

// ---- The party's bag
void Receive(const Handle<Object>& thing);                              // onto a stack of its kind, or into a free place
int Count(const std::string& name);                                     // in the containers that the party carries, too
void Take(const std::string& name, int count);                          // uses them up, the first stacks first
void Remove(const Handle<Object>& thing);                               // for good

} // namespace Goods
