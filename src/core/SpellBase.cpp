#include "core/SpellBase.h"

DESCRIBE(ExtraDetails);
DESCRIBE(SpellBase);
