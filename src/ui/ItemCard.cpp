/*
 * Turns the selected slot into a chosen item and fills the card and its buttons for it.
 * FetchInventoryItemStats and FetchCharacterItemStats are the two ways in: they set currentItem,
 * currentItemBase and currentlySelectedItem, and then call FillItemBoxes, which relies on those
 * fields and on the hero in characterStats. FillItemBoxes takes its texts from ItemCardText and
 * leaves the buttons to ShowButtons and ShowStackButtons. Without a real item or a hero, the card
 * is put away and the hero's own figures may return.
 */
#include "ui/Bag.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/Tracker.h"
#include "core/TraitBase.h"
#include "economy/Goods.h"
#include "economy/ShopBase.h"
#include "exploration/PartyController.h"
#include "input/ButtonHighlighter.h"
#include "input/UIJoystickController.h"
#include "platform/Content.h"
#include "platform/Label.h"
#include "platform/Sprite.h"
#include "platform/Widgets.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemRequirements.h"
#include "rules/StatChangeBase.h"
#include "text/LocalizationHelper.h"
#include "ui/ButtonTimer.h"
#include "ui/FoundCard.h"
#include "ui/ItemCardText.h"
#include "rules/Things.h"
#include "ui/TooltipController.h"
#include "ui/UIState.h"
#include "world/DisarmController.h"
#include "world/SceneController.h"
#include "world/StashBase.h"
#include "world/StashController.h"

using Place = EntityStats::Place;
using Type = ItemBase::ItemType;
using namespace Things;

// ---- Choosing

void Bag::HideCardButtons() const {
    UIState& shown = Shown();
    // Hidden before a new choice is made, so that no button of the former item stays behind when
    // the choice ends early. FillItemBoxes shows again what suits the new one.
    for (const Handle<Object>& button : {trashOptions, shown.readButton, identifyButton, consumeButton}) Show(button, false);
    if (!shown.disarmController) return;
    const DisarmController& tools = *shown.disarmController->Get<DisarmController>();
    for (const Handle<Button>& button : {tools.uiPickLockButton, tools.uiDisarmButton}) if (button) button->object.SetActive(false);
}

// While two grids stand side by side, there is no room for a card. An open chest stays open: whoever plays by pad chooses a thing
// before he puts it in.
void Bag::FetchInventoryItemStats() {
    UIState& shown = Shown();
    const Handle<Object> selected = Interface::Selected();
    if (selected) lastClickedOn = selected->name;
    // Only the selection is noted here; currentItem and the card stay as they were.
    if (duplicateOpen) {
        currentlySelectedItem = selected;
        return;
    }
    HideCardButtons();
    if (shown.stashIsOpen && IsFromWorld()) CloseStash();
    if (shown.inventoryToggle && shown.displayInventory) {
        const Handle<ButtonHighlighter> frame = Tracker::ST->buttonHighlighter;
        // The target is read before the slots are set up and given back afterwards, so that the
        // frame stays where it was whatever SetUpInventoryButtons does to it.
        const Handle<Object> target = frame ? frame->myTarget : nullptr;
        SetUpInventoryButtons();
        if (frame && target) frame->AdaptToObjectSize(frame->myTarget = target, true);
    }
    // While equipping, or with nothing selected, the slot is not read again and currentItem stands
    // as it was set before.
    if (!equipping && selected && !TakeSelectedSlot()) return;
    if (!currentItem) return;

    currentItemBase = RecordOf(currentItem);
    // The flag is raised before the bag is filled anew, so PopulateSharedInventory already finds
    // the item seen, and choosing it a second time does not fill the bag again.
    if (!std::exchange(currentItemBase->seenInInv, true)) PopulateSharedInventory();
    currentlyClickedItem = currentItem;
    previouslySelectedItem = currentlySelectedItem;
    // TakeSelectedSlot has already added fetchNumMod to the slot's number. It serves for one
    // choice only and is cleared here; after a shifted choice the highlighter is not placed anew.
    if (std::exchange(fetchNumMod, 0) == 0) PlaceItemHighlighter(currentlySelectedItem);
    PlaceAvailabilityHighlighter();
    // Must come before FillItemBoxes, which puts a price on the item.
    currentItemBase->CalculateValue();
    FillStatBoxes();                                        // what was just taken off no longer counts
    FillItemBoxes();
    DescribeLoot();
    const Handle<UIJoystickController> driver = Tracker::ST->uiJoystickController;
    // Only a chest lying in the shared bag opens, and only while the inventory is on show. Whoever
    // is merely looking around with the pad does not open it.
    if (!(driver && driver->isLooking) && currentItemBase->chest && currentItem->Parent() == Party().inventoryHolder && shown.IsShown(shown.inventoryUIElements)) OpenDropStash();
    Variables().tutorialObject = currentlySelectedItem;
}

// Whoever presses a button of the card means the item on it. False: what is selected is no slot.
bool Bag::TakeSelectedSlot() {
    const auto isSlot = [](const std::string& name) { return Holds(name, "ItemInv") || Holds(name, "CombatInv"); };
    // A press on a button of the card makes that button the selection. Going back to the former
    // slot is why the selection is read again on the next line instead of being kept from before.
    if (!isSlot(Interface::Selected()->name) && previouslySelectedItem) Interface::Select(previouslySelectedItem);
    const Handle<Object> slot = Interface::Selected();
    const std::optional<int> number = SlotNumber(slot->name);
    if (!number || !isSlot(slot->name)) return false;
    currentlySelectedItem = slot;
    const bool isLoot = Shown().combatResolutionToggle && Holds(slot->name, "CombatInv");
    if (isLoot) {
        // Slots count from 1, places from 0: slot 3 with a combatSlotStartNum of 10 means child
        // 12. A slot beyond the last piece of loot leaves currentItem alone, yet still counts as a
        // slot.
        itemStatsNumber = *number - 1;
        if (const int place = combatSlotStartNum + itemStatsNumber; place < combatItemsHolder->ChildCount()) currentItem = combatItemsHolder->Child(place);
        return true;
    }
    const Object& bag = *Party().inventoryHolder;
    // The slot's number is relative to the page. Slot 4 on a page that starts at 20 is child 23,
    // if fetchNumMod is 0; in a bag of 22 children the clamp makes it 21, the last one.
    itemStatsNumber = rememberItemInvNum = Clamp(*number + Party().itemStartNum + fetchNumMod - 1, 0, bag.ChildCount() - 1);
    currentItem = bag.Child(itemStatsNumber);
    const int onPage = itemStatsNumber - Party().itemStartNum;
    // dummySlot only stands in for a slot, so the real one on the page takes over as the
    // selection: child 23 on a page from 20 is ItemInvSlot[3]. If the place lies outside the page,
    // dummySlot stays.
    if (slot == dummySlot && onPage >= 0 && onPage < ItemInvSlot.Count()) currentlySelectedItem = ItemInvSlot[onPage];
    return true;
}

// The card lies over the story of the battle, which comes back with a press on a free slot.
void Bag::DescribeLoot() const {
    if (!lootCard) return;
    // A thing from the bag can be chosen while the loot is on show. It lies under another parent,
    // so the loot card closes and the take button is locked.
    const bool isLoot = Shown().combatResolutionToggle && currentItem->Parent() == combatItemsHolder && !IsBlank(currentItem);
    if (isLoot) lootCard->Describe(*currentItem, true);
    else lootCard->object.SetActive(false);
    if (combatTakeButton) combatTakeButton->interactable = isLoot;
}

void Bag::FetchCharacterItemStats() {
    UIState& shown = Shown();
    const Handle<Object> slot = Interface::Selected();
    const std::optional<int> number = slot ? SlotNumber(slot->name) : std::nullopt;
    HideCardButtons();
    if (shown.availabilityHighlighter) shown.availabilityHighlighter->Destroy();
    // Body slots count from 1 to Place::count, so the number less one is a child of
    // equipmentHolder. Anything else leaves the former choice in place, though its buttons are
    // hidden by now.
    if (!number || !shown.currentCharacter || *number < 1 || *number > Place::count) return;
    // Set before FillItemBoxes, which shows no card without characterStats.
    shown.characterStats = shown.currentCharacter->Get<EntityStats>();
    currentItem = currentlyClickedItem = shown.characterStats->equipmentHolder->Child(*number - 1);
    currentItemBase = RecordOf(currentItem);
    currentlySelectedItem = slot;
    currentBodySlotInt = *number - 1;
    PlaceItemHighlighter(slot);
    FillItemBoxes();
}

// ---- The card

void Bag::HideCard() {
    for (const Handle<Object>& part : {itemStatsDisplay, markForSaleButton, wieldTwoHandedButton}) Show(part, false);
    // The counterpart of FillItemBoxes, which hides the hero's figures to make room for the card.
    if (!duplicateOpen) ShowNumbers();
}

static void Write(const Handle<TextGraphic>& place, const std::string& text) {
    // A layout may lack some of the boxes. Where the text can be scrolled, the position is set
    // anew each time, so that scrolling in one item's text does not carry over to the next.
    if (!place) return;
    place->text = text;
    if (const Handle<ScrollView> view = place->object.GetInParents<ScrollView>()) view->SetVerticalPosition(1);
}

void Bag::FillItemBoxes() {
    UIState& shown = Shown();
    // Comes before the card is given up for a free place, because the buttons for taking and
    // putting in must follow that choice as well.
    if (shown.stashIsOpen && !IsFromWorld()) {
        Show(PartOfWindow(Take), currentItem && !IsBlank(currentItem) && stashItems.Contains(currentItem));
        Show(putInButton, MayPutIn());
    }
    if (!currentItem || IsBlank(currentItem) || !shown.characterStats) return HideCard();
    const Ref<ItemBase> item = RecordOf(currentItem);
    // The block stays on the record, so one is added only the first time the item is shown.
    if (item->itemAttributeModifiers.IsEmpty()) item->itemAttributeModifiers.Add(New<ItemAttributeModifier>());

    const bool isTrading = shown.shopping || shown.servicing || shown.brewing || shown.training;
    for (const Handle<Object>& numbers : {charStatsDisplay, charResistDisplay}) Show(numbers, false);
    // While trading, the card itself stays hidden, but its texts and buttons are filled all the
    // same.
    Show(itemStatsDisplay, !isTrading && !duplicateOpen);

    // Must come before anything is written: Of also works out the weapon's damage and may add
    // words of quality to the names.
    const ItemCardText text = ItemCardText::Of(*currentItem, *shown.characterStats, true);
    canCompare = bool(text.rival);
    Show(compareButton, canCompare);
    Write(weaponNameBoxText, text.Name());
    Write(materialBoxText, LocalizationHelper::GetItemInfo(NameOf(item->m_MaterialType), "ItemInfo_Main"));
    const List<Color>& colors = Variables().materialColor;
    // The number of the material is its index, so materialColor has to keep the order of the enum.
    // A material beyond the end of the list leaves the colour as it is.
    if (materialBoxText && int(item->m_MaterialType) < colors.Count()) materialBoxText->color = colors[int(item->m_MaterialType)];
    Write(unifiedInfoBox, text.Write());
    ShopBase::PutPrice(*item, Party().GetSharedSkill(shown.currentCharacter, "Barter", true, false), shown.shopping && IsFromBag(), KeepersShop().OrNull());
    ShowIcon(*item);
    ShowEffects(*item);
    ShowButtons(*item, text.IsReadable());
    ShowStackButtons(*item);
    if (!IsUnreadable(item)) return;
    // These lines undo part of what ShowButtons has just done and so must follow it. An item that
    // has been equipped before loses only the read button.
    Show(shown.readButton, false);
    if (item->hasBeenEquipped) return;                      // it is a hero's own
    if (equipButton) equipButton->object.SetActive(false);
    if (shown.availabilityHighlighter) shown.availabilityHighlighter->Destroy();
}

Ref<ItemBase> Bag::WornInstead(const EntityStats& hero, const ItemBase& item) const {
    const List<Ref<ItemBase>>& worn = hero.myWornEquipmentIB;
    // bodySlots and the worn records run side by side, so the index of the slot is the index of
    // the record; the shorter list sets the limit. The slot is found by its name, which has to
    // contain the name of the placement, and the first match wins. What can't be equipped never
    // enters the loop and gets nullptr.
    for (int place = 0; item.canBeEquipped && place < std::min(bodySlots.Count(), worn.Count()); ++place)
        if (Holds(bodySlots[place]->object.name, NameOf(item.m_BodyPlacement))) return worn[place];
    return nullptr;
}

// The better the quality, the later it is looked for. The names keep the words from now on.
void Bag::NameByQuality(ItemBase& item) {
    const auto praise = [&](const std::string& word) {
        // Of calls this each time a text is made, so a word that is there already must not be
        // added again. A honed and superior "Sword" becomes "Superior Honed Sword" the first time
        // and stays so.
        if (Holds(item.unidentifiedName, word)) return;
        for (std::string* name : {&item.unidentifiedName, &item.identifiedName}) *name = word + " " + *name;
    };
    for (const Ref<ItemAttributeModifier>& block : item.itemAttributeModifiers) {
        // A block gives one word of quality at most, and only to a weapon; "Superior" may be added
        // to any kind of item.
        const char* quality = block->modHoned > 0 ? "Honed" : block->modFine > 0 ? "Fine" : block->modExquisite > 0 ? "Exquisite" : nullptr;
        if (quality && item.m_ItemType == Type::Weapon) praise(quality);
        if (block->superior) praise("Superior");
    }
}

void Bag::ShowIcon(const ItemBase& item) const {
    if (!itemIcon) return;
    itemIcon->sprite = PictureOf(*currentItem);
    itemIcon->object.SetLocalScale({item.imageScale, item.imageScale, 1});
}

// ---- Its buttons

// Nobody throws away by mistake what is never found again.
static bool HoldsTreasure(const Object& thing) {
    const Handle<StashController> chest = thing.Get<StashController>();
    // One such thing inside is enough to keep the whole chest. Empty places are passed over, and a
    // thing without a StashController counts as holding nothing.
    if (chest) for (const Ref<ItemBase>& inside : chest->stashBase->myItems) if (inside && (inside->unique || !inside->canBeDiscarded)) return true;
    return false;
}

void Bag::ShowButtons(const ItemBase& item, bool canBeRead) const {
    UIState& shown = Shown();
    const EntityStats& hero = *shown.characterStats;
    const bool isWorn = currentItem->Parent() == hero.equipmentHolder, isFromBag = IsFromBag() && !isWorn;
    // A dropStash does not count as an open container here, so the buttons for using, reading and
    // selling remain while it is open.
    const bool isFist = item.charNaturalWeapon, isContainerOpen = shown.stashIsOpen && currentStashC && !currentStashC->dropStash;
    const bool mayHandle = MayHandleItems();                // in a battle, only in one's own turn
    if (equipButton) {
        equipButton->object.SetActive(item.canBeEquipped && isFromBag && shown.aMenuIsOpen());
        // A hero who falls short still sees the button but can't press it. Strength, agility and
        // whom the item is made for must all allow it.
        equipButton->interactable = mayHandle && Requirements::IsStrongEnough(hero, item) && item.agiReq <= hero.totalAGI && Requirements::IsMadeFor(hero, item);
    }
    if (unequipButton) {
        unequipButton->object.SetActive(item.canBeEquipped && isWorn && shown.aMenuIsOpen() && !isFist);
        unequipButton->interactable = mayHandle;
    }
    Show(consumeButton, item.consumable && isFromBag && !isContainerOpen);
    // The button stays in sight, but is locked out of turn and for a hero turned to stone.
    if (consumeButton) consumeButton->Get<Button>()->interactable = mayHandle && !hero.IsStone();
    Show(identifyButton, item.needsIdentification && !item.identified);
    if (identifyButtonTimer) identifyButtonTimer->itemBase = RecordOf(currentItem);
    Show(shown.readButton, canBeRead && !isContainerOpen);
    Show(trashIcon, item.canBeDiscarded && isFromBag && !HoldsTreasure(*currentItem));
    Show(markForSaleButton, item.canBeSold && isFromBag && !isContainerOpen);
    if (markForSaleButton) markForSaleButton->Child("Mark")->SetActive(item.markedForSale);

    // A bow always takes both hands, and so does a large weapon, unless the hero is a giant.
    const bool canChangeGrip = isWorn && currentItem->SiblingIndex() == Place::Weapon && item.m_ItemType == Type::Weapon && !isFist
        && (item.m_WeaponType == ItemBase::WeaponType::OneHanded || hero.useTwoHandedAsOne) && item.m_WeaponClass != ItemBase::WeaponClass::Bow && IsBlank(*Worn(Place::Shield));
    // The grip can change only on the weapon in hand, with nothing in the shield's place, as the
    // second hand has to be free.
    Show(wieldTwoHandedButton, canChangeGrip);
}

void Bag::MarkForSale() {
    if (!currentItemBase || !IsFromBag()) return;
    Goods::Mark(*currentItemBase);
    markForSaleButton->Child("Mark")->SetActive(currentItemBase->markedForSale);
}

// In other places of the bag, to be gathered into one stack
static bool HasMoreOf(const ItemBase& item) {
    // A full stack takes nothing more, so there is no use in looking for others. The item itself
    // lies in the bag too and is told apart by its address.
    if (item.numberInStack >= item.stackMax) return false;
    for (const Ref<ItemBase>& other : Party().inventoryItems)
        if (other.OrNull() != &item && other->prefabName == item.prefabName && other->m_MaterialType == item.m_MaterialType) return true;
    return false;
}

void Bag::ShowStackButtons(const ItemBase& item) {
    UIState& shown = Shown();
    // With the inventory window open during combat, isBattle is false, and stacks can be split and
    // gathered.
    const bool isBattle = shown.sceneController->inCombat && !shown.IsShown(shown.inventoryUIElements), isInWorld = shown.stashIsOpen && currentStashC && !currentStashC->dropStash;
    Show(shown.splitSetupGroup, item.numberInStack > 1 && IsFromBag() && !isBattle && !isInWorld);
    Show(collectItemsButton, IsFromBag() && !isBattle && HasMoreOf(item));
    // Half the stack, rounded down, is offered first: 3 out of 7. A single item would give 0, so
    // the lower limit makes it 1.
    amountToImpliment = Clamp(item.numberInStack / 2, 1, 9999);
    if (splitNumberDisplay) splitNumberDisplay->text = std::to_string(amountToImpliment);
}

// ---- What works on a weapon for a time

static std::string Without(std::string text, std::string_view part) {
    // The search starts over after each cut, so every occurrence goes. The part must not be empty:
    // it would be found forever and the loop would not end.
    for (std::size_t at; (at = text.find(part)) != text.npos;) text.erase(at, part.size());
    return text;
}

void Bag::ShowEffects(const ItemBase& item) const {
    if (!enchantHolder || !enchantTemplate) return;
    // Runs from the end, so that destroying one child does not shift those still to come. Child 0
    // is spared.
    for (int i = enchantHolder->ChildCount() - 1; i > 0; --i) enchantHolder->Child(i)->DestroyNow();
    static constexpr struct { const char* note; float ItemAttributeModifier::*damage; } damages[] = {
        {"War Song Damage", &ItemAttributeModifier::modMinDamage},    {"Fire Damage", &ItemAttributeModifier::modFireDamage},   {"Holy Damage", &ItemAttributeModifier::modHolyDamage},
        {"Poison Damage", &ItemAttributeModifier::modPoisonDamage},   {"Shock Damage", &ItemAttributeModifier::modShockDamage},
    };
    for (const Ref<StatChangeBase>& effect : item.statChangeBase) {
        if (!effect) continue;
        const Handle<Object> icon = enchantTemplate->object.Copy(enchantHolder);
        icon->Get<Image>()->sprite = Content::Load<Sprite>("Abilities/" + Without(effect->statChangeTitle, "Damage"));
        icon->SetActive(true);
        const Handle<TooltipController> tooltip = icon->Get<TooltipController>();
        if (!tooltip || effect->itemAttributeModifiers.IsEmpty()) continue;
        // Only the first block of the effect is read. A later kind of damage overwrites the note
        // of an earlier one, so a single kind is named, such as "Fire Damage: +4".
        for (const auto& [note, damage] : damages)
            if (const float more = (*effect->itemAttributeModifiers[0]).*damage; more > 0) tooltip->tooltipNote = LocalizationHelper::Say(note) + ": +" + NumberText(more);
    }
}

float Bag::GetTraitValues(const EntityStats& hero, std::string_view kind) const {
    float sum = 0;
    // The trait's invokeString without "mod" and "Magic" has to equal the kind exactly:
    // "modBowMagic" counts for "Bow". HeroBonus asks twice, once for the type of weapon and once
    // for its class.
    if (hero.skillsHolder) for (const Ref<TraitBase>& trait : hero.skillsHolder->myTraits) if (Without(Without(trait->invokeString, "mod"), "Magic") == kind) sum += trait->traitValue;
    return sum;
}
