/*
 * Describes a component whose one field is its title text.
 */
#include "input/DismissController.h"
#include "platform/Label.h"

DESCRIBE(DismissController);
