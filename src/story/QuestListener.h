#pragma once
#include "platform/Component.h"

// Watches for the moment when a step of a quest is done.
class QuestListener : public Component {
    DESCRIBED(QuestListener)
    void TestGoals();
    Routine TestGoalsIE();
};
