/*
 * Moves an animal to destPos and lets the party catch it on the way. While in view, an
 * interactable one is listed in the scene's nearbyFleeController. A press within Reach leads to
 * GiveItem, which enlarges a stack or makes a new item, then tests the achievement and the quests.
 * After that the animal is destroyed, as it also is on arrival.
 */
#include "world/FleeController.h"
#include "core/GameVariables.h"
#include "core/Named.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "lifecycle/AchievementController.h"
#include "lifecycle/Database.h"
#include "magic/SpellDetails.h"
#include "platform/Content.h"
#include "platform/Time.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "story/QuestBase.h"
#include "story/QuestHolder.h"
#include "story/QuestListener.h"
#include "ui/Bag.h"
#include "ui/UIController.h"
#include "world/SceneController.h"

DESCRIBE(FleeController);

void FleeController::Update() {
    object.SetPosition(MoveTowards(object.Position(), destPos, speed * Time::frame));
    if (SamePlace(object.Position(), destPos)) object.Destroy();
}

void FleeController::BecameVisible() {
    const List<Handle<FleeController>>& near = SceneController::sceneController->nearbyFleeController;
    // The Contains test keeps it from being listed twice when it comes into view again.
    if (interactable && !near.Contains(*this)) near.Add(*this);
}

// Also runs from Destroyed, when the scene controller may already be gone.
void FleeController::BecameInvisible() { if (SceneController::sceneController) SceneController::sceneController->nearbyFleeController.Remove(*this); }

float FleeController::Reach() const { return touchRange + Tracker::ST->spellDetails->telekinesisRange; }
void FleeController::OnMouseUp() { if (catchable) Leader().WalkUpTo(*this, Reach()); }

void FleeController::OnMouseDown() {
    const SceneController& scene = **SceneController::sceneController;
    SpellDetails& spells = *Tracker::ST->spellDetails;
    if (!scene.TakesClicks() || !catchable) return;
    if (Distance(Vec2(Tracker::ST->player->Position()), Vec2(object.Position())) > Reach()) return;
    spells.ClearSpell("Etherwalk");
    if (!giveItemName.empty()) GiveItem();
    object.Destroy();
}

void FleeController::GiveItem() {
    // "Animals/butterfly_1-1" gives "butterfly_1-1". Without a slash find returns npos, and npos +
    // 1 wraps to 0, so the whole name is kept.
    const std::string_view kind = std::string_view(giveItemName).substr(giveItemName.find('/') + 1);
    Ref<ItemBase> item;
    for (const Ref<ItemBase>& held : Party().inventoryItems) if (held && held->prefabName == kind) { item = held; break; }
    if (item) ++item->numberInStack;
    else {
        const Handle<Object> original = Content::Template("Prefabs/Items/" + giveItemName);
        if (!original) return;
        // Starts as this animal's child, so it must reach the bag before OnMouseDown destroys the
        // animal.
        const Handle<Object> caught = original->Copy(object.Position(), object);
        caught->SetActive(false);
        item = caught->Get<ItemHolder>()->itemBase;
        caught->name = item->prefabName;
        UIState& bag = Shown();
        bag.Bags().SendItemToSharedInventory(bag.Bags().FindBlankSlotInSharedInv(Party().inventoryHolder), caught, item);
    }
    Tracker::ST->achievementController->TestAchivement("ACH_COLLECT_50_BUTTERFLIES");
    CheckQuests(item);
}

void FleeController::CheckQuests(const Ref<ItemBase>& itemBase) {
    if (!itemBase->questOnTake.empty()) {
        const List<Ref<QuestBase>>& quests = Saved().defaultQuestHolder->myQuests;
        if (const Ref<QuestBase> quest = Named::First(quests, &QuestBase::questName, itemBase->questOnTake)) UI().AddQuest(quest, true, true);
    }
    // Walks a copy, because TestGoals may change the list.
    for (const Handle<QuestListener>& listener : Variables().questListeners.Copy()) if (listener) listener->TestGoals();
}
