/*
 * Leads a townsperson through the places of its day. Start gathers the places and picks the one
 * for the present time, and InitiateLocation puts the person there or partway along the path.
 * After that Update acts only when the step changes: it settles the last walk, begins the next and
 * shows or hides the person. waitOneCycle makes one such change skip the settling and the showing,
 * after the person was placed by other means.
 */
#include "world/DailyBehaviorController.h"
#include "core/FindPathing.h"
#include "core/TileGeometry.h"
#include "core/Tracker.h"
#include "platform/Animator.h"
#include "platform/SpriteRenderer.h"
#include "presentation/DayNightController.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"
#include "world/TownsfolkPaths.h"

DESCRIBE(DailyBehaviorController, InitiateLocation, HaveIArrived, EnableVisibility, DisableVisibility);

void DailyBehaviorController::Created() {
    if (!entityController) entityController = Get<EntityController>();
    entityController->dbController = *this;
    // Whoever has no daily behaviour needs no Update.
    if (!entityController->dailyBehaviors) SetEnabled(false);
    dnController = Tracker::ST->dayNightController;
}

bool DailyBehaviorController::IsOfSceneKind(const TownsfolkPaths& place) const {
    // Compared as numbers, so both sides must number the kinds alike.
    return int(place.m_locationState) == int(SceneController::sceneController->m_locationState);
}

bool DailyBehaviorController::WasIAtADoor() const {
    // Asks about currentTimeStep, which Update has already moved on when HaveIArrived calls this.
    const TownsfolkPaths& place = *myPaths[currentTimeStep];
    return place.enterDoor || place.exitDoor;
}

// With 41 places, a time of 0.26 gives 10.4 and so step 10. The clamp keeps the index inside the
// list at either end of the day.
int DailyBehaviorController::StepAt(float timeOfDay) const { return Clamp(int(timeOfDay * float(myPaths.Count() - 1)), 0, myPaths.Count() - 1); }

void DailyBehaviorController::SetNeighbours() {
    const int places = myPaths.Count();
    // The count is added first because -1 % places would be negative: of 41 places, step 0 has 40
    // before it and 1 after it.
    previousTimeStep = (currentTimeStep + places - 1) % places;
    nextTimeStep = (currentTimeStep + 1) % places;
}

void DailyBehaviorController::PutAt(Vec3 place) {
    // Sets the object and pos together and keeps the depth at -1, whatever depth the path point
    // has.
    entityController->object.SetPosition({place.x, place.y, -1});
    entityController->pos = entityController->object.Position();
}

// ---- As the party comes

void DailyBehaviorController::Start() {
    // A group belongs to the person if its name contains the person's name; the places of several
    // such groups are joined in order.
    const Handle<Object>& holder = SceneController::sceneController->townsfolkPathHolder;
    if (holder) for (const Handle<Object>& group : holder->Children())
        if (group->name.find(entityController->object.name) != std::string::npos) myPaths.AddAll(group->GetAll<TownsfolkPaths>(true));
    if (myPaths.IsEmpty()) return;
    currentTimeStep = StepAt(dnController->currentTimeOfDay);
    SetNeighbours();
    // Differs from the current step if there is more than one place, so the first Update deals
    // with this step.
    lastTimeStep = previousTimeStep;
    entityController->pos = myPaths[currentTimeStep]->thisLocation;
    nextTargetLocation = myPaths[currentTimeStep]->thisLocation;
    InitiateLocation();
}

void DailyBehaviorController::InitiateLocation() {
    EntityController& it = *entityController;
    // First goes to where the record has it. If that is already its next place, it stays there and
    // its visibility is left alone.
    PutAt({it.entityState->_lookup_entityLocX, it.entityState->_lookup_entityLocY});
    if (SamePlace(Vec2(it.object.Position()), Vec2(myPaths[nextTimeStep]->thisLocation))) return;

    const TownsfolkPaths& previous = *myPaths[previousTimeStep];
    const TownsfolkPaths& current = *myPaths[currentTimeStep];
    Vec3 from = previous.thisLocation, to = current.thisLocation;
    // In the first half of its hour it is only about to leave the place before.
    if (const int hour = int(HalfEven(dnController->currentTimeOfDay * 40)); hour == currentTimeStep && !WasIAtADoor())
        from = to = myPaths[std::min(hour == 0 ? 39 : hour - 1, myPaths.Count() - 1)]->thisLocation;
    const bool isOnTheWay = previous.m_locationState == current.m_locationState && int(current.m_locationState) == int(dnController->m_locationState) &&
                            GF::TestRun(true, from, to, it, 99);

    const bool isHere = IsOfSceneKind(current);
    if (isOnTheWay) {
        // TestRun leaves its way in this shared list, so it must be read before another search
        // runs.
        const List<Vec2>& way = Tracker::ST->testPather->closedList;
        PutAt(way[FindDifferenceBetweenPoints(way.Count())]);
        it.TurnOffAnimations();
        // Out of sight it is only placed and doesn't walk.
        if (isHere) it.Run(it.GoToDailyLocation());
    } else PutAt(current.thisLocation);
    waitOneCycle = true;
    if (isHere) EnableVisibility();
    else DisableVisibility();
}

int DailyBehaviorController::FindDifferenceBetweenPoints(int closeListCount) const {
    // If the clock returns 0.5, that is 8 steps along; on a way of 5 points the clamp makes it the
    // last, index 4.
    return Clamp(int(16 * dnController->GetTimeBetweenTimeIncrements()), 0, closeListCount - 1);
}

// ---- While the day goes on

void DailyBehaviorController::Update() {
    if (!entityController->dailyBehaviors || myPaths.IsEmpty()) return;
    currentTimeStep = StepAt(dnController->currentTimeOfDay);
    // The rest runs once for each change of step, not each frame.
    if (currentTimeStep == lastTimeStep) return;
    completedAction = false;
    const TownsfolkPaths& place = *myPaths[currentTimeStep];
    nextTargetLocation = place.thisLocation;
    // Settles the walk to the last place, and so must come before the next walk begins.
    if (!waitOneCycle) HaveIArrived();
    const bool isHere = IsOfSceneKind(place);
    if (isHere && !SamePlace(Vec2(entityController->pos), Vec2(place.thisLocation))) entityController->Run(entityController->GoToDailyLocation());
    if (!waitOneCycle) {
        if (isHere) EnableVisibility();
        else if (!WasIAtADoor()) DisableVisibility();
    }
    SetNeighbours();
    lastTimeStep = currentTimeStep;
    waitOneCycle = false;
}

// If the person didn't reach its last place, it is moved there at once. If the scene kind changed
// in between, it goes to the current place instead; at a door it goes to the place after the
// current one and is shown.
void DailyBehaviorController::HaveIArrived() {
    const TownsfolkPaths& last = *myPaths[lastTimeStep];
    const TownsfolkPaths& current = *myPaths[currentTimeStep];
    if (!SamePlace(Vec2(entityController->object.Position()), Vec2(last.thisLocation))) {
        if (last.m_locationState != current.m_locationState) PutAt(current.thisLocation);
        else if (WasIAtADoor()) {
            PutAt(myPaths[(currentTimeStep + 1) % myPaths.Count()]->thisLocation);
            EnableVisibility();
        } else PutAt(last.thisLocation);
        entityController->walkCounter = -1;
    }
    // It stays in bed only if the last place was one where it goes to bed.
    if (!last.enterBed) LeaveBed();
}

void DailyBehaviorController::LeaveBed() {
    if (myBed) myBed->Destroy();
    isInBed = false;
}

void DailyBehaviorController::ComeOut() {
    waitOneCycle = true;
    // Must come before EnableVisibility, which does nothing while isInBed is set.
    LeaveBed();
    entityController->StopMovement();
    entityController->entityState->sleeping = false;
    entityController->anim->SetBool("Sleeping", false);
    EnableVisibility();
}

// ---- Seen or not

static void Show(EntityController& it, bool isSeen) {
    // The picture is required; shadow, collider, alert and bubble may be missing.
    it.mySpriteRenderer->SetEnabled(isSeen);
    if (it.myShadowSpriteRenderer) it.myShadowSpriteRenderer->SetEnabled(isSeen);
    if (it.myCollider) it.myCollider->SetEnabled(isSeen);
    if (it.actionAlert) it.actionAlert->SetActive(isSeen);
    if (it.chatBubble) it.chatBubble->SetActive(isSeen);
}

void DailyBehaviorController::EnableVisibility() {
    if (isInBed) return;
    Show(*entityController, true);
    entityController->SetCharacterLayer();
}

void DailyBehaviorController::DisableVisibility() { Show(*entityController, false); }
