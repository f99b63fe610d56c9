#include "story/ScrollController.h"
#include "platform/NotBuilt.h"

DESCRIBE(ScrollController);

void ScrollController::CloseScroll() { notBuilt("ScrollController::CloseScroll"); }
