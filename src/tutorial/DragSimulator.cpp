/*
 * Plays a repeated drag from one interface object to another for as long as Slide is called. Show
 * only names the two ends; the copy is made by the first Slide that finds none. From then on each
 * call moves it, or counts its rest at the goal, in real time.
 */
#include "tutorial/DragSimulator.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "platform/Graphic.h"
#include "platform/Interface.h"
#include "platform/Time.h"
#include "tutorial/TutorialManager.h"
#include "ui/UIState.h"

DESCRIBE(DragSimulator);

void DragSimulator::Show(Handle<Object> from, Handle<Object> to) {
    // A new goal alone keeps the copy, which then turns towards it from where it is. Another thing
    // to drag needs a new copy, with its own size and start.
    if (!(from == draggedReferenceImage) && draggedImage) draggedImage->Destroy();
    draggedReferenceImage = from;
    dragToImage = to;
}

// Other pages lie over the bags, whose places stay there.
static bool IsInSight(const Handle<Object>& thing) {
    if (!IsOn(thing)) return false;
    const auto under = Interface::ElementsUnder(thing->Position());
    // The foremost element may be the thing itself, a part of it or something that holds it.
    // Anything else in front counts as covering it.
    return !under.empty() && (under.front()->IsChildOf(*thing) || thing->IsChildOf(*under.front()));
}

bool DragSimulator::IsSeen() const { return IsInSight(draggedReferenceImage) && IsInSight(dragToImage); }

void DragSimulator::Setup() {
    const Handle<Object> holder = Tracker::ST->tutorialManager->slideHolder;
    holder->DestroyChildren();
    draggedImage = Object::Make("Dragged", holder);
    // The ratio of the scales keeps the copy as large on the screen as the thing: at scale 1.5
    // under a holder of 0.75, its size is doubled.
    draggedImage->Add<Element>()->SetSize(Element::Of(*draggedReferenceImage)->Size() * (draggedReferenceImage->Scale().x / holder->Scale().x));
    Image& picture = *draggedImage->Add<Image>();
    picture.color = {1, 1, 1, 0.75f};
    picture.isTarget = false;
    draggedImage->SetPosition(draggedReferenceImage->Position());
    timer_ = 0;
}

void DragSimulator::Slide() {
    const Handle<Image> original = draggedReferenceImage ? draggedReferenceImage->GetInChildren<Image>() : nullptr;
    if (!original || !dragToImage) return;
    if (!draggedImage) Setup();
    // Taken anew in each call, so the copy follows a change of picture.
    draggedImage->Get<Image>()->sprite = original->sprite;
    const Vec3 goal = dragToImage->Position();
    // Depth is left out of the distance, and within 1 unit the copy counts as arrived.
    if (Distance(Vec2(draggedImage->Position()), Vec2(goal)) > 1) {
        // At a canvas scale of 0.5 and a frame of 0.02 seconds, a speed of 600 gives a step of 6.
        const float step = dragSpeed * Shown().mainCanvas->LocalScale().x * Time::realFrame;
        draggedImage->SetPosition(MoveTowards(draggedImage->Position(), goal, step));
    } else if ((timer_ += Time::realFrame) >= resetTime) {
        draggedImage->SetPosition(draggedReferenceImage->Position());
        timer_ = 0;
    }
}
