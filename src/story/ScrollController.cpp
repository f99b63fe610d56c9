#include "story/ScrollController.h"

DESCRIBE(ScrollController);
