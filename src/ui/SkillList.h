#pragma once
#include "platform/Component.h"

class AbilityBase;
class CombatCycler;
class EntityStats;
class QuickSlotButton;

// All that the hero whose turn it is could do, laid out over the field: spells first, then abilities.
class SkillList : public virtual Component {
    DESCRIBED(SkillList)
    FIELD(Handle<Object>, spellButton);             // the second child marks spells that are too hard
    FIELD(float, spellAbilityButtonScale, 1);

    void GenerateSpellsAbilitiesCombat();           // opens the list, or closes it

private:
    struct Layout { Vec3 corner; float step, rightEnd, x = 0, y = 0; };
    void Open(CombatCycler& battle);
    void CloseEmpty(CombatCycler& battle);
    void ListSpells(const EntityStats& caster, const QuickSlotButton& pattern, Layout& layout) const;
    void ListAbilities(const EntityStats& caster, const QuickSlotButton& pattern, Layout& layout) const;
    Object& AddButton(const EntityStats& caster, const AbilityBase& skill, const QuickSlotButton& pattern, Layout& layout) const;
    void FrameFirst() const;
};
