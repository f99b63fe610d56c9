#include "story/QuestListener.h"
#include "platform/NotBuilt.h"

DESCRIBE(QuestListener);

void QuestListener::TestGoals() { notBuilt("QuestListener::TestGoals"); }
