/*
 * Counts real time from the moment the pointer goes down and presses the button when the hold is
 * long enough; held_ at 0 means nothing is being counted.
 */
#include "input/RadialLoadController.h"
#include "platform/Widgets.h"

DESCRIBE(RadialLoadController);

void RadialLoadController::OnPointerUp(PointerEvent& event) {
    event.isClick = false;
    UpdateRadial(held_ = 0);
}

void RadialLoadController::Update() {
    if (held_ == 0) return;
    held_ += Time::realFrame;
    UpdateRadial(held_);
    if (held_ < holdTimeNeeded) return;
    // Cleared before the press, so that one hold presses only once.
    UpdateRadial(held_ = 0);
    Get<Button>()->Press();
}

void RadialLoadController::UpdateRadial(float thisTimer) const {
    const float unseen = holdTimeNeeded / 3;
    myImage->object.SetActive(thisTimer > unseen);
    // With 1.5 needed, a hold of 1 gives (1 - 0.5) / (1.5 - 0.5) = 0.5.
    myImage->fillAmount = (thisTimer - unseen) / (holdTimeNeeded - unseen);
}
