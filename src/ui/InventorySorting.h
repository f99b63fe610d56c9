#pragma once
#include "ui/InventoryGrid.h"

// The buttons that put the shared inventory in order. What is alike keeps its order, free places come last, and the first page shows.
class InventorySorting : public InventoryGrid {
    DESCRIBED(InventorySorting, InventoryGrid)
    FIELD(Handle<Object>, sortingMenu);

    void ToggleSortingMenu();
    void SortByItemType(Handle<Object> thisButton);         // its name tells which kinds come first: "Sort/Weapon/Shield"
    void SortByNewest();
    void SortByValue();
    void SortByUnidentified(Handle<Object> thisButton);
    void SortBySellable(Handle<Object> thisButton);         // to the keeper on show
    void SortByAll();                                       // kind by kind

protected:
    int PriceOf(const ItemBase& item, float barter, bool isSold) const;     // what the party gets for it from the keeper on show, or would pay

private:
    template <class Key> void Sort(const Key& key);
};
