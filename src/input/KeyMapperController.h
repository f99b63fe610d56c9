#pragma once
#include "input/KeyBindings.h"

// The player's keys, and the pad as it is in this frame.
class KeyMapperController : public KeyBindings {
    DESCRIBED(KeyMapperController, KeyBindings)
    FIELD(bool, assigningJoyKey);                   // the next button is for a command
    FIELD(bool, assigningKeyboardKey);

    // Buttons: pressed since this frame, held, let go in this frame. South confirms, east goes back, west interacts and north
    // opens the inventory, whatever the player has put there.
    using ButtonState = List<bool>;
    FIELD(ButtonState, gpadSouth, ButtonState{false, false, false});
    FIELD(ButtonState, gpadEast, ButtonState{false, false, false});
    FIELD(ButtonState, gpadWest, ButtonState{false, false, false});
    FIELD(ButtonState, gpadNorth, ButtonState{false, false, false});
    FIELD(ButtonState, gpadLShoulder, ButtonState{false, false, false});
    FIELD(ButtonState, gpadRShoulder, ButtonState{false, false, false});
    FIELD(ButtonState, gpadStart, ButtonState{false, false, false});
    FIELD(ButtonState, gpadSelect, ButtonState{false, false, false});

    FIELD(float, gpadLTriggerValue);                // 0 to 1
    FIELD(float, gpadRTriggerValue);
    FIELD(float, gpadHorizontal);                   // of the left stick, or the walking keys: -1 to 1, right and up are positive
    FIELD(float, gpadVertical);
    FIELD(float, gpadDPadHorizontal);
    FIELD(float, gpadDPadVertical);
    FIELD(float, gpadRJoyHorizontal);
    FIELD(float, gpadRJoyVertical);                 // of the right stick: down is positive
};
