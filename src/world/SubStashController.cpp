/*
 * Passes coming into view and leaving it on to the container, if one is linked.
 */
#include "world/SubStashController.h"
#include "world/StashController.h"

DESCRIBE(SubStashController);

void SubStashController::BecameVisible() { if (myParentStashC) myParentStashC->BecameVisible(); }
void SubStashController::BecameInvisible() { if (myParentStashC) myParentStashC->BecameInvisible(); }
