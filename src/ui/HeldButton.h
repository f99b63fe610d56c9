#pragma once
#include "platform/Component.h"

// Beside a button: as long as it is held down, it is pressed again and again.
class HeldButton : public Component {
    DESCRIBED(HeldButton)
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void Disabled() override { presses_.Stop(); }

private:
    Routine Repeat();
    Routine presses_;
};
