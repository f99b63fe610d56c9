#include "ui/TooltipController.h"

DESCRIBE(TooltipController);
