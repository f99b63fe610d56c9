#pragma once
#include "combat/AutomaticTurns.h"

class EntityStats;

// What the screen shows of the battle: whose turn it is, how everybody fares, and what the present hero can do.
class CombatDisplay : public AutomaticTurns {
    DESCRIBED(CombatDisplay, AutomaticTurns)
    void AssessAvailablePositions(Handle<CombatController> cC, int moveCountOffset);           // only for whose turn it is
    void UpdateMonsterSlider(EntityStats& stats);
    void UpdateSliderPositions();
    void ToggleButtons(bool enable);
    void PopulateQuickBarIcons();
    void CheckButtonAvailability();                     // what the present hero can afford and use now
    void PopulateTurnOrderIcons();
    void PlaceHighlighterOntoLastAttacked();
    void CheckForActionText();
    void RunTutorialChecks();
    void MakeHighlightPath(Vec2 goHere);                // marks the way there
};
