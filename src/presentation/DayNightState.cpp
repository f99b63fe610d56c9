/*
 * Defines the clock's shared flag and computes world time as globalTime less _acceleratedTime.
 */
#include "presentation/DayNightController.h"
#include "core/Services.h"
#include "core/VariableBase.h"

ClassWide<bool> DayNightController::dayNightExists;

float DayNightController::WorldTime() const { return float(globalTime) - Progress()._acceleratedTime; }
