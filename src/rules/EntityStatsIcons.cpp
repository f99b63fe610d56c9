/*
 * Puts small icons with tooltips beside the numbers of the character sheet, telling which item or
 * effect a bonus comes from. ShowBonusIcons goes through the shownBonuses that the last count left
 * behind and hands each to AddApplicableIcon, which copies a template or adds a line to an icon
 * already there. The places for icons are shared by the whole party, so FlushIcons empties them
 * first. Nothing here changes a stat.
 */
#include "rules/EntityStats.h"
#include "combat/GFStatusIcons.h"
#include "core/HeroBase.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "lifecycle/SettingsController.h"
#include "platform/Content.h"
#include "platform/Label.h"
#include "platform/NumberText.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "text/LocalizationHelper.h"
#include "ui/Bag.h"
#include "ui/TooltipController.h"
#include "ui/UIState.h"

using LocalizationHelper::Say;

static constexpr std::string_view gold = "<color=#FFE017>", white = "<color=#FFFFFF>";

bool EntityStats::IsInParty() const { return Party().partyMembers.Contains(object); }
bool EntityStats::ShowsIcons() const { return IsInParty() && Shown().displayInventory && Shown().showingStats; }

// At once: the places must be free for the icons to come.
void EntityStats::FlushIcons() {
    // Gathered first and destroyed afterwards, so that no list of children shrinks while it is
    // being walked.
    destroyUs.Clear();
    for (const Handle<Object>& holder : Shown().Bags().allIconPositions)
        for (const Handle<Object>& icon : holder->Children()) destroyUs.Add(icon);
    for (int i = destroyUs.Count() - 1; i >= 0; --i) destroyUs[i]->DestroyNow();
}

// Someone outside the party leaves the shared places alone. A member clears them even while the
// sheet is closed, but fills them only when it shows the numbers.
void EntityStats::ShowBonusIcons() {
    if (!IsInParty()) return;
    FlushIcons();
    if (!ShowsIcons()) return;
    for (const ShownBonus& bonus : shownBonuses) {
        const Handle<TextGraphic> box = Shown().Bags().*bonus.box;
        if (box && box->object.ChildCount() > 0) AddApplicableIcon(box->object.Child(0), bonus.effect, bonus.block, bonus.item, bonus.amount);
    }
}

// ---- One more bonus

// "UI_buff_weapon_enchanted_1-1"
static std::string IconOf(const ItemAttributeModifier& block, const ItemBase& item) {
    const std::string kind = item.m_ItemType == ItemBase::ItemType::Weapon ? "weapon_" : item.m_ItemType == ItemBase::ItemType::Armor ? "armor_" : "item_";
    return "UI_buff_" + kind + (block.enchantment ? "enchanted_" : "") + "1-1";
}

// Only the kind has to agree: "UI_buff_weapon_1-1" also finds "UI_buff_weapon_enchanted_1-1", and
// both items then share the icon that came first. The result is empty when the holder has none of
// that kind.
static Handle<Object> FindIconOfKind(const Object& holder, const std::string& iconName) {
    for (const Handle<Object>& icon : holder.Children())
        for (const char* kind : {"weapon", "item", "armor"})
            if (iconName.find(kind) != iconName.npos && icon->name.find(kind) != icon->name.npos) return icon;
    return {};
}

void EntityStats::AddApplicableIcon(Handle<Object> whereToPutIcon, Handle<StatChange> thisStat, const Ref<ItemAttributeModifier>& thisModifier,
                                         const Ref<ItemBase>& thisItemBase, float statValue) {
    if (!ShowsIcons()) return;
    const bool isItem = thisModifier && thisItemBase;
    const std::string iconName = isItem ? IconOf(*thisModifier, *thisItemBase) : "UI_buff_";
    // An effect decides the look by its statModType, even if a block is given too.
    const std::string look = "Prefabs/Effects/Buffs/" + (thisStat ? "UI_" + thisStat->SB->statModType : iconName);
    if (!Content::HasTemplate(look)) return;            // what traits do has none
    const Handle<Object> source = Content::Template(look);

    Handle<Object> icon = isItem ? FindIconOfKind(*whereToPutIcon, iconName) : nullptr;
    if (icon) icon->Get<TooltipController>()->tooltipNote += "\n";
    else {
        // Each child already in the place moves the next icon 20 units aside before scaling: with
        // three there, the fourth stands at 60.
        const float aside = Shown().canvasScale * float(whereToPutIcon->ChildCount() * 20) * Tracker::ST->settingsController->dpiValue;
        icon = source->Copy(whereToPutIcon->Position() + Vec3(aside, 0), whereToPutIcon);
        icon->SetLocalScale({16, 16, 16});
    }
    // FindIconOfKind goes by this name when the next item comes.
    if (thisModifier) icon->name = iconName;

    TooltipController& tooltip = *icon->Get<TooltipController>();
    tooltip.alwaysOnBot = true;
    const float amount = std::abs(HalfEven(statValue));         // a penalty reads like a bonus
    if (thisStat) tooltip.tooltipNote += TellOfEffect(*thisStat, amount);
    if (thisItemBase) {
        tooltip.tooltipNote += TellOfItem(*thisItemBase, isItem && thisModifier->enchantment, amount);
        // An item that this entity does not wear, such as another member's charm, gets its line
        // but no highlighted slot.
        if (const int place = myWornEquipmentIB.IndexOf(thisItemBase); place >= 0) {
            tooltip.highlighterReference.Add(Shown().Bags().bodySlots[place]->object);
            tooltip.showReferenceSlot = true;
        }
    }
}

// An engraved name goes before the identified one, and neither is told until the item is
// identified.
std::string EntityStats::TellOfItem(const ItemBase& item, bool isEnchanted, float amount) const {
    const bool isKnown = !item.needsIdentification || item.identified;
    const std::string name = isKnown ? LocalizationHelper::GetComplexItemName(item.engravedName.empty() ? item.identifiedName : item.engravedName, "ItemInfo_Main")
                                     : LocalizationHelper::GetItemInfo(item.unidentifiedName, "ItemInfo_Main");
    return std::string(isEnchanted ? gold : white) + name + "</color>: +" + NumberText(amount);
}

// Most effects are named after the ability or spell that they come from, others after what they do, and those of potions after an attribute.
static std::string NameOfEffect(const StatChange& effect) {
    const std::string& title = effect.SB->statChangeTitle;
    for (const std::string& name : {Parser::GetDeedName(title), GF::NameOfState(effect)}) if (!name.empty()) return name;
    return LocalizationHelper::GetItemInfo(title, "ItemInfo_Main");
}

// The caster's line is left out when there is no caster or it has no stats. Party members go by
// their hero's name, others by a looked-up display name.
std::string EntityStats::TellOfEffect(const StatChange& effect, float amount) const {
    std::string note = std::string(gold) + NameOfEffect(effect) + "</color>: +" + NumberText(amount);
    if (const Handle<EntityStats> caster = effect.caster ? effect.caster->Get<EntityStats>() : nullptr)
        note += "\n" + Say("Cast by") + ": " + (caster->IsInParty() ? caster->heroBase->ShownName() : LocalizationHelper::GetEntityNames(caster->displayName, "EntityNames_Main"));
    return note + "\n" + Say("Rounds Left") + ": " + NumberText(effect.SB->statTimer);
}
