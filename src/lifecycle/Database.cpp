#include "lifecycle/Database.h"
#include "platform/NotBuilt.h"

DESCRIBE(Database);

void Database::ResetHighlightButtons() { notBuilt("Database::ResetHighlightButtons"); }

void Database::SetMenuButtons() { notBuilt("Database::SetMenuButtons"); }
