/*
 * Copies a model button into rows on a panel, keeping the next free place in next_ from one Add to
 * the following one.
 */
#include "exploration/ChoiceGrid.h"
#include "core/Services.h"
#include "platform/Sprite.h"
#include "platform/Widgets.h"
#include "ui/UIState.h"

Image& ChoiceGrid::Entry::Face() const { return *picture.Get<Image>(); }

void ChoiceGrid::Entry::Forbid(Color look) const {
    Face().color = look;
    button.Get<Button>()->interactable = false;
}

// The step serves as column width as well as base of the row height: marks 2 apart give columns of
// 2.1, and with a factor of 1.5 rows of 3.15.
ChoiceGrid::ChoiceGrid(Object& panel, Handle<Object> model, Handle<Object> lowMark, Handle<Object> highMark, float rowHeight)
    : panel_(panel), model_(model), step_(1.05f * std::abs(highMark->Position().y - lowMark->Position().y)), row_(step_ * rowHeight) {}

ChoiceGrid::Entry ChoiceGrid::Add(const std::string& meaning, const Ref<Sprite>& face, float size) {
    const Vec3 start = panel_.Child(0)->Position();
    const List<Handle<Object>>& screen = Shown().buttonLineUp;
    // A row's first button is exempt, so a narrow screen cannot produce empty rows.
    if (next_.x > 0 && screen.Count() > FieldRow::Camp && start.x + next_.x > screen[FieldRow::Camp]->Position().x) next_ = {0, next_.y - row_, 0};
    const Handle<Object> button = model_->Copy(start + next_, panel_), picture = button->Child(0);
    next_.x += step_;
    button->SetLocalScale({1, 1, 1});
    button->SetActive(true);
    picture->name = meaning;
    picture->SetLocalScale({size, size, 1});
    if (face) picture->Get<Image>()->sprite = face;
    return {*button, *picture};
}
