#pragma once
#include "platform/Describe.h"

// What surrounds a character in battle, usually lent by a worn item.
class AuraBase : public Record {
    DESCRIBED(AuraBase)
    FIELD(std::string, skillName);  // items name it so
    FIELD(std::string, effectType);
    FIELD(std::string, auraName);   // its template: "Prefabs/Auras/" + auraName + "_1-1"
    FIELD(std::string, iconName);
    FIELD(int, soundIndex);         // among the spell sounds

    FIELD(int, minDamage);
    FIELD(int, maxDamage);
    FIELD(int, breakEffect);                // read by nobody
    FIELD(bool, onGoingEffect);
    FIELD(bool, onGoingDamage);
    FIELD(bool, followsCharacter, true);
    FIELD(bool, deployOnHit);       // settles on whom the carrier hits
    FIELD(bool, allowMultiples);
    FIELD(bool, initialDamage);     // hurts when it is placed

    FIELD(List<std::string>, modEffects, newList);  // names of the stats it changes
    FIELD(List<float>, modValues, newList);         // and by how much each
    FIELD(int, statTimer, 3);                       // in turns
};
