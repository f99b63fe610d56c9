#pragma once
#include "platform/Component.h"

class DialogueGraph;
class FollowBobController;
class ItemBase;
class StatChange;

// Makes an object an item. The inventory, chest or hero that has the item holds the same record, so that every change to it
// is saved.
class ItemHolder : public Component {
    DESCRIBED(ItemHolder)
    NEEDED(Ref<ItemBase>, itemBase);
    FIELD(Ref<DialogueGraph>, thisBook);                    // what is written in it
    FIELD(Handle<FollowBobController>, effect);             // floats along with whoever wears it
    FIELD(List<Handle<StatChange>>, statChange, newList);   // what works on this weapon for a time
};
