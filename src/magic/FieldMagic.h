#pragma once
#include "core/SpellBase.h"
#include "magic/SpellDetails.h"

// Spells that work outside battles are found by their names, and nobody else is told of them. Most are a pair of operations:
//
//     HealConditions      offers those whom it would help
//     Heal                works on those who were chosen, and says that it has: then it is paid
//
// Those that are for everybody (`allTarget` in the catalogue) need no first one.
class FieldMagic : public Component {
    DESCRIBED(FieldMagic)
    static bool Has(const std::string& spell);
    static void Perform(Object& host, const std::string& step);

protected:

    SpellDetails& Cast() const { return *Get<SpellDetails>(); }
    SpellBase& Spell() const { return *Cast().thisSpell; }
    EntityStats& Caster() const { return *Cast().casterStats; }
    const List<Handle<EntityStats>>& Chosen() const { return Cast().confirmedCharacters; }

    void Offer(bool (*isHelped)(const EntityStats& hero)) const;
    bool Reaches(const Object& thing) const;                        // spells for things in the scene
    void Mark(const Object& thing) const;                           // it may be chosen
    float Growth() const;                                           // levels above the first, as far as the caster wants them
    float SchoolBonus() const;
    void Works(const struct Cue* sound = nullptr) const;          // it is heard, and the caster practises
    void Teach(float share) const;                                  // spells that last teach more than others, once they have run their course

    // In the place of what an earlier cast began or made
    void Begin(Routine& run, const Routine& next, bool endsWithScene = false) const;
    void Keep(Object& thing) const;
    Routine ProgressSpellLearnTimer(float SpellDetails::*progress, float seconds) const;          // from 0 to 1, gently

    static void Glow(EntityStats& hero, Color color);
};
