#pragma once
#include "platform/References.h"
#include <string>

class CombatController;
class SpriteRenderer;
class StatChange;

namespace GF {

// A small icon in the first free place over a combatant, for whatever works on it. "debuff_bleed" shows a bleeding wound; a
// name without a picture gives an empty icon that takes no place. No combatant: none.
Handle<SpriteRenderer> GenerateBuffDebuff(const std::string& buffName, Handle<CombatController> cC);

// What works on somebody, in the player's language: what its icon or its look means, or else the spell or ability that it comes
// from. Empty: nobody needs to know.
std::string NameOfState(const StatChange& change);

} // namespace GF
