#include "combat/CombatantPresses.h"
#include "combat/CombatController.h"
#include "platform/NotBuilt.h"

DESCRIBE(CombatantPresses);

void CombatantPresses::OnMouseDown() {}
void CombatantPresses::OnMouseEnter() {}
void CombatantPresses::OnMouseExit() {}
void CombatantPresses::InitialButtonDown() { notBuilt("CombatController::InitialButtonDown"); }
Routine CombatantPresses::CallMouseDown() { notBuilt("CombatController::CallMouseDown"); co_return; }
void CombatantPresses::SubForMouseButtonDown() { notBuilt("CombatController::SubForMouseButtonDown"); }
void CombatantPresses::SubForMouseButtonUp() { notBuilt("CombatController::SubForMouseButtonUp"); }
bool CombatantPresses::IsPointerOverUIObject() const { notBuilt("CombatController::IsPointerOverUIObject"); return false; }
