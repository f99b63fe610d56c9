/*
 * Decides whether two things may change places and clears the hero's hands for it. MayChangePlaces
 * checks the slots first, then the hero's strength, agility and fitness for the item, and last
 * lets PrepareHands apply the rules for shield, bow, arrows and weapons. The rules share the
 * usingTwoHanded mark of each item and the weapon and shield places of the hero on show. They
 * change these as they go, and nothing is put back when a later rule refuses.
 */
#include "ui/Bag.h"
#include "combat/CombatController.h"
#include "core/Services.h"
#include "exploration/PartyController.h"
#include "platform/Content.h"
#include "platform/Graphic.h"
#include "platform/Widgets.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemRequirements.h"
#include "rules/Things.h"
#include "ui/UIState.h"
#include "world/EntityController.h"

using Place = EntityStats::Place;
using Type = ItemBase::ItemType;
using Hands = ItemBase::WeaponType;
using namespace Things;

namespace {

// Some weapons are shields, too.
bool IsShield(const ItemBase& item) { return item.m_ItemType == Type::Shield || item.m_ItemType == Type::WeaponShield; }
bool IsArrow(const ItemBase& item) { return item.m_ItemType == Type::Arrow; }
// A WeaponShield passes this test as well as IsShield, so in PrepareHands one item can set off
// both the shield rule and a weapon rule.
bool IsWeapon(const ItemBase& item, Hands hands) {
    return (item.m_ItemType == Type::Weapon || item.m_ItemType == Type::WeaponShield) && item.m_WeaponType == hands;
}

} // namespace

// Needs a hero on show. An empty place is expected to hold a blank item, not null: callers use the
// result without a check and ask IsBlank.
Ref<ItemBase> Bag::Worn(int place) const { return RecordOf(Shown().characterStats->equipmentHolder->Child(place)); }

// ---- Places

// "Any" fits wherever no hand is needed.
bool Bag::CheckSlotRequirement(const ItemBase& item, std::string_view slot) const {
    const bool fitsAnywhere = item.m_BodyPlacement == ItemBase::BodyPlacement::Any;
    // A blank item fits every slot, because a worn thing that is laid into an empty slot gets the
    // blank in exchange.
    return item.m_ItemType == Type::Blank || Holds(slot, NameOf(item.m_BodyPlacement)) || (fitsAnywhere && !Holds(slot, "Weapon") && !Holds(slot, "Shield"));
}

// Its own place, or the last free one of those that fit; below 0 there is none.
int Bag::PlaceFor(const ItemBase& item) const {
    const bool fitsAnywhere = item.m_BodyPlacement == ItemBase::BodyPlacement::Any;
    int found = -1;
    // An item with its own place stops at the first slot that fits, even an occupied one. An "Any"
    // item runs to the end and keeps the last free slot: with 2 and 5 free it gets 5. The same
    // number indexes the slots and the worn things, so both must stay in the same order.
    for (int place = 0; place < bodySlots.Count() && (fitsAnywhere || found < 0); ++place)
        if (!IsBlank(item) && CheckSlotRequirement(item, bodySlots[place]->object.name) && (!fitsAnywhere || IsBlank(*Worn(place)))) found = place;
    return found;
}

Handle<Object> Bag::PlaceAvailabilityHighlighter() {
    UIState& shown = Shown();
    // The old mark goes before any of the early returns, so none is left behind for an item that
    // cannot be worn.
    if (shown.availabilityHighlighter) shown.availabilityHighlighter->Destroy();
    if (!currentItem || !shown.characterStats) return {};
    const ItemBase& item = *RecordOf(currentItem);
    const EntityStats& hero = *shown.characterStats;
    const int place = PlaceFor(item);
    if (place < 0) return {};
    // Set before the hero's requirements are tested, so it names the place even if the item turns
    // out to be unwearable.
    currentBodySlotInt = place;
    if (!Requirements::IsStrongEnough(hero, item) || item.agiReq > hero.totalAGI || !Requirements::IsMadeFor(hero, item)) return {};

    const Handle<Object> slot = bodySlots[place]->object;
    if (slot == currentlySelectedItem) return slot;         // it is worn there
    shown.availabilityHighlighter = Content::Template("Prefabs/Highlighters/availability_highlighter")->Copy(slot);
    shown.availabilityHighlighter->SetActive(true);
    Element::Of(*shown.availabilityHighlighter)->anchoredPosition = {};
    const Vec3 scale = slot->LocalScale();                  // of the picture: its frame has none
    // The inverse cancels the scale of the slot the mark hangs on: 0.8 × 1.25 = 1.
    shown.availabilityHighlighter->SetLocalScale({1 / scale.x, 1 / scale.y, 1});
    return slot;
}

// ---- Who can wear it

// With both hands, strength alone decides.
bool Bag::CanPutOn(ItemBase& item) const {
    // If an item asks for strength 12 in one hand and 8 in both, a hero with 12 still needs the
    // agility, one with 8 to 11 takes it in both hands, and one with 7 is refused.
    const EntityStats& hero = *Shown().characterStats;
    if (IsBlank(item)) return true;
    if (!Requirements::IsMadeFor(hero, item)) return false;
    if (hero.totalSTR >= Requirements::StrengthFor(item, false)) return hero.totalAGI >= item.agiReq;
    if (hero.totalSTR < Requirements::StrengthFor(item, true)) return false;
    // Marks the item and answers true in one go. The mark is set although the move may still be
    // refused later.
    return item.usingTwoHanded = true;
}

bool Bag::MayChangePlaces(const End& first, const End& second) {
    // A move from the bag to the body gives one entry, a move between two body places gives two,
    // and one within the bag gives none.
    std::vector<Entry> entries;                             // onto the body
    if (second.isWorn) entries.push_back({*first.item, *second.item});
    if (first.isWorn) entries.push_back({*second.item, *first.item});
    // The slots are checked before anything is changed, so a thing in the wrong place is refused
    // without touching the hands.
    if (first.isWorn && !CheckSlotRequirement(*second.item, first.slot->name)) return false;
    if (second.isWorn && !CheckSlotRequirement(*first.item, second.slot->name)) return false;
    const bool isBetweenPlaces = first.isWorn && second.isWorn;         // it is worn already
    // PrepareHands has to stand last: it may take things off, which must not happen for an item
    // that the hero cannot wear.
    return (isBetweenPlaces || std::ranges::all_of(entries, [this](const Entry& e) { return CanPutOn(e.comes); })) && PrepareHands(entries, first, second);
}

// ---- Two hands

void Bag::TakeOff(int place) {
    const Handle<Object> thing = Shown().characterStats->equipmentHolder->Child(place);
    const Ref<ItemBase> item = Worn(place);
    // Callers need not check whether the place is filled; an empty one is left as it is.
    if (IsBlank(*item)) return;
    RemoveSetBonuses(*item);
    SendItemToSharedInventory(FindBlankSlotInSharedInv(Party().inventoryHolder), thing, item);
}

// The order matters: each rule sees what the one before it has left in the hands.
bool Bag::PrepareHands(const std::vector<Entry>& entries, const End& first, const End& second) {
    // Gives the first entry that passes, or null. The pointer leads into the caller's list and
    // lasts as long as that does.
    const auto find = [&](auto&& test) { const auto it = std::ranges::find_if(entries, test); return it == entries.end() ? nullptr : &*it; };
    if (find([](const Entry& e) { return IsShield(e.comes) && !e.comes.overrideShieldUse; }) && !FreeHandForShield()) return false;
    FreeHandsForBow(entries, first, second);
    // Reads the weapon place after the rules above have run, so arrows are refused if no bow is in
    // the hand by then.
    if (find([](const Entry& e) { return IsArrow(e.comes); }) && Worn(Place::Weapon)->m_WeaponType != Hands::Ranged) return false;
    if (const Entry* entry = find([](const Entry& e) { return IsWeapon(e.comes, Hands::OneHanded); })) {
        entry->goes.usingTwoHanded = false;
        if (!TakeInOneHand(entry->comes)) return false;
    }
    if (const Entry* entry = find([](const Entry& e) { return IsWeapon(e.comes, Hands::TwoHanded) && !e.goes.overrideShieldUse; })) TakeInBothHands(*entry);
    return true;
}

// A bow never gives way to a shield. Another weapon does, unless one hand is enough for it.
bool Bag::FreeHandForShield() {
    const EntityStats& hero = *Shown().characterStats;
    ItemBase& weapon = *Worn(Place::Weapon);
    if (IsWeapon(weapon, Hands::Ranged)) {
        if (unequipButton) unequipButton->object.SetActive(false);
        return false;
    }
    // A large weapon goes unless the hero wields such weapons in one hand. A weapon held in both
    // hands is shifted to one if strength allows, otherwise it goes too. One already held in a
    // single hand, or no weapon at all, stays as it is.
    const bool isLarge = IsWeapon(weapon, Hands::TwoHanded);
    if (isLarge && !hero.useTwoHandedAsOne) TakeOff(Place::Weapon);
    else if ((isLarge || IsWeapon(weapon, Hands::OneHanded)) && weapon.usingTwoHanded) {
        if (hero.totalSTR >= Requirements::StrengthFor(weapon, false)) weapon.usingTwoHanded = false;
        else TakeOff(Place::Weapon);
    }
    return true;
}

// Only arrows go with a bow, and they go where it goes.
void Bag::FreeHandsForBow(const std::vector<Entry>& entries, const End& first, const End& second) {
    const ItemBase &one = *first.item, &other = *second.item;
    const bool isOneBow = IsWeapon(one, Hands::Ranged), isOtherBow = IsWeapon(other, Hands::Ranged);
    if (std::ranges::any_of(entries, [](const Entry& e) { return IsWeapon(e.comes, Hands::Ranged) && !e.goes.overrideShieldUse; })) {
        // The shield place is left alone when one bow replaces another, so that the arrows stay,
        // and when arrows are themselves part of the move.
        if (!IsArrow(one) && !IsArrow(other) && !(isOneBow && isOtherBow)) TakeOff(Place::Shield);
    } else if (((isOneBow && !second.isWorn) || (isOtherBow && !first.isWorn)) && !IsArrow(other) && IsArrow(*Worn(Place::Shield))) {
        // The bow leaves the body here, and the arrows worn with it follow into the shared
        // inventory.
        TakeOff(Place::Shield);
    }
}

bool Bag::TakeInOneHand(ItemBase& weapon) {
    // Clears a mark left from earlier wear; it is set again below only if strength demands it.
    // Needing 12 in one hand and 8 in both, a hero with 10 loses the shield and holds the weapon
    // in both hands.
    weapon.usingTwoHanded = false;
    if (Shown().characterStats->totalSTR >= Requirements::StrengthFor(weapon, false)) return true;
    // The refusal comes before TakeOff, so a hero who is too weak keeps the shield.
    if (Shown().characterStats->totalSTR < Requirements::StrengthFor(weapon, true)) return false;
    TakeOff(Place::Shield);
    return weapon.usingTwoHanded = true;
}

void Bag::TakeInBothHands(const Entry& entry) {
    if (Shown().characterStats->useTwoHandedAsOne) {
        entry.comes.usingTwoHanded = entry.goes.usingTwoHanded = false;
    } else if (!IsBlank(*Worn(Place::Shield))) {
        TakeOff(Place::Shield);
        // The fighter keeps its own handles to the shield. They are emptied along with the place,
        // or it would still count on a shield that lies in the bag.
        CombatController& fighter = *Shown().characterStats->entityController->combatController;
        fighter.myShield = {};
        fighter.shieldController = {};
    }
}

void Bag::RemoveSetBonuses(const ItemBase& item) const {
    // Only the blocks that carry a set name go; the item's own modifiers have none and stay. A
    // piece outside any set is not touched.
    if (!item.setName.empty()) item.itemAttributeModifiers.RemoveIf([](const Ref<ItemAttributeModifier>& block) { return !block->setName.empty(); });
}

// Whoever is too weak for one hand keeps to both.
void Bag::ToggleWeildTowHanded() {
    const ItemBase& inOtherHand = *Worn(Place::Shield);
    // A filled shield place rules out the change, unless the thing there has overrideShieldUse.
    if (!currentItem || (!IsBlank(inOtherHand) && !inOtherHand.overrideShieldUse)) return;
    ItemBase& weapon = *RecordOf(currentItem);
    // From one hand it always goes to both. Back to one it goes only with enough strength: at 10
    // of 12 needed the mark stays true.
    weapon.usingTwoHanded = !weapon.usingTwoHanded || Shown().characterStats->totalSTR < Requirements::StrengthFor(weapon, false);
    UIState& shown = Shown();
    Bag& bags = shown.Bags();
    bags.PopulatePersonalInventory();
    bags.FillStatBoxes();
    bags.FillItemBoxes();
}
