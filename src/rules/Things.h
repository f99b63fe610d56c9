#pragma once
#include "platform/NumberText.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"

// Small questions that all windows with items ask.
namespace Things {

inline Ref<ItemBase> RecordOf(const Handle<Object>& thing) { return thing->Get<ItemHolder>()->itemBase; }
inline bool IsBlank(const Handle<Object>& thing) { return thing && thing->name == "blank_item"; }       // a free place
inline bool IsBlank(const ItemBase& item) { return item.prefabName == "blank_item"; }
inline bool Holds(std::string_view text, std::string_view part) { return text.find(part) != text.npos; }

// The name of a slot tells its place on the page: 3 for "ItemInvSlot-3", and -3 for "ItemInv_Slot--3", which lies on a page
// before it. None for what is no slot.
inline std::optional<int> SlotNumber(std::string_view name) {
    const std::size_t dash = name.find('-');
    if (dash == name.npos) return std::nullopt;
    name.remove_prefix(dash + 1);
    const bool isBefore = name.starts_with('-');
    const std::optional<int> number = ReadWhole(name.substr(isBefore, name.find('-', isBefore) - isBefore));
    return isBefore && number ? -*number : number;
}

// Weapons and shields in somebody's hands look different from what they are in a bag.
Ref<Sprite> PictureOf(const Object& thing);

} // namespace Things
