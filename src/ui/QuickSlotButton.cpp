#include "ui/QuickSlotButton.h"

DESCRIBE(QuickSlotButton);
