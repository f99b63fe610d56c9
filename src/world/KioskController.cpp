#include "world/KioskController.h"
#include "platform/NotBuilt.h"
#include "platform/Widgets.h"
#include "platform/SpriteRenderer.h"
#include "world/KioskBase.h"

DESCRIBE(KioskController);

void KioskController::UpdatePos() { notBuilt("KioskController::UpdatePos"); }
void KioskController::CheckForSkillAdvancement() { notBuilt("KioskController::CheckForSkillAdvancement"); }
