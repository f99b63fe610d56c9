/*
 * Fits a frame to a button once, when it is attached, and then turns its image on or off every
 * half second, so a full flash takes about one second.
 */
#include "tutorial/HighlightController.h"
#include "platform/Graphic.h"
#include "platform/Time.h"

DESCRIBE(HighlightController);

void HighlightController::AttachToButton(Object& attachTo) {
    object.SetParent(attachTo, false);
    Element& frame = *Element::Of(object);
    frame.SetSize(Element::Of(attachTo)->Size());
    frame.anchoredPosition = {};
}

void HighlightController::Update() {
    flashTimer_ += Time::frame;
    if (flashTimer_ < 0.5f) return;
    flashTimer_ = 0;
    myImage->SetEnabled(!myImage->IsEnabled());
}
