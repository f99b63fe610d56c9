/*
 * Describes CountdownTimer, a component with no fields or methods of its own.
 */
#include "ui/CountdownTimer.h"

DESCRIBE(CountdownTimer);
