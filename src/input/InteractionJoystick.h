#pragma once
#include "platform/Component.h"

// The disc on the screen that offers whatever is near to be dealt with.
class InteractionJoystick : public Component {
    DESCRIBED(InteractionJoystick)
    NEEDED(Handle<Object>, selectionHighlighter);   // around the thing that is meant
    FIELD(Handle<Object>, buttonDisc);              // around the stick
    FIELD(Handle<Object>, selectionHighlighterRect);
    FIELD(bool, interactionJoystickInUse);          // open, or still closing
    FIELD(bool, failedAndStillPressed);             // nothing was near: meanwhile the leader may walk

    bool HoldsHands() const { return interactionJoystickInUse && !failedAndStillPressed; }
    void CleanseInteraction();                      // means nothing any more
    void CloseDisc();
};
