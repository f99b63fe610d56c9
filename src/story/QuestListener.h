#pragma once
#include "platform/Component.h"

class QuestPhaseBase;

// Watches for the moment when a step of a quest is done.
class QuestListener : public Component {
    DESCRIBED(QuestListener)
    FIELD(int, remainingNumTrigger);                // what was still missing when it last looked
    FIELD(std::string, questLink);                  // the quest's name
    FIELD(int, questNum);                           // its place among the party's quests
    FIELD(int, phaseNum);
    FIELD(Ref<QuestPhaseBase>, thisPhase);

    void TestGoals();                               // whether it is done now
    Routine TestGoalsIE();
};
