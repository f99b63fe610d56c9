#pragma once
#include "platform/Component.h"

// The end of the party on its way: everything falls silent, the screen turns dark red, and the death screen offers the saved games.
class GameVariablesDeath : public virtual Component {
    DESCRIBED(GameVariablesDeath)
    void ActivateDeathMode();
    Routine DelayDeathPopUp();
    void UndoDeath();                               // a game is loaded; it brings back the rest itself
};
