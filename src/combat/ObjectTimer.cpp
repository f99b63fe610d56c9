#include "combat/ObjectTimer.h"
#include "platform/NotBuilt.h"

DESCRIBE(ObjectTimer);

void ObjectTimer::CycleDown() { notBuilt("ObjectTimer::CycleDown"); }
