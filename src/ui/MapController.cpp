/*
 * Shows the map of the scene in place of the world, and lets the player move over it, zoom and set
 * a goal to walk to. Open saves the speed of the world, covers grounds the party does not stand
 * on, measures how far the view may go and hides creatures; Close undoes this from the lists that
 * Hide has filled. While the map is open, Update reads keys, pad and fingers, and the pointer
 * events handle dragging and pressing. Both ways of moving end in LookAt, and both ways of setting
 * the goal in LetGo.
 */
#include "ui/MapController.h"
#include "core/GameVariables.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/LoadNewArea.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/KeyMapperController.h"
#include "input/ShowKeyController.h"
#include "input/UIJoystickController.h"
#include "platform/Camera.h"
#include "platform/Clip.h"
#include "platform/Graphic.h"
#include "platform/Input.h"
#include "platform/Interface.h"
#include "platform/Label.h"
#include "platform/Screen.h"
#include "platform/SpriteRenderer.h"
#include "platform/Tilemap.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "presentation/CameraController.h"
#include "presentation/SoundController.h"
#include "presentation/TimeController.h"
#include "rules/EntityStats.h"
#include "text/LocalizationHelper.h"
#include "ui/Asked.h"
#include "ui/UIController.h"
#include "world/EntityController.h"
#include "world/SceneController.h"
#include "world/WaypointChecker.h"

DESCRIBE(MapController, ToggleMap, CloseDelay, PrepareToDropMarker, WalkToWaypoint, CancelMaker);

// ---- Opening and closing

void MapController::ToggleMap() {
    // These conditions hold back the opening only. An open map can be closed at any time.
    if (!inMap && (Scene().inCombat || Shown().screenIsCoveredByMenu || !MayOpen(false))) return;
    for (const Handle<Object>& box : {Tracker::ST->floatingToolTip, Tracker::ST->floatingToolTip2, Tracker::ST->mapTooltip}) Show(box, false);
    if (const Handle<Object> marks = Tracker::ST->toolTipItemHighlighter) marks->Destroy();
    Variables().tutorialObject = mapCenter;
    if (inMap) Close();
    else Open();
}

// Either the world is seen with its buttons, or the map with its own.
void MapController::ShowMap(bool isShown) const {
    Show(view, isShown);
    object.SetActive(isShown);
    Tracker::ST->cameraController->thisCamera->SetEnabled(!isShown);
    Shown().mainCanvas->Get<Canvas>()->SetEnabled(!isShown);
}

void MapController::Open() {
    Input::isMultiTouch = true;
    inMap = true;
    // What is still held down from before must not act on the map. The stick has to come to rest
    // once before Pan listens to it, and the confirming keys have to be let go before Update does.
    joystickAtRest = dragged = mousePressed = lockOutDrag = areHandsFree = false;
    // orthographicSize is half the height of the view, so half the height of the screen turns
    // pixels into distances in the world. At 1080 pixels this is 540.
    dragOrthMultiplier = float(Screen::height) / 2;
    mapName->text = LocalizationHelper::GetPopUp(Scene().sceneTitle, "PopUps_Main");
    const Vec3 here = Tracker::ST->camera->Position();
    thisCamera->object.SetPosition({here.x, here.y, -24});
    ShowMap(true);

    const Handle<EntityController> leader = Party().allCharacterControllers[0];
    const Handle<Image> face = walkerButton->object.Child(0)->Get<Image>();
    const int walking = 16;
    if (walking < leader->mySprites.Count()) face->sprite = leader->mySprites[walking];
    const float size = Party().allCharacterStats[0]->iconSize;
    face->object.SetLocalScale({size, size, 1});
    walkerButton->interactable = wayPoint && !Camps();
    Arm(false);

    Sounds().Play(unfolds);
    // The speed has to be saved before SetWorldSpeed, because Close gives it back through
    // ResumeAt.
    Tracker::ST->timeController->timeScaleBeforeMap = Time::scale;
    Shown().SetWorldSpeed();
    ShowKeys(Tracker::ST->uiJoystickController->IsPlayedByButtons());
    CoverGroundsApart();                // first: what they cover gets no signs
    // Measure leaves out places under the blank tiles, so the covering must be done by now.
    Measure();
    PlaceMapTileMarkers();
    ShowSecretsFound();
    HideMoving();
}

// The frame does not come here: whoever has no pointer sees what to press, and where the flag would stand.
void MapController::ShowKeys(bool areUsed) const {
    for (const Handle<ShowKeyController>& key : object.GetAll<ShowKeyController>(true)) key->Show(areUsed);
    Show(middle, areUsed);
}

void MapController::WatchHands() const {
    const KeyMapperController& keys = Keys();
    const bool isPointing = Input::Axis("Mouse X") != 0 || Input::Axis("Mouse Y") != 0;
    const bool isPushing = std::abs(keys.gpadHorizontal) + std::abs(keys.gpadVertical) + std::abs(keys.gpadDPadHorizontal) + std::abs(keys.gpadDPadVertical) > 0.5f;
    // While the keys are shown, any movement of the pointer hides them. While they are hidden, the
    // pad brings them back once its axes add up to more than 0.5, such as 0.3 and 0.3, and the
    // pointer is still.
    if (IsOn(middle) ? isPointing : isPushing && !isPointing) ShowKeys(!isPointing);
}

void MapController::Close() {
    Input::isMultiTouch = false;
    inMap = placeMarker = false;
    Show(fakeWayPoint, false);
    ShowMap(false);
    Sounds().Play(folds);
    UI().ResumeAt(Tracker::ST->timeController->timeScaleBeforeMap);
    DestroyMapTileMarkers();
    // Only what Hide put away comes back; what was off before the map opened stays off. A picture
    // may have gone in the meantime, hence the test.
    for (const Handle<Object>& thing : hiddenThings) Show(thing, true);
    for (const Handle<SpriteRenderer>& picture : hiddenPictures) if (picture) picture->SetEnabled(true);
    // The cover depends on where the leader stood. It is cleared so that the next opening can work
    // it out again.
    blank->ClearAll();
    hiddenThings.clear();
    hiddenPictures.clear();
    Leader().upClickDamper = 2;
}

// Run by Shown() and not by this object, which is switched off when the map closes, in the middle
// of the routine.
void MapController::CloseDelay() { Shown().Run(CloseAtEnd(false)); }

// Whoever puts the flag on a way out means to leave.
static Handle<LoadNewArea> ExitAt(Vec2 place) {
    for (const Handle<Object>& way : Scene().exitList) if (way && way->IsActiveInScene() && Distance(place, Vec2(way->Position())) < 1) return way->Get<LoadNewArea>();
    return {};
}

Routine MapController::CloseAtEnd(bool walks) {
    co_await EndOfFrame;
    // The map may have been closed while this waited. Without the test, a second request in the
    // same frame would open it again.
    if (!inMap) co_return;
    ToggleMap();
    if (!walks || !wayPoint || WhatIsAsked() != Asked::Nothing) co_return;          // somebody may have begun to speak
    PlayerController& leader = Leader();
    leader.ForgetActions();
    if (const Handle<LoadNewArea> exit = ExitAt(wayPoint->Position())) co_return exit->SendLeader();
    leader.clickPointFloat = wayPoint->Position();
    leader.GoToLocation(true);
}

// ---- What does not belong on a map

void MapController::Hide(const Handle<Object>& thing) {
    // Something already off is not noted. Close would otherwise switch on what was never seen, and
    // a thing could stand in the list twice.
    if (!thing || !thing->IsActive()) return;
    thing->SetActive(false);
    hiddenThings.push_back(thing);
}

void MapController::Hide(const Handle<SpriteRenderer>& picture) {
    if (!picture || !picture->IsEnabled()) return;
    picture->SetEnabled(false);
    hiddenPictures.push_back(picture);
}

// Creatures lose their pictures but stay active themselves. Only pictures on layers that the map's
// camera draws are put aside.
void MapController::HideMoving() {
    Hide(Scene().roomBlockers);
    if (const Handle<SpriteRenderer> torch = Tracker::ST->torchImage) Hide(torch->object);
    // Nobody is drawn, nor what hangs over heads or clings to bodies: a sign stands for the party.
    for (const Handle<Object>& root : World::Roots())
        for (const Handle<EntityController>& creature : root->GetAll<EntityController>(true))
            for (const Handle<SpriteRenderer>& part : creature->object.GetAll<SpriteRenderer>(true)) if (thisCamera->layers.Has(part->object.Layer())) Hide(part);
}

static bool IsOn(const List<Handle<Tilemap>>& ground, Vec2 place) {
    for (const Handle<Tilemap>& layer : ground) if (layer->HasTile(layer->CellAt(place))) return true;
    return false;
}

// The ground of the party is drawn as far as it was seen; of the others, nothing.
void MapController::CoverGroundsApart() {
    const Vec2 leader = Tracker::ST->player->Position();
    for (const Handle<Object>& ground : Scene().mapRemoveObjects) {
        const List<Handle<Tilemap>> layers = ground->GetAll<Tilemap>(true);
        if (IsOn(layers, leader)) continue;
        for (const Handle<Tilemap>& layer : layers) {
            // The whole rectangle is covered, holes included, with the same cell numbers on the
            // blank layer. From corner (-3, 2) with width 4 and height 2, x runs from -3 to 0 and
            // y from 2 to 3.
            const auto [corner, width, height] = layer->Cells();
            for (int x = 0; x < width; ++x) for (int y = 0; y < height; ++y) blank->SetTile({corner.x + x, corner.y + y}, blankTile);
        }
    }
}

// Where the party has been. Where there is no fog, all of the ground is known.
void MapController::Measure() {
    const Vec2 here = Tracker::ST->player->Position();
    // Beginning at the party's own place keeps low from ever lying above high, even if nothing is
    // added. From (5, 5), adding (2, 8) gives low (2, 5) and high (5, 8).
    drawn_ = {here, here};
    const auto add = [this](Vec2 place) {
        if (blank->HasTile(blank->CellAt(place))) return;
        drawn_ = {{std::min(drawn_.low.x, place.x), std::min(drawn_.low.y, place.y)}, {std::max(drawn_.high.x, place.x), std::max(drawn_.high.y, place.y)}};
    };
    if (const Handle<Tilemap> fog = Scene().fogBlockerTilemap) {
        for (const Cell cell : Scene().thisScene->Uncovered()) add(fog->CentreOf(cell));
        return;
    }
    for (const Handle<Object>& root : World::Roots())
        for (const Handle<Tilemap>& ground : root->GetAll<Tilemap>(true)) {
            const auto [corner, width, height] = ground->Cells();
            if (width < 1 || !ground->object.IsActiveInScene() || !thisCamera->layers.Has(ground->object.Layer())) continue;
            // Two opposite corners are enough to stretch the bounds over a ground. With corner (0,
            // 0), width 10 and height 6 they are the cells (0, 0) and (9, 5).
            add(ground->CentreOf(corner));
            add(ground->CentreOf({corner.x + width - 1, corner.y + height - 1}));
        }
}

void MapController::LookAt(Vec3 place) const {
    // The middle of the view is kept within the bounds, not its edges. The height of the camera
    // stays as given.
    thisCamera->object.SetPosition({Clamp(place.x, drawn_.low.x, drawn_.high.x), Clamp(place.y, drawn_.low.y, drawn_.high.y), place.z});
}

// ---- Near and far

// The nearer, the finer the steps. It comes as near as the world itself is seen.
void MapController::Zoom(float by) {
    if (by == 0) return;
    const float nearest = by < 0 ? Tracker::ST->cameraController->newOrthoSize : 4.25f;
    // A negative step comes nearer. At size 10, a step of -5 changes the size by 0.5, to 9.5.
    // Beyond 40 it goes no farther.
    thisCamera->orthographicSize = Clamp(thisCamera->orthographicSize + by / thisCamera->orthographicSize, nearest, 40.f);
}

void MapController::FingerMonitor() {
    const std::vector<Touch>& fingers = Input::Touches();
    if (fingers.empty()) lockOutDrag = false;
    const float distance = fingers.size() < 2 ? 0 : Distance(fingers[0].position, fingers[1].position);
    // Two frames with two fingers are needed, so the first touch does not make the view jump.
    // Fingers spreading from 200 to 230 pixels on a screen 1080 high give -30 * 360 / 540 = -20,
    // which comes nearer.
    if (previousDistance > 0 && distance > 0) Zoom((previousDistance - distance) * 360 / dragOrthMultiplier);       // as far on every screen
    // The lock holds until the last finger is lifted. The one that stays longer would otherwise
    // drag the map or set a goal.
    if (distance > 0) lockOutDrag = true;
    previousDistance = distance;
}

void MapController::Pan() {
    const KeyMapperController& keys = Keys();
    const bool isStickAtRest = std::max({std::abs(keys.gpadHorizontal), std::abs(keys.gpadVertical), std::abs(keys.gpadDPadHorizontal), std::abs(keys.gpadDPadVertical)}) < 0.5f;
    const auto isHeld = [&](KeyCode key, KeyCode arrow) { return Input::IsHeld(key) || Input::IsHeld(arrow); };
    const bool left = isHeld(keys.leftKey, KeyCode::LeftArrow), right = isHeld(keys.rightKey, KeyCode::RightArrow);
    const bool up = isHeld(keys.upKey, KeyCode::UpArrow), down = isHeld(keys.downKey, KeyCode::DownArrow);
    Vec3 way{float(right) - float(left), float(up) - float(down)};
    float speed = 85;
    // Held keys go before the pad. Left and right together cancel each other out, and the pad is
    // not asked then either.
    if (!left && !right && !up && !down && joystickAtRest) {
        way = {keys.gpadDPadHorizontal != 0 ? keys.gpadDPadHorizontal : keys.gpadHorizontal, keys.gpadDPadVertical != 0 ? keys.gpadDPadVertical : keys.gpadVertical};
        speed = 100;
    }
    joystickAtRest |= isStickAtRest;
    // The way grows with the size of the view, so the map passes the screen equally fast near and
    // far: keys move 85 units a second at size 25 and 34 at size 10.
    LookAt(thisCamera->object.Position() + way * (speed * Time::realFrame * thisCamera->orthographicSize / 25));
}

// ---- Every frame

void MapController::Update() {
    if (!inMap) return;
    const KeyMapperController& keys = Keys();
    // This is 1 at 60 frames a second and 2 at 30, so holding a key zooms equally fast on both.
    // The wheel gives single steps and is not scaled.
    const float frames = 60 * Time::realFrame;
    if (keys.gpadRTriggerValue > 0 || Input::IsHeld(KeyCode::PageUp)) Zoom(-5 * frames);
    else if (keys.gpadLTriggerValue > 0 || Input::IsHeld(KeyCode::PageDown)) Zoom(5 * frames);
    if (const float wheel = Input::Axis("Mouse ScrollWheel"); wheel != 0) Zoom(wheel > 0 ? -5 : 5);
    FingerMonitor();
    WatchHands();
    Pan();
    ReadPad();
    // ReadPad may have just shown the flag, so it is placed afterwards and appears in the right
    // spot in the same frame.
    if (fakeWayPoint && fakeWayPoint->IsActive()) fakeWayPoint->SetPosition(Pointer());
    if (Input::WasPressed(KeyCode::Escape) || keys.gpadEast[0]) CloseDelay();
    const bool isReleased = Input::WasReleased(keys.skip) || Input::WasReleased(KeyCode::Return);
    // The frame of the release still counts as pressing. If the key that opened the map is let go
    // here, areHandsFree becomes true one frame later at the earliest, and that release does not
    // press the walker's button.
    const bool isPressing = isReleased || Input::IsHeld(keys.skip) || Input::IsHeld(KeyCode::Return) || keys.gpadSouth[1] || keys.gpadSouth[2];
    if (areHandsFree && (isReleased || keys.gpadSouth[0])) {
        Interface::Select(walkerButton->object);
        Interface::Submit(walkerButton->object);
    }
    areHandsFree |= !isPressing;
}

void MapController::ReadPad() {
    const KeyMapperController& keys = Keys();
    if (keys.gpadWest[0] || Input::WasPressed(keys.interact)) Show(fakeWayPoint, true);
    if (keys.gpadWest[2] || Input::WasReleased(keys.interact)) LetGo(!wayPoint || Vec2(wayPoint->Position()) != PointedAt());       // on the goal it takes that away
}

Vec2 MapController::Pointer() const {
    const KeyMapperController& keys = Keys();
    const bool isWithoutPointer = keys.gpadWest[1] || keys.gpadWest[2] || Input::IsHeld(keys.interact) || Input::WasReleased(keys.interact);
    // Without a pointer the middle of the screen is meant, such as (960, 540) at 1920 by 1080. The
    // frame of the release is included, because the goal is set in it.
    return isWithoutPointer ? Vec2{float(Screen::width / 2), float(Screen::height / 2)} : Input::Pointer();
}

// ---- The pointer

void MapController::OnPointerDown(PointerEvent& event) {
    dragged = false;
    if (event.button == 1) return Show(fakeWayPoint, true);
    mousePressed = true;
    dragOrigin = event.position;
    cameraOrigin = thisCamera->object.Position();
}

void MapController::OnDrag(PointerEvent& event) {
    if (!mousePressed || event.button != 0 || previousDistance > 0 || lockOutDrag) return;
    // Reckoned from where the press began, not from the last frame, so no error adds up. At size
    // 10 and 540, 54 pixels to the right move the camera 1 unit left, and the ground stays under
    // the pointer.
    const Vec3 moved = (Vec3(event.position) - dragOrigin) * (-thisCamera->orthographicSize / dragOrthMultiplier);
    LookAt(cameraOrigin + Vec3(moved.x, moved.y));
    dragged = true;
}

void MapController::OnPointerUp(PointerEvent& event) {
    // The end of a drag or of a pinch is not a press on the map, so it leaves the goal alone.
    if (!std::exchange(dragged, false) && !lockOutDrag) LetGo(event.button == 1);
    Show(fakeWayPoint, false);
}

// A press on the goal takes it away; the right button, or a pad, sets it at once.
void MapController::LetGo(bool setsGoal) {
    Show(fakeWayPoint, false);
    // Noted before PrepareToDropMarker, so that a marker the player had already made ready is not
    // treated as one set at once.
    const bool setsAtOnce = setsGoal && !placeMarker;
    if (setsAtOnce) PrepareToDropMarker();
    if (wayPoint && Vec2(wayPoint->Position()) == PointedAt()) {
        // No sound if a marker is about to be placed: the old goal goes only to make room for the
        // new one.
        if (!placeMarker) Sounds().Play(removes);
        RemoveGoal();
    }
    if (placeMarker) PlaceMarker();
    if (setsAtOnce) Arm(false);                     // on fog, too: the next press is not meant for the goal
}

void MapController::OnPointerClick(PointerEvent& event) {
    // OnPointerUp deals with single presses; this answers the second press of the left button
    // alone.
    if (event.button == 0 && event.clickCount == 2) PlacemMarkerAndGo();
}
