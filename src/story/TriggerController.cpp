#include "story/TriggerController.h"

DESCRIBE(TriggerController);
