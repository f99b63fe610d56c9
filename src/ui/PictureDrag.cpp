#include "ui/PictureDrag.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "magic/SpellDetails.h"
#include "platform/Graphic.h"
#include "platform/Interface.h"
#include "presentation/ToggleLight.h"
#include "ui/UIController.h"
#include "world/SceneController.h"

DESCRIBE(PictureDrag);
DESCRIBE(PortraitDrag);

int PictureDrag::PlaceOf(const Handle<Object>& picture) const {
    for (int i = 0; i < pictures.Count(); ++i) if (pictures[i] && Handle<Object>(pictures[i]->object) == picture) return i;
    return -1;
}

int PictureDrag::PlaceAt(Vec2 point) const {
    for (int i = 0; i < pictures.Count(); ++i) if (pictures[i] && pictures[i]->object.IsActiveInScene() && pictures[i]->IsHit(point)) return i;
    return -1;
}

void PictureDrag::OnBeginDrag(PointerEvent& event) {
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
    const int from = std::exchange(from_, -1), to = PlaceAt(event.position);
    if (copy_) copy_->Destroy();
    if (from >= 0 && to >= 0 && from != to) Exchange(from, to);
}

void PictureDrag::Disabled() {
    from_ = -1;
    if (copy_) copy_->Destroy();
}

// ---- Portraits

bool PortraitDrag::MayDrag(int place) const {
    const UIController& shown = Shown();
    const bool isBusy = shown.talking || shown.shopping || shown.servicing || shown.training || shown.brewing || shown.respeccing || IsOn(shown.disarmController);
    return place < Party().partyMembers.Count() && !isBusy && !Scene().inCombat && !Tracker::ST->spellDetails->castingSpell && !Tracker::ST->toggleLight->camping;
}

void PortraitDrag::Exchange(int from, int to) {
    UIController& shown = Shown();
    shown.itemToSwap1 = shown.ui_playerSlots[from];
    shown.itemToSwap2 = shown.ui_playerSlots[to];
    shown.PerformCharacterSwap();
}
