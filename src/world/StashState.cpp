/*
 * Gives each new container its own record, so Created can read stashBase at once.
 */
#include "world/StashController.h"
#include "world/StashBase.h"

StashController::StashController() : stashBase(New<StashBase>()) {}
