#include "tutorial/RuntimeLogCollector.h"

DESCRIBE(RuntimeLogCollector);
