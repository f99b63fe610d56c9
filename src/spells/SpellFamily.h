#pragma once
#include "abilities/AbilityFamily.h"
#include "core/SpellBase.h"

// Spells share how they look up what the caster knows of them, whom they offer, and how they are paid.
class SpellFamily : public AbilityFamily {
    DESCRIBED(SpellFamily, AbilityFamily)
protected:
    List<Ref<SpellBase>> CastersSpells() const;
    Ref<SpellBase> Spell(const std::string& name) const;            // none: the caster does not know it
    using AbilityFamily::Level;
    static float Level(const SpellBase& spell);                     // with what is lent, but not above its cap
    float SchoolBonus(const SpellBase& spell) const;                // of the caster, who may be at home in its school
    void PayForSpell(const std::string& name) const;                // and learns

    void AimAt(const SpellBase& spell) const;                       // its reach, before anybody is offered
    void Await(bool isForFriends) const;                            // a press
    void Take() const;                                              // the press: whom it offered is forgotten
    void TryAgain(const std::string& name) const;                   // another press; whoever plays by itself does something else
    void ChooseAnother() const;                                     // whoever plays by itself, as the chosen target needs no help

    EntityStats& Touch(const struct Cue& sound, Color glow) const;     // the first defender, with the gesture of casting
    void Restore(EntityStats& target, float amount) const;          // its life; below 0 it is harmed
};
