#include "combat/CombatCycler.h"
#include "platform/NotBuilt.h"

DESCRIBE(CombatLight);

void CombatLight::DetermineLightType() { notBuilt("CombatCycler::DetermineLightType"); }
void CombatLight::FindCampPlacement() { notBuilt("CombatCycler::FindCampPlacement"); }
void CombatLight::CreateDummyLight(Handle<Object>) { notBuilt("CombatCycler::CreateDummyLight"); }
void CombatLight::DropTorch() { notBuilt("CombatCycler::DropTorch"); }
void CombatLight::PickUpTorch(Handle<Object>) { notBuilt("CombatCycler::PickUpTorch"); }
void CombatLight::PutItemsBackIntoPlace(bool) { notBuilt("CombatCycler::PutItemsBackIntoPlace"); }
