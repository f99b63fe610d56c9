/*
 * Describes a component that adds no check or other method.
 */
#include "lifecycle/SteamChecker.h"

DESCRIBE(SteamChecker);
