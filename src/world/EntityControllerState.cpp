/*
 * Gives each new creature an EntityState of its own.
 */
#include "world/EntityController.h"
#include "world/EntityState.h"

EntityController::EntityController() : entityState(New<EntityState>()) {}
