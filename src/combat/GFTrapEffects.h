#pragma once
#include "platform/References.h"
#include <string>

class Object;
class TrapController;

namespace GF {

// What a trap leaves in its victim, for as many turns as the scene has levels: "Ice", "Poison", "Silence" or "Blind".
void AttachEffectOutsideCombat(const std::string& effectType, Object& effectDefender, const TrapController& thisTrap);

} // namespace GF
