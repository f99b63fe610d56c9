#pragma once
#include "platform/Component.h"

// A place on the combat quick bar.
class QuickSlotButton : public Component {
    DESCRIBED(QuickSlotButton)
    FIELD(bool, buttonIsPressed);
    FIELD(int, buttonNum, -1);                      // of the one pressed last
    FIELD(int, abilityNum, -1);
    void invokeFromFullList();                      // uses the ability that the selected element stands for
};
