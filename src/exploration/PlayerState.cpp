/*
 * Defines the single playerExists flag that the whole class shares.
 */
#include "exploration/PlayerController.h"

ClassWide<bool> PlayerController::playerExists;
