/*
 * Carries out what an authored action does to quests: giving them, moving their steps on, closing
 * them, or steering a talk by them. The names come from the Invoker that Action() returns;
 * Quests::Authored looks them up in the catalogue, Quests::Held among the party's own copies.
 * Where a quest has to be there and is not, the method returns before it sets activated.
 */
#include "core/ParserQuests.h"
#include "core/Services.h"
#include "platform/Log.h"
#include "presentation/SoundNames.h"
#include "story/ActionFamily.h"
#include "story/QuestBase.h"
#include "story/Quests.h"
#include "story/ScrollController.h"
#include "ui/UIState.h"

// A missing list, or a place past its end, reads as an empty string, so callers can pass
// activationCount on without a test.
static std::string Entry(const List<std::string>& names, int place) { return names && place < names.Count() ? names[place] : ""; }

// What talks and things do about quests. Names stand in listOfThings, where the first not yet used is read; or quest and step in
// otherName and substituteName.
class QuestInvokers : public InvokerActions {
    DESCRIBED(QuestInvokers, InvokerActions)

    void AddQuest() {
        // activationCount is the index of the next name: with two names the first call gives name
        // 0, the second name 1, and a third reads an empty one.
        Invoker& action = Action();
        const Ref<QuestBase> quest = Quests::Authored(Entry(action.listOfThings, action.activationCount));
        if (!quest) return;
        // The result is not looked at, so the count moves on even if the party had the quest
        // already.
        Quests::Give(quest, action.genericBool, action.genericBool2);
        ++action.activationCount;
        action.activated = true;
    }

    // Done without a word and without a reward
    void CompleteQuestPhase() { Complete(Action().otherName, Action().substituteName); }
    // Quest and step are names 0 and 1 here, whatever activationCount says, and the count stays as
    // it is.
    void CompleteQuestPhaseNew() { Complete(Entry(Action().listOfThings, 0), Entry(Action().listOfThings, 1)); }

    // Told now; rewarded when somebody looks at the quest again
    void CompleteQuestPhase2() {
        Invoker& action = Action();
        const Ref<QuestBase> quest = Quests::Held(Entry(action.listOfThings, action.activationCount));
        if (!quest || quest->phases.IsEmpty()) return;
        ++action.activationCount;
        // The step's name follows the quest's: with the count at 0 on entry, the quest is name 0
        // and the step name 1.
        const int place = Parser::GetQuestPhaseNum(quest->phases, Entry(action.listOfThings, action.activationCount));
        // Only completed is set. finalized is left alone, and that tells this step from one closed
        // by Complete() below.
        quest->phases[place]->completed = true;
        Quests::TellOfUpdate(quest);
        if (quest->phases[place]->unlockNextOnCompletion && place + 1 < quest->phases.Count()) Quests::Unlock(*quest->phases[place + 1]);
        action.activated = true;
    }

    void ResolveQuest() {
        const Ref<QuestBase> quest = Quests::Held(Entry(Action().listOfThings, Action().activationCount));
        if (!quest) return;
        if (Parser::CheckQuestCompletion(*quest)) Quests::TellOfUpdate(quest);
        Action().activated = true;
    }

    void UnlockNextQuestPhase() {                           // indexNum 0
        const Ref<QuestBase> quest = Quests::Held(Action().otherName);
        if (!quest) return;
        if (Action().indexNum == 0) Quests::UnlockFirstHidden(quest);
        Action().activated = true;
    }

    void CheckForQuestCompletion() {
        Shown().CheckForQuestCompletion();
        Action().activated = true;
    }

    // Leads the talk on the scroll: option 1 if the party has the quest otherName, else 0.
    void CheckHasQuestForOptionPath() {
        Sounds().Play(Cues::spellsOpen, 0.25f);
        // Held finds finished quests as well, so these lead to option 1 too. GoOnBy has already
        // shown what follows when it returns.
        Shown().scrollController->GoOnBy(Quests::Held(Action().otherName) ? 1 : 0);
    }

private:
    void Complete(const std::string& questName, const std::string& phaseName) {
        const Ref<QuestBase> quest = Quests::Held(questName);
        if (!quest || quest->phases.IsEmpty()) return Log::Line("Could not find quest ", questName);
        QuestPhaseBase& phase = *Parser::GetQuestPhase(quest->phases, phaseName);
        Quests::Unlock(phase);
        // Both flags stand before CheckQuestCompletion looks at the quest. finalized marks the
        // step as announced and rewarded, though nothing is given here.
        phase.completed = phase.finalized = true;
        Parser::CheckQuestCompletion(*quest);
        Action().activated = true;
    }
};
DESCRIBE(QuestInvokers, AddQuest, CompleteQuestPhase, CompleteQuestPhaseNew, CompleteQuestPhase2, ResolveQuest, UnlockNextQuestPhase,
         CheckForQuestCompletion, CheckHasQuestForOptionPath);
