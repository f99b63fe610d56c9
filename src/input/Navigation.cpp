#include "input/Navigation.h"
#include "core/Tracker.h"
#include "input/ButtonHighlighter.h"
#include "input/UIJoystickController.h"
#include "lifecycle/Database.h"

void Navigation::Offer(const List<Handle<Object>>& buttons, Handle<Object> target) {
    const Tracker& st = **Tracker::ST;
    if (!st.uiJoystickController || !st.buttonHighlighter) return;
    st.uiJoystickController->objectsList = buttons;
    st.buttonHighlighter->myTarget = target;
    if (!target) return;
    if (st.database->usingController || st.uiJoystickController->usedWASD) st.buttonHighlighter->object.SetActive(true);
    st.buttonHighlighter->AdaptToObjectSize(target, true);
}
