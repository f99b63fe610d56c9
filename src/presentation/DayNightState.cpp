#include "presentation/DayNightController.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "economy/ShopController.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "platform/Graphic.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "presentation/GradientGenerator.h"
#include "presentation/RotationController.h"
#include "presentation/ToggleLight.h"

ClassWide<bool> DayNightController::dayNightExists;

float DayNightController::WorldTime() const { return float(globalTime) - Progress()._acceleratedTime; }
