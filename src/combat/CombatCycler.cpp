#include "combat/CombatCycler.h"
#include "platform/NotBuilt.h"

DESCRIBE(CombatCycler);

bool CombatCycler::CheckForWardInteraction(EntityController&) { notBuilt("CombatCycler::CheckForWardInteraction"); return false; }
void CombatCycler::CheckWardimers() { notBuilt("CombatCycler::CheckWardimers"); }
void CombatCycler::AddWardTypeToMyAvoidanceTilemaps(EntityController&) { notBuilt("CombatCycler::AddWardTypeToMyAvoidanceTilemaps"); }
void CombatCycler::CheckForAuras(CombatController&, bool, Handle<EntityStats>) { notBuilt("CombatCycler::CheckForAuras"); }
void CombatCycler::RemoveAuraFromEntity(Object&, WardController&) { notBuilt("CombatCycler::RemoveAuraFromEntity"); }
void CombatCycler::RemoveAllAurasFromEntity(Object&) { notBuilt("CombatCycler::RemoveAllAurasFromEntity"); }
bool CombatCycler::CheckForProhibitedTerrain(const Object&, Vec3) const { notBuilt("CombatCycler::CheckForProhibitedTerrain"); return false; }
