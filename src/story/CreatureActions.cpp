/*
 * Scripted steps that place, turn, wake and direct creatures, once for triggers and once for
 * invokers. The helpers at the top do the common work; the two classes differ mainly in where they
 * find their arguments. A trigger has separate fields and flags, while an invoker mostly reads a
 * list of texts in which places and numbers follow the name. Several invoker steps take their
 * place from moveLocation instead, and count activationCount up so that the next run uses the next
 * entry.
 */
#include "combat/CombatController.h"
#include "core/GFText.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "magic/AbilityDetails.h"
#include "platform/Animator.h"
#include "platform/SpriteRenderer.h"
#include "presentation/EntityShadow.h"
#include "presentation/FakeRimLighting.h"
#include "rules/EntityStats.h"
#include "story/ActionFamily.h"
#include "story/QuestBase.h"
#include "story/QuestListener.h"
#include "world/ContainerDataHandler.h"
#include "world/DailyBehaviorController.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

using ScriptedActions::PlaceIn;

// ---- What both carriers do

namespace {

// Needs an object that exists and has an EntityController, because the result is a reference.
EntityController& CreatureOf(const Handle<Object>& thing) { return *thing->Get<EntityController>(); }

// At the ordinary 3.5 tiles a second the walk plays at its own pace.
void SetPace(EntityController& creature, float speed) {
    creature.animalMoveSpeed = speed;
    // At 7 tiles a second the animation runs at 7 / 3.5 = 2, twice its pace, so that the feet keep
    // up with the ground.
    creature.anim->speed = speed / 3.5f;
}

void SetLeadersPace(PlayerController& leader, float speed) {
    leader.moveSpeed = speed;
    leader.anim->speed = speed / 3.5f;
}

void Put(EntityController& creature, Vec3 place) {
    // The creature's own place and that of its object are set together, so that the two do not
    // disagree.
    creature.pos = place;
    creature.object.SetPosition(place);
}

// Only the horizontal places are compared; height plays no part in facing.
void Face(EntityController& creature, float x) { creature.CheckFlip(x, creature.object.Position().x); }

// Whoever is drawn mirrored turns the other way.
void FaceLeader(EntityController& creature) {
    const float leader = Leader().object.Position().x, own = creature.object.Position().x;
    creature.CheckFlip(leader, own);
    // With the two places swapped, the second call turns the creature the opposite way from the
    // first.
    if (creature.object.LocalScale().x < 0) creature.CheckFlip(own, leader);
}

bool Contains(const std::string& text, const std::string& part) { return text.find(part) != text.npos; }

// Part of a name is enough, so "Goblin" also finds "Goblin Chief". The loop walks a copy and tests
// each handle, because act may change who is nearby or remove somebody still to come.
template <class Act> void InView(const std::string& part, const Act& act) {
    for (const Handle<EntityController>& one : Scene().nearbyEntityController.Copy())
        if (one && Contains(one->object.name, part)) act(*one);
}

// All in view whose names contain one of these, and then the townsfolk, wherever they are.
template <class Act> void WithAll(const List<std::string>& names, const Act& act) {
    // Townsfolk in view can be met by both passes, and by two names that fit them, so act must
    // bear being run more than once on the same creature.
    for (const std::string& name : names) {
        InView(name, act);
        for (const Handle<Object>& one : Scene().containerDataHandler->townsfolkContainerTransform->Children())
            if (Contains(one->name, name)) act(CreatureOf(one));
    }
}

void LetIdle(const List<std::string>& names) { WithAll(names, [](EntityController& one) { one.InitiateIdleAction(false); }); }
void LetWork(const List<std::string>& names) { WithAll(names, [](EntityController& one) { one.InitiateWorkAction(false); }); }

// This clears the flags only. It does not call StopMovement, so use that as well where a creature
// has to stand still at once.
void KeepStill(EntityController& creature) { creature.idles = creature.works = creature.entityState->pursuing = false; }

void SetDays(const List<std::string>& names, bool haveDays) {
    // The name has to match exactly here, unlike in WithAll, and only townsfolk are searched.
    for (const std::string& name : names)
        for (const Handle<Object>& one : Scene().containerDataHandler->townsfolkContainerTransform->Children())
            if (one->name == name) {
                EntityController& person = CreatureOf(one);
                person.dailyBehaviors = haveDays;
                // Whoever loses their daily round is made to come out, as the round will no longer
                // see to that.
                if (!haveDays && person.dbController) person.dbController->ComeOut();
            }
}

void BringToLeader(const List<std::string>& triggers) {
    const Vec2 leader = Leader().object.Position();
    // Each trigger with exactly this name is moved, and its depth is set to 0 whatever the
    // leader's is.
    for (const std::string& name : triggers)
        for (const Handle<Object>& trigger : Scene().containerDataHandler->triggerContainerTransform->Children())
            if (trigger->name == name) trigger->SetPosition({leader, 0});
}

} // namespace

// ---- Triggers

// inputName is whom it is about, "Player" the leader where that is possible; locationPos where it goes.
class CreatureTriggers : public TriggerActions {
    DESCRIBED(CreatureTriggers, TriggerActions)

    // ---- Places
    void MoveEntityToLocation() {
        TriggerController& t = Trigger();
        // The leader is moved by its own controller, not by that of a creature.
        if (t.inputName == "Player") return Leader().TimelineMove(t.locationPos);
        // An object that is already set wins over the name. One found by name is kept, so a later
        // run moves the same one without searching again.
        if (!t.inputGameObject) t.inputGameObject = Whom();
        if (t.inputGameObject) CreatureOf(t.inputGameObject).TimelineMove(t.locationPos);
    }
    void TeleportEntity() {                                 // genericBool3: but not a hero who waits somewhere
        TriggerController& t = Trigger();
        const Handle<Object> whom = Whom();
        if (!whom) return;
        const Handle<EntityController> creature = whom->Get<EntityController>();
        if (!creature) return Move(t.inputGameObject);
        if (t.genericBool3 && creature->entityStats->heroBase->waiting) return;
        Put(*creature, t.locationPos);
        // Nothing may pull the creature away from its new place, so its combat controller is
        // switched off and it stops following the player.
        if (creature->combatController) creature->combatController->SetEnabled(false);
        creature->followingPlayer = false;
        // The state holds its own copy of the place, which would otherwise still be the old one.
        creature->entityState->_lookup_entityLocX = t.locationPos.x;
        creature->entityState->_lookup_entityLocY = t.locationPos.y;
    }
    // genericBool: and looks at the leader; genericBool2: sneaks, or ends it, with a sound for genericBool3
    void TeleportEntityAndDisableBehaviors() {
        const TriggerController& t = Trigger();
        const Handle<Object> whom = Whom();
        if (!whom) return;
        EntityController& creature = CreatureOf(whom);
        Put(creature, t.locationPos);
        // The daily round is switched off before the creature is stopped, so that it cannot send
        // the creature off again.
        if (creature.dailyBehaviors && creature.dbController) creature.dbController->SetEnabled(false);
        creature.StopMovement();
        creature.StopAnimation();
        creature.TurnOffAnimations();
        if (t.genericBool) {
            FaceLeader(creature);
            // The facing is settled by now; a leftover walking direction must not show in the
            // animation.
            creature.anim->SetFloat("MoveX", 0);
        }
        if (t.genericBool2) creature.ToggleStealth(t.genericBool3);
        // Whatever hid the figure before, it can be seen once it has been placed.
        creature.mySpriteRenderer->SetEnabled(true);
    }
    void TeleportCharacters() {                             // "Zezu/12/-3"; genericBool: they look at the leader
        for (const std::string& entry : Trigger().listOfStrings) {
            const std::size_t end = entry.find('/');
            // An entry without a slash has no place and is passed over. The cut is at the first
            // slash, so "Zezu/12/-3" gives the name "Zezu" and the place "12/-3".
            if (end == entry.npos) continue;
            const std::string name = entry.substr(0, end);
            // Seat reads its place from the trigger, so it is written there for each entry. After
            // the step, the trigger keeps the place of the last valid one.
            Trigger().locationPos = PlaceIn(std::string_view(entry).substr(end + 1));
            // Heroes in the container are searched as well as the party, so a hero is placed
            // whether or not it is travelling along.
            for (const Handle<Object>& hero : Scene().containerDataHandler->heroContainerTransform->Children())
                if (hero->name == name) Seat(CreatureOf(hero));
            for (int i = 0; i < Party().partyMembers.Count(); ++i) {
                if (Party().partyMembers[i]->name != name) continue;
                // The lists of members and of controllers run in parallel: the same index must
                // mean the same hero in both.
                EntityController& member = *Party().allCharacterControllers[i];
                Seat(member);
                // For the first the leader's figure stands where it stands; the fallen and those of stone are left behind, unseen.
                member.object.SetActive(i > 0 && member.entityStats->Stands());
                member.anim->SetFloat("MoveX", 0);
            }
        }
    }
    void ActivateAndPlace() {                               // inputGameObject, or the first of listOfStrings
        const Handle<Object> thing = Given();
        // Moved first and shown afterwards, so that it does not appear for a moment in its old
        // place.
        Move(thing);
        Show(thing, Trigger().genericBool);
    }
    void MoveTriggerToPlayer() { BringToLeader(Trigger().listOfStrings); }

    void EntityFaceEntity() {                               // inputName looks at inputName2
        TriggerController& t = Trigger();
        // Either name may stand for the leader. The one who turns replaces whatever object the
        // trigger held before.
        t.inputGameObject = t.GetEntityOrLeader(t.inputName);
        const Handle<Object> other = t.GetEntityOrLeader(t.inputName2);
        if (t.inputGameObject && other) Face(CreatureOf(t.inputGameObject), other->Position().x);
    }

    // ---- What they do
    void ToggleMoves() { if (const Handle<Object> whom = Whom()) CreatureOf(whom).moves = Trigger().genericBool; }
    void IdleEntities() { LetIdle(Trigger().listOfStrings); }
    void WorkEntities() { LetWork(Trigger().listOfStrings); }
    void DisableEntityIdleWork() { if (const Handle<Object> whom = Whom()) KeepStill(CreatureOf(whom)); }
    void ToggleDailyBehaviors() { SetDays(Trigger().strings, Trigger().genericBool); }
    void PutEntityToSleep() {
        for (const std::string& name : Trigger().listOfStrings)
            for (const Handle<EntityController>& one : Scene().allEntities.Copy())
                if (one && Contains(one->object.name, name)) {
                    one->PutToSleep();
                    // The state is marked as well, so that whatever reads it also takes the
                    // creature to be asleep.
                    one->entityState->sleeping = true;
                }
    }
    void PetrifyEntity() {
        const Handle<Object> whom = Given();
        if (!whom) return;
        EntityController& creature = CreatureOf(whom);
        // State and animation have to change together. With genericBool off, this turns the
        // creature back from stone.
        creature.entityState->petrified = Trigger().genericBool;
        creature.anim->SetBool("Petrified", Trigger().genericBool);
    }

    // ---- Who is here. The others wake if it is so; this one goes on.
    void CheckForEntity() { if (bool(Whom()) == Trigger().genericBool) Trigger().SetOthers(true); }
    // Here genericBool2 decides whether the others are switched on or off; CheckForEntity can only
    // switch them on.
    void CheckForEntity2() { if (bool(Whom()) == Trigger().genericBool) Trigger().SetOthers(Trigger().genericBool2); }
    void CheckForEnemyPresence() {                          // genericBool: it is gone, or off; otherwise there is one
        const Handle<Object> whom = Whom();
        // With genericBool an object that is missing or inactive wakes the others. Without it, an
        // inactive one still counts as present.
        if (Trigger().genericBool ? !whom || !whom->IsActive() : bool(whom)) Trigger().SetOthers(true);
    }
    // How many of those who are called so stand in its area. Herders ask; inputInt are enough.
    void CheckForEntities() {
        const Handle<BoxCollider> area = Trigger().colliderBounds;
        // One count for all the names: two sheep and one goat in the area make three.
        int count = 0;
        for (const std::string& name : Trigger().listOfStrings)
            for (const Handle<EntityController>& one : Scene().nearbyEntityController.Copy()) {
                if (!one || !Contains(one->object.name, name)) continue;
                // The test adds 1 or 0. Without an area nobody is counted.
                count += area && area->Bounds().Contains(Vec2(one->object.Position()));
                // The watchers are brought up to date after each creature that fits, not once at
                // the end. The list is copied because a test may finish a quest and take its
                // watcher away.
                for (const Handle<QuestListener>& watcher : Variables().questListeners.Copy()) {
                    if (!watcher || watcher->thisPhase->solveMethod != "Gather") continue;
                    for (const std::string& target : watcher->thisPhase->entitiesToTarget) {
                        if (!Contains(target, name)) continue;
                        // With five needed and three counted so far, two remain. A surplus gives 0
                        // and not a negative number.
                        watcher->thisPhase->remainingNumber = std::max(watcher->thisPhase->numberNeeded - count, 0);
                        // From the creature that brings the count to inputInt onwards, each
                        // further one that fits tests the quest again.
                        if (count >= Trigger().inputInt) watcher->TestOnCommand(*Leader().object.Get<EntityController>());
                    }
                }
            }
    }
    void CheckForEntityLocation() {
        const Handle<Object> whom = Whom();
        // Somebody who cannot be found wakes nobody.
        if (whom && SamePlace(whom->Position(), Trigger().locationPos)) Trigger().SetOthers(true);
    }

    // ---- For good
    void RemoveEntitiesFromScene() {
        const SceneBase& record = *Scene().thisScene;
        for (const std::string& name : Trigger().listOfStrings) {
            // Counting down keeps a removal from shifting entries still to be looked at. Entities
            // and their names are parallel lists and must lose the same index.
            for (int i = record._lookup_entities.Count() - 1; i >= 0; --i)
                if (record._lookup_entities[i]->_lookup_entityName == name) {
                    record._lookup_entities.RemoveAt(i);
                    record._lookup_entityNames.RemoveAt(i);
                }
            // Destroying the figure is not enough by itself, as the scene's record would still
            // list the creature; so both are done, and the record is cleared even if no figure is
            // found.
            if (const Handle<Object> whom = Trigger().GetEntity(name)) whom->Destroy();
        }
    }
    void SetMaxSpawnables() {                               // at most inputInt fight at its side
        const Handle<Object> whom = Whom();
        if (!whom) return;
        const List<std::string>& allies = CreatureOf(whom).entityState->mySpawnables;
        // The list is cut from its end: of five allies and a limit of 2, the first two remain. A
        // shorter list is not filled up, and a negative limit counts as 0.
        if (allies.Count() > Trigger().inputInt) allies.Resize(std::max(Trigger().inputInt, 0));
    }

private:
    Handle<Object> Whom() const { return Trigger().GetEntity(Trigger().inputName); }
    Handle<Object> Given() const {
        const TriggerController& t = Trigger();
        // The object comes before the name. With neither, the result is empty, and Move then does
        // nothing.
        return t.inputGameObject || t.listOfStrings.IsEmpty() ? t.inputGameObject : t.GetEntity(t.listOfStrings[0]);
    }
    void Move(const Handle<Object>& thing) const { if (thing) thing->SetPosition(Trigger().locationPos); }
    void Seat(EntityController& hero) const {
        Put(hero, Trigger().locationPos);
        // Stopped after being placed, so that a walk begun earlier does not carry the hero off
        // again.
        hero.StopMovement();
        if (Trigger().genericBool) FaceLeader(hero);
    }
};
DESCRIBE(CreatureTriggers, MoveEntityToLocation, TeleportEntity, TeleportEntityAndDisableBehaviors, TeleportCharacters, ActivateAndPlace,
         MoveTriggerToPlayer, EntityFaceEntity, ToggleMoves, IdleEntities, WorkEntities, DisableEntityIdleWork, ToggleDailyBehaviors,
         PutEntityToSleep, PetrifyEntity, CheckForEntity, CheckForEntity2, CheckForEnemyPresence, CheckForEntities, CheckForEntityLocation,
         RemoveEntitiesFromScene, SetMaxSpawnables);

// ---- Invokers

// The names in listOfThings tell whom it is about; a place stands behind the first name, "12/-3". Where it is the leader,
// entityName is "Player", and moveLocation has a place for each time.
class CreatureInvokers : public InvokerActions {
    DESCRIBED(CreatureInvokers, InvokerActions)

    // ---- Places
    void MoveEntity() {                                     // indexNum tiles a second; the third name is what it looks at
        Invoker& a = Action();
        Handle<Object> whom = Named();
        if (!whom) whom = a.GetEntity(0);
        if (!whom) return;
        EntityController& creature = CreatureOf(whom);
        // The controller may be switched off, and the walk needs it running.
        creature.SetEnabled(true);
        creature.walkSpeed = float(a.indexNum);
        SetPace(creature, float(a.indexNum));
        creature.TimelineMove(PlaceIn(Text(1)));
        // Without a third name, lookTarget keeps what it had.
        if (a.listOfThings.Count() > 2) creature.lookTarget = a.GetEntity(2);
    }
    void MoveEntityLocation() {
        Invoker& a = Action();
        if (IsLeader()) WalkLeader();
        else {
            // Called for what it leaves in a.entity, which the next lines use.
            if (!a.entity) a.GetEntity(0);
            SetPace(CreatureOf(a.entity), a.animationSpeed);
            // The place is taken and the count raised in one go: the first run uses entry 0, the
            // second entry 1. The list needs an entry for each run.
            CreatureOf(a.entity).TimelineMove(a.moveLocation[a.activationCount++]);
        }
        Done();
    }
    void MoveEntityToLocation() {
        const Handle<Object> whom = Named();
        if (IsLeader()) return WalkLeader();
        EntityController& creature = CreatureOf(whom);
        creature.animalMoveSpeed = Action().animationSpeed;
        // The animation keeps its ordinary pace here whatever the speed, unlike in the steps that
        // use SetPace.
        creature.anim->speed = 1;
        creature.GoToLocation(PlaceIn(Text(1)));
    }
    void JumpEntity() {                                     // to the second of listOfThings, over whatever is between
        if (const Handle<Object> whom = Named()) Tracker::ST->abilityDetails->TriggerJump(whom, "", 0, 10, true, false, PlaceIn(Text(1)), false, nullptr);
    }
    void CompellMovement() {                                // straight there, whatever it was about to do
        // The step is reported as done before the check, so it also ends for anybody else, who is
        // then not moved.
        Done();
        if (!IsLeader()) return;
        Invoker& a = Action();
        PlayerController& leader = *a.entity->Get<PlayerController>();
        leader.anim->SetFloat("MoveX", 0);
        leader.anim->SetFloat("MoveY", 0);
        SetLeadersPace(leader, a.animationSpeed);
        // Only pos is set, and not the object's position as in TeleportEntity, so the leader heads
        // there at the speed just given instead of appearing there.
        leader.pos = {a.moveLocation[a.activationCount++], -1};
    }
    void TeleportEntity() {
        Invoker& a = Action();
        if (!IsLeader()) return PutNamed();
        PlayerController& leader = *a.entity->Get<PlayerController>();
        // Leader and object get the same place, at depth -1, so there is no way left to walk.
        leader.pos = {a.moveLocation[a.activationCount++], -1};
        leader.object.SetPosition(leader.pos);
        Done();
    }
    void TeleportEntityAndSetLayer() {                      // amount: its order among what lies on its layer
        PutNamed();
        const EntityController& creature = CreatureOf(Action().entity);
        // The fraction of amount is dropped: 12.9 gives 12.
        creature.mySpriteRenderer->sortingOrder = int(Action().amount);
        const Handle<FakeRimLighting> rim = creature.entityShadows->fakeRimLighting;
        if (!rim) return;
        // The rim light is run by hand, so that it fits the new order at once and not only at its
        // next turn.
        rim->Start();
        rim->instant = rim->makeShadow = true;
        rim->AfterUpdate();
    }
    void ActivateAndPlace() {
        const Handle<Object> thing = Named();
        thing->SetPosition(PlaceIn(Text(1), 0));
        thing->SetActive(Action().genericBool);
    }
    void ChangeSizeOverTime() {                             // speed, then size
        if (!Action().entity) Action().GetEntity(0);
        Variables().ChangeSizeOverTime(Action().entity, GF::FixParse(Text(1)), GF::FixParse(Text(2)));
        // Reported at once: the script goes on while the size is still changing.
        Done();
    }
    void MoveTriggerToPlayer() {
        BringToLeader(Action().listOfThings);
        Done();
    }

    // ---- Facing
    void FlipEntity() {
        const Vec3 size = Action().entity->LocalScale();
        // Only the sign of the width changes, so a second run turns it back: 1.5 becomes -1.5 and
        // then 1.5 again.
        Action().entity->SetLocalScale({-size.x, size.y, size.z});
        Done();
    }
    void EntityFaceX() { Face(CreatureOf(Named()), GF::FixParse(Text(1))); }
    void EntityFaceEntity() {                               // looks at the next one
        const Handle<Object> whom = Named();
        if (!whom) return;
        // Named picks the name by this count, so the one who turns has to be fetched before it and
        // the one looked at after it.
        ++Action().activationCount;
        Face(CreatureOf(whom), Named()->Position().x);
    }
    void PlayersFaceObject() {
        // The whole party turns towards the same x, which is the first text of the list.
        for (const Handle<EntityController>& member : Party().allCharacterControllers) Face(*member, GF::FixParse(Text(0)));
        Done();
    }

    // ---- What they do
    void ToggleMoves() { CreatureOf(Named()).moves = Action().genericBool; }
    void SetIdleSpeed() { CreatureOf(Named()).anim->SetFloat("AnimalIdleSpeed", Action().amount); }
    void SetAnimSpeed() { CreatureOf(Named()).anim->speed = Action().amount; }
    void SetAlwaysIdling() {
        // Goes through the whole list in one run, and not one name for each time.
        for (int i = 0; i < Action().listOfThings.Count(); ++i) CreatureOf(Action().GetEntity(i)).alwaysIdling = Action().amount;
    }
    void WakeUpEntities() {
        // Only creatures in view wake. IdleEntities and WorkEntities also reach townsfolk
        // elsewhere.
        for (const std::string& name : Action().listOfThings) InView(name, [](EntityController& one) { one.WakeUp(); });
        Done();
    }
    void IdleEntities() {
        LetIdle(Action().listOfThings);
        Done();
    }
    void WorkEntities() {
        LetWork(Action().listOfThings);
        Done();
    }
    void TauntEntities() {
        WithAll(Action().listOfThings, [](EntityController& one) { one.InitiateTauntAction(false); });
        Done();
    }
    void DisableEntityIdleWork() { KeepStill(CreatureOf(Named())); }
    void ToggleDailyBehaviors() {
        SetDays(Action().listOfThings, Action().genericBool);
        Done();
    }
    void DisableEntity() { Named()->SetActive(false); }

private:
    // entityName alone decides this; what stands in listOfThings does not matter.
    bool IsLeader() const { return Action().entityName == "Player"; }
    void WalkLeader() const {
        Invoker& a = Action();
        PlayerController& leader = *a.entity->Get<PlayerController>();
        // Speed and place are read at the same index, so the count may rise only after both: the
        // third run uses entry 2 of each list.
        SetLeadersPace(leader, a.listOfFloats[a.activationCount]);
        leader.TimelineMove(a.moveLocation[a.activationCount++]);
    }
    void PutNamed() const {
        EntityController& creature = CreatureOf(Named());
        Put(creature, PlaceIn(Text(1)));
        // A figure that was hidden until now is shown where it has been put.
        creature.mySpriteRenderer->SetEnabled(true);
    }
};
DESCRIBE(CreatureInvokers, MoveEntity, MoveEntityLocation, MoveEntityToLocation, JumpEntity, CompellMovement, TeleportEntity,
         TeleportEntityAndSetLayer, ActivateAndPlace, ChangeSizeOverTime, MoveTriggerToPlayer, FlipEntity, EntityFaceX, EntityFaceEntity,
         PlayersFaceObject, ToggleMoves, SetIdleSpeed, SetAnimSpeed, SetAlwaysIdling, WakeUpEntities, IdleEntities, WorkEntities,
         TauntEntities, DisableEntityIdleWork, ToggleDailyBehaviors, DisableEntity);
