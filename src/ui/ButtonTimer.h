#pragma once
#include "platform/Component.h"

// Beside a button that failed: how long it still suffers from that. A lock forgets within 30 seconds of play, and so does what nobody knows.
class ButtonTimer : public Component {
    DESCRIBED(ButtonTimer)
    NEEDED(Handle<class Slider>, thisSlider);
    FIELD(Ref<class DoorBase>, doorBase);
    FIELD(Ref<class StashBase>, stashBase);
    FIELD(Ref<class ItemBase>, itemBase);
    FIELD(Handle<Object>, sliderObject);
    FIELD(Handle<class TextGraphic>, warningText);      // its parent shows while it runs
    void Update() override;

    static float Left(float failure);                   // seconds, after a failure at that time of play; 0: there was none
};
