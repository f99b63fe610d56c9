#include "combat/CombatCycler.h"
#include "platform/NotBuilt.h"

DESCRIBE(CombatCycler);

void CombatCycler::AutoTurnPhase1() { notBuilt("CombatCycler::AutoTurnPhase1"); }
void CombatCycler::SetUpFillingTargets() { notBuilt("CombatCycler::SetUpFillingTargets"); }
void CombatCycler::RunActionSetup() { notBuilt("CombatCycler::RunActionSetup"); }
void CombatCycler::AssessAvailablePositions(Handle<CombatController>, int) { notBuilt("CombatCycler::AssessAvailablePositions"); }
void CombatCycler::UpdateMonsterSlider(EntityStats&) { notBuilt("CombatCycler::UpdateMonsterSlider"); }
void CombatCycler::UpdateSliderPositions() { notBuilt("CombatCycler::UpdateSliderPositions"); }
void CombatCycler::ToggleButtons(bool) { notBuilt("CombatCycler::ToggleButtons"); }
void CombatCycler::PopulateQuickBarIcons() { notBuilt("CombatCycler::PopulateQuickBarIcons"); }
void CombatCycler::PopulateTurnOrderIcons() { notBuilt("CombatCycler::PopulateTurnOrderIcons"); }
void CombatCycler::PlaceHighlighterOntoLastAttacked() { notBuilt("CombatCycler::PlaceHighlighterOntoLastAttacked"); }
void CombatCycler::CheckForActionText() { notBuilt("CombatCycler::CheckForActionText"); }
void CombatCycler::RunTutorialChecks() { notBuilt("CombatCycler::RunTutorialChecks"); }
bool CombatCycler::CheckForWardInteraction(EntityController&) { notBuilt("CombatCycler::CheckForWardInteraction"); return false; }
void CombatCycler::CheckWardimers() { notBuilt("CombatCycler::CheckWardimers"); }
void CombatCycler::AddWardTypeToMyAvoidanceTilemaps(EntityController&) { notBuilt("CombatCycler::AddWardTypeToMyAvoidanceTilemaps"); }
void CombatCycler::CheckForAuras(CombatController&, bool, Handle<EntityStats>) { notBuilt("CombatCycler::CheckForAuras"); }
void CombatCycler::RemoveAuraFromEntity(Object&, WardController&) { notBuilt("CombatCycler::RemoveAuraFromEntity"); }
void CombatCycler::RemoveAllAurasFromEntity(Object&) { notBuilt("CombatCycler::RemoveAllAurasFromEntity"); }
bool CombatCycler::CheckForProhibitedTerrain(const Object&, Vec3) const { notBuilt("CombatCycler::CheckForProhibitedTerrain"); return false; }
Routine CombatCycler::CombatResolution() { notBuilt("CombatCycler::CombatResolution"); return {}; }
