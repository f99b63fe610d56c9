#pragma once
#include "exploration/PartyFollowing.h"

class StatChangeBase;

// How the party recovers while time passes, and how long things work on it.
class PartyHealing : public PartyFollowing {
    DESCRIBED(PartyHealing, PartyFollowing)
    void HealStats();                               // one step of the clock: wounds, mana, then everything that works for a time
    void CycleDownEffects();
    void AssessMaxDrainStats();                     // the party's life and mana together, and the most that they can be
    void AssessDrainStats();                        // without what is lent, and without the most

    // At once, by a part of each hero's own maximum, but by 1 at least. The fallen rise. `effectsToo` also frees from stone, fear,
    // flames and the like.
    void SetPartyHealth(float healPercentage, bool magicToo, bool effectsToo, bool flash);

    // Something that worked on a hero, or on an item, goes on after the game was loaded.
    void RegenerateStatChanges(Handle<EntityStats> entityStats, Handle<class ItemHolder> thisItemHolder, const Ref<StatChangeBase>& SB);

private:
    struct Step;
    void HealWounds(int slot, Step& step);
    void RestoreMana(EntityStats& stats, Step& step) const;
    void Revive(int slot);
    void ShowAlive(int slot) const;
};
