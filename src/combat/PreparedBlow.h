#pragma once
#include "abilities/CombatAbilities.h"
#include "combat/CombatCalculator.h"
#include "combat/CombatCycler.h"

// What somebody has chosen and prepared is for its own blow: wards and motes that strike meanwhile take nothing from it, and gain nothing.
// It waits while this lives.
class PreparedBlow {
    template <class T> struct Kept {
        explicit Kept(T& place) : place(place), value(place) {}
        ~Kept() { place = value; }
        T& place;
        const T value;
    };
    CombatCycler& battle;
    CombatAbilities& mods = *battle.combatAbilities;
    CombatCalculator& hits = *battle.combatCalculator;
    Kept<float> toHit{mods.addToHitMod}, damage{mods.addDamageMod}, factor{mods.multDamageMod}, fromBehind{mods.backstabMod};
    Kept<float> promise{hits.bonusDamageMult}, spellPromise{hits.spellBonusMult}, advantage{hits.attackerTypeAdvantageDmgMult};
    Kept<std::string> prey{hits.attackerTypeAdvantage};
    Kept<bool> isBodily{mods.nonMagicalDamage}, isChosen{battle.abilityInProgress}, isBlow{battle.attackAbility}, waits{battle.waitingForResponse}, teaches{battle.performAbCheckInCalc};

public:
    explicit PreparedBlow(CombatCycler& battle) : battle(battle) {
        mods.ResetMods();
        hits.ResetValues();
    }
};
