#include "combat/CombatCycler.h"
#include "platform/NotBuilt.h"

DESCRIBE(CombatPlacement);

Vec3 CombatPlacement::GatherFormationInfo(CombatController&) { notBuilt("CombatCycler::GatherFormationInfo"); return {}; }
Vec3 CombatPlacement::SetRandomLocation(CombatController&, const Tilemap&) { notBuilt("CombatCycler::SetRandomLocation"); return {}; }
bool CombatPlacement::TestDestination(CombatController&, EntityController&) { notBuilt("CombatCycler::TestDestination"); return false; }
Vec3 CombatPlacement::TestValidityOfZero(EntityController&, Vec3) const { notBuilt("CombatCycler::TestValidityOfZero"); return {}; }
bool CombatPlacement::TestTileEmpty(Vec2, bool) const { notBuilt("CombatCycler::TestTileEmpty"); return false; }
bool CombatPlacement::TestRun(bool, Vec3, Vec2, EntityController&, int) const { notBuilt("CombatCycler::TestRun"); return false; }
bool CombatPlacement::IsAlly(const CombatController&) const { notBuilt("CombatCycler::IsAlly"); return false; }
