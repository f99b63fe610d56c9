/*
 * Works out what one step of a lesson points at, what happens as it begins, and whether the player
 * has done what it asks. The interface is named by strings, which Find and Linked resolve at run
 * time through the described fields of their owners. ReWake turns the bags to the right page
 * before KeepUpdated looks up the pointers, because slots are counted from the page that is open.
 * IsFulfilled, IsOnlyRead and HasItsPlace then judge the step without changing it.
 */
#include "tutorial/TutorialObject.h"
#include "combat/CombatCycler.h"
#include "core/GameVariables.h"
#include "core/ParserInventory.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "platform/Clip.h"
#include "rules/ItemBase.h"
#include "story/ActionFamily.h"
#include "tutorial/DragSimulator.h"
#include "ui/Bag.h"
#include "ui/UIController.h"
#include "world/SceneController.h"

DESCRIBE(TutorialObject);

// Find has its own rules for these names, so Problem does not look for an owner of them.
static bool IsSpecial(const std::string& name) { return name == "Character" || name == "ItemInvSlot"; }

std::string TutorialObject::Problem(const Object*) const {
    // With invokeToGetPointer the name of the pointer is an action, so it is left out here and
    // checked with the actions below.
    for (const std::string& name : {uiBoolToCheck, requiredToKeepActive, startFromThisUI, invokeToGetPointer ? "" : pointToThisUI})
        if (!name.empty() && !IsSpecial(name) && !UIController::OwnerOf(name)) return "the interface has no field " + name;
    if (!vbBoolToCheck.empty() && !VariableBase::StaticInfo().Find(vbBoolToCheck)) return "VariableBase has no field " + vbBoolToCheck;
    if (!gvBoolToCheck.empty() && !GameVariables::StaticInfo().Find(gvBoolToCheck)) return "GameVariables has no field " + gvBoolToCheck;
    for (const std::string& action : {secondarySendMessage, invokeToGetPointer ? pointToThisUI : ""})
        if (const std::string problem = ScriptedActions::ProblemOf(TriggerController::StaticInfo(), action); !problem.empty()) return problem;
    return "";
}

// ---- As it begins

void TutorialObject::ReWake() {
    if (enterTutorial) Scene().inTutorial = true;
    // A step with both flags leaves inTutorial false, as this one is applied last.
    if (exitTutorial) Scene().inTutorial = false;
    // Must come before KeepUpdated: Find subtracts itemStartNum, which belongs to the page that is
    // open.
    FixInventoryIndex();
    KeepUpdated();
    if (!secondarySendMessage.empty()) DoFunction(secondarySendMessage);
    if (!sendUIMessage.empty()) UI().SendMessageMe(sendUIMessage);
    if (!myTrigger) return;
    myTrigger->object.SetActive(true);
    myTrigger->TriggerInitiate();
}

// Actions hand over what they find in the multipleObjects of one shared trigger. That list is
// emptied first, or an action that finds nothing would seem to return the find of the one before.
// If there are several, the first is taken.
Handle<Object> TutorialObject::DoFunction(const std::string& messageToSend) const {
    TriggerController& trigger = *Tracker::ST->floatingTrigger;
    trigger.multipleObjects.Clear();
    trigger.SendAMessage(messageToSend);
    return trigger.multipleObjects.IsEmpty() ? nullptr : trigger.multipleObjects[0];
}

// ---- What it points at

// Past the end of the bags if there is none
static int PlaceOf(const std::string& thing) {
    if (thing == "Consumable") return Parser::FindFirstItemOfType("Food");
    if (thing != "Equippable") return Parser::FindItemIndexInGroupInv(thing);
    const List<Ref<ItemBase>>& items = Party().inventoryItems;
    // If nothing can be worn, the count itself comes back: 5 for five things, which callers
    // recognise by comparing it with the count.
    int place = 0;
    while (place < items.Count() && !items[place]->canBeEquipped) ++place;
    return place;
}

// Nothing to try it with? The party finds something plain, once: what it then puts away is not replaced.
static void Provide(const std::string& thing) {
    if (thing == "Equippable") Parser::FindFirstEquippableItem();
    if (thing == "Consumable") Parser::FindFirstConsumableItem();
}

// The bags are opened where the thing lies. From then on the player turns their pages.
void TutorialObject::FixInventoryIndex() const {
    Bag& bags = Shown().Bags();
    for (const auto& [name, thing] : {std::pair(startFromThisUI, itemToFillStarterUIIndex), {pointToThisUI, itemToFillPointerUIIndex}}) {
        if (name != "ItemInvSlot" || thing.empty()) continue;
        // Comes before PlaceOf, so that a thing just provided is found as well.
        Provide(thing);
        const int place = PlaceOf(thing), page = int(bags.inventorySlots);
        if (place >= Party().inventoryItems.Count()) continue;
        bags.ChangeInventoryRangeMax(0);
        // Pages are turned from the start of the bags: with 8 slots to a page, place 17 needs 17 /
        // 8 = 2 turns. The number of slots must not be zero.
        for (int turned = 0; turned < place / page; ++turned) bags.ChangeInventoryRange(1);
    }
}

// Links are replaced only where a name is given, so an object linked directly in the scene stays.
// A lookup that finds nothing empties the link.
void TutorialObject::KeepUpdated() {
    if (invokeToGetPointer) pointToThis = DoFunction(pointToThisUI);
    else if (!pointToThisUI.empty()) pointToThis = Find(pointToThisUI, uiThingIndex, itemToFillPointerUIIndex);
    if (!startFromThisUI.empty()) startFromThis = Find(startFromThisUI, uiThingIndex2, itemToFillStarterUIIndex);
    if (dragSimulator) dragSimulator->Show(startFromThis, pointToThis);
}

// The object behind a link, or behind one of a list of links; a component stands for its object.
static Handle<Object> Linked(const Described& owner, const std::string& name, int index) {
    const Field* field = owner.Info().Find(name);
    if (!field) return {};
    // The cast to void gives the address of the whole object, whichever base the reference names,
    // and the offset is counted from there.
    const void* place = static_cast<const char*>(dynamic_cast<const void*>(&owner)) + field->offset;
    const FieldType* type = field->type;
    if (type->kind == Kind::List) {
        // Callers may pass an index outside the list, such as -1 for a thing that was not found.
        // That yields no object.
        if (index < 0 || index >= type->count(place)) return {};
        place = type->at(place, index);
        type = &type->item();
    }
    Mortal* const target = type->kind == Kind::Link ? type->mortal(place) : nullptr;
    if (const auto part = dynamic_cast<Component*>(target)) return part->object;
    const auto object = dynamic_cast<Object*>(target);
    return object ? Handle<Object>(*object) : nullptr;
}

Handle<Object> TutorialObject::Find(const std::string& name, int index, const std::string& thing) const {
    const List<Handle<Object>>& heroes = Party().partyMembers;
    if (name == "Character" && Scene().inCombat) return Battle().currentEntity;
    if (name == "Character") return index < heroes.Count() ? heroes[index] : nullptr;
    if (name == "bodySlots" && !thing.empty()) {            // where it would be worn
        const int place = PlaceOf(thing);
        // If the thing is not in the bags, -1 makes Linked return nothing, so that no wrong slot
        // is pointed at.
        index = place < Party().inventoryItems.Count() ? Shown().Bags().PlaceFor(*Party().inventoryItems[place]) : -1;
    }
    if (name == "ui_playerSlots" && !characterReference.empty()) index = Parser::GetHeroIndex(characterReference);
    // Turns a place in the bags into a slot of the open page: place 17 with itemStartNum 16 is
    // slot 1. A thing on an earlier page gets a negative index, and nothing is pointed at until
    // the player turns back.
    if (name == "ItemInvSlot") index = (thing.empty() ? index : PlaceOf(thing)) - Party().itemStartNum;
    return Linked(UI().Having(name), name, index);
}

// ---- When it is over

bool TutorialObject::IsFulfilled() const {
    const GameVariables& game = Variables();
    const Handle<Object> used = game.tutorialObject;
    if (completesOnPointer && (used == pointToThis || (used && extraPointTos.Contains(used)))) return true;
    // A flag without a number equals neither 0 nor 1, so it never fulfils the step. With
    // checkBoolReq false the flag must be 0.
    const auto isSo = [&](const Described& owner, const std::string& flag) { return GetNumber(owner, flag) == float(checkBoolReq); };
    // Only the first flag that is named counts: interface, then progress, then the game's state.
    if (!uiBoolToCheck.empty()) return isSo(UI().Having(uiBoolToCheck), uiBoolToCheck);
    if (!vbBoolToCheck.empty()) return isSo(*game.myVariables, vbBoolToCheck);
    return !gvBoolToCheck.empty() && isSo(game, gvBoolToCheck);
}

// TutorialManager::AcceptOnField relies on this to let a press on the field take the line away. A
// single named flag is enough to forbid that.
bool TutorialObject::IsOnlyRead() const {
    return showAcceptButton && !completesOnPointer && uiBoolToCheck.empty() && vbBoolToCheck.empty() && gvBoolToCheck.empty();
}

bool TutorialObject::HasItsPlace() const {
    if (requiredToKeepActive.empty()) return true;
    const std::optional<float> flag = GetNumber(UI().Having(requiredToKeepActive), requiredToKeepActive);
    // The field may hold a number, which must not be 0, or else a link, whose object must be on.
    // Of a list the first entry is asked.
    return flag ? *flag != 0 : IsOn(Linked(UI().Having(requiredToKeepActive), requiredToKeepActive, 0));
}
