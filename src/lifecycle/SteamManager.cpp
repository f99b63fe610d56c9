/*
 * Describes a component without any fields or methods of its own.
 */
#include "lifecycle/SteamManager.h"

DESCRIBE(SteamManager);
