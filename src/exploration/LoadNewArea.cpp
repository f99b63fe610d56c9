#include "exploration/LoadNewArea.h"

DESCRIBE(LoadNewArea);
