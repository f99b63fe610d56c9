#include "world/ArcaneController.h"
#include "platform/Collider.h"
#include "platform/NotBuilt.h"
#include "world/ArcaneBase.h"

DESCRIBE(ArcaneController);

ArcaneController::ArcaneController() : arcaneBase(New<ArcaneBase>()) {}

void ArcaneController::TriggerThis(bool) { notBuilt("ArcaneController::TriggerThis"); }
