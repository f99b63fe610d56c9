#include "magic/SpellDetails.h"

DESCRIBE(SpellDetails);
