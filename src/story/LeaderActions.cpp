/*
 * Lets scripts steer the leader and the party: stop, place, show and turn the leader, start
 * battles, move heroes for single encounters and release curses. Two carriers offer this:
 * LeaderTriggers takes its values from Trigger(), LeaderInvokers from Action(), and several
 * helpers in the unnamed namespace serve both. The leader's place is kept twice, as `pos` and as
 * the position of the object, and which of them is set decides between walking and jumping. Some
 * invoker actions read their lists at activationCount and raise it to reach the next entry.
 */
#include "core/GFText.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/LoadNewArea.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "lifecycle/Database.h"
#include "platform/Animator.h"
#include "platform/Clip.h"
#include "platform/SpriteRenderer.h"
#include "presentation/EntityShadow.h"
#include "presentation/FakeRimLighting.h"
#include "presentation/SoundController.h"
#include "story/ActionFamily.h"
#include "ui/MapController.h"
#include "ui/UIController.h"
#include "world/ContainerDataHandler.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

// ---- What both carriers do

namespace {

void ShowLeader(bool isShown) {
    const PlayerController& leader = Leader();
    leader.mySpriteRenderer->SetEnabled(isShown);
    // The shadow, rim light and mask may be missing and are tested one by one; the sprite itself
    // is required.
    if (leader.myShadowSpriteRenderer) leader.myShadowSpriteRenderer->SetEnabled(isShown);
    if (leader.myFakeRimLighterRenedrer) leader.myFakeRimLighterRenedrer->SetEnabled(isShown);
    if (leader.mySpriteMask) leader.mySpriteMask->SetEnabled(isShown);
}

// StealthBypass is called for a hidden leader and for nobody else, so stopping a leader in plain
// view changes nothing about stealth.
void LeaveStealth() { if (Leader().myEntityController->entityState->hidden) Leader().StealthBypass(false); }

// Nothing that the player was about to do goes on.
void TakeHandsOff() {
    Variables().SetDropDownsInteractable(false);
    Tracker::ST->mapController->CancelMaker();
}

Routine CurseFor(float seconds, bool showsTentacles, int sound) {
    const List<Ref<Clip>>& sounds = Sounds().curseSounds;
    // An index outside the list means a curse without a sound of its own, so callers may pass -1
    // or count past the end.
    return Scene().ActivateCurseBurst(seconds, showsTentacles, true, sound >= 0 && sound < sounds.Count() ? sounds[sound] : nullptr);
}

// Passes an empty handle on, so callers can join search and conversion and test the result once.
Handle<EntityController> CreatureIn(const Handle<Object>& thing) { return thing ? thing->Get<EntityController>() : nullptr; }

} // namespace

// ---- Triggers

class LeaderTriggers : public TriggerActions {
    DESCRIBED(LeaderTriggers, TriggerActions)

    // ---- Its way
    void StopMovement() {                                   // on the middle of a tile
        PlayerController& leader = Leader();
        // Drops the steps still waiting, which would otherwise lead the leader away from the tile
        // chosen in the next line.
        leader.movementList.Clear();
        // Only x and y are rounded; z is put back as it was.
        leader.pos = {HalfEven(Vec2(leader.pos)), leader.pos.z};
        leader.anim->SetFloat("MoveX", 0);
    }
    void StopPlayerMovement() {                             // genericBool: the camera too
        LeaveStealth();
        Leader().StopPlayerMovement(Trigger().genericBool, false);
        TakeHandsOff();
    }
    void StopPlayerDisableClicking() {
        for (const Handle<Object>& button : Shown().upperLeftButtons) Show(button, false);
        StopPlayerMovement();
        // Switches clicking off without taking a hold as OpenInput does, so nothing is given back
        // by itself: whatever ends the scene has to switch it on again.
        Scene().disableAllClicking = true;
        Leader().upClickDamper = 2;
    }
    void SetPlayerActive() { ShowLeader(Trigger().genericBool); }
    void SetPlayerPos() {                                   // walks there, at `amount` from now on
        // Sets the goal and leaves the object where it is, which is why the leader walks.
        // TeleportPlayer sets both.
        Leader().pos = Trigger().locationPos;
        Leader().baseSpeed = Trigger().amount;
    }
    void TeleportPlayer() {
        Leader().pos = Trigger().locationPos;
        // With `pos` alone the leader would walk there; with the object alone `pos` would still
        // name the old place.
        Leader().object.SetPosition(Trigger().locationPos);
    }
    void FlipPlayer() { Leader().CheckFlip(Trigger().amount, Leader().object.Position().x, Trigger().genericBool); }
    void SetFollowRate() { Leader().distanceThreshold = Trigger().amount; }
    void LoadNewArea() { Trigger().inputGameObject->Get<class LoadNewArea>()->Use(); }          // as if that exit had been chosen

    // ---- Battles
    void StartCombatWithMonster() {                         // the second one fights at the party's side
        const Handle<EntityController> monster = CreatureIn(Trigger().GetEntity(Text(0))), ally = CreatureIn(Trigger().GetEntity(Text(1)));
        // Both have to be found. If either is missing, no battle starts.
        if (monster && ally) Leader().TriggerCombatFromOtherSource(*monster, {ally});
    }
    void CannotFlee() {
        const Handle<EntityController> monster = CreatureIn(Trigger().GetEntity(Trigger().inputName));
        if (monster) monster->entityState->cannotFleeFrom = true;
    }

    // ---- Encounters that the story has once
    void CheckForBlueFairy() {                              // she comes to whoever camps here
        // The search is made only while the party camps; otherwise, or if she is not in this
        // scene, the trigger stays on for another try.
        const Handle<Object> fairy = Camps() ? LastHere("Voduraze") : nullptr;
        if (!fairy) return;
        Put(*fairy, {-45, -29, -1});
        Trigger().object.SetActive(false);
        Progress().foundFairy = true;
        // Needs two entries in otherTriggers: the first is switched on, the second off.
        // CheckForFairyMessageReEnable switches the first on again as long as foundFairy is not
        // set.
        Trigger().otherTriggers[0]->object.SetActive(true);
        Trigger().otherTriggers[1]->object.SetActive(false);
    }
    void CheckForFairyMessageReEnable() { if (!Progress().foundFairy) Trigger().otherTriggers[0]->object.SetActive(true); }
    void ReleaseVarur() {                                   // inputInt: which of two places he goes to, if any
        const Ref<HeroBase> varur = Parser::GetHeroBase(Saved()._heroBaseCollection, "Varur");
        // Nothing happens if he is not among the saved heroes, can already join the party or is
        // not in this scene.
        const Handle<Object> hero = varur && !varur->canJoinParty ? LastHere(Trigger().inputName) : nullptr;
        if (!hero) return;
        static constexpr Vec3 places[] = {{-13, 13, -1}, {-36, -13, -1}};
        // inputInt 1 puts him at (-36, -13) and switches this trigger off. With 2 he stays where
        // he is and the trigger stays on, but the follow-up trigger below is switched on all the
        // same.
        if (const int place = Trigger().inputInt; place == 0 || place == 1) {
            Put(*hero, places[place]);
            Trigger().object.SetActive(false);
        }
        Trigger().otherTriggers[0]->object.SetActive(true);
    }
    Routine ActivateCurseBurst() { return CurseFor(Trigger().amount, Trigger().genericBool, Trigger().inputInt); }

private:
    static Handle<Object> LastHere(const std::string& hero) {
        // If several children bear the name, the last one wins; with none the handle stays empty.
        Handle<Object> found;
        for (const Handle<Object>& one : Scene().containerDataHandler->heroContainerTransform->Children())
            if (one->name == hero) found = one;
        return found;
    }
    static void Put(Object& hero, Vec3 place) {
        hero.SetPosition(place);
        // The controller keeps its own place, which has to agree with the object's, as in
        // TeleportPlayer.
        hero.Get<EntityController>()->pos = place;
    }
};
DESCRIBE(LeaderTriggers, StopMovement, StopPlayerMovement, StopPlayerDisableClicking, SetPlayerActive, SetPlayerPos, TeleportPlayer,
         FlipPlayer, SetFollowRate, LoadNewArea, StartCombatWithMonster, CannotFlee, CheckForBlueFairy, CheckForFairyMessageReEnable,
         ReleaseVarur, ActivateCurseBurst);

// ---- Invokers

class LeaderInvokers : public InvokerActions {
    DESCRIBED(LeaderInvokers, InvokerActions)

    // ---- Its way
    void SetPlayerActive() { ShowLeader(Action().genericBool); }
    void FlipPlayer() {
        const Vec3 size = Leader().object.LocalScale();
        // Mirrors the leader through the sign of x, so running it twice restores the first look.
        // The trigger of the same name goes through CheckFlip instead.
        Leader().object.SetLocalScale({-size.x, size.y, size.z});
        Done();
    }
    void MovePlayer() {                                     // to the second of listOfThings, `amount` tiles a second
        Leader().moveSpeed = Action().amount;
        // Keeps the steps in time with the ground: 3.5 tiles a second play at speed 1, 7 at speed
        // 2. Both values stay until something like Invoker::ResetValues sets them back.
        Leader().anim->speed = Action().amount / 3.5f;
        Leader().TimelineMove(ScriptedActions::PlaceIn(Text(1)));
    }
    void SetTargetMatch() {                                 // goes wherever that one goes; "Character0" is the first member
        Invoker& a = Action();
        // "Character0" is tested first because it stands for a place in the party and is not
        // looked up as a name.
        a.entity = Text(a.activationCount) == "Character0" ? Party().partyMembers[0] : Named();
        Leader().targetMatch = a.entity;
        Leader().moveSpeed = a.amount;
        if (const Handle<SpriteRenderer> torch = Tracker::ST->torchImage) torch->object.SetActive(a.genericBool);
        Done();
    }
    void PlayerFaceObject() {
        // No object is looked up here: the first text goes through GF::FixParse and is handed over
        // next to the leader's own x.
        Leader().myEntityController->CheckFlip(GF::FixParse(Text(0)), Leader().object.Position().x);
        Done();
    }

    // The party has been sitting: all are with the leader again at once.
    void ReformPartyInstantly() {
        Party().partySpread = false;
        // Read once before the loop, so that all members get the same place.
        const Vec3 place = Party().partyMembers[0]->Position();
        for (const Handle<EntityController>& member : Party().allCharacterControllers) {
            if (const Handle<FakeRimLighting> rim = member->entityShadows->fakeRimLighting) rim->Start();
            member->pos = place;
            member->waitCounter = 500000;
            member->animDelay = 1;
            member->anim->SetFloat("MoveX", 1);
            // The poses are cleared before controller and object are switched off at the end of
            // the loop, so that nobody is still sitting or asleep when shown again.
            member->anim->SetBool("Sitting", false);
            member->anim->SetBool("Sleeping", false);
            member->mySpriteRenderer->SetEnabled(true);
            member->SetEnabled(false);
            member->object.SetActive(false);
        }
        // The leader's image and shadow come back together in ShowLeader, so the shadow is first
        // turned the same way as the image.
        if (Leader().myShadowSpriteRenderer) Leader().myShadowSpriteRenderer->flipX = Leader().mySpriteRenderer->flipX;
        ShowLeader(true);
        Shown().ToggleButtonLineup();
        Scene().clickingDeactivated = false;
    }

    // ---- Battles
    void StartCombatWithMonster() {                         // the next one fights at the party's side
        const Handle<EntityController> monster = CreatureIn(Named());
        // Named() reads the entry at activationCount, so raising it between the two calls gives
        // first the enemy, then the ally. The count stays raised even if no battle starts.
        ++Action().activationCount;
        const Handle<EntityController> ally = CreatureIn(Named());
        if (monster && ally) Leader().TriggerCombatFromOtherSource(*monster, {ally});
    }
    void SetCombatSafety() {
        // Both fields get the same number, so this action cannot set them apart.
        Leader().combatSafety = Leader().closeRanks = float(Action().indexNum);
        Done();
    }
    void CutsceneWithCombat() {
        Scene().cutsceneWithCombat = true;
        Leader().combatSafety = 0;
        Done();
    }

    void AllowTeleportation() {                             // by the book: its button flies to its place
        if (Progress().bookTeleportOption) return;
        Action().entity = Shown().upperLeftButtons[CornerRow::Lore];
        const List<Ref<Sprite>>& pictures = Shown().subSpritesLore;
        // The picture wanted is the third, so the list must hold at least 3; with fewer the button
        // flies without a new one.
        const bool hasPicture = pictures.Count() > 2;
        UI().ButtonPopIntoPlace(Action().entity, "bookTeleportOption", hasPicture, hasPicture ? pictures[2] : nullptr);
        Done();
    }

    // ---- Curses, one after the other
    Routine ActivateCurseBurst() {
        Invoker& a = Action();
        // Takes the count and raises it for the next run: the first run uses entry 0 of both lists
        // and sound 10, the second entry 1 and sound 11. Both lists need an entry for each run.
        const int time = a.activationCount++;
        return CurseFor(a.listOfFloats[time], a.listOfBools[time], time + 10);
    }
    // Reads its entry at activationCount and leaves the count as it is, unlike ActivateCurseBurst.
    Routine ActivateCurseTemp() { return Scene().ActivateCurseTemp(Action().listOfBools[Action().activationCount], true); }
};
DESCRIBE(LeaderInvokers, SetPlayerActive, FlipPlayer, MovePlayer, SetTargetMatch, PlayerFaceObject, ReformPartyInstantly,
         StartCombatWithMonster, SetCombatSafety, CutsceneWithCombat, AllowTeleportation, ActivateCurseBurst, ActivateCurseTemp);
