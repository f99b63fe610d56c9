#include "combat/HitDeaths.h"
#include "platform/NotBuilt.h"

DESCRIBE(HitDeaths);

Routine HitDeaths::DetectDeath(bool) { notBuilt("CombatCalculator::DetectDeath"); co_return; }
Routine HitDeaths::InitiateDeath(Handle<Object>) { notBuilt("CombatCalculator::InitiateDeath"); co_return; }
int HitDeaths::CheckForMarks() const { return 0; }
void HitDeaths::RemoveAllStatChanges(EntityStats&, bool) {}
