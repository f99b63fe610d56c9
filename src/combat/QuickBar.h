#pragma once
#include "combat/AutomaticTurns.h"

class AbilityBase;
class QuickSlotButton;

// The abilities and spells at hand for the hero whose turn it is, and which of them it can use now.
class QuickBar : public AutomaticTurns {
    DESCRIBED(QuickBar, AutomaticTurns)
    void PopulateQuickBarIcons();
    void CheckButtonAvailability();

private:
    List<Handle<QuickSlotButton>> Slots() const;
    bool FitsWeapon(const AbilityBase& skill) const;
    void OfferAbility(QuickSlotButton& slot, const AbilityBase& ability) const;
    void OfferSpell(QuickSlotButton& slot, const std::string& name);
    void LearnMissiles() const;
};
