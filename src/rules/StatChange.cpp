#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"

DESCRIBE(StatChange);
