#pragma once
#include "platform/Component.h"

// What combatants can do in a battle.
class CombatAbilities : public Component {
    DESCRIBED(CombatAbilities)
    FIELD(List<float>, distancesToTargets, newList);        // of what was last put in order by distance
    FIELD(bool, activelySummoning);                         // creatures are on their way onto the field

    void EmptyHighlightHolder();
    Routine PopInIcon(Handle<Object> iconToPop, float speed, Vec3 destinationSize);
    // The spell hits whoever is its target by then.
    Routine DelayMagicAttack(Ref<class SpellBase> thisSpell, float timeToExecute, std::string effectName, bool applyEffect, bool attemptEnd, float endDelayTime);
};
