/*
 * Describes a component that has no fields or methods of its own.
 */
#include "lifecycle/SocialController.h"

DESCRIBE(SocialController);
