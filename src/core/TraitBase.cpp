#include "core/TraitBase.h"

DESCRIBE(TraitBase);
