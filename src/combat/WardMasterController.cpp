#include "combat/WardMasterController.h"
#include "combat/WardController.h"
#include "core/AbilityBase.h"
#include "core/AuraBase.h"
#include "core/SpellBase.h"
#include "platform/NotBuilt.h"
#include "platform/Tilemap.h"

DESCRIBE(WardMasterController);

Handle<WardController> WardMasterController::CreateWard(Handle<Object>, const std::string&, int, float, Vec3, bool, Ref<SpellBase>, Ref<AbilityBase>, Ref<AuraBase>) { notBuilt("WardMasterController::CreateWard"); return {}; }
void WardMasterController::UpdateWardPositions() { notBuilt("WardMasterController::UpdateWardPositions"); }
void WardMasterController::UpdateWardPositionsInbetween() { notBuilt("WardMasterController::UpdateWardPositionsInbetween"); }
void WardMasterController::Pulse(WardController&) { notBuilt("WardMasterController::Pulse"); }
void WardMasterController::RemoveCombatWards() { notBuilt("WardMasterController::RemoveCombatWards"); }
