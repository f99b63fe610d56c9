#pragma once
#include "platform/Component.h"

// A place on the combat quick bar, or in the full list of a hero's abilities. One of them, that of the registry, takes all presses and
// remembers the last.
class QuickSlotButton : public Component {
    DESCRIBED(QuickSlotButton)
    NEEDED(Handle<class Button>, thisButton);
    FIELD(bool, outOfMagic);                        // its ability costs more than there is

    // The press before
    FIELD(Handle<class Image>, buttonImage);
    FIELD(int, buttonNum, -1);                      // from 1; 9: from the full list
    FIELD(int, abilityNum, -1);                     // of the button pressed now
    FIELD(bool, buttonIsPressed);                   // its ability waits for a target
    FIELD(Handle<class EntityStats>, entityStats);  // who pressed
    FIELD(Handle<class CombatController>, combatController);

    FIELD(Handle<class SceneController>, sceneController);
    FIELD(Handle<class CombatCycler>, combatCycler);                // in battles only, as the next two
    FIELD(Handle<class CombatCalculator>, combatCalculator);
    FIELD(Handle<class CombatAbilities>, combatAbilities);

    // The selected button's. Its name ends in its number: "Slot_1". A second press gives the ability up.
    void invokeAbility();
    void invokeFromFullList();                      // and closes the list

    void Created() override;                        // finds the battle; each new one calls it again

private:
    void LeaveTurnOrder() const;
    std::string ReadPressed();
    void Press();
    Ref<class AbilityBase> Find(const std::string& name) const;
    void GiveUp() const;
    Routine PressAgain(Handle<Object> pressed);     // as soon as the same combatant may act again
    Routine later_;
};
