#include "combat/CombatDisplay.h"
#include "platform/NotBuilt.h"

DESCRIBE(CombatDisplay);

void CombatDisplay::AssessAvailablePositions(Handle<CombatController>, int) { notBuilt("CombatCycler::AssessAvailablePositions"); }
void CombatDisplay::UpdateMonsterSlider(EntityStats&) { notBuilt("CombatCycler::UpdateMonsterSlider"); }
void CombatDisplay::UpdateSliderPositions() { notBuilt("CombatCycler::UpdateSliderPositions"); }
void CombatDisplay::ToggleButtons(bool) { notBuilt("CombatCycler::ToggleButtons"); }
void CombatDisplay::CheckButtonAvailability() { notBuilt("CombatCycler::CheckButtonAvailability"); }
void CombatDisplay::PopulateQuickBarIcons() { notBuilt("CombatCycler::PopulateQuickBarIcons"); }
void CombatDisplay::PopulateTurnOrderIcons() { notBuilt("CombatCycler::PopulateTurnOrderIcons"); }
void CombatDisplay::PlaceHighlighterOntoLastAttacked() { notBuilt("CombatCycler::PlaceHighlighterOntoLastAttacked"); }
void CombatDisplay::CheckForActionText() { notBuilt("CombatCycler::CheckForActionText"); }
void CombatDisplay::RunTutorialChecks() { notBuilt("CombatCycler::RunTutorialChecks"); }
void CombatDisplay::MakeHighlightPath(Vec2) { notBuilt("CombatCycler::MakeHighlightPath"); }
