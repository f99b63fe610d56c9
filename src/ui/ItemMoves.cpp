/*
 * Moves things between the shared inventory and the hero's body by drag, button or drop on a
 * portrait, and brings the screen into line afterwards. EndAt turns a slot into the holder, thing
 * and record behind it; Move takes two such ends, asks MayChangePlaces, then stacks or exchanges
 * them, and Choose and ShowMove settle the selection and the display. A thing's place is its index
 * among its holder's children, and free places are filled by blanks, so a move normally swaps two
 * objects. itemToSwap1 and itemToSwap2 must be set before Move, which also relies on
 * rememberItemInvNum for a start in the inventory.
 */
#include "ui/Bag.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/FeatController.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "input/ButtonHighlighter.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/Widgets.h"
#include "presentation/FollowBobController.h"
#include "presentation/SoundController.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "story/TriggerController.h"
#include "text/LocalizationHelper.h"
#include "rules/Things.h"
#include "ui/UIController.h"
#include "world/EntityController.h"
#include "world/SceneController.h"
#include "world/StashBase.h"
#include "world/StashController.h"

using Place = EntityStats::Place;
using Type = ItemBase::ItemType;
using namespace Things;

// ---- Whether anything moves

bool Bag::MayHandleItems() const { return !Shown().sceneController->inCombat || !Shown().combatCycler || Shown().combatCycler->currentEntity == Shown().currentCharacter; }

// Whoever came with a book of spells takes it off and puts it on again, read or not.
static bool IsOwnBook(const EntityStats& hero, const Ref<ItemBase>& item) { return item && (item->hasBeenEquipped || hero.myWornEquipmentIB.Contains(item)); }

// To those who have no codex, a book of spells is a block of wood.
std::string Bag::InsteadOfText(const ItemBase& item) {
    if (item.m_ItemType != Type::SpellBook || Progress().gotCodex) return "";
    constexpr const char* key = "It_appears_to_be_a_block_of_thinly_sliced_wood";
    return LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", key, "It appears to be a block of thinly sliced wood");
}

// Asking has an effect: the substitute text is written into the info box. A null item counts as
// readable.
bool Bag::IsUnreadable(const Ref<ItemBase>& item) {
    const std::string text = item ? InsteadOfText(*item) : "";
    if (!text.empty() && unifiedInfoBox) unifiedInfoBox->text = "\n" + text;
    return !text.empty();
}

// Goes by the slot's name alone, whether or not a stash is open; EndAt checks that for itself.
static bool IsInChest(const Handle<Object>& slot) { return slot && Holds(slot->name, "ItemDrop"); }

// Without a number in the slot's name the end comes back empty; with no holder, or a place outside
// it, it has a slot but no thing. So callers test the thing. A blank is a thing here, since a move
// needs one to change places with.
Bag::MoveEnd Bag::EndAt(const Handle<Object>& slot, bool isStart) const {
    MoveEnd end;
    const std::optional<int> number = SlotNumber(slot->name);
    if (!number) return end;
    end.slot = slot;
    // Names count from 1, children from 0: slot 3 on a page with itemStartNum 20 is child 22.
    int place = *number - 1;
    if (Holds(slot->name, "ItemInv")) {
        const Handle<Object> grid = slot->Parent() ? slot->Parent()->Parent() : nullptr;
        const bool isInSecond = grid && grid->name == "AllDupSlots";
        end.holder = Party().inventoryHolder;
        // The start of a move uses the place remembered when the item was chosen, so it does not
        // depend on the page now on show.
        place = isStart ? rememberItemInvNum : place + (isInSecond ? Party().dupItemStartNum : Party().itemStartNum);
    } else if (Holds(slot->name, "Body")) {
        end.holder = Shown().characterStats->equipmentHolder;
        end.isWorn = true;
    } else if (IsInChest(slot) && Shown().stashIsOpen && currentStashC) {
        end.holder = currentStashC->itemContainer;
    }
    if (!end.holder || place < 0 || place >= end.holder->ChildCount()) return end;
    end.thing = end.holder->Child(place);
    end.item = RecordOf(end.thing);
    return end;
}

// Unlike EndAt, gives null for a blank. Stash and combat slots are looked up in their own lists,
// the latter from combatSlotStartNum on: slot 2 with a start of 6 is entry 7.
Handle<Object> Bag::ThingIn(const Handle<Object>& slot) const {
    const auto at = [number = SlotNumber(slot->name)](const List<Handle<Object>>& things, int first) {
        const int place = first + number.value_or(0) - 1;
        return place >= 0 && place < things.Count() ? things[place] : nullptr;
    };
    const Handle<Object> thing = Holds(slot->name, "ItemStash") ? at(stashItems, 0)
                               : Holds(slot->name, "CombatInv") ? at(combatItemsHolder->Children(), combatSlotStartNum)
                               : Shown().characterStats ? EndAt(slot, false).thing : nullptr;
    return thing && !IsBlank(thing) ? thing : nullptr;
}

// ---- A move

// Whoever begins a drag reads what it is that he drags, and sees where it can be worn.
bool Bag::PickUp(const Handle<Object>& slot) {
    // Asked as if it were the target, because rememberItemInvNum still belongs to the previous
    // choice. It is set below from the thing itself, ready for Move to read as the start.
    const MoveEnd end = Shown().characterStats && MayHandleItems() ? EndAt(slot, false) : MoveEnd();
    if (!end.thing || IsBlank(end.thing)) return false;
    HideCardButtons();
    rememberItemInvNum = end.thing->SiblingIndex();
    if (end.isWorn) currentBodySlotInt = rememberItemInvNum;
    currentItem = currentlyClickedItem = end.thing;
    currentItemBase = end.item;
    currentlySelectedItem = previouslySelectedItem = slot;
    // The inventory is filled anew only the first time an item is seen, when its flag really
    // changes.
    if (!std::exchange(currentItemBase->seenInInv, true)) PopulateSharedInventory();
    PlaceItemHighlighter(slot);
    PlaceAvailabilityHighlighter();
    FillItemBoxes();
    return true;
}

void Bag::PerformSwap() {
    UIController& shown = UI();
    // The unreadable test comes before the one for the hero's own book, so the info box gets its
    // text even when the book may be moved.
    if (!MayHandleItems() || (IsUnreadable(currentItemBase) && !IsOwnBook(*shown.characterStats, currentItemBase))) return;
    if (IsInChest(shown.itemToSwap1) || IsInChest(shown.itemToSwap2)) SendItemToDropChest();
    else Move();
}

// False: everything lies where it lay, but for what had to leave the hero's hands.
bool Bag::Move() {
    UIController& shown = UI();
    Show(shown.readButton, false);
    // The marks go even if the move is then refused; ShowMove places new ones after a successful
    // one.
    for (const Handle<Object>& mark : {itemHighlighter, shown.availabilityHighlighter}) if (mark) mark->Destroy();
    if (!shown.itemToSwap1 || !shown.itemToSwap2) return false;
    MoveEnd from = EndAt(shown.itemToSwap1, true), to = EndAt(shown.itemToSwap2, false);
    // Dropping a thing on its own place, or one blank on another, changes nothing.
    if (!from.thing || !to.thing || from.thing == to.thing || (IsBlank(from.thing) && IsBlank(to.thing))) return false;

    // The free place that takes part is not free for what is put away meanwhile.
    emptySlot = IsBlank(from.thing) ? from.thing : IsBlank(to.thing) ? to.thing : nullptr;
    const bool isPossible = MayChangePlaces(from, to);
    if (isPossible) {
        // Nothing is stacked onto a worn item: there the two change places, and one piece at most
        // is put on.
        const bool isStack = !to.isWorn && CheckForStacking(*from.item, *to.item);
        if (isStack) Stack(from, to);
        else {
            // Of five pieces dragged onto the body, four are split off and one is worn. If a blank
            // or natural weapon came back in exchange, the four then take its place, where the
            // stack lay.
            const Handle<Object> rest = to.isWorn ? KeepRest(from) : Handle<Object>();
            if (from.isWorn) {
                KeepRest(to);
                // Set before ShowMove, so WakeTriggers does not fire for something that was
                // already worn.
                from.item->hasBeenEquipped = true;
            }
            Exchange(from, to);
            // Where the stack lay it is looked for, unless something came off the hero instead.
            if (rest && (IsBlank(to.thing) || to.item->charNaturalWeapon)) Exchange({{.thing = rest, .item = RecordOf(rest)}, rest->Parent()}, {to, from.holder});
        }
        // The selection must be settled first, because ShowMove puts the highlighter on it.
        Choose(from, to, isStack);
        ShowMove(from, to);
    }
    // Cleared on refusal too, since the reservation holds for this move alone.
    emptySlot = nullptr;
    return isPossible;
}

// Nobody wears a whole stack.
Handle<Object> Bag::KeepRest(const MoveEnd& end) {
    // A single piece has no rest, and the null handle tells Move so.
    if (end.item->numberInStack < 2) return {};
    currentItem = end.thing;
    currentItemBase = end.item;
    // SplitItems takes no arguments, so item, record and amount are handed over in members. A
    // stack of 5 gives an amount of 4, leaving one in place.
    amountToImpliment = end.item->numberInStack - 1;
    const bool wasEquipping = std::exchange(equipping, true);           // the chosen item stays the chosen one
    SplitItems();
    equipping = wasEquipping;
    return splitItem;
}

void Bag::Stack(const MoveEnd& from, const MoveEnd& to) {
    // Emptied and added in one step: 3 put onto 4 leaves 0 and 7.
    to.item->numberInStack += std::exchange(from.item->numberInStack, 0);
    ReplaceItemWithBlank(from.thing, from.holder, from.thing->SiblingIndex(), true);
}

void Bag::Exchange(const MoveEnd& one, const MoveEnd& other) const {
    // Both places are read before either parent changes, since changing parents can shift the
    // indices.
    const int place = one.thing->SiblingIndex(), otherPlace = other.thing->SiblingIndex();
    one.thing->SetParent(other.holder);
    other.thing->SetParent(one.holder);
    // The one that goes to the lower place first: so the other finds its place as it was.
    const auto settle = [](const MoveEnd& end, int at) { end.thing->SetSiblingIndex(at); };
    if (place < otherPlace) { settle(other, place); settle(one, otherPlace); }
    else { settle(one, otherPlace); settle(other, place); }

    const PartyController& party = Party();
    for (const MoveEnd* end : {&one, &other}) {
        // The party's lists run parallel to the children of inventoryHolder, so each end that
        // landed there is entered at its new index. An end that went elsewhere has no entry to
        // write.
        if (end->thing->Parent() != party.inventoryHolder) continue;
        const Handle<StashController> chest = end->thing->Get<StashController>();
        party.inventoryItems[end->thing->SiblingIndex()] = end->item;
        // A thing without a stash gets a fresh one, so that the stash of whatever lay here before
        // does not stay behind in the entry.
        party.inventoryItemsSB[end->thing->SiblingIndex()] = chest ? chest->stashBase : New<StashBase>();
    }
}

// The item that was moved stays the chosen one, or the one that had to give way to it.
void Bag::Choose(const MoveEnd& from, const MoveEnd& to, bool isStacked) {
    UIController& shown = UI();
    if (shown.itemToSwap1 == currentlySelectedItem || shown.itemToSwap2 == currentlySelectedItem) {
        Show(itemStatsDisplay, false);
        Show(markForSaleButton, false);
        if (!duplicateOpen) {
            Show(charStatsDisplay, true);
            Show(charResistDisplay, false);
        }
    }
    Show(wieldTwoHandedButton, false);
    // When equipping, or when a blank was moved, the selection stays at the start, where the thing
    // that gave way now lies. Otherwise it follows the item to its target, as it does after
    // stacking, which leaves a blank at the start.
    const bool isAtStart = !isStacked && (equipping || IsBlank(from.thing));
    currentlySelectedItem = isAtStart ? shown.itemToSwap1 : shown.itemToSwap2;
    if (!currentItem || IsBlank(currentItem)) currentItem = isAtStart || !IsBlank(to.thing) ? to.thing : from.thing;
    currentItemBase = currentItem ? RecordOf(currentItem) : nullptr;
}

// Some things wait to be worn for the first time.
void Bag::WakeTriggers(const MoveEnd& end) const {
    ItemBase& item = *end.item;
    // Runs after the exchange, so the parent tells where the thing ended up. hasBeenEquipped is
    // what limits this to the first wearing.
    if (!end.thing || end.thing->Parent() != Shown().characterStats->equipmentHolder || !item.activateTriggersOnEquip || item.activateTriggersOnEquip.IsEmpty() || item.hasBeenEquipped) return;
    // Walks a copy, so the list itself may change while a trigger runs.
    for (const Handle<Object>& trigger : Shown().sceneController->nearbyTriggers.Copy())
        if (trigger && item.activateTriggersOnEquip.Contains(trigger->name)) trigger->Get<TriggerController>()->TriggerInitiate();
    item.hasBeenEquipped = true;
    item.blinkUntilEquipped = false;
}

// Fists, claws and teeth never lie in a bag, and empty hands are such.
void Bag::DressAgain() {
    // A sword put into a bare hand sends the fists to the bag. They become a blank there first;
    // then the hero's gear is assigned and empty hands are provided for again.
    PartyController& party = Party();
    for (const Handle<Object>& thing : party.inventoryHolder->Children())
        if (RecordOf(thing)->charNaturalWeapon) ReplaceItemWithBlank(thing, party.inventoryHolder, thing->SiblingIndex(), true);
    party.AssignWearableItems(*Shown().characterStats);
    party.SetEmptyWeapon(*Shown().characterStats);
}

void Bag::ShowMove(const MoveEnd& from, const MoveEnd& to) {
    for (const MoveEnd* end : {&from, &to}) {
        WakeTriggers(*end);
        RemoveSetBonuses(*end->item);
        // Both records leave here with at least one modifier, even if it is a new one.
        if (end->item->itemAttributeModifiers.IsEmpty()) end->item->itemAttributeModifiers.Add(New<ItemAttributeModifier>());
    }
    DressAgain();
    PopulatePersonalInventory();
    RunItemTraits();
    PopulateSharedInventory();
    if (!duplicateOpen) FillStatBoxes();
    PlaceItemHighlighter(currentlySelectedItem);
    PlaceAvailabilityHighlighter();
    // Blanks make no sound, so a move to a free place is heard once.
    PlayItemSound(*from.item);
    PlayItemSound(*to.item);
    UIController& shown = UI();
    Variables().tutorialObject = shown.itemToSwap2;
    // Followers are created for what is worn before the rest are cleared; DestroyItemFollowers
    // spares those whose names match worn things.
    for (const Handle<Object>& worn : shown.characterStats->myWornEquipment) if (worn) shown.CreateItemFollower(*shown.characterStats->entityController, *worn);
    DestroyItemFollowers();
}

// Must follow a change of equipment. A hero without an entity, combat controller or feat
// controller is passed over.
void Bag::RunItemTraits() const {
    const Handle<EntityController> hero = Shown().characterStats->entityController;
    const Handle<FeatController> feats = hero && hero->combatController ? hero->combatController->featController : nullptr;
    if (feats) feats->CatchUp();
}

// ---- The buttons of the card

void Bag::EquipItem() {
    UIController& shown = UI();
    if (!MayHandleItems() || !currentItem || (IsUnreadable(currentItemBase) && !IsOwnBook(*shown.characterStats, currentItemBase))) return;
    if (shown.stashIsOpen) CloseStash();                          // it covers the hero
    // Kept apart because splitting a stack or settling the selection can put something else into
    // currentItem.
    const Handle<Object> thing = currentItem;
    if (!thing) return;
    fetchNumMod = 0;
    // Stays on throughout Move, as Choose reads it, and must be cleared whether or not the move
    // succeeds.
    equipping = true;
    shown.itemToSwap1 = currentlySelectedItem;
    // The target is the slot the highlighter finds; if there is none, Move returns false.
    shown.itemToSwap2 = PlaceAvailabilityHighlighter();
    if (Move()) {
        // The index in myWornEquipment is also that of the body slot, so the selection can follow
        // the item onto the figure.
        if (const int place = shown.characterStats->myWornEquipment.IndexOf(thing); place >= 0 && place < bodySlots.Count()) {
            currentItem = thing;
            currentlySelectedItem = bodySlots[place]->object;
        }
        FetchInventoryItemStats();
        FocusOn(equipButton, unequipButton);
    }
    equipping = false;
}

void Bag::UnequipItem() {
    if (!MayHandleItems() || !currentItem || IsBlank(currentItem) || currentItem->Parent() != Shown().characterStats->equipmentHolder) return;
    const Ref<ItemBase> item = currentItemBase = RecordOf(currentItem);
    if (item->charNaturalWeapon) return;
    const Handle<Object> thing = currentItem;
    fetchNumMod = 0;
    TakeOff(thing->SiblingIndex());
    item->unableToUse = false;
    // Remembers that it was worn, so its triggers stay quiet next time and a book of spells still
    // counts as the hero's own.
    item->hasBeenEquipped = true;
    if (item->m_WeaponType == ItemBase::WeaponType::Ranged) TakeOff(Place::Shield);        // its arrows
    DressAgain();
    PopulatePersonalInventory();
    RunItemTraits();
    PopulateSharedInventory();
    // Read after TakeOff, so the index is now the thing's place in the inventory, no longer on the
    // body.
    ChoosePlace(thing->SiblingIndex());
    PlayItemSound(*item);
    DestroyItemFollowers();
    FocusOn(unequipButton, equipButton);
}

// Dropped on a portrait: that hero comes on show and tries it on. Dropped on the figure, whoever is on show does.
void Bag::HandTo(const Handle<Object>& portrait) {
    UIController& shown = UI();
    const bool isOnShow = characterFigure && portrait == Handle<Object>(characterFigure->object);
    // Portraits and party members must be in the same order, as an index into one is used for the
    // other. Anything else dropped upon gives -1 and ends the matter.
    const int hero = isOnShow ? Party().partyMembers.IndexOf(shown.currentCharacter) : shown.ui_playerSlots.IndexOf(portrait);
    if (hero < 0 || hero >= Party().partyMembers.Count() || !MayHandleItems() || IsInChest(currentlySelectedItem)) return;
    if (currentItem->Parent() == shown.characterStats->equipmentHolder) UnequipItem();
    // Held locally because selecting another hero and toggling the inventory can change the
    // current choice; it is restored below.
    const Handle<Object> thing = currentItem, slot = currentlySelectedItem;
    if (thing->Parent() != Party().inventoryHolder) return;         // nobody gives his fists away
    if (Party().partyMembers[hero] != shown.currentCharacter) {
        Interface::Select(portrait);
        ToggleInventory();
    }
    currentItem = thing;
    currentItemBase = RecordOf(thing);
    currentlySelectedItem = slot;
    // Move will look for the start at this place, whatever was remembered before.
    rememberItemInvNum = thing->SiblingIndex();
    EquipItem();
}

// In the shared inventory, on this page or another
void Bag::ChoosePlace(int place) {
    // With itemStartNum 20 and 30 slots, place 25 is slot 5 of the page. Place 55 is not on it, so
    // the dummy slot is named with 56 and fetchNumMod becomes -20, to cancel the page's start.
    const int onPage = place - Party().itemStartNum;
    if (onPage >= 0 && onPage < ItemInvSlot.Count()) {
        previouslySelectedItem = ItemInvSlot[onPage];
    } else {
        dummySlot->name = "ItemInv_Slot-" + std::to_string(place + 1);
        fetchNumMod = -Party().itemStartNum;
        previouslySelectedItem = dummySlot;
    }
    Interface::Select(previouslySelectedItem);
    FetchInventoryItemStats();
}

void Bag::FocusOn(const Handle<Button>& from, const Handle<Button>& to) const {
    const Handle<ButtonHighlighter> frame = Tracker::ST->buttonHighlighter;
    // The frame moves only if it is on the first button now; anywhere else it is left alone.
    if (!frame || !from || !to || frame->myTarget != Handle<Object>(from->object)) return;
    frame->myTarget = to->object;
    frame->AdaptToObjectSize(to->object, true);
}

// ---- What is heard and seen of things

void Bag::PlayItemSound(const ItemBase& item) const {
    if (item.m_ItemType == Type::Blank) return;
    const bool isBook = item.m_ItemType == Type::Book || item.m_ItemType == Type::LoreBook || item.m_ItemType == Type::SpellBook;
    SoundController& sounds = Sounds();
    // The material's number is the index into treasureSounds, so the two orders must agree. Books
    // sound like books whatever they are made of.
    sounds.Play(sounds.treasureSounds, int(isBook ? ItemBase::MaterialType::Book : item.m_MaterialType));
}

void Bag::DestroyItemFollowers() {
    UIController& shown = UI();
    if (!shown.characterStats || !shown.characterStats->entityController) return;
    const auto isWorn = [&](const std::string& name) {
        for (const Handle<Object>& worn : shown.characterStats->myWornEquipment) if (worn && worn->name == name) return true;
        return false;
    };
    shown.characterStats->entityController->followers.RemoveIf([&](const Handle<FollowBobController>& follower) {
        // Matched by name, so one worn thing of that name is enough to keep a follower. Null
        // entries are dropped from the list as well.
        if (follower && isWorn(follower->myItemPrefabName)) return false;
        // The parent is destroyed, which takes the follower beneath it along.
        if (follower) follower->object.Parent()->Destroy();
        return true;
    });
}
