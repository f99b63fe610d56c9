/*
 * Lets a thing or a portrait be carried to a target. SimulateOnBeginDrag decides whether that is
 * allowed and makes a floating icon; as long as icon_ is set, a drag is running. PointAt lights
 * the portrait below, and SimulateOnMouseUp clears everything away before it swaps or hands over.
 * Mouse and finger come in through the pointer events, while a drag by keys or pad is moved along
 * in Update.
 */
#include "input/DragObject.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "input/ButtonHighlighter.h"
#include "input/Navigation.h"
#include "input/UIJoystickController.h"
#include "magic/SpellDetails.h"
#include "platform/Graphic.h"
#include "platform/Widgets.h"
#include "ui/Bag.h"
#include "ui/TooltipController.h"
#include "ui/UIController.h"
#include "world/SceneController.h"

DESCRIBE(DragObject);

static bool IsTrading() { const UIController& shown = UI(); return shown.shopping || shown.servicing || shown.training; }

// The order of the party changes only where it walks in it.
bool DragObject::MayTakePortrait() const {
    const UIController& shown = UI();
    if (IsTrading() || shown.brewing || shown.talking || shown.respeccing || IsOn(shown.disarmController)) return false;
    return !Scene().inCombat && !Tracker::ST->spellDetails->castingSpell && !Camps();
}

bool DragObject::SimulateOnBeginDrag() {
    UIController& shown = UI();
    const Handle<Image> picture = Get<Image>();
    // PickUp is asked last, so nothing is picked up while a scroll is open, during trade or
    // without a picture to show. A figure can only receive.
    if (kind == Kind::Figure || IsOn(shown.inputScroll) || IsOn(shown.dialogueScroll) || !picture || !(kind == Kind::Thing ? !IsTrading() && shown.Bags().PickUp(object) : MayTakePortrait())) return false;
    shown.itemToSwap1 = object;
    shown.itemToSwap2 = {};
    shown.isDragging = true;
    icon_ = Object::Make("icon", shown.mainCanvas);
    icon_->Add<Element>()->SetSize(Get<Element>()->Size());
    const Handle<Image> look = icon_->Add<Image>();
    look->sprite = picture->sprite;
    // The icon lies right under the pointer and must not be found there in place of the target.
    look->isTarget = false;
    icon_->SetPosition(object.Position());
    // The icon hangs from the canvas, whose scale is divided out again. A portrait of scale 1 on a
    // canvas of scale 2 gets 0.75 * 1 / 2 = 0.375.
    const float size = (kind == Kind::Portrait ? 0.75f : 1) * object.Scale().x / shown.mainCanvas->Scale().x;
    icon_->SetLocalScale({size, size, 1});
    return true;
}

void DragObject::PointAt(const Handle<Object>& thing) {
    // Looks up through the parents, since the pointer may be on a part of the portrait. For a
    // thing the target stays empty, so nothing lights up.
    const Handle<DragObject> target = thing && kind == Kind::Portrait ? thing->GetInParents<DragObject>() : nullptr;
    const bool isOther = target && target->kind == Kind::Portrait && &*target != this;
    const Handle<Image> picture = isOther ? target->Get<Image>() : nullptr;
    if (picture == lit_) return;
    // The old picture gets its colour back before the new one's is noted, because unlit_ has room
    // for one.
    if (lit_) lit_->color = unlit_;
    lit_ = picture;
    if (!lit_) return;
    unlit_ = lit_->color;
    lit_->color = {0, 1, 1, 1};
}

void DragObject::SimulateOnMouseUp(Handle<DragObject> target) {
    UIController& shown = UI();
    PointAt({});
    if (icon_) icon_->Destroy();
    // Cleared before the swap: should that disable this object, Disabled finds no icon and does
    // not end the drag twice.
    icon_ = {};
    shown.isDragging = false;
    if (target && &*target != this) {
        shown.itemToSwap2 = target->object;
        // Like on like is swapped, and a thing on a portrait or figure is handed to it. A portrait
        // dropped on anything but a portrait changes nothing.
        if (kind == target->kind) kind == Kind::Thing ? shown.Bags().PerformSwap() : shown.PerformCharacterSwap();
        else if (kind == Kind::Thing) shown.Bags().HandTo(target->object);
        if (const Handle<TooltipController> note = target->Get<TooltipController>()) note->CancelPressHover();       // something else lies there now
    }
}

// ---- Mouse and finger

void DragObject::OnBeginDrag(PointerEvent& event) { if (event.button == 0) SimulateOnBeginDrag(); }
void DragObject::OnDrag(PointerEvent& event) {
    // There is no icon if the beginning was refused; the rest of the movement is then ignored.
    if (!icon_) return;
    icon_->SetPosition(event.position);
    PointAt(event.under);
}
// The pointer may be over a picture inside the slot, so the target is sought among the parents.
void DragObject::OnEndDrag(PointerEvent& event) { if (icon_) SimulateOnMouseUp(event.under ? event.under->GetInParents<DragObject>() : nullptr); }

void DragObject::OnPointerClick(PointerEvent& event) {
    if (event.button == 0 && event.clickCount == 2) WearOrTakeOff();
}

bool DragObject::WearOrTakeOff() const {
    if (kind != Kind::Thing) return false;
    // Presses at most one button: the first that is there and usable, with putting on tried before
    // taking off.
    for (const Handle<Button>& button : {Shown().Bags().equipButton, Shown().Bags().unequipButton}) {
        if (!button || !Navigation::IsUsable(button->object)) continue;
        button->Press();
        return true;
    }
    return false;
}

// The card of the thing. An open chest leaves no room for it, and on the pages of learning nobody asks for it.
void DragObject::TellAbout(const Object&) {
    const UIController& shown = UI();
    if (kind == Kind::Thing && shown.inventoryToggle && !IsOn(shown.combatSkillsDisplay) && !shown.stashIsOpen && !shown.Bags().duplicateOpen) GameVariables::Press(object);
}

// By keys and pads it goes along with the frame.
void DragObject::Update() {
    // A drag by mouse or finger is moved by OnDrag, so it is left alone here.
    if (!icon_ || !Tracker::ST->uiJoystickController->nowDragging) return;
    const ButtonHighlighter& frame = *Tracker::ST->buttonHighlighter;
    icon_->SetPosition(frame.object.Position());
    PointAt(frame.myTarget);
}

// If the object goes away during a drag, the drag ends without a target. Otherwise the icon would
// remain and isDragging would stay set.
void DragObject::Disabled() { if (icon_) SimulateOnMouseUp({}); }
