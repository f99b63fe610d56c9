#include "rules/EntityStats.h"

DESCRIBE(EntityStats);
