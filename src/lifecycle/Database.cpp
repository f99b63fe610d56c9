#include "lifecycle/Database.h"

DESCRIBE(Database);
