#pragma once
#include "combat/QuickBar.h"

// Who moves when: a portrait for each who still stands, named by its place in the order.
class TurnOrderBar : public QuickBar {
    DESCRIBED(TurnOrderBar, QuickBar)
    void PopulateTurnOrderIcons();

private:
    void ShowFace(Object& portrait, const CombatController& fighter) const;
    void PlaceBar(Vec3 firstPlace, float step, int portraits);
};
