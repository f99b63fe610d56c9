/*
 * Describes a component that declares no fields and no operations.
 */
#include "lifecycle/iCloudSaveManager.h"

DESCRIBE(iCloudSaveManager);
