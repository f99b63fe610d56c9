#include "magic/AbilityDetails.h"

DESCRIBE(AbilityDetails);
