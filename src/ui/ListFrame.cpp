/*
 * Fits a panel around the children of its object after each update, and switches it off while
 * there are none.
 */
#include "ui/ListFrame.h"
#include "core/Services.h"
#include "platform/Element.h"
#include "ui/UIState.h"

DESCRIBE(ListFrame);

void ListFrame::AfterUpdate() {
    panel->object.SetActive(object.ChildCount() > 0);
    if (object.ChildCount() == 0) return;
    // Starts inside out, so that the first button sets all four sides.
    Box around{{1e9f, 1e9f}, {-1e9f, -1e9f}};
    for (const Handle<Object>& button : object.Children()) {
        const auto corners = Element::Of(*button)->WorldCorners();
        around = {{std::min(around.low.x, corners[0].x), std::min(around.low.y, corners[0].y)}, {std::max(around.high.x, corners[2].x), std::max(around.high.y, corners[2].y)}};
    }
    panel->object.SetPosition(Vec3(around.Centre()));
    // The corners are in world units, hence the division; the margin is added on both sides.
    panel->SetSize(around.Size() / Shown().canvasScale + Vec2{2 * margin, 2 * margin});
}
