/*
 * Runs a door, gate or blocked passage from its saved record to the press that opens it. Created
 * binds the object to the record of the same name in the scene, and the parts are then put as that
 * record says. OnMouseDown opens a free door itself and sends one that is locked or needs a
 * pickaxe to the lock panel, which comes back through OpenCloseDoor. Open and Close change the
 * record first and then pictures, layer and entrance, so that both agree.
 */
#include "world/DoorController.h"
#include "core/GameVariables.h"
#include "core/Named.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/Tracker.h"
#include "exploration/LoadNewArea.h"
#include "exploration/PlayerController.h"
#include "magic/SpellDetails.h"
#include "platform/Clip.h"
#include "platform/SpriteRenderer.h"
#include "presentation/SoundController.h"
#include "story/CharacterChatChooser.h"
#include "text/LocalizationHelper.h"
#include "ui/UIState.h"
#include "world/DisarmController.h"
#include "world/DoorBase.h"
#include "world/Nearby.h"
#include "world/SceneController.h"
#include "world/SecretBase.h"
#include "world/SecretController.h"
#include "world/StashBase.h"
#include "world/StashController.h"

DESCRIBE(DoorController, OpenCloseDoor, SecretFound, UsePickAxeOnDoor);

// There is a record from the start, which Created may replace with the saved one.
DoorController::DoorController() : doorBase(New<DoorBase>()) {}

// ---- Coming into the scene

void DoorController::Created() {
    sceneController = SceneController::sceneController;
    myDoor = object;
    doorName = doorBase->doorName = object.name;
    const Ref<SceneBase> place = sceneController ? sceneController->thisScene : nullptr;
    // The name is the only link to the saved state, so two doors of one name in a scene would
    // share the first record, and a renamed door starts afresh.
    const Ref<DoorBase> known = place ? Named::First(place->sceneDoors, &DoorBase::doorName, doorName) : nullptr;
    if (known) doorBase = known;
    else {
        // Counts only on the first visit; from then on the saved state wins.
        if (startsOpen) doorBase->open = true;
        if (place) place->sceneDoors.Add(doorBase);
    }
    // Key and tile are written anew each time, over what was saved. The cast cuts towards zero:
    // 12.7 becomes 12.
    doorBase->keyName = keyName;
    doorBase->positionX = int(object.Position().x);
    doorBase->positionY = int(object.Position().y);
    if (doorBase->destroyed) StartDoorDestroyed();
    else if (doorBase->open) {
        Show(entrance, true);
        // Only a door that is open on the first visit reports its secret here. The pictures of an
        // open door wait for Start.
        if (!known) RevealSecret(false);
    }
}

void DoorController::Start() {
    thePlayer = Tracker::ST->player;
    // Both layers, because the door lies on Gates while closed and on Holding while open.
    checkMask = Layers::Named({"Gates", "Holding"});
    CheckDoorStatus();
}

void DoorController::CheckDoorStatus() {
    if (doorBase->open) StandAside();
}

// Does the work of Start itself, as the component is switched off at the end.
void DoorController::StartDoorDestroyed() {
    doorBase->open = true;
    StandAside();
    Show(entrance, true);
    RevealSecret(true);
    SetEnabled(false);
}

static constexpr Nearby<DoorController> inView{&SceneController::nearbyDoors, &SceneController::nearbyDoorsController};

void DoorController::BecameVisible() {
    inView.Enter(*this);
    SetEnabled(true);
}

void DoorController::BecameInvisible() {
    inView.Leave(*this);
    SetEnabled(false);
}

// A hidden door is drawn too, but must not get onto the map by that.
void DoorController::BeforeDrawing() { if (!doorBase->hidden) doorBase->discovered = true; }

// ---- Open and closed

// A part without a picture is not seen.
void DoorController::ShowParts(const List<Ref<Sprite>>& sprites) {
    for (int i = 0; i < thisDoor.Count(); ++i) if (thisDoor[i]) thisDoor[i]->sprite = i < sprites.Count() ? sprites[i] : nullptr;
}

void DoorController::StandAside() {
    ShowParts(openSprites);
    myDoor->SetLayer("Holding");
    Show(disableOnOpen, false);
    const Ref<SceneBase> place = sceneController ? sceneController->thisScene : nullptr;
    for (const Handle<Object>& thing : disableTheseOnOpen) {
        if (!thing) continue;
        thing->SetActive(false);
        if (place) place->_lookup_triggerNames.Remove(thing->name);             // by which triggers wake as the party comes in
        if (thing->Get<CharacterChatChooser>()) Variables().EndChatter();          // it was about the closed door, and waited behind the lock
    }
}

void DoorController::RevealSecret(bool isDestroyed) {
    if (!secretLink) return;
    // Must come first, since the next lines already use thisSecret.
    secretLink->Created();                          // it may come after the door
    if (isDestroyed) secretLink->thisSecret->destroyed = true;
    if (!secretLink->thisSecret->found) secretLink->SecretFound();
}

// Does not ask about lock or pickaxe: whoever calls must have settled that. An open door that
// stays open ignores the call, and so does a closed one that is hidden.
void DoorController::OpenCloseDoor() {
    if (const Handle<Object>& menu = Shown().disarmController) menu->Get<DisarmController>()->HidePickAxe();
    if (doorBase->open) {
        if (!staysOpen) Close();
    } else if (!doorBase->destroyed && !doorBase->hidden) Open();
}

void DoorController::Close() {
    Sounds().Play(closeSound);
    doorBase->open = false;
    Show(disableOnOpen, true);
    // These do not come back when the door closes; only disableOnOpen does.
    for (const Handle<Object>& thing : disableTheseOnOpen) Show(thing, false);
    // Without this test an empty list would blank all parts of the door.
    if (!closedSprites.IsEmpty()) ShowParts(closedSprites);
    Show(entrance, false);
    myDoor->SetLayer("Gates");
}

void DoorController::Open() {
    Sounds().Play(openSound);
    doorBase->open = true;
    // The message comes only if the lock was still on, as after a key. A picked lock was cleared
    // by the panel, which has its own words for it.
    if (std::exchange(doorBase->locked, false))
        PopUp{.text = LocalizationHelper::GetPopUp("Unlocked", "PopUps_Main"), .over = object,
            .color = {1, 235 / 255.f, 4 / 255.f, 1}, .delay = 0.375f, .isAboveMenus = false, .kind = PopUp::News}.Show();
    StandAside();
    Show(entrance, true);
    if (secretLink) secretLink->object.SetActive(false);
    // One or the other, as Break reveals the secret itself and marks it destroyed.
    if (doorBase->destroyOnOpen || doorBase->pickAxeDestructible) Break();
    else RevealSecret(false);
    PlayerController& leader = Leader();
    // Comes after StandAside, when the door has already left the Gates layer.
    leader.Run(leader.DetectFog(3, 0, 0.05f, PlayerController::leadersTile));
}

void DoorController::Break() {
    // From now on presses are ignored, and the next visit goes through StartDoorDestroyed.
    doorBase->destroyed = true;
    if (stashLink) {
        stashLink->stashBase->hidden = false;
        stashLink->SetVisiblity();
    }
    RevealSecret(true);
    Sounds().Play(destroySound);
    doorBase->hidden = false;
}

// ---- Pressed

float DoorController::Reach() const { return clickdistance + Tracker::ST->spellDetails->telekinesisRange; }

void DoorController::OnMouseDown() {
    UIState& shown = Shown();
    if (!Scene().TakesClicks() || Tracker::ST->spellDetails->castingSpell || doorBase->destroyed || shown.aMenuIsOpen() || shown.stashIsOpen) return;
    Variables().tutorialObject = object;
    PlayerController& leader = Leader();
    const Vec2 here = leader.object.Position();
    // The name is searched as a part, so a thing called after the door with something added also
    // counts.
    if (const auto under = Physics::At(here, checkMask); under && under->Thing().name.find(doorName) != std::string::npos) return;      // it stands in the doorway
    leader.CheckFlip(object.Position().x, here.x, false);
    // Too far is no failure: OnMouseUp then sends the leader over, with the same reach.
    if (Distance(here, Vec2(object.Position())) > Reach()) return;
    leader.Run(leader.StandUntilRelease());
    leader.StopPlayerMovement(false, false);
    // Asked before the lock, so that a hidden door never brings up the panel.
    if (doorBase->hidden) {
        // A secret door is a wall to everybody; bars are seen.
        if (object.Layer() == Layers::Number("Gates"))
            PopUp{.text = LocalizationHelper::GetPopUp("No handle and no lock. Something else opens it.", "PopUps_Main"), .over = leader.object, .kind = PopUp::News}.Show();
        return;
    }
    if (!doorBase->locked && !doorBase->requiresPickAxe) OpenCloseDoor();
    else if (shown.disarmController) shown.disarmController->Get<DisarmController>()->ShowLockOf(*this);
}

void DoorController::OnMouseUp() {
    PlayerController& leader = Leader();
    if (!Scene().TakesClicks()) return;
    leader.upClickDamper = 2;
    // If the press has just opened the door, it is open by now and the release sends nobody
    // walking.
    if (!doorBase->open) leader.WalkUpTo(*this, Reach());
}

void DoorController::SecretFound() { if (secretLink) secretLink->SecretFound(); }

// Switches off the whole object after a quarter of a second, where BecameInvisible stops only the
// component.
Routine DoorController::DisableDoor() {
    co_await Seconds(0.25f);
    object.SetActive(false);
}
