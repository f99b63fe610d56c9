#include "input/UIJoystickController.h"
#include "platform/NotBuilt.h"

DESCRIBE(UIJoystickController);

void UIJoystickController::ShakeGamePad(float, float, float) { notBuilt("UIJoystickController::ShakeGamePad"); }
