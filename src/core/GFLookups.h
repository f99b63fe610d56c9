#pragma once
#include "platform/Values.h"
#include "platform/References.h"

class Animator;
class EntityStats;
class Object;
class TraitBase;
class TriggerController;

// Finds objects, and puts lists in the order in which they are shown.
namespace GF {

// Party members, then townsfolk, creatures, triggers and other things of the scene: the last one found counts.
Handle<Object> GetEntity(const std::string& thisEntity, bool waitingHeroesToo = false);
Handle<TriggerController> GetTriggerByName(std::string_view triggerName);                   // of those in view

// A trait that heroes learn from a kind of monster stays locked until the party knows all about one of that kind.
bool IsTraitLocked(const TraitBase& trait, bool useCurrentMonsterList);
// Those that may be taken first, then those still locked, then those for animals only.
List<Ref<TraitBase>> SortTraitListByName(const List<Ref<TraitBase>>& traits, bool useCurrentMonsterList, Handle<EntityStats> currentStats);

std::vector<std::string> GetAllSceneNames();                                                // without those for battles
List<Handle<Object>> AddValidPlayerButtons();                                               // one for each member of the party

// Sends the leader along a list of points, the last first, by way of the place it stands at.
Vec3 ActivateWandering(const List<Vec2>& controllerMoveList, const List<Vec2>& inputMoveList, int walkCounter, Handle<Animator> anim, Vec3 pos);

// Nobody asks for these.
Handle<Object> FindParentWithTag(Handle<Object> childObject, std::string_view tag);         // not the object itself
bool CheckHeirarchyForTag(Handle<Object> toCheck, std::string_view thisTag);                // itself and four above it

} // namespace GF
