/*
 * Finds quests, gives them to the party, opens and finishes their steps, sets watchers on them and
 * tells the news. Give puts a copy into Saved()._myQuests, and the rest works on that copy. It
 * must be in the list before news of it are told, because TellAfterScene drops news of a quest it
 * does not find there. News wait in a routine until the screen is free, so they may appear long
 * after the call that told them.
 */
#include "story/Quests.h"
#include "core/GameVariables.h"
#include "core/ParserQuests.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "input/UIJoystickController.h"
#include "lifecycle/Database.h"
#include "platform/Log.h"
#include "platform/Sprite.h"
#include "presentation/SoundController.h"
#include "presentation/SoundNames.h"
#include "story/AlertController.h"
#include "story/QuestBase.h"
#include "story/QuestHolder.h"
#include "story/QuestListener.h"
#include "text/LocalizationHelper.h"
#include "ui/Journal.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

Ref<QuestBase> Quests::Authored(std::string_view name) {
    const Handle<QuestHolder> all = Saved().defaultQuestHolder;
    return all ? Parser::GetQuest(all->myQuests, name) : nullptr;
}

Ref<QuestBase> Quests::Held(std::string_view name) { return Parser::GetQuest(Saved()._myQuests, name); }

// The quest whose news were opened last; it decides whether further news may replace an open
// window.
static ClassWide<Ref<QuestBase>> lastTold;

// News of one quest take the place of older news of it, and never those of another. What had to wait does not open over a menu either.
// A game that loads may have some, too, from before its place is there.
static Routine TellAfterScene(Ref<QuestBase> quest, std::string text, std::string title, const Cue* sound, List<Ref<Sprite>> rewards) {
    // While news of quest A are open, more of A pass and replace them, and those of B wait. Each
    // round lasts at least a frame and goes on under a menu, and then all the conditions are
    // tested again.
    while (IsOn(Shown().dialogueScroll) || Shown().creditsToggle || Saved().nowLoading || (IsOn(Shown().alertScroll) && *lastTold != quest))
        do co_await NextFrame; while (Shown().screenIsCoveredByMenu);
    // Compared as objects and not by name, since the loaded game may hold a quest of the same
    // name.
    if (Quests::Held(quest->questName) != quest) co_return;         // another game has been loaded
    lastTold = quest;
    Party().imagesToDisplay.AddAll(rewards);
    Shown().alertController->OpenAlert(text, 0, false, title, true, true, false, {}, true);
    if (sound) Sounds().Play(*sound, 0.3f);
}

void Quests::Tell(const Ref<QuestBase>& quest, const std::string& text, const std::string& title, const Cue* sound, const List<Ref<Sprite>>& rewards) {
    // The routine takes quest, texts and rewards by value, as the caller's may be gone when it
    // goes on. sound stays a pointer, so what it points to has to outlive the wait.
    Variables().Run(TellAfterScene(quest, text, title, sound, rewards));
}

static void TellNews(const Ref<QuestBase>& quest, std::string_view key, const std::string& english, const Cue* sound = nullptr) {
    Quests::Tell(quest, LocalizationHelper::GetLocalizedStringOrFallback("Quests_Main", key, english),
                 LocalizationHelper::GetQuestInfo(quest, LocalizationHelper::QuestTextType::Name, "Quests_Main"), sound);
}

void Quests::TellOfNew(const Ref<QuestBase>& quest) {
    Log::Line("Opening Alert from UIController Quest Add");
    TellNews(quest, "A_new_quest_has_been_added", "A new quest has been added!");
    if (const Handle<UIJoystickController> pad = Tracker::ST->uiJoystickController) pad->ShakeGamePad(0.1f, 0.5f, 0.5f);
}

void Quests::TellOfUpdate(const Ref<QuestBase>& quest) {
    TellNews(quest, "A_quest_has_been_updated", "A quest has been updated.", &Cues::questGoesOn);
}

void Quests::Unlock(QuestPhaseBase& phase) {
    phase.known = true;
    phase.hidden = false;
}

void Quests::UnlockFirstHidden(const Ref<QuestBase>& quest) {
    for (const Ref<QuestPhaseBase>& phase : quest->phases) {
        // At most one step is opened for each call. If none is both unknown and hidden, nothing
        // changes and nothing is told.
        if (phase->known || !phase->hidden) continue;
        Unlock(*phase);
        return TellOfUpdate(quest);
    }
}

void Quests::Complete(QuestBase& quest) {
    for (const Ref<QuestPhaseBase>& phase : quest.phases) {
        Unlock(*phase);
        // finalized is left as it is: being completed does not yet make a step announced and
        // rewarded.
        phase->completed = true;
    }
    Parser::CheckQuestCompletion(quest);
}

// quest has to be the party's own copy, since the watchers keep its steps and write to them. place
// is its index in the party's list.
void Quests::Watch(const QuestBase& quest, int place) {
    for (int i = 0; i < quest.phases.Count(); ++i) {
        const Ref<QuestPhaseBase> phase = quest.phases[i];
        if (!phase->needsListener || phase->completed) continue;
        QuestListener& watcher = *Tracker::ST->gameManager->Add<QuestListener>();
        watcher.remainingNumTrigger = phase->numberNeeded;
        watcher.questLink = quest.questName;
        watcher.questNum = place;
        watcher.phaseNum = i;
        watcher.thisPhase = phase;
        Variables().questListeners.Add(watcher);
    }
}

void Quests::TestGoals() {
    // A goal that is reached sets off rewards and further checks, which may change the list, so
    // the loop runs over a copy and passes over watchers that are gone.
    for (const Handle<QuestListener>& watcher : Variables().questListeners.Copy()) if (watcher) watcher->TestGoals();
}

Ref<QuestBase> Quests::Give(const Ref<QuestBase>& quest, bool addAlerts, bool displayAlert) {
    Log::Line("Adding Quest: ", quest->questName);
    const List<Ref<QuestBase>>& held = Saved()._myQuests;
    if (Parser::DoesQuestExist(held, *quest)) return {};
    // Progress is written into the quest and its steps, so the party's must be apart from the
    // authored one.
    const Ref<QuestBase> own = DeepCopy(quest);
    held.Add(own);
    for (const Handle<EntityController>& creature : Scene().nearbyEntityController.Copy()) if (creature) creature->questsChecked = false;
    // The new quest is the last in the list: with two held before, the count is now 3 and its
    // place 2.
    Watch(*own, held.Count() - 1);
    if (addAlerts) Journal::CheckQuestAlerts();
    if (displayAlert) TellOfNew(own);
    // Comes after Watch, so that a goal the party has already reached, such as a thing it carries,
    // is found at once.
    TestGoals();
    Sounds().Play(Cues::questBegins, 0.45f);
    return own;
}
