/*
 * Draws the pages on show, slot by slot, from the party's items. PopulateSharedInventory removes
 * the old stack numbers and paints the first grid, then the second if it is open; Paint walks the
 * slots of a page and PaintSlot sets frame, marks, colour and picture of each. Slots are used
 * again from one drawing to the next, so whatever a drawing may switch on is first switched off.
 * Drawing also changes items: the first grid updates whether chests may be sold, and noticing a
 * thing can mark it as seen.
 */
#include "ui/Bag.h"
#include "core/ParserInventory.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "economy/ShopBase.h"
#include "economy/ShopController.h"
#include "exploration/PartyController.h"
#include "platform/Content.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/ItemRequirements.h"
#include "story/Invoker.h"
#include "tutorial/ButtonBlinker.h"
#include "rules/Things.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/SceneController.h"
#include "world/StashBase.h"

// One page of the inventory, slot by slot.

namespace {

constexpr Color red{1, 0, 0, 1}, white{1, 1, 1, 1};

// Children of a slot's frame
enum Mark { Buys = 1, EmptyChest, FilledChest, FullChest, LockedChest, Unseen, Quality, Unknown };

// Wraps the picture in a slot together with the frame around it, so the picture must have a
// parent. The values of Mark are child indices in that frame; child 0 is the picture itself.
class GridSlot {
public:
    explicit GridSlot(const Handle<Object>& picture) : object(*picture), frame(*picture->Parent()) {}
    void Show(Mark mark, bool isShown = true) const { frame.Child(mark)->SetActive(isShown); }
    void Show(Mark mark, const Ref<Sprite>& sprite) const { frame.Child(mark)->Get<Image>()->sprite = sprite; Show(mark); }
    void Paint(const Ref<Sprite>& sprite) const { object.Get<Image>()->sprite = sprite; }
    Object& object;
    Object& frame;
};

bool IsEmpty(const ItemBase& item) { return item.prefabName == "blank_item"; }
bool IsWeapon(const ItemBase& item) { return item.m_ItemType == ItemBase::ItemType::Weapon; }

// A chest can only be sold empty.
void ShowContents(const GridSlot& slot, ItemBase& chest, const StashBase& contents, bool mayChange) {
    const int places = contents.myItems.Count();
    int filled = 0;
    for (const Ref<ItemBase>& item : contents.myItems) filled += !IsEmpty(*item);
    // A lock hides how full the chest is. Unlocked, with 10 places, 10 things show FullChest, 4
    // show FilledChest and none EmptyChest.
    slot.Show(contents.locked ? LockedChest : filled == places ? FullChest : filled > 0 ? FilledChest : EmptyChest);
    if (!mayChange) return;
    chest.canBeSold = filled == 0;
    // A chest marked for sale loses the mark as soon as something lies in it.
    if (filled > 0) chest.markedForSale = false;
}

} // namespace

void Bag::PopulateSharedInventory() {
    if (SceneController::sceneController->inMenu) return;
    Log::Line("Populating Shared Inventory");
    // Both grids put their numbers into this one holder, so it is emptied once, before either is
    // painted.
    if (itemNumberHolder)
        for (const Handle<Object>& number : itemNumberHolder->Children()) {
            // Hidden first, so that an old number does not show beside the new one until it is
            // destroyed.
            number->SetActive(false);
            number->Destroy();
        }
    Paint(First());
    if (duplicateOpen) Paint(Second());
}

void Bag::Paint(const Grid& grid) {
    const int places = std::min(Progress().inventoryItemCount, Party().inventoryItems.Count());
    WritePages(grid);
    grid.start = Clamp(grid.start, 0, places);
    StopBlinking();
    for (int k = 0; k < grid.slots.Count() && grid.start + k < places; ++k) PaintSlot(grid.slots[k], grid.start + k, grid.isSecond);
}

void Bag::StopBlinking() {
    // A blinker may already be gone with its slot, hence the test of each handle.
    for (const Handle<ButtonBlinker>& blinker : itemBlinkers) if (blinker) blinker->DestroyButton();
    itemBlinkers.Clear();
}

// Gives null as soon as one link from the keeper to the shop is absent; PaintSlot then shows no
// Buys mark.
Ref<ShopBase> Bag::KeepersShop() const {
    const Handle<EntityController> keeper = shopKeeperStats ? shopKeeperStats->entityController : nullptr;
    return keeper && keeper->shopController ? keeper->shopController->shopBase : nullptr;
}

// The second grid only looks: it changes nothing about the items, but that they have been seen.
void Bag::PaintSlot(const Handle<Object>& picture, int place, bool isSecond) {
    UIState& shown = Shown();
    const PartyController& party = Party();
    const Object& thing = *party.inventoryHolder->Child(place);
    // The holder's children and inventoryItems share their indices. An empty entry in the list is
    // made good by the item on the thing itself.
    const Ref<ItemBase> item = party.inventoryItems[place] ? party.inventoryItems[place] : thing.Get<ItemHolder>()->itemBase;
    const GridSlot slot(picture);
    // Marks and colour may be left from the thing that lay here before; the code below only
    // switches on what applies.
    for (int mark = Buys; mark <= Unknown; ++mark) slot.Show(Mark(mark), false);
    slot.frame.Get<Image>()->color = white;

    if (!IsEmpty(*item)) {
        const Ref<ShopBase> shop = shown.shopping || shown.servicing ? KeepersShop() : nullptr;
        slot.Show(Buys, shop && shop->Buys(*item, !isSecond));
        if (item->numberInStack > 1) ShowCount(slot.frame, item->numberInStack);
        slot.Show(Unseen, !item->seenInInv);
        slot.Show(Unknown, item->needsIdentification && !item->identified);
        if (const Ref<Sprite> quality = QualityMark(*item)) slot.Show(Quality, quality);
        // inventoryItemsSB runs parallel to inventoryItems and must have an entry at the place of
        // every chest.
        if (item->m_ItemType == ItemBase::ItemType::Chest) ShowContents(slot, *item, *party.inventoryItemsSB[place], !isSecond);
        if (shown.characterStats) {
            if (item->itemAttributeModifiers.IsEmpty() && !isSecond) item->itemAttributeModifiers.Add(New<ItemAttributeModifier>());
            // Red if the hero on show fails either test, strength or being one the item is made
            // for.
            if (!(Requirements::IsStrongEnough(*shown.characterStats, *item) && Requirements::IsMadeFor(*shown.characterStats, *item))) slot.frame.Get<Image>()->color = red;
        }
    }
    slot.frame.Get<Image>()->sprite = FrameOf(*item);
    slot.object.Get<Image>()->sprite = Things::PictureOf(thing);
    slot.object.SetLocalScale({item->imageScale, item->imageScale, 1});
    // Compares the object itself, so of two equal things only the chosen one is highlighted.
    if (currentItem && currentItem.OrNull() == &thing) PlaceItemHighlighter(picture);
    // Comes after the Unseen mark was set, so a thing noticed now still shows as new in this
    // drawing and no longer in the next.
    Notice(item, picture, isSecond);
    if (item->blinkUntilEquipped) Blink(slot.object);
}

// Over a stack, while somebody looks at the goods
void Bag::ShowCount(const Object& frame, int count) {
    UIState& shown = Shown();
    const bool isPanelOpen = !shown.inventoryUIElements.IsEmpty() && shown.inventoryUIElements[0]->IsActiveInScene();
    if (!itemNumberHolder || !(isPanelOpen || shown.shopping || shown.servicing || shown.training || shown.brewing)) return;
    // The text is written into the template, so it must be set before the copy is made.
    itemDisplayTextBox->text = std::to_string(count);
    const Handle<Object> box = itemDisplayBox->Copy(frame.Child(0)->Position(), itemNumberHolder);
    box->SetLocalScale(frame.LocalScale());             // small pages have large slots
    box->SetActive(true);
}

// Blank places are settled first, then unique things; a unique note still gets the frame of its
// material.
Ref<Sprite> Bag::FrameOf(const ItemBase& item) const {
    if (IsEmpty(item)) return itemMaterialFrames[int(ItemBase::MaterialType::Blank)];
    if (item.unique && item.m_ItemType != ItemBase::ItemType::Note) return uniqueFrames[0];
    return MaterialFrame(item);
}

Ref<Sprite> Bag::MaterialFrame(const ItemBase& item) const {
    bool isEnchanted = false;
    // One enchanted block is enough. Both lists of frames are indexed by material type and so must
    // have the same order.
    for (const Ref<ItemAttributeModifier>& block : item.itemAttributeModifiers) isEnchanted |= block->enchantment;
    return (isEnchanted ? itemEnchantedMaterialFrames : itemMaterialFrames)[int(item.m_MaterialType)];
}

// The better the quality, the later it is looked for; what is superior shows nothing else.
Ref<Sprite> Bag::QualityMark(const ItemBase& item) const {
    int mark = 0;
    for (const Ref<ItemAttributeModifier>& block : item.itemAttributeModifiers) {
        const int quality = block->modHoned > 0 ? 1 : block->modFine > 0 ? 2 : block->modExquisite > 0 ? 3 : 0;
        // Honed, fine and exquisite show on weapons alone; superior counts for any kind of item.
        if (IsWeapon(item) && quality > 0) mark = quality;
        if (block->superior) mark = 4;
    }
    // uniqueFrames[0] is the frame of unique things and not a mark, so 0 is free to mean that
    // there is none.
    return mark ? uniqueFrames[mark] : nullptr;
}

// A codex points out every spell book that is new.
void Bag::Notice(const Ref<ItemBase>& item, const Handle<Object>& slot, bool isSecond) {
    if (item->seenInInv) return;
    if (item->m_ItemType != ItemBase::ItemType::SpellBook) {
        // In the first grid such a thing stays unseen. A spell book waits in either grid until the
        // group has a codex, and is then announced only once, because it is marked as seen right
        // after.
        if (isSecond) item->seenInInv = true;
    } else if (Parser::FindItemInGroupInv("Codex", 1)) {
        Tracker::ST->invoker->Run(Tracker::ST->invoker->InitializeItemSignal(item, slot));
        item->seenInInv = true;
    }
}

void Bag::Blink(Object& slot) {
    ButtonBlinker& blinker = *slot.Add<ButtonBlinker>();
    blinker.color2 = {0, 1, 1, 1};
    blinker.bigSize = {1.05f, 1.05f, 1};
    blinker.canBeStopped = false;
    // Kept in the list so that StopBlinking can remove it at the next drawing.
    itemBlinkers.Add(blinker);
}

Handle<Object> Bag::PlaceItemHighlighter(Handle<Object> highlightThis) {
    // Comes before the test below, so a call without a target, or with the second grid open, still
    // takes the old highlighter away.
    if (itemHighlighter) itemHighlighter->Destroy();
    if (!highlightThis || duplicateOpen) return {};
    Log::Line("Placing Highlighter onto: ", highlightThis->name);
    itemHighlighter = Content::Template("Prefabs/Highlighters/item_highlighter")->Copy(highlightThis);
    itemHighlighter->SetActive(true);
    Element::Of(*itemHighlighter)->anchoredPosition = {};

    // The picture may be scaled, its frame is not.
    float scale = 1;
    // The shield's place is measured by its own scale, others by the chosen item's. An item scale
    // of 0 is set to 1 for good, as it is divided by below.
    if (highlightThis->name == "BodyItemShield_Slot-6") scale = highlightThis->LocalScale().x;
    else if (currentItemBase) scale = currentItemBase->imageScale = currentItemBase->imageScale == 0 ? 1 : currentItemBase->imageScale;
    // As a child of the picture the highlighter is scaled with it, and the inverse undoes that: at
    // 0.8 it gets 1.25, and 0.8 * 1.25 = 1.
    itemHighlighter->SetLocalScale({1 / scale, 1 / scale, 1});
    return highlightThis;
}
