/*
 * Keeps a frame around a button or on a tile of the field. AdaptToObjectSize sets the target; Fit
 * measures it through Around, or turns to StandOn if it is no interface element; AfterUpdate fits
 * again while the target is active. StandOn leaves `myTarget` alone, so for a bare place there
 * must be no active target, or the next update takes the frame back to it.
 */
#include "input/ButtonHighlighter.h"
#include "core/Tracker.h"
#include "platform/Camera.h"
#include "platform/Graphic.h"
#include "platform/Time.h"
#include "presentation/CameraController.h"
#include "rules/Things.h"

DESCRIBE(ButtonHighlighter);

void ButtonHighlighter::Look(int sprite) { if (myImage && sprite < mySprites.Count()) myImage->sprite = mySprites[sprite]; }

void ButtonHighlighter::AdaptToObjectSize(Handle<Object> adaptTo, bool constrict) {
    if (!adaptTo) return;
    myTarget = adaptTo;
    if (constrict) pulse_ = 0.1f;
    Fit();
}

// Pictures of things and heroes are drawn larger than the slot that they lie in: the frame keeps to the slot.
static bool IsInSlot(const Object& thing) { return Things::SlotNumber(thing.name) || thing.name.starts_with("UI_PlayerSlot_"); }

Box ButtonHighlighter::Around(const Object& button) {
    const auto corners = Element::Of(button)->WorldCorners();
    // A picture in a slot that measures 96 at a scale of 1.5 gives a box of 64 around the same
    // centre.
    const Vec3 own = IsInSlot(button) ? button.LocalScale() : Vec3{1, 1, 1};
    const Vec2 size = corners[2] - corners[0];
    return Box::Around((corners[0] + corners[2]) * 0.5f, {std::abs(size.x / own.x), std::abs(size.y / own.y)});
}

void ButtonHighlighter::Fit() {
    const Handle<Element> frame = Get<Element>();
    if (!frame || !myTarget) return;
    if (!Element::Of(*myTarget)) return StandOn(Tracker::ST->cameraController->thisCamera->WorldToScreen(myTarget->Position()));
    Look(0);
    const Box box = Around(*myTarget);
    const Vec3 unit = object.Parent()->Scale();
    // A box 120 wide under a parent scaled 1.5 becomes 80, and a margin of 8 makes it 88.
    frame->SetSize(Vec2{box.Size().x / unit.x, box.Size().y / unit.y} + Vec2{margin, margin});
    object.SetPosition(box.Centre());
    object.SetLocalScale({1 + pulse_, 1 + pulse_, 1});
}

void ButtonHighlighter::StandOn(Vec2 place) {
    object.SetPosition(place);
    const Handle<Element> frame = Get<Element>();
    if (!frame || !object.Parent()) return;
    Look(1);
    const Camera& camera = *Tracker::ST->cameraController->thisCamera;
    const float tile = (camera.WorldToScreen({1, 0}) - camera.WorldToScreen({0, 0})).x / object.Parent()->Scale().x;
    frame->SetSize({tile, tile});
    object.SetLocalScale({1, 1, 1});
}

void ButtonHighlighter::AfterUpdate() {
    // Fades by 0.5 a second, so a pulse of 0.1 is gone after 0.2 seconds.
    pulse_ = MoveTowards(pulse_, 0, 5 * 0.1f * Time::realFrame);
    if (myTarget && myTarget->IsActiveInScene()) Fit();
}
