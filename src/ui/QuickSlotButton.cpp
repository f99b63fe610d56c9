#include "ui/QuickSlotButton.h"
#include "platform/NotBuilt.h"

DESCRIBE(QuickSlotButton);

void QuickSlotButton::invokeFromFullList() { notBuilt("QuickSlotButton::invokeFromFullList"); }
