/*
 * Lets one picture of a list be dragged onto another. A pale copy follows the pointer until the
 * release, and the two places then go to Exchange, which a derived class supplies, as it does
 * MayDrag. Between the events the drag lives in from_ and copy_.
 */
#include "ui/PictureDrag.h"
#include "core/Services.h"
#include "platform/Graphic.h"
#include "platform/Interface.h"
#include "ui/UIState.h"

DESCRIBE(PictureDrag);

int PictureDrag::PlaceOf(const Handle<Object>& picture) const {
    for (int i = 0; i < pictures.Count(); ++i) if (pictures[i] && Handle<Object>(pictures[i]->object) == picture) return i;
    return -1;
}

int PictureDrag::PlaceAt(Vec2 point) const {
    for (int i = 0; i < pictures.Count(); ++i) if (pictures[i] && pictures[i]->object.IsActiveInScene() && pictures[i]->IsHit(point)) return i;
    return -1;
}

void PictureDrag::OnBeginDrag(PointerEvent& event) {
    // Where the press began counts, as the pointer may have left that picture by now. With from_
    // at -1 no copy is made and the release changes nothing.
    from_ = PlaceAt(event.pressPosition);
    if (from_ >= 0 && !MayDrag(from_)) from_ = -1;
    if (from_ < 0) return;
    const Image& picture = *pictures[from_];
    copy_ = Object::Make("Dragged", Shown().mainCanvas);
    const Handle<Element> element = copy_->Add<Element>();
    element->sizeDelta = Element::Of(picture.object)->Size();
    const Handle<Image> look = copy_->Add<Image>();
    look->sprite = picture.sprite;
    look->color = picture.color.WithAlpha(0.8f);
    look->keepsShape = picture.keepsShape;
    look->isTarget = false;
    copy_->SetPosition(event.position);
}

void PictureDrag::OnDrag(PointerEvent& event) { if (copy_) copy_->SetPosition(event.position); }

void PictureDrag::OnEndDrag(PointerEvent& event) {
    // Dropped on itself or beside all the pictures, it stays where it was.
    const int from = std::exchange(from_, -1), to = PlaceAt(event.position);
    if (copy_) copy_->Destroy();
    if (from >= 0 && to >= 0 && from != to) Exchange(from, to);
}

void PictureDrag::Disabled() {
    from_ = -1;
    if (copy_) copy_->Destroy();
}
