#pragma once
#include "combat/TurnOrderBar.h"

class EntityStats;

// What the screen shows of the battle: whose turn it is, how everybody fares, and what the present hero can do.
class CombatDisplay : public TurnOrderBar {
    DESCRIBED(CombatDisplay, TurnOrderBar)
    void ToggleButtons(bool enable);                    // those of heroes only; some are gone once it has moved or acted
    void SetCombatButtons();                            // keys and pads reach them, and the portraits
    void CheckForActionText();
    void RunTutorialChecks();

    // Bars of life
    void UpdateMonsterSlider(EntityStats& stats);
    void UpdateSliderPositions();

    // On the field
    void AssessAvailablePositions(Handle<CombatController> cC, int moveCountOffset);           // only for whose turn it is
    void MakeHighlightPath(Vec2 positionToDrop);        // marks the way there
    void PlaceHighlighterOntoLastAttacked();            // the pad's frame

private:
    bool HasActed() const;
};
