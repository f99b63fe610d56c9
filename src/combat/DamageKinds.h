/*
 * Ties each kind of damage to the fields that hold it in other types, by pointers to members, so
 * that code can loop over kinds instead of naming every field. A kind holds no amounts itself; it
 * is applied to the object at hand, as in `stats.*kind.resistance`. A new kind needs its constant
 * and a place in one of the two lists at the end, or loops over them will pass it by.
 */
#pragma once
#include "combat/CombatCalculator.h"
#include "core/AbilityBase.h"
#include "presentation/DayNightController.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/StatChangeBase.h"

// One kind of damage, wherever it stands: in the blow being resolved, in abilities and spells, on items and in what works on somebody.
struct DamageKind {
    // The constants below are filled by position, so a member put in between would shift the
    // values after it.
    const char* name;
    float CombatCalculator::*damage;
    float EntityStats::*resistance;
    float AbilityBase::*base;
    float AbilityBase::*growth;                                     // with each further level
    // This and `ofEffects` may be null and have to be tested before use: the void has neither, and
    // the bodily kinds have no field for effects.
    float ItemAttributeModifier::*ofItems = nullptr;
    float StatChangeBase::*ofEffects = nullptr;
    int color = 0;                                                  // in GameVariables::damageColor
    // Of 30 fire damage at least 10 remain and of 40 earth damage at least 10, while poison may
    // come down to 0.
    float lowest = 1;                                               // the part of it that chance leaves at least; 1: chance has no say
    float DayNightController::*moon = nullptr;
    bool findsWeakness = true;                                      // spells do more where the resistance is below 0
};

namespace Kinds {

using Hit = CombatCalculator;
using Stats = EntityStats;
using Item = ItemAttributeModifier;
using Effect = StatChangeBase;
using Moons = DayNightController;

// The bodily kinds stop after the item field and keep the defaults: colour 0, no chance, no moon,
// and weakness counts. Earth and shock share one moon field, and the void is resisted through
// `resistAlteration`.
inline constexpr DamageKind
    slashing{"Slashing", &Hit::slashingDmg, &Stats::resistSlashing, &AbilityBase::slashingDmg, &AbilityBase::slashingMult, &Item::modSlashingDamage},
    piercing{"Piercing", &Hit::piercingDmg, &Stats::resistPiercing, &AbilityBase::piercingDmg, &AbilityBase::piercingMult, &Item::modPiercingDamage},
    blunt{"Blunt", &Hit::bluntDmg, &Stats::resistBlunt, &AbilityBase::bluntDmg, &AbilityBase::bluntMult, &Item::modBluntDamage},

    magic{"Magic", &Hit::magicDmg, &Stats::resistMagic, &AbilityBase::magicDmg, &AbilityBase::magicMult, &Item::modMagicDamage, &Effect::modMagicDamage, 1, 1, &Moons::mialaMagicMult},
    earth{"Earth", &Hit::earthDmg, &Stats::resistEarth, &AbilityBase::earthDmg, &AbilityBase::earthMult, &Item::modEarthDamage, &Effect::modEarthDamage, 2, 0.25f, &Moons::gammonHorizonMult},
    fire{"Fire", &Hit::fireDmg, &Stats::resistFire, &AbilityBase::fireDmg, &AbilityBase::fireMult, &Item::modFireDamage, &Effect::modFireDamage, 3, 1 / 3.f, &Moons::gammonFireMult},
    ice{"Ice", &Hit::iceDmg, &Stats::resistIce, &AbilityBase::iceDmg, &AbilityBase::iceMult, &Item::modIceDamage, &Effect::modIceDamage, 4, 0.5f, &Moons::gammonIceMult},
    shock{"Shock", &Hit::shockDmg, &Stats::resistShock, &AbilityBase::shockDmg, &AbilityBase::shockMult, &Item::modShockDamage, &Effect::modShockDamage, 5, 0.5f, &Moons::gammonHorizonMult},
    acid{"Acid", &Hit::acidDmg, &Stats::resistAcid, &AbilityBase::acidDmg, &AbilityBase::acidMult, &Item::modAcidDamage, &Effect::modAcidDamage, 9, 0.5f},
    poison{"Poison", &Hit::poisonDmg, &Stats::resistPoison, &AbilityBase::poisonDmg, &AbilityBase::poisonMult, &Item::modPoisonDamage, &Effect::modPoisonDamage, 6, 0, nullptr, false},
    holy{"Holy", &Hit::holyDmg, &Stats::resistHoly, &AbilityBase::holyDmg, &AbilityBase::holyMult, &Item::modHolyDamage, &Effect::modHolyDamage, 7, 0.5f, nullptr, false},
    ofTheVoid{"Void", &Hit::voidDmg, &Stats::resistAlteration, &AbilityBase::voidDmg, &AbilityBase::voidMult, nullptr, nullptr, 13, 1, nullptr, false};

// Being inline, each kind is one object in the whole program, so comparing addresses is enough to
// tell two kinds apart.
inline constexpr const DamageKind* bodily[] = {&slashing, &piercing, &blunt};
// `ofTheVoid` is in neither list: code that goes through both has to deal with it separately.
inline constexpr const DamageKind* elements[] = {&magic, &earth, &fire, &ice, &shock, &acid, &poison, &holy};

}
