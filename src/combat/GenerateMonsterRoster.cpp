#include "combat/GenerateMonsterRoster.h"

DESCRIBE(GenerateMonsterRoster);
