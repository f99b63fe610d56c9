#include "core/GameVariables.h"
#include "core/ParserQuests.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "exploration/PlayerController.h"
#include "platform/Object.h"
#include "story/ActionFamily.h"
#include "story/DialogueGraph.h"
#include "story/QuestBase.h"
#include "story/Quests.h"
#include "story/ScrollController.h"
#include "story/Topics.h"
#include "ui/UIState.h"
#include "world/SceneController.h"

// What places do about talks and quests. Quest and step stand in listOfStrings, or in inputName and inputName2.
class TalkTriggers : public TriggerActions {
    DESCRIBED(TalkTriggers, TriggerActions)

    // `dialogue`, unseen with genericBool2. The leader stops, unless genericBool says otherwise. The talk gives back the clicks.
    void OpenDialogue() { Variables().Run(BeginScene(Trigger().dialogue, Trigger().genericBool2, !Trigger().genericBool)); }

    void AddWordToDictionary() { Topics::Learn(Trigger().inputName); }

    void AddQuest() {
        const TriggerController& trigger = Trigger();
        const Ref<QuestBase> quest = Quests::Authored(Text(0));
        const Ref<QuestBase> own = quest ? Quests::Give(quest, trigger.genericBool, trigger.genericBool2) : nullptr;
        if (!own) return;
        Quests::TellOfNew(own);
        const List<Handle<TriggerController>>& others = trigger.otherTriggers;
        if (trigger.activateOtherTrigger && !others.IsEmpty() && others[0]->triggerByUse) others[0]->TriggerInitiate();
    }

    // Told now; rewarded when somebody looks at the quest again
    void CompleteQuestPhase() {
        const Ref<QuestBase> quest = Held(Text(0));
        const Ref<QuestPhaseBase> phase = quest ? Parser::GetQuestPhase(quest->phases, Text(1)) : nullptr;
        if (!phase || phase->completed) return;
        Quests::Unlock(*phase);
        phase->completed = true;
        Quests::TellOfUpdate(quest);
    }

    // The step before it is done as well, if nobody has noticed. A third name is the step that is known from now on.
    void CompleteQuestPhaseAndUnlockNext() {
        const Ref<QuestBase> quest = Held(Text(0));
        if (!quest || quest->completed) return;
        const int place = Parser::GetQuestPhaseNum(quest->phases, Text(1));
        if (QuestPhaseBase& before = *quest->phases[std::max(place - 1, 0)]; !before.completed) before.completed = before.known = before.hidden = true;
        Quests::Unlock(*quest->phases[place]);
        quest->phases[place]->completed = true;
        if (Trigger().listOfStrings.Count() > 2 && Trigger().inputInt == 0) {
            QuestPhaseBase& next = *Parser::GetQuestPhase(quest->phases, Text(2));
            if (!next.known && next.hidden) { Quests::Unlock(next); Quests::TellOfUpdate(quest); }
        }
        Shown().CheckForQuestCompletion();
        Parser::CheckQuestCompletion(*quest);
    }

    void CompleteQuest() {
        if (const Ref<QuestBase> quest = Held(Text(0))) Quests::Complete(*quest);
    }

    void UnlockNextQuestPhase() { if (const Ref<QuestBase> quest = Held(Trigger().inputName); quest && Trigger().inputInt == 0) Quests::UnlockFirstHidden(quest); }
    void ForceQuestCheck() { Quests::TestGoals(); }

    // ---- Questions: invokeSecondaryFunction runs and otherTriggers wake, if it is so.
    void CheckQuestPhaseCompletion() {
        const TriggerController& trigger = Trigger();
        const Ref<QuestBase> quest = Held(trigger.inputName);
        if (!quest || !Parser::GetQuestPhase(quest->phases, trigger.inputName2)->completed) return;
        ScriptedActions::Perform(Trigger(), trigger.invokeSecondaryFunction);
        if (!trigger.neverDisable) Trigger().object.SetActive(false);
        if (!trigger.activateOtherTrigger) trigger.SetOthers(true);
    }

    void CheckHasQuest() {
        const TriggerController& trigger = Trigger();
        if (!Quests::Held(trigger.inputName)) return;
        ScriptedActions::Perform(Trigger(), trigger.invokeSecondaryFunction);
        if (!trigger.activateOtherTrigger) trigger.SetOthers(true);
        Trigger().object.SetActive(false);
    }

    void CheckIfQuestComplete() {
        const Ref<QuestBase> quest = Quests::Held(Text(0));
        if (!quest || !quest->completed) return;
        ScriptedActions::Perform(Trigger(), Trigger().invokeSecondaryFunction);
        Trigger().SetOthers(true);
    }

private:
    // It may have been called for in a conversation, in another speech or on the way into a battle: all of it is told, one after the other.
    // Nothing is told in another game that was loaded meanwhile.
    static Routine BeginScene(Ref<DialogueGraph> talk, bool isUnseen, bool stopsLeader) {
        const Ref<VariableBase> game = Variables().myVariables;
        while (Shown().talking || Scene().dialogueOpen || Scene().inCombat || Leader().enteringBattle) co_await NextFrame;
        if (Variables().myVariables != game) co_return;
        Scene().disableAllClicking = true;
        Leader().upClickDamper = 2;
        ScrollController& scroll = *Shown().scrollController;
        scroll.doNotShowScroll = isUnseen;
        scroll.OpenScroll(talk, {});
        if (stopsLeader) Leader().StopPlayerMovement(false, false);
    }
    std::string Text(int place) const { return place < Trigger().listOfStrings.Count() ? Trigger().listOfStrings[place] : ""; }
    static Ref<QuestBase> Held(std::string_view name) {     // with steps
        const Ref<QuestBase> quest = Quests::Held(name);
        return quest && !quest->phases.IsEmpty() ? quest : nullptr;
    }
};
DESCRIBE(TalkTriggers, OpenDialogue, AddWordToDictionary, AddQuest, CompleteQuestPhase, CompleteQuestPhaseAndUnlockNext, CompleteQuest, UnlockNextQuestPhase,
         ForceQuestCheck, CheckQuestPhaseCompletion, CheckHasQuest, CheckIfQuestComplete);
