#include "input/UIJoystickController.h"
#include "platform/NotBuilt.h"

DESCRIBE(UIJoystickController);

void UIJoystickController::SetWindowState(std::string_view) { notBuilt("UIJoystickController::SetWindowState"); }
void UIJoystickController::CheckDragPrep() { notBuilt("UIJoystickController::CheckDragPrep"); }
