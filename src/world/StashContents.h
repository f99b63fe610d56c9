#pragma once
#include "world/StashState.h"

class ItemBase;
class ItemText;

// What lies in a container. `genericItems` tells what it is filled with (rules/ItemText.h). Its record remembers what it held,
// what chance drew and what was taken: so it is found as it was left, and yet holds what its texts have gained since.
class StashContents : public StashState {
    DESCRIBED(StashContents, StashState)
    void GenerateStringItems();                                     // one more item for each text
    void GenerateItems(const Ref<StashBase>& stashToGenerate);      // things for the items of the record; none given: they are new
    List<Ref<ItemBase>> CheckForNewItems();                         // for texts that it has never had anything for
    void GenerateRandomGold();

    // Kinds of items that it has held: "type/template/material", with "/*" behind what was enchanted on purpose
    void RegisterItems();                                           // each kind once
    void RegisterSingleItem(const ItemBase& singleItem);

    // After its texts have changed
    void CheckForOverflowItems();                                   // no more items than texts
    void BackfillRandomItemsList();                                 // texts of random things become those that were drawn

    // So many new texts out of "folder/template/material/chance".
    void PrepNewStash(int numberOfItems, int maxTier, const List<std::string>& itemsToAdd);

private:
    Handle<Object> Make(const ItemText& text) const;
    Handle<Object> MakeFrom(const Object& pattern) const;
    void PutIn(const Handle<Object>& thing);
    Ref<ItemBase> DrawNew(const ItemText& text) const;
    bool HasHeld(const ItemText& text, const ItemBase& pattern) const;
};
