/*
 * Turns the answer at which the talk stands into consequences: quests offered and advanced, things
 * handed either way, deeds carried out, a companion taken in. Answers branch through numbered
 * options, and Follow moves along one of them, lets PassOver replace the answer where conditions
 * are met, and shows the result. Checking and acting are separate: the checks set up buttons and
 * keep thisQuest, thisQuestListener and gifts_, which the button handlers use later. Since a check
 * may itself move the talk, code that runs after one must ask Answer() again.
 */
#include "core/GameVariables.h"
#include "core/GFText.h"
#include "core/HeroBase.h"
#include "core/MonsterBase.h"
#include "core/Named.h"
#include "core/ParserQuests.h"
#include "core/ParserRecords.h"
#include "core/Parts.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/Gifts.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "lifecycle/Database.h"
#include "platform/Label.h"
#include "platform/NumberText.h"
#include "platform/SpriteRenderer.h"
#include "presentation/SoundController.h"
#include "rules/Belongings.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "story/ActionFamily.h"
#include "story/BookController.h"
#include "story/DialogueGraph.h"
#include "story/QuestBase.h"
#include "story/QuestListener.h"
#include "story/Quests.h"
#include "text/LocalizationHelper.h"
#include "ui/Bag.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/KeystoneController.h"

// Where an offer leads while the quest is open, and once it is done; and what is said when a promised gift is gone.
static constexpr int stillOpen = 0, done = 1, giftIsGone = 2;

// PassOver comes before ShowLine, so that the line shown belongs to the answer finally reached and
// not to one that is passed over on the way.
void BookController::Follow(int option) {
    Answer().Step(option);
    PassOver();
    ShowLine(0);
}

// ---- What has happened since

bool BookController::HasHappened(const std::string& what) const {
    // The tests run from the most specific to the loosest. "beaten rat_1-1" looks up "rat_1-1" and
    // wants at least one kill; "lamp 4" asks for lamp 4, and a number that can't be read becomes
    // -1. A field found in Progress() decides alone, even when it is false, so a quest or counter
    // of the same name is then not looked at.
    if (what == "joined") return thisSpeakerHeroBase->hasJoined;
    if (what.starts_with("beaten ")) {
        const Ref<MonsterBase> page = Named::Last(Saved()._knownMonsters, &MonsterBase::monsterName, what.substr(7));
        return page && page->kills > 0;
    }
    if (what == "all lamps") return Keystones::AwakeNow() == Keystones::count;
    if (what.starts_with("lamp ")) return Keystones::IsAwake(ReadWhole(what.substr(5)).value_or(-1));
    if (const bool* flag = FieldOf<bool>(Progress(), what)) return *flag;
    return Quests::Held(what) || Parser::MetPhaseCondition(what) || GF::GetNumberCounter(what) > 0 || thisSpeakerHeroBase->beenAskedTheseWords.Contains(what);
}

// Takes the first option whose condition has come true, then starts over at the answer reached,
// until none applies. Options without a condition are never taken here; they belong to explicit
// Follow calls.
void BookController::PassOver() {
    if (currentDialogue->current == heard_) return;         // what it has just brought about does not cut it short
    const DialogueNode& answer = Answer();
    const List<Ref<DialogueOption>>& ways = answer.options;
    // For example, if this answer completes an open step, a "joined" option that leads to mere
    // small talk is skipped, or the step could no longer be completed here.
    const bool isAwaited = SolvesStep(answer);              // by a quest: then only what solves a step, too, may come instead
    for (int i = 0; i < ways.Count(); ++i) {
        if (ways[i]->questPhaseCondition.empty() || !HasHappened(ways[i]->questPhaseCondition)) continue;
        // An option that leads to no DialogueNode gives null, and the test for awaited steps does
        // not hold it back.
        const Ref<DialogueNode> later = As<DialogueNode>(answer.First(DialogueNode::PortOf(i)));
        if (isAwaited && later && !SolvesStep(*later)) continue;
        Answer().Step(i);
        return PassOver();
    }
}

// ---- Quests

void BookController::CheckForQuestToAdd() {
    // Both buttons start hidden, because the code below and OfferToGive only show them when there
    // is a reason.
    giveItemButton->SetActive(false);
    acceptQuestButton->SetActive(false);
    for (int i = 0; i < Answer().questsToAdd.Count(); ++i) {
        thisQuest = Quests::Held(Answer().questsToAdd[i]);
        // A quest not yet held is offered only if it can be found among the authored ones; an
        // unknown name leaves the button hidden.
        if (!thisQuest) acceptQuestButton->SetActive(bool(Quests::Authored(Answer().questsToAdd[i])));
        else if (thisQuest->completed) Follow(done);
        else {
            // The step comes first, since TellProgress looks at the options and gifts of the
            // answer for an open quest, not of the one that made the offer.
            Follow(stillOpen);
            TellProgress();
        }
    }
}

// Needs at least three options, the third without a condition. With a condition, that option is
// one of PassOver's detours and not the words for a lost gift.
static bool HasWordsForLostGift(const DialogueNode& answer) { return answer.options.Count() > giftIsGone && answer.options[giftIsGone]->questPhaseCondition.empty(); }

void BookController::TellProgress() {
    // Needs thisQuest to be set, as the loop below compares names with it. The loop runs over a
    // copy of the list, and if several watchers qualify, the last one owns the button.
    if (HasWordsForLostGift(Answer()) && !DoIStillHaveQuestItem()) Follow(giftIsGone);
    for (const Handle<QuestListener>& watcher : Variables().questListeners.Copy())
        if (watcher && watcher->thisPhase->parentQuestName == thisQuest->questName && !watcher->thisPhase->completed) OfferToGive(*watcher);
}

// The button shows what would be handed over, or the creature of which there is to tell.
void BookController::OfferToGive(QuestListener& watcher) {
    // Each early return leaves the button as it was, so a step that isn't ready doesn't hide what
    // another watcher has offered.
    const QuestPhaseBase& phase = *watcher.thisPhase;
    Ref<Sprite> picture;
    if (phase.solveMethod == "Confirm") {
        if (!watcher.ReachedKillGoal()) return;
        const Handle<Object> monster = Content::Template("Prefabs/Monsters/" + phase.entitiesToTarget[0]);
        if (monster) picture = monster->Get<SpriteRenderer>()->sprite;
    } else if (phase.solveMethod == "Give") {
        // The first target is compared with the speaker's object name: only the one who is meant
        // to receive the thing gets the offer.
        if (phase.entitiesToTarget.IsEmpty() || phase.entitiesToTarget[0] != thisSpeaker->name) return;
        if (!watcher.HasAll()) return;
        const Handle<Object> held = Belongings::Find(QuestListener::HeldOf(Parts(phase.itemToAcquire).back()));
        if (!held) return;
        // Remembered here because GiveQuestItem later reads currentItem to tell whether a pet is
        // being handed over.
        Shown().Bags().currentItem = held;
        picture = held->Get<SpriteRenderer>()->sprite;
    } else return;
    thisQuestListener = watcher;
    givenImage->sprite = picture;
    giveItemButton->SetActive(true);
}

void BookController::AddQuest() {
    const List<std::string> offered = Answer().questsToAdd.Copy();
    const std::string word = Answer().nodeName;
    const List<std::string>& words = thisSpeakerHeroBase->additionalQuestWords;
    for (const std::string& name : offered) {
        const Ref<QuestBase> quest = Quests::Authored(name);
        if (!quest) continue;
        // The topic under which the quest was given is kept with the speaker, once only, however
        // many quests this answer offers.
        if (!words.Contains(word)) words.Add(word);
        thisQuest = Quests::Give(quest, true, true);
    }
    // The quests are held by now, so this second look moves the talk from the offer to the open or
    // done branch. All that follows works on that new answer.
    CheckForQuestToAdd();
    if (IsSaid()) HearOut();                                // some of it may be done already
    TeachWords();
    CheckForItemsToGive();
    ShowTalkButtons();
    entityController->ShowQuestMarker();
    DialogueButtonSetup(true);
}

// What it leads to is said at once.
void BookController::GiveQuestItem() {
    if (!thisQuestListener) return;
    Shown().currentTalker = thisSpeaker;
    // Read before TestOnCommand, so that the result does not depend on what the command does to
    // currentItem.
    const bool isPet = Shown().Bags().currentItem && Shown().Bags().currentItem->name.find("follow") != std::string::npos;
    if (!thisQuestListener->TestOnCommand(*entityController)) return;
    if (isPet) Leader().RemovePet();
    // Asking the same word again lets the talk find its answer anew, now that the step has been
    // accepted.
    Ask(currentWord);
}

// ---- Steps that are done by talking

static void UnlockNext(const QuestBase& quest, int place) {
    // The last phase has no successor, and the bounds test keeps it from reaching past the end.
    if (quest.phases[place]->unlockNextOnCompletion && place + 1 < quest.phases.Count()) Quests::Unlock(*quest.phases[place + 1]);
}

// A talk step is due once the phase before it is completed; the first one only in a quest without
// fixed order. If it names a conditional quest, that quest must also be held and the named phase
// in it completed.
static bool IsTalkDue(const QuestBase& quest, int place) {
    const QuestPhaseBase& phase = *quest.phases[place];
    if (phase.solveMethod != "Talk" || (place == 0 ? quest.orderDependant : !quest.phases[place - 1]->completed)) return false;
    if (phase.conditionalQuest.empty()) return true;
    const Ref<QuestBase> other = Quests::Held(phase.conditionalQuest);
    return other && !other->phases.IsEmpty() && Parser::GetQuestPhase(other->phases, phase.conditionalPhase)->completed;
}

// A due talk overrides both obstacles. In an ordered quest, place 1 is held back while phase 0 is
// open; once phase 0 is completed, a "Talk" step there is free, even with remainingNumber above 0.
static bool IsHeldBack(const QuestBase& quest, int place) {
    return (quest.phases[place]->remainingNumber > 0 || (quest.orderDependant && place > 0)) && !IsTalkDue(quest, place);
}

// Asks the same question as CompletePhases but changes nothing, so PassOver can use it on answers
// that may never be shown.
bool BookController::SolvesStep(const DialogueNode& answer) {
    for (const std::string& name : answer.questsToCheck)
        if (const Ref<QuestBase> quest = Quests::Held(name))
            for (const std::string& phase : answer.phasesToComplete) {
                const int place = Named::LastIndex(quest->phases, &QuestPhaseBase::phaseName, phase);
                if (place >= 0 && !quest->phases[place]->completed && !IsHeldBack(*quest, place)) return true;
            }
    return false;
}

bool BookController::CompletePhase(const QuestBase& quest, int place) const {
    QuestPhaseBase& phase = *quest.phases[place];
    // A step that was done before still unlocks itself and its successor, but returns false. Were
    // it to return true, the loop in HearOut would never end.
    const bool wasDone = phase.completed;
    if (!wasDone && IsHeldBack(quest, place)) return false;
    Quests::Unlock(phase);
    phase.completed = true;
    UnlockNext(quest, place);
    return !wasDone;
}

bool BookController::CompletePhases(const DialogueNode& answer) {
    for (const std::string& name : answer.questsToCheck) {
        const Ref<QuestBase> quest = Quests::Held(name);
        if (!quest) continue;
        for (const std::string& phase : answer.phasesToComplete) {
            const int place = Named::LastIndex(quest->phases, &QuestPhaseBase::phaseName, phase);
            if (place < 0 || !CompletePhase(*quest, place)) continue;
            thisQuest = quest;
            // Comes after the phase is marked, so that the quest is judged with this step
            // included. Returning after one step lets the caller begin again from the first name.
            Parser::CheckQuestCompletion(*quest);
            return true;
        }
    }
    return false;
}

// Pages count from 0: with three lines this holds from pageNumber 2 on, and with one line or none
// at once.
bool BookController::IsSaid() const { return pageNumber + 1 >= Answer().whatIHaveToSay.Count(); }

void BookController::HearOut() {
    // Repeated passes make the listed order harmless: if an answer names step 2 before step 1 of
    // an ordered quest, the first pass completes step 1 and the second step 2. The Ref keeps to
    // the same answer throughout.
    const Ref<DialogueNode> answer = currentDialogue->current;
    while (CompletePhases(*answer)) {}
}

// ---- Things that the speaker hands over: "apple_1-1/3"

static std::pair<std::string, int> NameAndCount(const std::string& entry) {
    // "apple_1-1/3" gives three, "apple_1-1" one. A count that is unreadable or below 1 also
    // becomes 1.
    const std::vector<std::string_view> parts = Parts(entry);
    return {std::string(parts[0]), parts.size() > 1 ? std::max(ReadWhole(parts[1]).value_or(1), 1) : 1};
}

bool BookController::DoIStillHaveQuestItem() const {
    // One promised entry still carried is enough, but its count must lie in a single stack: two
    // stacks of 2 do not satisfy a promise of 3.
    const List<std::string>& promised = Answer().giveOnSpeak;
    if (!promised || !thisSpeakerHeroBase) return false;
    for (const std::string& entry : promised) {
        const auto [name, count] = NameAndCount(entry);
        for (const Ref<ItemBase>& item : thisSpeakerHeroBase->myCarriedItems)
            if (item->prefabName == name && item->numberInStack >= count) return true;
    }
    return false;
}

void BookController::CheckForItemsToGive() {
    // Emptied first, so that gifts of an earlier answer can't be taken under this one. Names that
    // match no child of the holder are dropped silently.
    gifts_.clear();
    takeItemButton->SetActive(false);
    const Handle<Object> holder = thisSpeaker->Get<EntityStats>()->myCarriedHolder;
    for (const List<std::string>& offered : {Answer().giveOnSpeak, Answer().itemsToGive})
        if (offered && holder) for (const std::string& entry : offered) {
            const auto [name, count] = NameAndCount(entry);
            if (const Handle<Object> thing = holder->Child(name)) gifts_.push_back({thing, count});
        }
    if (gifts_.empty()) return StepIfGiftIsGone();
    takeItemButton->SetActive(true);
    // However many things are offered, only the first is pictured.
    takenImage->sprite = gifts_[0].thing->Get<SpriteRenderer>()->sprite;
}

void BookController::StepIfGiftIsGone() {
    const DialogueNode& answer = Answer();
    // An answer that promises nothing must stay put; without the first two tests,
    // DoIStillHaveQuestItem would return false for it and the talk would move on.
    const bool isPromised = answer.giveOnSpeak && !answer.giveOnSpeak.IsEmpty() && HasWordsForLostGift(answer);
    if (isPromised && !DoIStillHaveQuestItem()) Follow(giftIsGone);
}

void BookController::GiveItemsToPlayer() {
    // The exchange empties gifts_ before anything is handed over, so a second call gives nothing
    // twice. A thing that has vanished since the offer is skipped.
    for (const Gift& gift : std::exchange(gifts_, {})) if (gift.thing) Gifts::TakeFrom(*thisSpeakerHeroBase, gift.thing, gift.amount);
    takeItemButton->SetActive(false);
    // Checked after the handover: if the speaker no longer carries the promised thing, the talk
    // goes on to the words for that.
    StepIfGiftIsGone();
    CheckPageFlip();
    DialogueButtonSetup(true);
}

// ---- Deeds

// All that hangs on the answer happens, one after the other; the talk stays where it is.
void BookController::CheckForInvoke() {
    // Follows the "exit" links and stops at the first node that isn't an InvokerNode, so a further
    // answer behind the deeds is not entered.
    const Ref<DialogueNode> answer = currentDialogue->current;
    for (Ref<DialogueNode> next = As<DialogueNode>(answer->First("exit")); next; next = As<DialogueNode>(next->First("exit"))) {
        const Ref<InvokerNode> action = As<InvokerNode>(next);
        if (!action) break;
        action->Act(*this, false);
    }
}

void BookController::CheckForBoolsCompleted() {
    for (int i = 0; i < Answer().boolsToCheck.Count(); ++i)
        if (const bool* flag = FieldOf<bool>(Progress(), Answer().boolsToCheck[i]); flag && *flag) Follow(0);
}

// ---- A new companion

void BookController::InviteToParty() {
    PartyController& party = Party();
    // Kept in a local, so that the rest does not rely on thisSpeaker once the book is closed.
    const Handle<Object> guest = thisSpeaker;
    CloseBook();
    // With six members the guest is only remembered in tempInvited while the player picks who
    // makes room; with five the guest joins directly below.
    if (party.partyMembers.Count() > 5) {
        party.inviteReplace = true;
        party.PopulateSwapChocies();
        party.tempInvited = guest;
        const auto text = [](const char* key, const char* english) { return LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", key, english); };
        party.trainingTextTitle->text = text("Choose_a_Character_to_Replace", "Choose a Character to Replace");
        party.trainingText->text = text("The_replaced_character", "The replaced character will find a place to rest in Zizavevare, or the Town Hall");
        party.SetCharacterButtons();
        return;
    }
    // A copy, because the name is still needed for the later calls, after the guest has been
    // added.
    const std::string name = guest->name;
    const HeroBase& hero = *guest->Get<EntityStats>()->heroBase;
    // Worked out before the party takes the hero in, as it depends on hasJoined. A hero renamed
    // before ever joining gives true, so the last argument below is false; one who has joined
    // before gives true there, whatever the name.
    const bool isNamed = hero.renamedName != hero.originalName && !hero.hasJoined;
    party.AddNewMemberToParty(name, true, name, !isNamed);
    party.LeaveTraining(name);
    party.RemoveCharacterFromScene(name);                   // the one who waited here now walks with the party
}
