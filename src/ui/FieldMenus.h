#pragma once
#include "platform/Component.h"

// The lists of commands on the field. A list rests at a value behind its last command, so that each can be chosen again.
class FieldMenus : public virtual Component {
    DESCRIBED(FieldMenus)
    void SearchOption();                        // what the party looks for above all; then it searches, once in fifteen seconds
};
