#pragma once
#include "input/Claim.h"
#include "platform/Component.h"

class Label;

// The board on which somebody keeps count of what the party has done. It stands in the vale; the world waits while it is read.
class StatTrackerController : public Component {
    DESCRIBED(StatTrackerController)
    NEEDED(Handle<Object>, theBoard);               // its lines have the names of what they count

    void OpenMessageBoard();
    void CloseMessageBoard();
    void UpdateStats() const;

private:
    Held hands_;
};
