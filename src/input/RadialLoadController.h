#pragma once
#include "platform/Component.h"
#include "platform/Time.h"

// Beside a button that takes a while: a ring fills up as long as the pointer holds it, and then it is pressed. A short press does nothing.
class RadialLoadController : public Component {
    DESCRIBED(RadialLoadController)
    NEEDED(Handle<class Image>, myImage);           // the ring, filled radially
    FIELD(float, holdTimeNeeded, 1.5f);             // in real seconds; the ring is seen from a third of it on

    void OnPointerDown(PointerEvent&) override { held_ = Time::realFrame; }
    void OnPointerUp(PointerEvent& event) override;
    void Disabled() override { UpdateRadial(held_ = 0); }
    void Update() override;

private:
    void UpdateRadial(float thisTimer) const;
    float held_ = 0;
};
