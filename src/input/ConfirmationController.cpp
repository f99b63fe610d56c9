/*
 * Describes a component that adds no fields or methods of its own.
 */
#include "input/ConfirmationController.h"

DESCRIBE(ConfirmationController);
