#pragma once
#include "rules/EntityStatsDerived.h"

// The small icons beside the numbers of the character sheet, which tell where bonuses come from. Only the party has them.
class EntityStatsIcons : public EntityStatsDerived {
    DESCRIBED(EntityStatsIcons, EntityStatsDerived)

    void FlushIcons();                  // all of them, whoever they belong to

    // A bonus comes from an effect, or from a block of an item. Items of one kind share an icon, which gets another line.
    // Nothing happens while the sheet does not show the numbers.
    void AddApplicableIcon(Handle<Object> whereToPutIcon, Handle<StatChange> thisStat, const Ref<ItemAttributeModifier>& thisModifier,
                           const Ref<ItemBase>& thisItemBase, float statValue);

protected:
    bool IsInParty() const;             // by its object
    bool ShowsIcons() const;

private:
    std::string TellOfItem(const ItemBase& item, bool isEnchanted, float amount) const;
    std::string TellOfEffect(const StatChange& effect, float amount) const;
};
