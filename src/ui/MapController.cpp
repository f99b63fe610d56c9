#include "ui/MapController.h"

DESCRIBE(MapController);
