#pragma once
#include "spells/SpellFamily.h"

// Those who call others to their side. Whoever comes fights by itself for the side of its caller.
class SummonFamily : public SpellFamily {
    DESCRIBED(SummonFamily, SpellFamily)
protected:
    bool CallsForHeroes() const { return Battle().heroesList.Contains(Battle().currentEntity); }
    int CountSummoned(bool vermin) const;                           // that live, for the heroes
    static bool IsVermin(const CombatController& creature);

    // Free tiles beside the caster, in any order
    List<Vec3> FindRoom() const;

    // It stands at `from` and goes to the tile. None if there is no such creature.
    Handle<CombatController> Bring(const std::string& kind, Vec3 from, Vec3 tile, float bonus) const;
    void Shine(const CombatController& arrival) const;             // out of a beam of light
    Routine Settle(List<Handle<CombatController>> arrivals) const;          // they have come to rest, and look at their opponents

    void ChooseElse() const;                                        // nothing was called: whoever plays by itself does something else
    bool RefuseSummoned() const;                                    // who was called itself calls nobody
};
