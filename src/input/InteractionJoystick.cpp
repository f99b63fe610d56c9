/*
 * Collects what the leader can reach, fans it out as pictures in a quarter circle beside a button,
 * and carries out the one chosen. Touch, trigger and keys share options_ and selected_:
 * SimulatePointerDown fills and draws the options, Select marks one, and Activate closes the disc
 * and runs its press. A quick press draws nothing: Update gathers, asks Nearest, and tries
 * GatherSilent if that finds none. Since selected_ is an index into options_, the selection has to
 * be undone before the list is cleared, which is the order CloseDisc keeps.
 */
#include "input/InteractionJoystick.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "economy/BrewController.h"
#include "economy/RespecController.h"
#include "economy/TradeWindow.h"
#include "exploration/LoadNewArea.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/KeyMapperController.h"
#include "input/Navigation.h"
#include "input/UIJoystickController.h"
#include "lifecycle/SettingsController.h"
#include "magic/SpellDetails.h"
#include "platform/Collider.h"
#include "platform/Graphic.h"
#include "platform/Interface.h"
#include "platform/Sprite.h"
#include "platform/SpriteRenderer.h"
#include "presentation/CameraController.h"
#include "story/BookController.h"
#include "story/PlaqueController.h"
#include "story/TriggerController.h"
#include "story/TriggerUseController.h"
#include "tutorial/TutorialManager.h"
#include "ui/MapController.h"
#include "ui/UIController.h"
#include "world/DoorBase.h"
#include "world/DoorController.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/FleeController.h"
#include "world/KioskBase.h"
#include "world/KioskController.h"
#include "world/SceneController.h"
#include "world/SecretBase.h"
#include "world/SecretController.h"
#include "world/StashBase.h"
#include "world/StashController.h"
#include "world/StoneController.h"
#include "world/ToggleBase.h"
#include "world/ToggleController.h"
#include "world/TrapController.h"

DESCRIBE(InteractionJoystick, SecondaryRing, EmptyCharacterOptions, LinkItem);

// ---- What is near

static Ref<Sprite> LookOf(const Object& thing) {
    const Handle<SpriteRenderer> body = thing.GetInChildren<SpriteRenderer>();
    return body ? body->sprite : nullptr;
}

void InteractionJoystick::Offer(const Handle<Object>& thing, float reach, const Ref<Sprite>& picture, std::function<void()> press, Kind kind) {
    // Distance is flat, without depth, and a thing exactly at its reach still counts. Callers need
    // not check whether the object is there or active.
    if (!thing || !thing->IsActiveInScene() || Distance(Vec2(thing->Position()), Vec2(Leader().object.Position())) > reach) return;
    options_.push_back({thing, picture, std::move(press), kind});
}

// In this order they fan out. A spell of the field lends longer arms for some of them.
void InteractionJoystick::GatherInteractions() {
    options_.clear();
    if (Camps()) return GatherCompanions();
    const SceneController& scene = Scene();
    const float arms = Tracker::ST->spellDetails->telekinesisRange;
    // For things whose picture and press follow from the object itself; the others call Offer
    // directly.
    const auto offer = [&](const auto& it, float reach) { Offer(it->object, reach, LookOf(it->object), PlayerController::PressOn(it)); };
    for (const Handle<StashController>& it : scene.nearbyStashController) {
        if (!it || it->stashBase->empty || it->stashBase->hidden || !it->showInteraction) continue;
        const Handle<TrapController> trap = it->trapController;         // whoever knows of it deals with it first
        const bool isGuarded = trap && trap->object.IsActiveInScene() && trap->IsKnown();
        // A guarded stash keeps its own picture and reach, but the press goes to the trap, and
        // PrimaryCircle marks it by its kind.
        Offer(it->object, it->rangeToReach + arms, it->proxySprite ? it->proxySprite : LookOf(it->object),
              isGuarded ? PlayerController::PressOn(trap) : PlayerController::PressOn(it), isGuarded ? Kind::Trapped : Kind::Other);
    }
    // No arms are added here, nor for the respec station, kiosks, exits, creatures, trigger uses
    // and stones: a spell does not bring those nearer.
    if (const Handle<BrewController> it = scene.brewController) offer(it, it->rangeToReach);
    if (const Handle<RespecStation> it = scene.respecController) Offer(it->object, it->clickdistance, LookOf(it->object), [it] { it->OnMouseUp(); });
    for (const Handle<KioskController>& it : scene.allKiosks) if (it) offer(it, it->rangeToReach);
    GatherDoors();
    for (const Handle<SecretController>& it : scene.nearbySecretController) {
        const Handle<TrapController> trap = it && it->triggerController ? it->triggerController->trapLink : nullptr;
        // It is the trap that is offered, not the secret, so the distance is measured to the trap.
        if (trap && it->thisSecret->found && !it->thisSecret->disabled) offer(trap, rangeToReach + arms);
    }
    for (const Handle<ToggleController>& it : scene.nearbyToggleController)
        if (it && !it->toggleBase->used && !it->toggleBase->buried && !it->cannotBeClicked) offer(it, it->rangeToReach + arms);
    for (const Handle<Object>& it : scene.exitList) {
        const Handle<LoadNewArea> exit = it ? it->Get<LoadNewArea>() : nullptr;
        // Exits that belong to a door are left to GatherDoors, or they could be offered twice.
        if (exit && !exit->partOfDoor) Offer(it, exit->rangeToClick, LookOf(*it), [exit] { exit->Use(); });
    }
    GatherCreatures();
    for (const Handle<PlaqueController>& it : scene.nearbyPlaqueController) if (it) offer(it, it->viewRange + arms);
    for (const Handle<FleeController>& it : scene.nearbyFleeController) if (it) offer(it, it->touchRange + arms);
    for (const Handle<TriggerController>& it : scene.nearbyTriggerUseController) {
        // The component may sit below the trigger or above it; below is tried first. Reach and
        // picture come from wherever it is found.
        Handle<TriggerUseController> use = it ? it->object.GetInChildren<TriggerUseController>() : nullptr;
        if (it && !use) use = it->object.GetInParents<TriggerUseController>();
        if (use) Offer(use->object, use->useRange, LookOf(use->object), [use] { use->OnMouseUp(); });
    }
    if (scene.stonesContainer) for (const Handle<Object>& it : scene.stonesContainer->Children())
        if (const Handle<StoneController> stone = it->Get<StoneController>(); stone && stone->canTouch) offer(stone, rangeToReach);
}

void InteractionJoystick::GatherDoors() {
    for (const Handle<DoorController>& it : Scene().nearbyDoorsController) {
        if (!it || it->doorBase->hidden || (it->secretLink && it->secretLink->thisSecret->hidden)) continue;
        const float reach = it->clickdistance + Tracker::ST->spellDetails->telekinesisRange;
        const bool isOpen = it->doorBase->open;
        // With two pictures or more, the first shows the door open and the second shows it closed.
        const Ref<Sprite> picture = it->proxySprites.Count() > 1 ? it->proxySprites[isOpen ? 0 : 1] : LookOf(it->object);
        // A destroyed door cannot be pressed any more, but the way behind it may still be offered.
        if (!it->doorBase->destroyed) Offer(it->object, reach, picture, PlayerController::PressOn(it), Kind::Door);
        const Handle<LoadNewArea> exit = it->loadNewArea ? it->loadNewArea : it->entrance ? it->entrance->Get<LoadNewArea>() : nullptr;
        // Has to follow directly after its door, because LeadsThrough looks at the very next
        // option.
        if (exit && it->entrance && isOpen) Offer(it->entrance, reach, picture, [exit] { exit->Use(); }, Kind::WayThrough);
    }
}

// Bars without a handle, people of stone, and companions who want to talk by the next fire. There is nothing to be done with them, so they are
// not among the pictures; but a press that can mean nothing else is answered. Around the fire only people are meant.
void InteractionJoystick::GatherSilent() {
    // Adds to options_ without clearing it. Update calls this when the disc is closed and Nearest
    // has found nothing, and Activate empties the list again afterwards, so these never get a
    // picture on the disc.
    const SceneController& scene = Scene();
    for (const Handle<DoorController>& it : scene.nearbyDoorsController)
        if (it && !Camps() && it->doorBase->hidden && it->object.Layer() == Layers::Number("Gates")) Offer(it->object, it->clickdistance, {}, PlayerController::PressOn(it));
    for (const Handle<EntityController>& it : scene.nearbyEntityController)
        if (it && it->entityState->petrified) Offer(it->object, rangeToReach, {}, PlayerController::PressOn(it));
    for (const Handle<EntityController>& it : Party().allCharacterControllers) if (it && it->actionAlert) Offer(it->object, 5, {}, PlayerController::PressOn(it));
}

static Ref<Sprite> LookOf(const EntityController& creature) { return creature.mySprites.IsEmpty() ? nullptr : creature.mySprites[0]; }

// Those who can be given something, milked or talked to.
void InteractionJoystick::GatherCreatures() {
    for (const Handle<EntityController>& it : Scene().nearbyEntityController) {
        // Those of stone are left to GatherSilent.
        if (!it || it->entityState->petrified || Party().partyMembers.Contains(it->object)) continue;
        const bool takes = it->interactable && (!it->giveReactions.IsEmpty() || it->harvestMethod == "Bucket");
        const bool talks = it->interactable && it->HasTalk();
        if (takes || talks) Offer(it->object, rangeToReach, LookOf(*it), PlayerController::PressOn(it));
    }
}

// Whoever sits farther off is walked up to.
void InteractionJoystick::GatherCompanions() {
    for (const Handle<EntityController>& it : Party().allCharacterControllers) {
        if (!it || it->entityState->petrified || it->entityState->dead || Party().partyMembers[0] == Handle<Object>(it->object)) continue;
        // Offered from 10 away, but used from rangeToReach. The distance is taken when the press
        // runs, not now, since either of the two may have moved by then.
        Offer(it->object, 10, LookOf(*it), [it, reach = rangeToReach] {
            const std::function<void()> press = PlayerController::PressOn(it);
            const bool isNear = Distance(Vec2(it->object.Position()), Vec2(Leader().object.Position())) <= reach;
            isNear ? press() : Leader().GoAndUse(it->object, reach, press);
        });
    }
}

// ---- The disc

static float Unit() { return Shown().canvasScale * Tracker::ST->settingsController->dpiValue; }

void InteractionJoystick::SimulatePointerDown() {
    GatherInteractions();
    interactionJoystickInUse = true;
    // With nothing to offer the disc stays in use but empty, and Update gathers again on later
    // frames until something turns up or the press ends.
    failedAndStillPressed = options_.empty();
    PrimaryCircle();
    Shown().SetWorldSpeed();
}

// Angle 0 points left and a quarter turn points up: a radius of 100 with a Unit of 2 and angle 0
// lands 200 pixels left of the disc.
Vec2 InteractionJoystick::Around(float angle, float radius) const { return Vec2(buttonDisc->Position()) + Vec2{-std::cos(angle), std::sin(angle)} * (radius * Unit()); }

// A quarter of a circle, from the left of the disc to its top.
static float AngleOf(int option, int count) { return (float(option) + 0.5f) * 1.5707963f / float(count); }
// The second part keeps a few options clear of the disc: 1 gives 133, 2 give 116, 3 give 132, 5
// give 185. As 100 / count divides whole numbers, count must not be 0; the callers get here with
// at least one option.
static float RadiusFor(int count) { return 33 * float(count) + float(100 / count); }

void InteractionJoystick::PrimaryCircle() {
    proxyHolder->DestroyChildren();
    const int count = int(options_.size());
    for (int i = 0; i < count; ++i) {
        Option& option = options_[std::size_t(i)];
        option.proxy = proxyTest->Copy(Vec3(Around(AngleOf(i, count), RadiusFor(count))), proxyHolder);
        option.proxy->name = std::to_string(i);
        const Handle<Image> icon = option.proxy->Child(0)->Get<Image>();
        icon->sprite = option.picture;
        icon->SetEnabled(bool(option.picture));
        option.proxy->Child("Trap")->SetActive(option.kind == Kind::Trapped);
        option.proxy->SetActive(true);
    }
}

void InteractionJoystick::SecondaryRing() {
    EmptyCharacterOptions();
    if (selected_ < 0) return;
    const int count = int(options_.size()), menus = interactionMenus.Count();
    for (int i = 0; i < menus; ++i) {
        // The menus spread evenly about the angle of the selected option, 0.4 radians apart: three
        // stand at -0.4, 0 and 0.4 from it, two at -0.2 and 0.2.
        const float angle = AngleOf(selected_, count) + (float(i) - float(menus - 1) / 2) * 0.4f;
        menus_.push_back(interactionMenus[i]->Copy(Vec3(Around(angle, RadiusFor(count) + 50)), proxyHolder));
        menus_.back()->SetActive(true);
    }
}

// The list is emptied before the first menu is destroyed, so menus_ holds none that are on their
// way out.
void InteractionJoystick::EmptyCharacterOptions() { for (const Handle<Object>& menu : std::exchange(menus_, {})) if (menu) menu->Destroy(); }

void InteractionJoystick::LinkItem(const std::string& actionType) {
    // Fetched before CloseDisc, which resets selected_ and clears the options. The disc closes
    // even if actionType then fits nothing here.
    const Handle<Object> thing = selected_ >= 0 ? options_[std::size_t(selected_)].thing : nullptr;
    if (!thing) return;
    CloseDisc();
    if (const Handle<DoorController> door = thing->Get<DoorController>(); actionType == "EnterToggle" && door && door->entrance) {
        door->entrance->SetActive(true);
        return door->entrance->Get<LoadNewArea>()->Use();
    }
    const Handle<EntityController> person = thing->Get<EntityController>();
    if (!person || (actionType != "TalkToggle" && actionType != "ShopToggle")) return;
    UIController& shown = UI();
    shown.currentTalker = thing;
    shown.TalkToggle();
    // Trade takes place within a talk, so the window opens only if TalkToggle has really started
    // one and the person keeps a shop.
    if (actionType == "ShopToggle" && shown.talking && person->shopController) shown.bookController->tradeWindow->Open();
}

// Creatures that are meant shine at their edges.
static void Outline(const Handle<Object>& thing, bool isMeant) {
    const Handle<EntityController> creature = thing ? thing->Get<EntityController>() : nullptr;
    if (!creature) return;
    SpriteRenderer& outline = *creature->outlinerSpriteRenderer;
    GF::SetOutline(outline, {1, 0.66f, 0, 1}, 10, 0.5f);
    // Copied on each call, as the creature may have changed its pose or turned round since the
    // last one.
    outline.sprite = creature->mySpriteRenderer->sprite;
    outline.flipX = creature->mySpriteRenderer->flipX;
    outline.object.SetActive(isMeant);
}

void InteractionJoystick::Select(int option) {
    EmptyCharacterOptions();
    // The old outline goes while selected_ still names its owner, so options_ must not have been
    // replaced since that selection was made.
    if (selected_ >= 0) Outline(options_[std::size_t(selected_)].thing, false);
    // Whatever is out of range means no selection: with three options, both -1 and 3 give -1.
    selected_ = option >= 0 && option < int(options_.size()) ? option : -1;
    for (int i = 0; i < int(options_.size()); ++i) {
        const float size = i == selected_ ? 1.5f : 1;
        if (const Handle<Object> proxy = options_[std::size_t(i)].proxy) proxy->SetLocalScale({size, size, 1});
    }
    selectionHighlighter->SetActive(selected_ >= 0);
    if (selected_ >= 0) Outline(options_[std::size_t(selected_)].thing, true);
}

void InteractionJoystick::CleanseInteraction() {
    if (proxyHolder) proxyHolder->DestroyChildren();
    Select(-1);
}

void InteractionJoystick::CloseDisc() {
    // Comes before the clearing, because Select(-1) still looks up the old selection in options_
    // to take its outline away.
    CleanseInteraction();
    options_.clear();
    interactionJoystickInUse = failedAndStillPressed = isHeldOpen_ = false;
    Leader().upClickDamper = 2;
    Shown().SetWorldSpeed();
}

void InteractionJoystick::Activate(int option) {
    // Copied out first, since CloseDisc destroys the options. Without a valid option the disc just
    // closes and the leader is not stopped.
    const std::function<void()> press = option >= 0 && option < int(options_.size()) ? options_[std::size_t(option)].press : nullptr;
    CloseDisc();
    if (!press) return;
    // Before the press, not after it: a companion's press may send the leader walking, and this
    // would cancel that.
    Leader().StopPlayerMovement(false, false);
    press();
}

// ---- Keys and pads

bool InteractionJoystick::IsElsewhere() const {
    const SceneController& scene = Scene();
    if (scene.inMenu || scene.inCombat || scene.disableAllClicking || scene.dialogueOpen) return true;
    if (Tracker::ST->mapController->inMap || Tracker::ST->uiJoystickController->radialOpen || Party().partyMembers.IsEmpty()) return true;
    if (Camps()) return Navigation::IsFieldCovered();            // the buttons of the camp stand beside it
    return scene.clickingDeactivated || Navigation::Place();
}

// Whoever trains stands at the foot of the post, which rises behind: the nearer of the two is meant.
static Vec2 PlaceOf(const Object& thing) {
    const Handle<KioskController> post = thing.Get<KioskController>();
    return post && !post->kioskBase->characterAssigned.empty() ? thing.Get<Collider>()->Bounds().Centre() : Vec2(thing.Position());
}

// Where the leader looks; or else beside it, and it turns there. What lies behind its back is not meant, but around a fire.
// There, whoever has something to say comes first.
int InteractionJoystick::Nearest() {
    // Around the fire each option has an EntityController, as GatherInteractions then offers
    // companions alone and GatherSilent leaves out the doors. Anything else added there would
    // break this lookup.
    if (Camps()) for (int i = 0; i < int(options_.size()); ++i) if (options_[std::size_t(i)].thing->Get<EntityController>()->actionAlert) return i;
    const Vec2 here = Leader().object.Position(), left{-aim_.y, aim_.x};
    // Forward, left, right, and behind only around a fire; elsewhere the last try repeats the
    // first and finds nothing new. The first direction with a hit wins, even if something nearer
    // lies in a later one.
    for (const Vec2 way : {aim_, left, left * -1, Camps() ? aim_ * -1 : aim_}) {
        int best = -1;
        float least = 100;
        for (int i = 0; i < int(options_.size()); ++i) {
            const Vec2 offset = PlaceOf(*options_[std::size_t(i)].thing) - here;
            // Measured from a point 0.25 above the leader's position: a thing 1 above counts as
            // 0.75 away, one 1 below as 1.25.
            const float far = Length(offset + Vec2{0, -0.25f});
            if (far < least && Navigation::Rank(offset, way) < 1000) { least = far; best = i; }
        }
        if (best < 0) continue;
        // Kept for the next press, so that it starts from where the leader now looks.
        aim_ = way;
        Leader().CheckFlip(here.x + way.x, here.x, false);
        return best;
    }
    for (int i = 0; i < int(options_.size()); ++i) {
        const Handle<Object>& thing = options_[std::size_t(i)].thing;
        if (Distance(Vec2(thing->Position()), here) < 0.5f || Party().partyMembers.Contains(thing)) return i;       // it stands on it, or is followed by them
    }
    return -1;
}

void InteractionJoystick::Update() {
    if (const Handle<Object> meant = selected_ >= 0 ? options_[std::size_t(selected_)].thing : nullptr; meant && selectionHighlighterRect)
        selectionHighlighterRect->SetPosition(Tracker::ST->cameraController->thisCamera->WorldToScreen(meant->Position()));
    const KeyMapperController& keys = Keys();
    const bool isHeld = keys.gpadLTriggerValue > 0 || (!Camps() && keys.GetKey(keys.skip));        // there it presses buttons
    // A hold that has been used up stays so until it is released.
    isSpent_ &= isHeld;
    if (IsElsewhere()) {
        // A trigger held since before a window closed must not open the disc afterwards, hence it
        // is spent here.
        isSpent_ = wasElsewhere_ = true;
        if (interactionJoystickInUse) CloseDisc();
        if (buttonDisc && buttonDisc->IsActive()) {
            // Remembered only if the button was hidden here, so that one hidden for another reason
            // is not shown on return.
            isHidden_ = true;
            buttonDisc->SetActive(false);
        }
        return;
    }
    if (std::exchange(isHidden_, false)) Show(buttonDisc, true);
    if (std::exchange(wasElsewhere_, false)) return;         // the press that closed a window is not meant for what lies behind it
    const bool isConfirmed = keys.gpadSouth[0] || keys.GetKeyDown(keys.skip) || Input::WasPressed(KeyCode::Return);
    if (isConfirmed && Tracker::ST->tutorialManager->AcceptOnField()) {         // that is all it does
        // The skip key also opens the disc when held, which the same press would otherwise do on
        // the next frame.
        isSpent_ = true;
        return;
    }
    const UIJoystickController& driver = *Tracker::ST->uiJoystickController;
    const Vec2 stick{keys.gpadHorizontal, keys.gpadVertical};
    // The aim rests while the disc is open. If both sources point somewhere, the line below has
    // the last word.
    if (!interactionJoystickInUse && Length(stick) > 0.1f) aim_ = stick;
    if (!interactionJoystickInUse && (driver.hAxis != 0 || driver.yAxis != 0)) aim_ = {driver.hAxis, driver.yAxis};

    if (isHeld && !isSpent_ && (!interactionJoystickInUse || failedAndStillPressed) && !Scene().withinFirstHalfSecond) {
        SimulatePointerDown();
        isHeldOpen_ = true;
        // Starts in the middle, so both ends are equally far: of five options the one at index 2.
        // An empty list gives no selection.
        Select(int(options_.size()) / 2);
    } else if (isHeldOpen_ && !isHeld) return CloseDisc();
    if (isTouched_ && failedAndStillPressed && !Scene().withinFirstHalfSecond) SimulatePointerDown();         // something may have come near

    const bool isConfirming = keys.gpadSouth[0] && (HoldsHands() || !Camps());
    if (keys.gpadWest[0] || isConfirming || keys.GetKeyDown(keys.interact)) {
        const bool isOpen = HoldsHands();
        if (!isOpen) GatherInteractions();
        int option = isOpen ? selected_ : Nearest();
        if (!isOpen && option < 0) {
            GatherSilent();
            option = Nearest();
        }
        // The truth value counts as 1 and moves on from the door to the way through it. While the
        // trigger or key is held, the door itself is meant. An option of -1 stays -1 and does
        // nothing.
        return Activate(option + (!isHeld && LeadsThrough(option)));
    }
    const Vec2 tilt{keys.gpadRJoyHorizontal, -keys.gpadRJoyVertical};
    // A tilt makes one step; the stick has to come back to 0.5 or less before it can make another.
    const bool isTilted = Length(tilt) > 0.5f, wasTilted = std::exchange(wasTilted_, isTilted);        // either stick will do
    const float step = driver.hAxis + driver.yAxis + (isTilted && !wasTilted ? tilt.x + tilt.y : 0);
    // Adding the size makes it wrap round both ways: of four options, 3 goes on to 0, and 0 goes
    // back to 3.
    if (HoldsHands() && step != 0) Select((selected_ + (step > 0 ? 1 : -1) + int(options_.size())) % int(options_.size()));
}

// A press on an open door leads through it, if there is anything else here to deal with: else it is meant to close it. Some never close.
bool InteractionJoystick::LeadsThrough(int option) const {
    if (option < 0 || option + 1 >= int(options_.size())) return false;
    const Option& door = options_[std::size_t(option)];
    if (door.kind != Kind::Door || options_[std::size_t(option) + 1].kind != Kind::WayThrough) return false;
    // What counts is anything listed before the door. With a stash, a door and its way, the press
    // at 1 becomes 2; with the door first, it stays on the door unless that stays open.
    return option > 0 || door.thing->Get<DoorController>()->staysOpen;
}

// ---- A finger

void InteractionJoystick::OnPointerDown(PointerEvent& event) {
    event.usesThreshold = false;
    if (IsElsewhere()) return;
    // Lets Update gather again while the finger rests on an empty disc.
    isTouched_ = true;
    SimulatePointerDown();
}

void InteractionJoystick::OnDrag(PointerEvent& event) {
    int under = -1;
    for (int i = 0; i < int(options_.size()); ++i) {
        const Handle<Object> proxy = options_[std::size_t(i)].proxy;
        if (proxy && Element::Of(*proxy)->Contains(event.position)) under = i;
    }
    // Select removes the open menus and redraws outlines, so it runs on a change only. A finger
    // that slides off the pictures deselects, and lifting it there just closes the disc.
    if (under != selected_) Select(under);
}

void InteractionJoystick::OnPointerUp(PointerEvent&) {
    isTouched_ = false;
    // If Update has closed the disc during the touch, because a window opened for instance,
    // lifting the finger does nothing more.
    if (interactionJoystickInUse) Activate(selected_);
}
