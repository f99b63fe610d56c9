#pragma once
#include "platform/Describe.h"

// A step of a quest.
class QuestPhaseBase : public Record {
    DESCRIBED(QuestPhaseBase)
    FIELD(std::string, phaseName);
    FIELD(std::string, parentQuestName);
    FIELD(std::string, description);                    // English, as the next one; translations fall back on it
    FIELD(std::string, phaseDetails);
    FIELD(int, expReward);                              // for every member
    FIELD(List<std::string>, itemRewards, newList);     // "folder/template", then perhaps "/material" and "/count"

    // How it is solved, and what that means for the other three
    FIELD(std::string, solveMethod);    // "Kill", "Acquire", "ClearArea", "Give", "Gather", "Light", "Talk" ...
    FIELD(List<std::string>, entitiesToTarget);
    FIELD(std::string, itemToAcquire);  // "Herb/Apple": both; "Fleece|Tuft of Wool": either

    FIELD(bool, known);             // the journal shows its details
    FIELD(bool, completed);
    FIELD(bool, hidden, true);      // not even listed
    FIELD(bool, unlockNextOnCompletion);
    FIELD(bool, needsTriggerToUnlock);
    FIELD(bool, needsListener);     // something watches for its end
    FIELD(bool, finalized);         // announced and rewarded
    FIELD(int, numberNeeded);       // 9999: one of each item to give
    FIELD(int, remainingNumber);

    // A talk only counts once this phase of that quest is done.
    FIELD(std::string, conditionalQuest);
    FIELD(std::string, conditionalPhase);

    std::string Problem(const Object* bearer) const override;
};

// What the party has been asked to do. Once given, it is a copy of the authored quest.
class QuestBase : public Record {
    DESCRIBED(QuestBase)
    enum class QuestType { Generic, Fetch, Kill, Lead };

    FIELD(std::string, questName);                      // everything finds it by this name
    FIELD(std::string, description);                    // English; translations fall back on it
    FIELD(QuestType, m_QuestType);
    FIELD(std::string, questGiver);                     // object name
    FIELD(std::string, wordToGiveQuestGiver);           // a topic to bring up with the giver
    FIELD(int, expReward);                              // for every member
    FIELD(int, skillPointReward);
    FIELD(List<std::string>, itemRewards);              // as those of a step
    FIELD(bool, sideQuest);                 // saved, and read by nobody
    FIELD(bool, mainQuest);
    FIELD(bool, known);
    FIELD(bool, completed);
    FIELD(bool, hidden);
    FIELD(bool, seen);                                  // the journal has shown it
    FIELD(List<Ref<QuestPhaseBase>>, phases, newList);  // in order
    FIELD(bool, orderDependant);                        // one step unlocks the next

    std::string Problem(const Object* bearer) const override;
};
