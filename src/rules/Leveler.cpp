#include "rules/Leveler.h"

DESCRIBE(Leveler);
