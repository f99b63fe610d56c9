#pragma once
#include "core/SpellBase.h"
#include "magic/SpellDetails.h"

// Spells that work outside battles are found by their names, and nobody else is told of them. Each is a pair of operations:
//
//     HealConditions      offers those whom it would help
//     Heal                works on those who were chosen, and says that it has: then it is paid
class FieldMagic : public Component {
    DESCRIBED(FieldMagic)
    static bool Has(const std::string& spell);
    static void Perform(Object& host, const std::string& step);

protected:
    SpellDetails& Cast() const { return *Get<SpellDetails>(); }
    const SpellBase& Spell() const { return *Cast().thisSpell; }
    EntityStats& Caster() const { return *Cast().casterStats; }
    const List<Handle<EntityStats>>& Chosen() const { return Cast().confirmedCharacters; }

    void Offer(bool (*isHelped)(const EntityStats& hero)) const;
    float Growth() const;                                           // levels above the first, as far as the caster wants them
    float SchoolBonus() const;
    void Works(int sound) const;                                    // it is heard, and the caster practises
    static void Glow(EntityStats& hero, Color color);
};
