#include "story/Invoker.h"
#include "platform/NotBuilt.h"
#include "platform/Object.h"
#include "platform/Timeline.h"
#include "platform/Values.h"
#include "rules/ItemBase.h"
#include "story/DialogueGraph.h"

DESCRIBE(Invoker, Act, ResetValues, ActiavteFunctionOnEntity, ActivateTriggers, InitiateTriggerIfActive, TriggerToggle, Blank);

Routine Invoker::InitializeItemSignal(Ref<ItemBase>, Handle<Object>) { notBuilt("Invoker::InitializeItemSignal"); return {}; }
