#pragma once
#include "platform/Component.h"

// Magic outside battle.
class SpellDetails : public Component {
    DESCRIBED(SpellDetails)
    FIELD(bool, castingSpell);
    FIELD(List<Handle<class EntityController>>, interactableEntities, newList);     // whom the present spell may be cast on
    FIELD(List<Handle<Object>>, objectSpells, newList);             // that stand in the scene
    List<Routine> environmentConditionSpells{newList};              // what spells have begun in the scene
    FIELD(float, longstrideTimer, 1);               // below 1 while the spell works, as the next
    FIELD(float, etherwalkTimer, 1);
    FIELD(float, longstrideSpeed);

    void CancelSpellsCasting();
    void ResetBasicOutlines();
    void InitateSpellOCharacter(List<Handle<class EntityStats>> spellTheseCharacter);       // the spell that waits for whom it is meant
};
