#include "world/DailyBehaviorController.h"

DESCRIBE(DailyBehaviorController);
