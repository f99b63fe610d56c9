#pragma once
#include "ui/InventorySorting.h"

class StashBase;

// Shows what a container holds, and lets the party take it. The world stands still meanwhile.
//
// A slot is a frame; its first child is the picture of the thing, "ItemStash-3" in the third.
class ContainerWindow : public InventorySorting {
    DESCRIBED(ContainerWindow, InventorySorting)
    FIELD(Handle<Object>, invStashItemNumberHolder);        // numbers over stacks
    FIELD(List<Handle<class Image>>, stashSlots, newList);
    FIELD(Ref<Sprite>, nullItem);                           // in a slot that the container does not have
    FIELD(List<Handle<Object>>, stashItems, newList);       // what is on show: the container's own list
    FIELD(Handle<Object>, currentStash);
    FIELD(int, itemStatsNumber);                            // the chosen slot
    FIELD(bool, takingAll);
    FIELD(Handle<Object>, systemTimerTemplate);             // over containers that fill up again

    void OpenStash(const Ref<StashBase>& thisStash, Handle<Object> stash, const List<Handle<Object>>& itemsInContainer);
    void CloseStash();
    void SetStashButtons();                                 // for keys and pads
    void FetchStashItemStats(const std::string& parseThis); // chooses what lies in the slot of that name; none given: in the one selected

protected:
    enum Part { Take = 2, TakeAll, Gold, Mine };            // of stashInventoryElements, behind the two that frame it
    void ShowElements(bool areShown) const;
    void ShowPart(Part part, bool isShown) const { Show(stashInventoryElements[part], isShown); }
    void DrawSlots();
    void DrawSlot(Image& slot, const Handle<Object>& thing) const;
    void ShowStacks();
    void ClearSlot(int slot) const;
    void CloseIfEmpty();
};
