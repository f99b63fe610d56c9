#pragma once
#include "combat/HitAttempts.h"

// Spells: none ever misses, but whoever resists takes half.
class HitSpells : public HitAttempts {
    DESCRIBED(HitSpells, HitAttempts)
    // One spell for each attacker, on every defender. `attachEffect` is what it leaves behind: "Fire", or nothing. `zeroDamage`: it is
    // not meant to hurt. With `deathBlow` it kills; `overrideDmg` is a fixed damage, and 0 none.
    void AttemptMagic(const List<Ref<SpellBase>>& currentSpells, bool attemptEnd, const std::string& attachEffect, bool applyEffect, float thisDmgMod,
                      bool zeroDamage, bool deathBlow, float overrideDmg, float endDelay, bool updateSpellLvl);
    Routine AddDelay(float amountToDelay);                          // and the turn ends

    // What a spell does by itself, added to spellDamage. Both give how much the defender's resistances count in its throw.
    float AssessPhysicalSpellTypes(const SpellBase& spellBase, const EntityStats& entityStats);
    float AssessSpellTypes(const SpellBase& spellBase, const EntityStats& entityStats);
};
