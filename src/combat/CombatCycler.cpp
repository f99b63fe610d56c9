#include "combat/CombatCycler.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "platform/NotBuilt.h"
#include "platform/SpriteRenderer.h"
#include "rules/EntityStats.h"

DESCRIBE(CombatCycler);

void CombatCycler::AssessAvailablePositions(Handle<CombatController>, int) { notBuilt("CombatCycler::AssessAvailablePositions"); }
void CombatCycler::UpdateMonsterSlider(EntityStats&) { notBuilt("CombatCycler::UpdateMonsterSlider"); }
