#include "combat/HitStatuses.h"
#include "platform/NotBuilt.h"

DESCRIBE(HitStatuses);

Routine HitStatuses::CheckForStun(Ref<AbilityBase>) { co_return; }
Routine HitStatuses::CheckForRoot() { co_return; }
Routine HitStatuses::CheckForDiminish() { co_return; }
Routine HitStatuses::CheckForFear() { co_return; }
