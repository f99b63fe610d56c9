#pragma once
#include "platform/Component.h"

// The brewing of potions.
class BrewController : public Component {
    DESCRIBED(BrewController)
    void CheckBrewMenu();                                   // brews what lies on the table
    void EmptyBrewery();                                    // puts it back into the inventory
    void TakePotion();
    void SetBrewHighlightButtons();                         // what keys and pads can reach
    void AddPotionIngredientsToCraftTable();                // of the recipe that is open
};
