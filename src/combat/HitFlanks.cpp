#include "combat/HitFlanks.h"
#include "platform/NotBuilt.h"

DESCRIBE(HitFlanks);

void HitFlanks::CheckForFlanking() {}
bool HitFlanks::CheckForBackstabbing(Object&, const CombatController&, Object&, const CombatController&, const ItemBase&) { return false; }
