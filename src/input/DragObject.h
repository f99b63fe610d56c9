#pragma once
#include "input/Teller.h"
#include "platform/Component.h"

class Image;

// Something that can be carried to another of its kind: a thing to another slot, a portrait to another place in the party; and a thing to
// a portrait or to the figure of the hero on show, who tries it on. Mouse and finger drag it; keys and pads hold the confirming button and push.
class DragObject : public Component, public Teller {
    DESCRIBED(DragObject)
    enum class Kind { Thing, Portrait, Figure };        // the last stays where it is
    FIELD(Kind, kind, Kind::Thing);

    bool MayTakePortrait() const;
    bool SimulateOnBeginDrag();                                   // false: there is nothing to carry, or not now
    void SimulateOnMouseUp(Handle<DragObject> target);            // none: it stays where it was

    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnPointerClick(PointerEvent& event) override;      // twice wears a thing, or takes it off
    bool WearOrTakeOff() const;                     // false: neither can be done with it
    void TellAbout(const Object& button) override;
    void Update() override;
    void Disabled() override;

private:
    void PointAt(const Handle<Object>& thing);      // a portrait below the one that is carried shines
    Handle<Object> icon_;
    Handle<Image> lit_;
    Color unlit_;
};
