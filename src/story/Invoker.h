#pragma once
#include "story/InvokerCore.h"

// Carries one scripted action and runs it each time its object is enabled. Talks and items make a copy for each of theirs.
// Every family of actions has a header of its own.
class Invoker : public InvokerCore {
    DESCRIBED(Invoker, InvokerCore)
    Routine InitializeItemSignal(Ref<class ItemBase> itemBase, Handle<Object> slotObject);      // first the codex glows, then the new book
};
