#pragma once
#include "platform/Component.h"

// A frame that flashes around a button.
class HighlightController : public Component {
    DESCRIBED(HighlightController)
    FIELD(Handle<class Image>, myImage);

    void AttachToButton(Object& attachTo);
    void Update() override;

private:
    float flashTimer_ = 0;
};
