#include "rules/EntityStats.h"
#include "platform/NotBuilt.h"

DESCRIBE(EntityStats);

void EntityStats::Created() {}
void EntityStats::Start() {}
