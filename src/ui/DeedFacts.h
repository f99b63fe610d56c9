#pragma once
#include <string>
#include <vector>

class AbilityBase;
class EntityStats;
class SpellBase;

// What is to be known of an ability or spell in battles: how far it reaches for this hero, and what becomes of the turn.
std::vector<std::string> DeedFacts(const AbilityBase& deed, const EntityStats& hero);

// One for each kind of damage or help, with what the hero makes of it at the chosen level.
struct DeedStrength { std::string text, picture; };         // the picture is that of a spell
std::vector<DeedStrength> DeedStrengths(const SpellBase& spell, const EntityStats& hero);
