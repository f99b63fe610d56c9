#include "combat/HitTypes.h"
#include "platform/NotBuilt.h"

DESCRIBE(HitTypes);

void HitTypes::AssessAbilityTypes(const AbilityBase&) {}
void HitTypes::CalculateDamageTypes(const EntityStats&) {}
void HitTypes::ConvertMinMaxToDamageType(const ItemBase&, float) {}
float HitTypes::AssessItemElementalTypes(const List<Ref<ItemBase>>&, const EntityStats&) { notBuilt("CombatCalculator::AssessItemElementalTypes"); return 0; }
void HitTypes::GetAdditionalItemDamage() {}
float HitTypes::GetWeaponDamageResistances(const EntityStats&) { return 1; }
void HitTypes::CheckForWeaponClass() {}
float HitTypes::CheckForIncorporealNullification(const List<Ref<ItemBase>>&) { return 1; }
void HitTypes::GatherWeaponVulnerabilities() {}
