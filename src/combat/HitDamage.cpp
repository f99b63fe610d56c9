#include "combat/HitDamage.h"
#include "platform/NotBuilt.h"

DESCRIBE(HitDamage);

void HitDamage::DealDamage(bool, bool, float) { notBuilt("CombatCalculator::DealDamage"); }
void HitDamage::GetMinMaxDamage() {}
float HitDamage::GetWeaponSTRPenalty(const EntityStats&) { return 1; }
