#include "combat/CombatCycler.h"
#include "platform/NotBuilt.h"

DESCRIBE(CombatFrames);

void CombatFrames::Update() {}
void CombatFrames::AfterUpdate() {}
Routine CombatFrames::FramDelayFunction(Handle<CombatController>, std::string, int) { notBuilt("CombatCycler::FramDelayFunction"); return {}; }
void CombatFrames::DelayedShake(float, float, float) { notBuilt("CombatCycler::DelayedShake"); }
Routine CombatFrames::DelayedShakeIE(float, float, float) { notBuilt("CombatCycler::DelayedShakeIE"); return {}; }
void CombatFrames::RemoveQuickPressDelay() { notBuilt("CombatCycler::RemoveQuickPressDelay"); }
Routine CombatFrames::RemoveQuickPressDelayIE() { notBuilt("CombatCycler::RemoveQuickPressDelayIE"); return {}; }
void CombatFrames::CycleEntities(Vec3) { notBuilt("CombatCycler::CycleEntities"); }
