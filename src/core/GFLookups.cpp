/*
 * Looks up objects by name or tag, groups traits by whether they can be taken, and starts the
 * leader's walk. Nothing is kept between calls: the party, the scene, the saved data and the
 * tracker are read afresh, so they must exist first. A search that fails gives an empty handle.
 * Two functions also write to shared lists: the available player buttons and the caller's move
 * list.
 */
#include "core/GFLookups.h"
#include "combat/GenerateMonsterRoster.h"
#include "core/MonsterBase.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/TraitBase.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/ButtonLists.h"
#include "lifecycle/Database.h"
#include "platform/Animator.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "rules/EntityStats.h"
#include "story/TriggerController.h"
#include "world/ContainerDataHandler.h"
#include "world/SceneController.h"

Handle<Object> GF::GetEntity(const std::string& thisEntity, bool waitingHeroesToo) {
    Log::Line("Getting Entity: ", thisEntity);
    Handle<Object> found;
    const auto lookAmong = [&](const List<Handle<Object>>& things, std::string_view place) {
        for (const Handle<Object>& thing : things)
            if (thing && thing->name == thisEntity) {
                // The search goes on after a match, so the order of the calls below decides: a
                // trigger replaces a party member of the same name.
                found = thing;
                if (!place.empty()) Log::Line("Found Entity in ", place);
            }
    };
    lookAmong(Party().partyMembers, "Party Member");
    if (const Handle<ContainerDataHandler> containers = SceneController::sceneController->containerDataHandler) {       // arenas have none
        lookAmong(containers->townsfolkContainerTransform->Children(), "Townsfolk");
        if (waitingHeroesToo) lookAmong(containers->heroContainerTransform->Children(), "Heroes");
        lookAmong(containers->entityContainerTransform->Children(), "Entities");
        lookAmong(containers->triggerContainerTransform->Children(), "");
        if (containers->otherObjectsTransform) lookAmong(containers->otherObjectsTransform->Children(), "Other");
    }
    Log::Line(found ? std::string_view(found->name) : "Entity Null");
    return found;
}

Handle<TriggerController> GF::GetTriggerByName(std::string_view triggerName) {
    const SceneController& scene = **SceneController::sceneController;
    // Both lists run in parallel: the controller at index i belongs to the trigger at index i, so
    // they must change in step.
    for (int i = 0; i < scene.nearbyTriggers.Count(); ++i)
        if (scene.nearbyTriggers[i]->name == triggerName) return scene.nearbyTriggerController[i];
    return {};
}

Handle<Object> GF::FindParentWithTag(Handle<Object> childObject, std::string_view tag) {
    for (Handle<Object> above = childObject->Parent(); above; above = above->Parent()) if (above->tag == tag) return above;
    return {};
}

bool GF::CheckHeirarchyForTag(Handle<Object> toCheck, std::string_view thisTag) {
    for (int generation = 0; generation <= 4 && toCheck; ++generation, toCheck = toCheck->Parent()) if (toCheck->tag == thisTag) return true;
    return false;
}

// Pages of the bestiary are named after single monsters, so a few letters more than the kind's name still mean it.
bool GF::IsTraitLocked(const TraitBase& trait, bool useCurrentMonsterList) {
    if (trait.unlocked || trait.lockedByMonster.empty()) return false;
    if (useCurrentMonsterList)
        for (const Ref<MonsterBase>& page : Saved()._knownMonsters) {
            const std::string& name = page->monsterName;
            // The name may stand anywhere in the page's. For "Wolf", "Wolf Cub" is four letters
            // longer and counts, "Wolf Rider" is six longer and does not. The subtraction cannot
            // wrap, as it runs only after a find.
            const bool isMeant = name.find(trait.lockedByMonster) != name.npos && name.size() - trait.lockedByMonster.size() <= 4;
            if (isMeant && Tracker::ST->generateMonsterRoster->GetSpeciesKnown(name)) return false;
        }
    return true;
}

List<Ref<TraitBase>> GF::SortTraitListByName(const List<Ref<TraitBase>>& traits, bool useCurrentMonsterList, Handle<EntityStats> currentStats) {
    Log::Line("Sorting traits");
    const bool isAnimal = currentStats && currentStats->isAnimal;
    const List<Ref<TraitBase>> usable(newList), locked(newList), forAnimals(newList);
    // The animal test comes first, so a trait that is both locked and for animals only goes last
    // for anyone else. Without stats nobody is an animal. Each group keeps the incoming order.
    for (const Ref<TraitBase>& trait : traits)
        (trait->usableOnlyByAnimals && !isAnimal ? forAnimals : IsTraitLocked(*trait, useCurrentMonsterList) ? locked : usable).Add(trait);
    usable.AddAll(locked);
    usable.AddAll(forAnimals);
    return usable;
}

std::vector<std::string> GF::GetAllSceneNames() {
    std::vector<std::string> names = Content::SceneNames();
    std::erase_if(names, [](const std::string& name) { return SceneController::IsBattlefield(name); });
    return names;
}

List<Handle<Object>> GF::AddValidPlayerButtons() {
    const List<Handle<Object>> valid(newList);
    ButtonLists& buttons = *Tracker::ST->buttonLists;
    // Buttons match members by position, so there must be at least as many buttons as members.
    for (int i = 0; i < Party().partyMembers.Count(); ++i) valid.Add(buttons.playerButtons[i]);
    buttons.availablePlayerButtons.Clear();
    buttons.availablePlayerButtons.AddAll(valid);
    return valid;
}

Vec3 GF::ActivateWandering(const List<Vec2>& controllerMoveList, const List<Vec2>& inputMoveList, int, Handle<Animator> anim, Vec3 pos) {
    // Copied before the clearing, because both parameters may be the same list.
    const List<Vec2> way = inputMoveList.Copy();
    controllerMoveList.Clear();
    controllerMoveList.AddAll(way);
    controllerMoveList.Add(pos);
    anim->SetFloat("MoveX", 1);
    Leader().flipXTicker = -0.1f;
    Log::Line("Walk Counter: ", controllerMoveList.Count() - 1);
    const Vec2 last = controllerMoveList.Last();
    Log::Line("POS: ", last.x, " ", last.y);
    // The list is walked from its end, so index 0 is the final goal. Points A, B and place P give
    // A, B, P, and A is returned; without points it is P.
    return {controllerMoveList[0], 0};
}
