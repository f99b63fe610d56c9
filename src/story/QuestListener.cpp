#include "story/QuestListener.h"
#include "platform/NotBuilt.h"
#include "story/QuestBase.h"

DESCRIBE(QuestListener, TestGoals);

void QuestListener::TestGoals() { notBuilt("QuestListener::TestGoals"); }

Routine QuestListener::TestGoalsIE() {
    TestGoals();
    co_await NextFrame;
}
