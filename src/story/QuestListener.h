#pragma once
#include "platform/Component.h"

class EntityController;
class QuestPhaseBase;

// Watches for the moment when a step of a quest is done. Some goals it finds reached by itself, others wait until somebody
// is given something, or told.
class QuestListener : public Component {
    DESCRIBED(QuestListener)
    FIELD(std::string, questLink);                  // the quest's name
    FIELD(int, questNum);                           // its place among the party's quests
    FIELD(Ref<QuestPhaseBase>, thisPhase);

    void TestGoals();                               // whether it is done now; never in a battle
    Routine TestGoalsIE();
    bool TestOnCommand(EntityController& eC);       // hands over, counts or confirms; true: that was it
    bool HasAll() const;                            // that is to be handed over
    static std::string HeldOf(std::string_view either);     // which of "Fleece|Tuft of Wool" the party has; the first if none

    // Both note what is still missing.
    bool ReachedKillGoal();
    bool ReachedAcquireGoal();
    Routine WaitForClearArea();

    // Nobody asks for these.
    FIELD(int, remainingNumTrigger);                // what was still missing when it last looked
    FIELD(int, phaseNum);

private:
    void Complete();
    void CountLamps();
    Routine SeeTheLastLamp();
    bool HandOverAll();
    bool HandOver(const std::string& item, int amount);
};
