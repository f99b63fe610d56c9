#include "combat/HitDefenses.h"
#include "platform/NotBuilt.h"

DESCRIBE(HitDefenses);

int HitDefenses::CalculateArmorResistance() { return 0; }
float HitDefenses::CalculateTypeMult(const List<Ref<ItemBase>>&) { return 1; }
float HitDefenses::DeductManaShield(EntityStats&, float damage) { return damage; }
float HitDefenses::DeductParry(EntityStats&, float damage) { return damage; }
void HitDefenses::CheckForBleeding() {}
void HitDefenses::CheckForManaBleeding() {}
void HitDefenses::ApplyCollateral(EntityStats&, float, bool, bool) { notBuilt("CombatCalculator::ApplyCollateral"); }
