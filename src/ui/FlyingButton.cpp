#include "ui/FlyingButton.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "platform/Graphic.h"
#include "platform/Time.h"
#include "ui/UIState.h"

DESCRIBE(FlyingButton);

void FlyingButton::Start() { if (place) goal_ = place->Position(); }

void FlyingButton::Update() {
    const bool waits = Shown().talking;
    if (const Handle<Image> look = Get<Image>()) look->SetEnabled(!waits);
    if (waits) return;
    const float part = Time::realFrame * 5;
    object.SetPosition(Blend(object.Position(), goal_, part));
    object.SetLocalScale(Blend(object.LocalScale(), Vec3{1, 1, 1}, part));
    if (Distance(Vec2(object.Position()), Vec2(goal_)) < 1) Arrive();
}

void FlyingButton::ArriveAll() { for (const Handle<Object>& flying : Shown().flyingButtons.Copy()) if (flying) flying->Get<FlyingButton>()->Arrive(); }

// The first button of a row is always there when the row is.
static bool IsRowHidden(const Handle<Object>& button) {
    for (const List<Handle<Object>>& row : {Shown().buttonLineUp, Shown().upperLeftButtons}) if (row.Contains(button)) return !IsOn(row[0]);
    return false;
}

// Behind a menu or in a battle it is only noted: the row shows it when it comes back itself.
void FlyingButton::Arrive() {
    if (bool* isGiven = flag.empty() ? nullptr : FieldOf<bool>(Progress(), flag)) *isGiven = true;
    if (!IsRowHidden(place)) Show(place, true);
    Shown().flyingButtons.Remove(object);
    object.Destroy();
}
