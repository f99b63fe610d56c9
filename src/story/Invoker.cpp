#include "story/Invoker.h"
#include "platform/NotBuilt.h"
#include "rules/ItemBase.h"

DESCRIBE(Invoker);

Routine Invoker::InitializeItemSignal(Ref<ItemBase>, Handle<Object>) { notBuilt("Invoker::InitializeItemSignal"); return {}; }
