#include "ui/UIController.h"
#include "platform/NotBuilt.h"

DESCRIBE(UIController);

void UIController::UpdateStatSlider() { notBuilt("UIController::UpdateStatSlider"); }
void UIController::FillStatBoxes() { notBuilt("UIController::FillStatBoxes"); }
void UIController::TriggerLvlTabs() { notBuilt("UIController::TriggerLvlTabs"); }
void UIController::BeginFlashCharacterIcon(Handle<Object>, Color, float) { notBuilt("UIController::BeginFlashCharacterIcon"); }
