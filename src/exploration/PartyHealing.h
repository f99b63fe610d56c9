#pragma once
#include "exploration/PartyFollowing.h"

// How the party recovers while time passes.
class PartyHealing : public PartyFollowing {
    DESCRIBED(PartyHealing, PartyFollowing)
    void HealStats();                               // one step of the clock: wounds, mana, then everything that works for a time
    void CycleDownEffects();
    void AssessMaxDrainStats();                     // the sums of all members
    void AssessDrainStats();

    // An effect of a saved game works again: on a character, or on a thing it wears.
    void RegenerateStatChanges(Handle<class EntityStats> thisES, Handle<class ItemHolder> thisItemHolder, const Ref<class StatChangeBase>& SB);
};
