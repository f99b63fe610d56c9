#include "lifecycle/SettingsController.h"
#include "platform/NotBuilt.h"
#include "platform/Widgets.h"

DESCRIBE(SettingsController);

void SettingsController::SetDirectDifficultySlider(Handle<Slider>) { notBuilt("SettingsController::SetDirectDifficultySlider"); }
void SettingsController::SetTiredValue(Handle<Slider>) { notBuilt("SettingsController::SetTiredValue"); }
void SettingsController::SetSpawnValue(Handle<Slider>) { notBuilt("SettingsController::SetSpawnValue"); }
void SettingsController::SetWindowDisplays() { notBuilt("SettingsController::SetWindowDisplays"); }
