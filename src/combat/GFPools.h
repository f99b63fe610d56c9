#pragma once
#include <string_view>

class EntityStats;

// Life and mana. Every loss and every gain comes through here.
namespace GF {

// Points lent by effects and by things worn go first. Gives what was left for the body to suffer.
float CalcualteHPLoss(EntityStats& entityStats, int damageDealt);
void CalcualteMPLoss(EntityStats& entityStats, int damageDealt);

// Up to the highest values. Less than 0 takes away, and lent points don't help. The portraits of party members flash if asked to, and
// the character sheet tells the new numbers.
void GainLifeAndMana(EntityStats& entityStats, float amountToHeal, float amountToEnergize, bool fillStatBoxes, bool flash);

// What resistance leaves of it. Types are names such as "Fire"; "None" is resisted by nobody.
float DamageProcessor(const EntityStats& defenderES, float damage, std::string_view damageType, std::string_view secondaryDamageType);

} // namespace GF
