#include "rules/StatChange.h"

DESCRIBE(StatChange);
