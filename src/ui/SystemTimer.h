#pragma once
#include "platform/Component.h"

class StashController;
class TextGraphic;

// Over a container that fills up again after so many hours of play: how long that still takes.
class SystemTimer : public Component {
    DESCRIBED(SystemTimer)
    FIELD(Handle<TextGraphic>, hoursText);
    FIELD(Handle<TextGraphic>, minutesText);
    FIELD(Handle<TextGraphic>, secondsText);
    FIELD(Handle<StashController>, stashController);
    FIELD(float, remainingHours);
    FIELD(float, remainingMinutes);
    FIELD(float, remainingSeconds);
    FIELD(float, originalDateTime);                 // play time when it was emptied

    static Handle<SystemTimer> Over(StashController& container);        // none where the interface has no such thing
    void Start() override;
    void AfterUpdate() override;

private:
    void Tell();
    void Refill();
};
