#include "combat/CombatCycler.h"
#include "platform/NotBuilt.h"

DESCRIBE(CombatArrivals);

Handle<Object> CombatArrivals::AddEntity(const std::string&, Vec3, Vec3, const std::string&, int, float) { notBuilt("CombatCycler::AddEntity"); return {}; }
void CombatArrivals::SummonHero(const std::string&) { notBuilt("CombatCycler::SummonHero"); }
void CombatArrivals::InitiateTaunt() { notBuilt("CombatCycler::InitiateTaunt"); }
void CombatArrivals::FlipCharacter() { notBuilt("CombatCycler::FlipCharacter"); }
