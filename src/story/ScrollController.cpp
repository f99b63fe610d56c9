#include "story/ScrollController.h"
#include "platform/NotBuilt.h"
#include "platform/Graphic.h"

DESCRIBE(ScrollController);

void ScrollController::CloseScroll() { notBuilt("ScrollController::CloseScroll"); }
