#pragma once
#include "platform/Component.h"

class StatChangeBase;

// Something that works on a character or weapon for a time.
class StatChange : public Component {
    DESCRIBED(StatChange)
    FIELD(Handle<Object>, caster);
    FIELD(Ref<StatChangeBase>, SB);
};
