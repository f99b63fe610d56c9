#include "combat/HitEffects.h"
#include "platform/NotBuilt.h"

DESCRIBE(HitEffects);

Routine HitEffects::AttemptToAtttachWeaponEffect() { co_return; }
void HitEffects::PerformWeaponSkillCheck() {}
void HitEffects::PerformAbilitySkillCheck(const std::string&) {}
