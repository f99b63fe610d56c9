#include "input/UIJoystickController.h"
#include "platform/NotBuilt.h"

DESCRIBE(UIJoystickController);

void UIJoystickController::ResetHJoystickHighlights(Handle<Object>) { notBuilt("UIJoystickController::ResetHJoystickHighlights"); }
void UIJoystickController::OpenInventory() { notBuilt("UIJoystickController::OpenInventory"); }
void UIJoystickController::CycleDropDown() { notBuilt("UIJoystickController::CycleDropDown"); }
void UIJoystickController::SetWindowState(std::string_view) { notBuilt("UIJoystickController::SetWindowState"); }
void UIJoystickController::CheckDragPrep() { notBuilt("UIJoystickController::CheckDragPrep"); }

void UIJoystickController::ShowKeys(bool, bool) { notBuilt("UIJoystickController::ShowKeys"); }
void UIJoystickController::SetHighlighterCombatSize() { notBuilt("UIJoystickController::SetHighlighterCombatSize"); }
Handle<Object> UIJoystickController::FindNearestDirectional(Vec3) { notBuilt("UIJoystickController::FindNearestDirectional"); return {}; }
