#pragma once
#include "combat/HitAttempts.h"

// Spells: none ever misses, but whoever resists takes half.
class HitSpells : public HitAttempts {
    DESCRIBED(HitSpells, HitAttempts)
    // One spell for each attacker, on every defender. `attachEffect` is what it leaves behind: "Fire", or nothing. `zeroDamage`: it is
    // not meant to hurt. `overrideDmg` is a fixed damage, and 0 none. With `deathBlow` it takes all life, from those who resist a
    // quarter; with an override of 999999 all life from them too.
    void AttemptMagic(const List<Ref<SpellBase>>& currentSpells, bool attemptEnd, const std::string& attachEffect, bool applyEffect, float thisDmgMod,
                      bool zeroDamage, bool deathBlow, float overrideDmg, float endDelay, bool updateSpellLvl);
    Routine AddDelay(float amountToDelay);                          // and the turn ends

    // What a spell does by itself, added to spellDamage. Both give how much the defender's resistances count in its throw.
    float AssessPhysicalSpellTypes(const SpellBase& spellBase, const EntityStats& entityStats);
    float AssessSpellTypes(const SpellBase& spellBase, const EntityStats& entityStats);

private:
    struct Casting;
    void Cast(const Casting& casting);
    void AddNeighbours();
    int TakeRepeats(int place) const;
    void Enchant(const Casting& casting, int place, int hits);
    float Throw(const Casting& casting, int place);
    float Damage(int place);
    void Show(const Casting& casting, int place);
    void LeaveEffect(const std::string& effect);
};
