/*
 * Decides when one step of a quest is done, then marks it, gives its rewards and has the whole
 * quest checked. TestGoals finds out by itself for Kill, Acquire, ClearArea and Light, while
 * TestOnCommand answers for Give, Gather and Confirm; both ways end in Complete(). thisPhase is
 * the step itself and not a copy, so the counts written to it here are those the quest shows.
 * Goals that need a wait run as routines and look at completed again afterwards.
 */
#include "story/QuestListener.h"
#include "core/MonsterBase.h"
#include "core/Named.h"
#include "core/ParserInventory.h"
#include "core/ParserQuests.h"
#include "core/ParserRecords.h"
#include "core/Parts.h"
#include "core/Services.h"
#include "exploration/PartyController.h"
#include "lifecycle/Database.h"
#include "platform/Log.h"
#include "rules/Belongings.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "story/QuestBase.h"
#include "story/Quests.h"
#include "ui/Bag.h"
#include "ui/UIState.h"
#include "world/ContainerDataHandler.h"
#include "world/EntityController.h"
#include "world/KeystoneController.h"
#include "world/SceneController.h"

DESCRIBE(QuestListener, TestGoals);

void QuestListener::Complete() {
    // Set before the rewards, so that a TestGoals that runs while they are given turns back at
    // once.
    thisPhase->completed = true;
    if (thisPhase->expReward > 0) Party().EXPTrigger(thisPhase->expReward, 0);
    Party().GiveRewards(thisPhase->itemRewards);
    if (const Ref<QuestBase> quest = Quests::Held(thisPhase->parentQuestName)) Parser::CheckQuestCompletion(*quest);
}

// In its bags, enough of it, or worn by a member
static bool Holds(std::string_view item, int amount) {
    // The amount matters for the stacks alone; one worn piece is enough.
    const List<Handle<Object>> stacks = Parser::FindItemListInGroupAndChestInv(item, amount);
    return (stacks && !stacks.IsEmpty()) || Parser::FindItemInAllCharInv(item);
}

std::string QuestListener::HeldOf(std::string_view either) {
    for (const std::string_view item : Parts(either, '|')) if (Holds(item, 0)) return std::string(item);
    return std::string(Parts(either, '|')[0]);
}

void QuestListener::TestGoals() {
    const QuestPhaseBase& phase = *thisPhase;
    if (phase.completed || Scene().inCombat) return;
    if (phase.solveMethod == "Kill") {
        if (ReachedKillGoal()) Complete();
    } else if (phase.solveMethod == "Acquire") {
        const std::string& item = phase.itemToAcquire;
        // Called for a single item too, because it also notes what is missing. With numberNeeded
        // at 0 and nothing held, 0 - 0 < 1 would count as reached, so below 2 the item itself has
        // to be found.
        const bool hasEnough = ReachedAcquireGoal();
        const bool hasOne = Holds(item, 0);
        if (phase.numberNeeded < 2 ? hasOne : hasEnough) Complete();
    } else if (phase.solveMethod == "ClearArea") Run(WaitForClearArea());
    else if (phase.solveMethod == "Light") CountLamps();
}

void QuestListener::CountLamps() {
    thisPhase->numberNeeded = Keystones::count;
    // Were there 5 keystones with 3 awake, 2 would remain.
    thisPhase->remainingNumber = Keystones::count - Keystones::AwakeNow();
    if (thisPhase->remainingNumber == 0) Run(SeeTheLastLamp());
}

// First one looks at it.
Routine QuestListener::SeeTheLastLamp() {
    // The wait comes before the test: at least four seconds pass, and each test that fails costs
    // four more.
    do co_await Seconds(4); while (Shown().IsTelling() || !Scene().TakesClicks() || Scene().inCombat);
    // TestGoals may have started this routine several times during the wait; only the first to get
    // here gives the rewards.
    if (!thisPhase->completed) Complete();
}

Routine QuestListener::TestGoalsIE() {
    TestGoals();
    co_await NextFrame;
}

bool QuestListener::ReachedKillGoal() {
    // Kills of all targets count together: 5 needed, with 2 of one kind and 1 of another, leaves
    // 2. Nothing is taken off for kills made before the quest was given.
    int missing = thisPhase->numberNeeded;
    const List<Ref<MonsterBase>>& pages = Saved()._knownMonsters;
    for (const std::string& target : thisPhase->entitiesToTarget)
        if (const Ref<MonsterBase> page = Named::Last(pages, &MonsterBase::monsterName, target)) missing -= page->kills;
    remainingNumTrigger = missing;
    // With 5 needed and 8 killed the step notes 0, while remainingNumTrigger keeps -3.
    thisPhase->remainingNumber = std::clamp(missing, 0, 9999);
    return missing < 1 && Parser::GetMonstersNum(thisPhase->entitiesToTarget) != 999999;        // somebody has met one of them
}

bool QuestListener::ReachedAcquireGoal() {
    const int held = Parser::EnoughItemsInGroupAndChestInv(thisPhase->itemToAcquire, thisPhase->numberNeeded);
    return (remainingNumTrigger = thisPhase->remainingNumber = thisPhase->numberNeeded - held) < 1;
}

Routine QuestListener::WaitForClearArea() {
    while (!Scene().finishedLoading) co_await Seconds(0.01f);
    const Handle<ContainerDataHandler> containers = Scene().containerDataHandler;
    const List<std::string>& places = thisPhase->entitiesToTarget;
    // For this goal entitiesToTarget[0] is a part of the scene's title, and itemToAcquire a part
    // of the names of the creatures to count. In another place the routine ends here, or having
    // none of them there would pass for a cleared area.
    if (!containers || places.IsEmpty() || Scene().sceneTitle.find(places[0]) == std::string::npos) co_return;
    int left = 0;
    for (const Handle<Object>& creature : containers->entityContainerTransform->Children())
        left += creature->name.find(thisPhase->itemToAcquire) != std::string::npos;
    thisPhase->numberNeeded = left;                         // the journal tells it
    if (left == 0 && !thisPhase->completed) Complete();
}

// ---- Giving

// Its own stack is filled up from others of its kind, until there is enough to give.
static Handle<Object> FillUp(const List<Handle<Object>>& stacks, int amount) {
    const auto record = [](const Handle<Object>& thing) { return thing->Get<ItemHolder>()->itemBase; };
    const Ref<ItemBase> first = record(stacks[0]);
    // stacks must not be empty. For an amount of 5 and stacks of 2, 2 and 4, the first takes 2
    // from the second and 1 from the third, and the loop ends.
    for (int i = 1; i < stacks.Count() && first->numberInStack < amount; ++i) {
        const Ref<ItemBase> next = record(stacks[i]);
        const int moved = std::min(next->numberInStack, amount - first->numberInStack);
        first->numberInStack += moved;
        Belongings::Take(stacks[i], moved);
    }
    return stacks[0];
}

bool QuestListener::HandOver(const std::string& item, int amount) {
    Bag& bags = Shown().Bags();
    const List<Handle<Object>> stacks = Parser::FindItemListInGroupAndChestInv(item, amount);
    const Handle<Object> gift = stacks && !stacks.IsEmpty() ? FillUp(stacks, amount) : Parser::FindItemInAllCharInv(item);
    if (!gift) return false;
    // GiveItem is told only the parent and the amount, so the bag has to know the item beforehand.
    bags.currentItem = gift;
    bags.currentItemBase = gift->Get<ItemHolder>()->itemBase;
    bags.GiveItem(gift->Parent(), amount);
    return true;
}

// Nothing is taken from the party before it has everything that is asked for.
bool QuestListener::HasAll() const {
    const int amount = thisPhase->numberNeeded == 9999 ? 1 : thisPhase->numberNeeded;
    // HeldOf settles on one alternative first, and that one has to meet the amount; two
    // alternatives are not added up.
    for (const std::string_view item : Parts(thisPhase->itemToAcquire)) if (!Holds(HeldOf(item), amount)) return false;
    return true;
}

bool QuestListener::HandOverAll() {
    if (!HasAll()) return false;
    const int amount = thisPhase->numberNeeded == 9999 ? 1 : thisPhase->numberNeeded;
    // Parts gives views into this string. The copy keeps them valid through the loop, whatever
    // GiveItem sets off.
    const std::string wanted = thisPhase->itemToAcquire;
    for (const std::string_view item : Parts(wanted)) if (!HandOver(HeldOf(item), amount)) return false;
    return true;
}

bool QuestListener::TestOnCommand(EntityController& eC) {
    if (thisPhase->completed) return false;
    const std::string& method = thisPhase->solveMethod;
    if (method == "Give") {
        // An empty target would be found in any name, so it is ruled out first.
        const auto isMeant = [&](const std::string& target) { return !target.empty() && eC.object.name.find(target) != std::string::npos; };
        bool isReceiver = false;
        for (const std::string& target : thisPhase->entitiesToTarget) isReceiver |= isMeant(target);
        // HandOverAll comes last because it takes things away: the wrong receiver or a battle
        // costs the party nothing.
        if (!isReceiver || Scene().inCombat || !HandOverAll()) return false;
    } else if (method == "Gather" ? thisPhase->remainingNumber != 0 : method != "Confirm") return false;
    Complete();
    return true;
}
