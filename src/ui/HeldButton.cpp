#include "ui/HeldButton.h"
#include "platform/Widgets.h"

DESCRIBE(HeldButton);

// Panels hold the world up: only real time passes.
Routine HeldButton::Repeat() {
    Get<Button>()->Press();
    co_await RealSeconds(0.25f);
    while (true) {
        Get<Button>()->Press();
        co_await RealSeconds(0.02f);
    }
}

void HeldButton::OnPointerDown(PointerEvent&) {
    presses_.Stop();
    presses_ = Run(Repeat());
}

void HeldButton::OnPointerUp(PointerEvent& event) {
    presses_.Stop();
    event.isClick = false;                              // it was pressed as the pointer went down
}
