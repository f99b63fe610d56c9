#include "combat/CombatController.h"
#include "platform/NotBuilt.h"

DESCRIBE(CombatController);

void CombatController::Created() {}
void CombatController::Start() {}
void CombatController::Update() {}
void CombatController::Disabled() {}
void CombatController::ReEnable() { notBuilt("CombatController::ReEnable"); }
void CombatController::LogEntryState(const std::string&) const {}
Routine CombatController::DebugTauntCompletion() { co_return; }
