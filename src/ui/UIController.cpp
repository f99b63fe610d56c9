#include "ui/UIController.h"
#include "platform/NotBuilt.h"

DESCRIBE(UIController);

void UIController::UpdateStatSlider() { notBuilt("UIController::UpdateStatSlider"); }
void UIController::FillStatBoxes() { notBuilt("UIController::FillStatBoxes"); }
void UIController::PopulateSharedInventory() { notBuilt("UIController::PopulateSharedInventory"); }
void UIController::PopulatePersonalInventory() { notBuilt("UIController::PopulatePersonalInventory"); }
void UIController::TriggerLvlTabs() { notBuilt("UIController::TriggerLvlTabs"); }
void UIController::BeginFlashCharacterIcon(Handle<Object>, Color, float) { notBuilt("UIController::BeginFlashCharacterIcon"); }
