#pragma once
#include "platform/References.h"

class QuestBase;
class QuestPhaseBase;

// Finds quests and their steps by name, and notices when they are done.
namespace Parser {

Ref<QuestBase> GetQuest(const List<Ref<QuestBase>>& questBase, std::string_view questName);
int GetQuestNum(const List<Ref<QuestBase>>& questBase, std::string_view questName);                     // -1 if missing
bool DoesQuestExist(const List<Ref<QuestBase>>& questBaseList, const QuestBase& questBase);             // one of its name
Ref<QuestPhaseBase> GetQuestPhase(const List<Ref<QuestPhaseBase>>& questPhaseBase, std::string_view phaseName);     // the first step if missing
int GetQuestPhaseNum(const List<Ref<QuestPhaseBase>>& questPhaseBase, std::string_view phaseName);      // 0 if missing

bool MetPhaseCondition(std::string_view questPhaseCondition);       // a step of that name is done, or none is asked for
bool CheckQuestAlerts(const List<Ref<QuestBase>>& questBase);       // the journal has something new

// Announces and rewards every step that was done since the last time, and unlocks the next. True when that was the whole quest,
// which happens once.
bool CheckQuestCompletion(QuestBase& questBase);

} // namespace Parser
