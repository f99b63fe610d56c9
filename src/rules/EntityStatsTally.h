#pragma once
#include "rules/EntityStatsIcons.h"

class TextGraphic;

// Counts what its things and effects do for it. Nobody adds a bonus to the "mod" fields: whoever changes what it wears, what
// works on it, its level or its attributes calls CalculateEquipmentBonuses, and all is counted anew.
class EntityStatsTally : public EntityStatsIcons {
    DESCRIBED(EntityStatsTally, EntityStatsIcons)

    void CalculateEquipmentBonuses();       // and everything that follows: all numbers are right when it returns

    // ---- Its steps

    void CalculateWornEquipment();          // the lists of things worn, from the twelve places
    void CalculateSets();                   // three pieces of a set lend its bonus to each piece

    // Adds one block. `thisItem` is the item that holds it, or none for an effect's. Blocks of an unidentified item and of a moon
    // that is down do not count.
    void TallyAttributeModifiers(const Ref<ItemAttributeModifier>& newItemAttributeModifier, Handle<Object> item, const Ref<ItemBase>& thisItem);

    void CalculateResonance();              // a necklace resounds with every other thing of its material

    // Things that are too heavy no longer count, those that have become light enough count again; then all is counted once more,
    // until nothing changes. Not while a menu is open.
    void CheckForSTRReqFailures();

    bool AssessChilled() const;             // bosses never are
    void CalculateCharms();                 // adds the charms of the whole party
    void AddSetsToStats() {}                // CalculateSets has done it

private:
    void ForgetBonuses();
    void AddWornItems();
    void AssessWeapon();
    void AddEffects();
    void AddEffect(Handle<StatChange> effect);
    void AddSpellLevel(const std::string& spell) const;
    void AddSkillLevels(const Ref<ItemAttributeModifier>& block, const Ref<ItemBase>& item);
    void WieldWithBothHands();
    void LendSetBonus(std::string_view set) const;
    bool DropWhatIsTooHeavy(const List<Ref<ItemBase>>& dropped) const;

    bool isSettling = false;                // CheckForSTRReqFailures is at work
};
