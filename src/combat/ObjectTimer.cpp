#include "combat/ObjectTimer.h"

DESCRIBE(ObjectTimer);
