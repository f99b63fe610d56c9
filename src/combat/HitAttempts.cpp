#include "combat/HitAttempts.h"
#include "platform/NotBuilt.h"

DESCRIBE(HitAttempts);

void HitAttempts::Created() {}
void HitAttempts::Start() {}
void HitAttempts::AttemptToHit(Ref<AbilityBase>, bool, bool, float, bool) { notBuilt("CombatCalculator::AttemptToHit"); }
void HitAttempts::AttemptAbility(const List<Ref<AbilityBase>>&, bool, bool, float, bool) { notBuilt("CombatCalculator::AttemptAbility"); }
void HitAttempts::InitiateAttempt() {}
void HitAttempts::SetUpAttacker() {}
void HitAttempts::GetWeapon() {}
void HitAttempts::OncePerActionSetup() {}
void HitAttempts::ResetValues() {}
