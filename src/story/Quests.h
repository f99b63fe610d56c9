#pragma once
#include "platform/References.h"
#include <string>

class QuestBase;
class QuestListener;
class QuestPhaseBase;
class Sprite;
struct Cue;

// The quests of the game in play: how they are given, and told of.
namespace Quests {

Ref<QuestBase> Authored(std::string_view name);         // of all there are; none if there is none of that name
Ref<QuestBase> Held(std::string_view name);             // by the party, done or not

// The party has a copy of its own from now on, which is returned; none if it has one already.
Ref<QuestBase> Give(const Ref<QuestBase>& quest, bool addAlerts, bool displayAlert);
void Watch(const QuestBase& quest, int place);          // every open step that somebody has to watch
void TestGoals();                                       // asks everybody who watches

void Unlock(QuestPhaseBase& phase);                     // the journal lists it, with all that is known
void UnlockFirstHidden(const Ref<QuestBase>& quest);    // the first step that nobody has heard of yet, and tells of it
void Complete(QuestBase& quest);                        // all its steps, known or not, with what they give
// In the window of news, with pictures of the rewards; over no scene, and not over the end: until then it waits.
void Tell(const Ref<QuestBase>& quest, const std::string& text, const std::string& title, const Cue* sound = nullptr, const List<Ref<Sprite>>& rewards = newList);
void TellOfNew(const Ref<QuestBase>& quest);
void TellOfUpdate(const Ref<QuestBase>& quest);

} // namespace Quests
