#pragma once
#include "platform/References.h"
#include <string>

class CombatController;
class SpriteRenderer;

namespace GF {

// A small icon in the first free place over a combatant, for whatever works on it. "debuff_bleed" shows a bleeding wound; a
// name without a picture gives an empty icon that takes no place. No combatant: none.
Handle<SpriteRenderer> GenerateBuffDebuff(const std::string& buffName, Handle<CombatController> cC);

} // namespace GF
