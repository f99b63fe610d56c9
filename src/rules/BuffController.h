#pragma once
#include "platform/Component.h"

// Everything that works on somebody for a time, from its beginning to its end.
class BuffController : public Component {
    DESCRIBED(BuffController)
    FIELD(List<Handle<class StatChange>>, statList, newList);
    void CycleDown();                   // one tick for each
};
