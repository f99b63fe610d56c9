#pragma once
#include "platform/Component.h"

// Something on the field that clears it when it is pressed, for pictures and trials.
class ObjectRemover : public Component {
    DESCRIBED(ObjectRemover)
    FIELD(bool, killAll);                           // all creatures are gone, also when the party comes back
    FIELD(bool, removeTracker);                     // the bug catcher is hidden
    FIELD(bool, removeObjects);
    FIELD(List<Handle<Object>>, gosToRemove, newList);      // they are hidden then
    void OnMouseDown() override;
};
