#pragma once
#include "platform/Component.h"

class TextGraphic;

// Hints that scripts have collected for the player, read one at a time in the alert window; and what else tells of the things
// on the screen.
class TooltipAlerts : public virtual Component {
    DESCRIBED(TooltipAlerts)
    FIELD(int, tooltipNum);                         // the hint that is shown
    FIELD(bool, toolTipActive);                     // there is one to be read: its button may flash
    FIELD(bool, showingInfo);                       // the alert window shows hints
    FIELD(List<Handle<Object>>, detailedUIInfoUIElements, newList);
    FIELD(List<Handle<TextGraphic>>, sliderHPIndicators, newList);          // life in numbers, each on its bar over a combatant

    void ShowNextTooltip(Handle<Object> thisTooltip);       // in a battle it offers a tutorial instead
    void NextToolTip(bool forward);
    void ActivateTooltipButton() {}
    void DeactivateTooltipButton() { toolTipActive = false; }
    void ResetTurnOutliners();                      // nobody's place in the turn order is pointed at any more
    static void CheckDistanceDisable(Object& uiElement, const Object& player, const Object& target, float acceptDistance);     // grey: too far away

private:
    void OfferTutorial();
    void OpenHint(const List<std::string>& hints, bool hasLargeLayout);
};
