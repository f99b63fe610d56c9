#pragma once
#include "platform/Component.h"

// Carries one scripted action.
class Invoker : public Component {
    DESCRIBED(Invoker)
    Routine InitializeItemSignal(Ref<class ItemBase> itemBase, Handle<Object> slotObject);      // first the codex glows, then the new book
};
