#pragma once
#include "ui/SharedInventory.h"

class Element;
class ShopBase;
class Sprite;

// The shared inventory as it is seen: one page of it, in 15 or 40 slots. A second grid may stand beside it and show another page,
// so that things can be dragged from one to the other.
//
// The name of a slot tells what lies in it: "ItemInvSlot-3" is the third of its page. A slot is the first child of a frame, whose
// other children are the marks on it.
class InventoryGrid : public SharedInventory {
    DESCRIBED(InventoryGrid, SharedInventory)
    FIELD(Handle<Object>, slotTemplate);                            // a frame, to be copied
    FIELD(Handle<Element>, slotTemplateRect);
    FIELD(Handle<Element>, allInventorySlots);                      // the grids; the second is named "AllDupSlots"
    FIELD(Handle<Element>, dupInventorySlots);
    FIELD(List<Handle<Object>>, DupItemInvSlot, newList);
    FIELD(Handle<TextGraphic>, pageDisplayBox);
    FIELD(Handle<TextGraphic>, dupPageDisplayBox);
    FIELD(bool, duplicateOpen);
    FIELD(bool, draggingFromDup);

    // Which list the mouse wheel turns
    FIELD(bool, leftSideScroll);
    FIELD(bool, rightSideScroll);
    FIELD(bool, shopScroll);

    // Numbers over stacks
    FIELD(Handle<Object>, itemNumberHolder);
    FIELD(Handle<Object>, itemDisplayBox);                          // to be copied
    FIELD(Handle<TextGraphic>, itemDisplayTextBox);                 // in it

    // Frames by material, and marks: unique, honed, fine, exquisite, superior
    FIELD(Ref<Sprite>, blankSlot);
    FIELD(List<Ref<Sprite>>, itemMaterialFrames, newList);
    FIELD(List<Ref<Sprite>>, itemEnchantedMaterialFrames, newList);
    FIELD(List<Ref<Sprite>>, uniqueFrames, newList);
    FIELD(List<Ref<Sprite>>, expandButtons, newList);               // small pages, large ones; one grid, two
    FIELD(List<Handle<class ButtonBlinker>>, itemBlinkers, newList);
    FIELD(Handle<Object>, itemHighlighter);                         // around the chosen slot

    FIELD(Handle<EntityStats>, shopKeeperStats);
    FIELD(Handle<Object>, currentlyClickedItem);
    FIELD(Handle<Object>, itemStatsDisplay);                        // the card of the chosen item
    FIELD(Handle<Object>, markForSaleButton);
    FIELD(Handle<Object>, charStatsDisplay);
    FIELD(Handle<Object>, charResistDisplay);
    FIELD(Handle<TextGraphic>, characterNameBoxText);
    FIELD(Handle<TextGraphic>, abilityLevelBoxText);
    FIELD(Handle<TextGraphic>, skillInformationBoxText);

    void PopulateSlots(int column, int row);                        // builds both grids
    void ToggleSlotSizes();                                         // 15 or 40 on a page

    void PopulateSharedInventory();                                 // draws the page anew, after every change of what is carried
    Handle<Object> PlaceItemHighlighter(Handle<Object> highlightThis);

    // By so many pages; the second two to the first page (0) or the last that holds something
    void ChangeInventoryRange(int changeBy);
    void ChangeDupInventoryRange(int changeBy);
    void ChangeInventoryRangeMax(int changeBy);
    void ChangeDupInventoryRangeMax(int changeBy);
    void SetWhichSideScroll(Handle<Object> thisName);               // by what lies under the pointer

    void DuplicateSlots();                                          // opens the second grid, or closes it
    void RemoveDuplicateSlots();
    void SetUpInventoryButtons();                                   // for keys and pads

protected:
    Ref<ShopBase> KeepersShop() const;                              // of the keeper on show
    Ref<Sprite> FrameOf(const ItemBase& item) const;
    Ref<Sprite> MaterialFrame(const ItemBase& item) const;
    Ref<Sprite> QualityMark(const ItemBase& item) const;            // none: it is of ordinary make

private:
    struct Grid {
        List<Handle<Object>> slots;
        int& start;                 // the first place on the page
        Handle<TextGraphic> pages;
        bool isSecond;
    };
    Grid First();
    Grid Second();
    void Build(const Element& area, const List<Handle<Object>>& slots, int columns, int rows);
    void WritePages(const Grid& grid) const;
    void Turn(int& start, int to);
    int LastPage() const;
    void Paint(const Grid& grid);
    void PaintSlot(const Handle<Object>& picture, int place, bool isSecond);
    void ShowCount(const Object& frame, int count);
    void Notice(const Ref<ItemBase>& item, const Handle<Object>& slot, bool isSecond);
    void Blink(Object& slot);
    void StopBlinking();
    void FocusOnTab(int button);
};
