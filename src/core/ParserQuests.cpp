/*
 * Looks up quests and their steps by name and carries out what follows when they are done. Other
 * code marks a step as completed; CheckQuestCompletion then finds the steps not yet finalized, and
 * FinishPhase announces, rewards and unlocks for each. When all steps are done, FinishQuest does
 * the same for the whole quest. The flags finalized and completed keep a reward from being given
 * twice, and TellStep waits as a routine of its own to show the next task.
 */
#include "core/ParserQuests.h"
#include "core/GameVariables.h"
#include "core/Named.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "input/UIJoystickController.h"
#include "lifecycle/AchievementController.h"
#include "lifecycle/Database.h"
#include "platform/Log.h"
#include "platform/Sprite.h"
#include "presentation/SoundController.h"
#include "presentation/SoundNames.h"
#include "story/QuestBase.h"
#include "story/Quests.h"
#include "text/LocalizationHelper.h"
#include "ui/UIState.h"

Ref<QuestBase> Parser::GetQuest(const List<Ref<QuestBase>>& questBase, std::string_view questName) { return Named::Last(questBase, &QuestBase::questName, questName); }
int Parser::GetQuestNum(const List<Ref<QuestBase>>& questBase, std::string_view questName) { return Named::LastIndex(questBase, &QuestBase::questName, questName); }
bool Parser::DoesQuestExist(const List<Ref<QuestBase>>& questBaseList, const QuestBase& questBase) { return Named::Has(questBaseList, &QuestBase::questName, questBase.questName); }
int Parser::GetQuestPhaseNum(const List<Ref<QuestPhaseBase>>& questPhaseBase, std::string_view phaseName) { return Named::LastIndex(questPhaseBase, &QuestPhaseBase::phaseName, phaseName, 0); }
// The number falls back to 0 for an unknown name, so the list must hold at least one step.
Ref<QuestPhaseBase> Parser::GetQuestPhase(const List<Ref<QuestPhaseBase>>& questPhaseBase, std::string_view phaseName) { return questPhaseBase[GetQuestPhaseNum(questPhaseBase, phaseName)]; }

// Step names are compared across all quests of the party, so a name used in two quests is met by
// either of them.
bool Parser::MetPhaseCondition(std::string_view questPhaseCondition) {
    if (questPhaseCondition.empty()) return true;
    for (const Ref<QuestBase>& quest : Saved()._myQuests)
        for (const Ref<QuestPhaseBase>& phase : quest->phases) if (phase->completed && phase->phaseName == questPhaseCondition) return true;
    return false;
}

bool Parser::CheckQuestAlerts(const List<Ref<QuestBase>>& questBase) {
    for (const Ref<QuestBase>& quest : questBase) if (!quest->seen) return true;
    return false;
}

// ---- Completion

static void Announce(QuestBase& quest, std::string_view titleKey, const std::string& title, const Cue& sound, const List<Ref<Sprite>>& rewards = newList) {
    // The given title is the fallback for when the text table has no entry for titleKey.
    const Ref<QuestBase> told(&quest);
    const std::string name = LocalizationHelper::GetQuestInfo(told, LocalizationHelper::QuestTextType::Name, "Quests_Main");
    Quests::Tell(told, name, LocalizationHelper::GetLocalizedStringOrFallback("Quests_Main", titleKey, title), &sound, rewards);
}

// What is to be done now. It is read in the open, when all talks, messages and menus are closed.
static Routine TellStep(Ref<QuestBase> quest, Ref<QuestPhaseBase> step) {
    while (Shown().IsTelling() || Shown().aMenuIsOpen() || Shown().screenIsCoveredByMenu || IsOn(Shown().alertScroll)) co_await NextFrame;
    // Much can happen during the wait. If the step was done meanwhile, or the quest held under
    // this name is no longer this one, the task is out of date and is not shown.
    if (step->completed || Quests::Held(quest->questName) != quest) co_return;
    const std::string task = LocalizationHelper::GetQuestPhaseInfo(quest, step, LocalizationHelper::QuestPhaseTextType::Description, "Quests_Main");
    Variables().ShowOverTopText(task, {1, 0.8f, 0.35f, 1}, 4);
}

// The last step has itself as the next one.
static void FinishPhase(QuestBase& quest, int number) {
    QuestPhaseBase& phase = *quest.phases[number];
    // CheckQuestCompletion calls this function for steps without this flag, so setting it keeps
    // the step from being announced and rewarded again.
    phase.finalized = true;
    Log::Line("Opening Alert from Parser Quest Update: Phase ", number + 1);
    Announce(quest, "Quest_Updated", "Quest Updated!", Cues::questGoesOn);
    Party().GiveRewards(phase.itemRewards);
    // With three steps, number 0 leads to step 1, while number 2 is held at 2 because there is no
    // step 3.
    QuestPhaseBase& next = *quest.phases[std::min(number + 1, quest.phases.Count() - 1)];
    // Either the quest goes in order and the next step waits for no trigger, or the finished step
    // itself demands the unlocking.
    if ((quest.orderDependant && !next.needsTriggerToUnlock) || phase.unlockNextOnCompletion) {
        Log::Line("Unlocking next Quest Phase: ", next.phaseName);
        next.known = true;
        next.hidden = false;
    }
    // Has to follow the unlocking, or a step that has just become known would be missed. The first
    // one that is known and still open is told, and the search ends there.
    for (int i = number + 1; i < quest.phases.Count(); ++i)         // some of them may be done already
        if (const Ref<QuestPhaseBase> open = quest.phases[i]; open->known && !open->completed) {
            Variables().Run(TellStep(Ref<QuestBase>(&quest), open));
            break;
        }
}

static void FinishQuest(QuestBase& quest) {
    Log::Line("Competing Quest in Parser");
    // From here on CheckQuestCompletion answers false for this quest, so the rewards below are
    // given once.
    quest.completed = true;
    Log::Line("Opening Alert from Parser Quest Complete");
    PartyController& party = Party();
    // They are pictured with these news, which may have to wait for others.
    const List<Ref<Sprite>> pictures = std::exchange(party.imagesToDisplay, newList);
    // The list of pictures was emptied just before, so what it holds after this call came from
    // this quest's rewards.
    party.GiveRewards(quest.itemRewards);
    // The exchange hands over the new pictures and puts the earlier ones back: if A was waiting
    // and the rewards added B, B goes with this message and A waits on.
    Announce(quest, "Quest_Completed", "Quest Completed!", Cues::questIsDone, std::exchange(party.imagesToDisplay, pictures));
    Tracker::ST->uiJoystickController->ShakeGamePad(0.2f, 0.5f, 0.5f);
    if (quest.expReward > 0) party.EXPTrigger(quest.expReward, 0);
    Tracker::ST->achievementController->TestAchivement("ACH_LEARN_ALL_TOPIC_WORDS");
}

// Steps are handled in list order, and those of an already completed quest are still finalized.
// With two of three steps done the count is 2 and the answer false. A quest without steps counts
// as done on the first call.
bool Parser::CheckQuestCompletion(QuestBase& questBase) {
    Log::Line("Checking Quest for Completion: ", questBase.questName);
    int finished = 0;
    for (int i = 0; i < questBase.phases.Count(); ++i) {
        if (!questBase.phases[i]->completed) continue;
        if (!questBase.phases[i]->finalized) FinishPhase(questBase, i);
        ++finished;
    }
    Log::Line("Number of Phases: ", finished);
    Log::Line("Quest Phases: ", questBase.phases.Count());
    if (finished != questBase.phases.Count() || questBase.completed) return false;
    FinishQuest(questBase);
    return true;
}
