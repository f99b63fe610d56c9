#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "magic/SpellDetails.h"
#include "platform/Element.h"
#include "platform/Graphic.h"
#include "platform/Input.h"
#include "platform/Log.h"
#include "platform/Meanwhile.h"
#include "tutorial/TutorialManager.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/SceneController.h"
#include <algorithm>

// Whoever is behind it is still spoken to, but nobody sees the ground there, nor what lies on it.
static bool IsOnRemark(Vec2 place) {
    const Handle<TutorialManager> voices = Tracker::ST->tutorialManager;
    const Handle<Image> panel = voices ? voices->remarkBackdrop : nullptr;
    return panel && panel->IsEnabled() && panel->object.IsActiveInScene() && Element::Of(panel->object)->Contains(place);
}

// Before anything moves in this frame: what was in reach then has answered by itself.
void PlayerController::NotePress() {
    if (!Input::WasPressed(KeyCode::Mouse0)) return;
    pressedFrom_ = object.Position();
    startedOverUI = Shown().IsPointerOverUIObject() || IsOnRemark(Input::Pointer());
}

// Around the fire only the party is spoken to.
bool PlayerController::MayGoTo(const Object& thing) const {
    const UIState& shown = Shown();
    const bool isMeant = !Camps() || partyController->partyMembers.Contains(const_cast<Object&>(thing));
    if (!Scene().AreHandsFree() || !isMeant || Tracker::ST->spellDetails->castingSpell) return false;
    return !shown.aMenuIsOpen() && !shown.stashIsOpen && !shown.screenIsCoveredByMenu && !IsTextBeingTyped();
}

bool PlayerController::IsSentTo(const Object& thing, float reach) {
    upClickDamper = 2;                              // the press was for it, not for the ground
    if (startedOverUI && !thing.Get<EntityController>()) return false;
    return Input::WasReleased(KeyCode::Mouse0) && MayGoTo(thing) && Distance(pressedFrom_, Vec2(thing.Position())) > reach;
}

Routine PlayerController::StandUntilRelease() {
    const Meanwhile stands(*this, &PlayerController::actionWalkLock);
    while (Input::IsHeld(KeyCode::Mouse0)) co_await NextFrame;
    co_await NextFrame;
}

void PlayerController::GoAndUse(Object& thing, float reach, std::function<void()> use) {
    StopPlayerMovement(false, false);
    errand_ = {thing, reach, std::move(use)};
    Approach();
}

void PlayerController::Approach() {
    clickPointFloat = errand_.place = errand_.thing->Position();
    movementList.Clear();
    GoToLocation(true);
    if (movementList.IsEmpty()) FindPlaceWithinReach();
    if (movementList.IsEmpty()) return GiveUp();
    if (movementList.Count() == 1) pos = {movementList[0], -1};         // perhaps it stands on that tile already, but at its edge
}

// A note high up on a wall has no free tile beside it, and is read from farther off.
void PlayerController::FindPlaceWithinReach() {
    const Vec2 middle = HalfAway(errand_.place);
    const int range = int(errand_.reach);
    std::vector<Vec2> tiles;
    for (int x = -range; x <= range; ++x)
        for (int y = -range; y <= range; ++y) {
            const Vec2 tile = middle + Vec2(float(x), float(y));
            if (std::max(std::abs(x), std::abs(y)) > 1 && Distance(tile, errand_.place) <= errand_.reach && !Physics::At(tile, ignoreMask)) tiles.push_back(tile);
        }
    std::ranges::sort(tiles, {}, [&](Vec2 tile) { return FromHere(tile); });
    for (const Vec2 tile : tiles) {
        clickPointInt = tile;
        FindWay(false);
        newDestinationInitiated = false;
        if (movementList.IsEmpty()) continue;
        SetOut();
        return;
    }
}

void PlayerController::GiveUp() {
    ForgetActions();
    gameVariables->WarnParty("Nobody can get there");
}

bool PlayerController::RunErrand() {
    if (!WalksToAct()) return false;
    if (!errand_.thing || !errand_.thing->IsActiveInScene()) Log::Line("What the leader went for is gone.");
    if (!errand_.thing || !errand_.thing->IsActiveInScene() || movementList.IsEmpty()) {        // or somebody has stopped it
        ForgetActions();
        return false;
    }
    if (Shown().aMenuIsOpen() || !Scene().AreHandsFree()) return false;         // it waits until what has come up on the way is put aside
    const Vec2 here = object.Position(), goal = errand_.thing->Position();
    const bool isNear = Distance(here, goal) <= errand_.reach, hasMoved = HalfAway(goal) != HalfAway(errand_.place);
    if (hasMoved && !isNear) Approach();
    if (!hasMoved && !isNear && HasArrived()) GiveUp();
    if (!isNear || !(hasMoved || HasArrived())) return false;
    const std::function<void()> use = std::move(errand_.use);
    ForgetActions();
    use();
    return true;
}

bool PlayerController::HasArrived() const { return SamePlace(Vec2(object.Position()), movementList[0]); }
