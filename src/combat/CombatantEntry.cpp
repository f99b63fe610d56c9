/*
 * Brings a combatant onto the field when a fight starts, and makes it flee when it is frightened.
 * EnterFieldDelayer staggers the arrivals and picks one of three ways in: waking in place,
 * walking, or a taunt on the spot. WalkIn, EnterField and PlanEntry turn a found path into
 * movementList, walkCounter and pos. The delayer then waits for checkedIn, but no longer than ten
 * seconds. Afraid and EndAfraid work on the same movement state.
 */
#include "combat/CombatController.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatCycler.h"
#include "core/FindPathing.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "platform/Animator.h"
#include "platform/Collider.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "rules/EntityStats.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "world/EntityController.h"
#include "world/EntityState.h"

// ---- One after the other

// Two at once, then three each second, in the order of their turns.
Routine CombatController::EnterFieldDelayer() {
    if (entityStats->totalHitPoints > 0) anim->SetBool(ParameterIds::isDead, false);       // it fell once, and got up by a fire
    co_await EndOfFrame;
    SetMainLayers(9999);
    co_await Seconds(0.125f);
    ShowReadyPose();
    SetShieldImage(shieldMoveSprite);
    Log::Line(object.name, " Entry To Location");
    // The division is in whole numbers: indexes 0 and 1 wait 0 seconds, 2 to 4 wait 1, 5 to 7 wait
    // 2. With the cast inside the brackets the delays would become fractions and the groups would
    // dissolve.
    co_await Seconds(float((combatCycler->allEntitiesList.IndexOf(object) + 1) / 3));
    using Entry = EntityStats::NaturalEntryType;
    // The waking routine is started but not awaited, so its own pause counts against the ten
    // seconds below.
    if (entityStats->m_EntryType == Entry::Static) Run(InitiateStaticEntry());
    else if (entityStats->m_EntryType == Entry::Move) WalkIn();
    else InitialTaunt();

    for (float patience = 10; patience > 0; patience -= Time::frame) {
        if (checkedIn) co_return;
        co_await NextFrame;
    }
    Log::Warning(object.name, " has not come onto the field by itself.");       // nobody waits for it in vain
    movementList.Clear();
    isMoving = false;
    ResetWeaponOffset();
}

void CombatController::WalkIn() {
    Log::Line("NON-STATIC! ", object.name, " from: ", object.Position());
    const Vec2 goal = combatStartPosition;
    // Ambushed party members skip the first attempt and are judged by what movementList already
    // holds.
    const bool wakesInCamp = Variables().ambushed && !isMonster;
    if (!wakesInCamp) EnterField(goal.x, goal.y);
    // The list is empty when the first attempt gave no way, for instance because the goal was
    // blocked. It then tries once more from one tile further left; pos must follow the object.
    if (movementList.IsEmpty()) {
        Log::Line("TRYING AGAIN!");
        object.SetPosition(object.Position() - Vec3(1, 0));
        pos = object.Position();
        EnterField(goal.x, goal.y);
    } else {
        Log::Line("SUCCEEDED!");
        if (Vec2(object.Position()) == goal) {
            Log::Line("STARTED AT DESTINATION THOUGH NON-STATIC. AMBUSHED!");
            positionIteration = 1;
            ShowBody();
            EnterField(goal.x, goal.y);
        }
    }
    if (!isMoving) ResetWeaponOffset();             // it fights from where it stands: the others must not wait for it
}

// ---- On foot

void CombatController::EnterField(float pointX, float pointY) {
    // Halves are rounded away from zero: 2.5 becomes 3 and -2.5 becomes -3.
    const Vec2 tile = HalfAway(Vec2{pointX, pointY});
    clickPointInt = {int(tile.x), int(tile.y)};
    Log::Line(object.name, " ENTERING FIELD to: ", tile);
    ShowWalkingPose();
    if (const auto obstacle = Physics::At(tile, enterMask)) {
        Log::Line("Could not enter here: ", object.name, " hit ", obstacle->Thing().name);
        Log::Line("Movement List: ", movementList.Count());
        newDestinationInitiated = false;
        movementList = newList;
    } else PlanEntry();
    // From 0 up there are steps to walk, and after PlanEntry pos is the first of them, so it faces
    // that way. Below 0 it stays and takes its stance.
    if (walkCounter >= 0) return TurnTo(pos.x);
    anim->SetFloat(ParameterIds::combatMoveX, 0);
    Show(entityStats->myBuffer, true);
    ToggleStanceOn();
}

// `movementList` holds the way then, or its own tile.
void CombatController::PlanEntry() {
    for (const int flag : {ParameterIds::constantlyIdling, ParameterIds::combatStance_OneHanded, ParameterIds::combatStance_TwoHanded}) anim->SetBool(flag, false);
    const Vec3 start{Down(object.Position().x), HalfEven(object.Position().y)};
    findPaths->FindPath(false, entityStats, start, {float(clickPointInt.x), float(clickPointInt.y)}, {}, {}, false, 0, false, true);
    const List<Vec2>& way = findPaths->closedList;
    Log::Line("FIndPath ClosedList COunt: ", way.Count(), " ", object.name);
    walkCounter = -1;
    newDestinationInitiated = true;
    movementList = way.Copy();
    // The first tile of the path is not a step, and moveLimit caps the rest. With 6 tiles and a
    // moveLimit of 3, steps is 3, the list becomes way[3], way[2], way[1], and walkCounter is 2.
    const int steps = std::min(way.Count() - 1, moveLimit);
    if (steps < 1) return;
    movementList = newList;
    // Filled backwards: the end of the walk is at index 0, the next step is last, and walkCounter
    // is the index of that last entry.
    for (int i = steps; i > 0; --i) movementList.Add(way[i]);
    walkCounter = steps - 1;
    isMoving = true;
    anim->SetFloat(ParameterIds::combatMoveX, 1);
    pos = {movementList.Last(), -1};
}

// ---- In its place

// A pose with pictures of its own, from their first one on.
void CombatController::BeginPose() {
    weaponOffsetHolder = weaponOffsetTaunt;
    shieldOffsetHolder = shieldOffsetTaunt;
    positionIteration = 1;
    anim->SetEnabled(true);
    ShowBody();
}

Routine CombatController::InitiateStaticEntry() {
    constexpr int battleStance = 127;
    constexpr float toTheParty = -1;
    Log::Line("STATIC!");
    EntityController& body = *entityController;
    TurnOffAllAnimations();
    TurnTo(toTheParty);
    anim->SetBool(ParameterIds::inCombatStance, true);
    SetWeaponTypeNumber();
    // Index 127 needs a set of at least 128 pictures; with a shorter one the picture stays as it
    // is.
    if (battleStance < body.mySprites.Count())
        for (const Handle<SpriteRenderer>& picture : {mySpriteRenderer, myShadowSpriteRenderer}) if (picture) picture->sprite = body.mySprites[battleStance];
    body.FeelGround(object.Position());
    if (body.inWater && body.waterOverlay) {
        body.waterOverlay->color.a = 1;
        body.waterOverlay->object.SetLocalPosition({});
    }
    InitialWaking();
    Log::Line("Checking ", object.name, " Tile Type on Awake: ", object.Position());
    co_await Seconds(0.8f);

    // After the pause it is put exactly on its start tile. A list of that single tile with
    // isMoving on lets it arrive without a real walk.
    combatStartPosition.z = -1;
    object.SetPosition(combatStartPosition);
    pos = combatStartPosition;
    movementList = {Vec2(combatStartPosition)};
    if (!heroSummoned && !dontMoveOnInit) isMoving = true;          // arriving, it taunts
    else ResetWeaponOffset();
    anim->SetBool(ParameterIds::waking, false);
    body.entityState->sleeping = false;
    if (body.enhanceLight) body.Run(body.ToggleEnhanceLight(true, body.entityState->lightDelay));
    positionIteration = 0;
}

void CombatController::InitialWaking() {
    Log::Line("WAKING UP!");
    anim->speed = 1;
    Log::Line("Initial Waking Weapon Offset");
    // The sleeping flags go off before waking goes on, so the animator does not hold both.
    anim->SetBool(ParameterIds::sleeping, false);
    anim->SetBool(ParameterIds::goingToSleep, false);
    anim->SetBool(ParameterIds::waking, true);
    BeginPose();
}

void CombatController::InitialTaunt() {
    Log::Line("Initial Taunt Weapon Offset");
    anim->SetBool(ParameterIds::taunt, true);
    BeginPose();
    if (entityStats->tauntShake && combatCycler) combatCycler->DelayedShake(1, 0.075f, 0.25f);
}

// ---- Fear

bool CombatController::IsBound() const {
    // One effect is enough, by a value above 0 or by its name. The name search minds capitals:
    // "rooted by vines" binds, "Rooted" alone does not. Freezing counts by its value, not by name.
    for (const Handle<StatChange>& effect : entityStats->statChange) {
        if (!effect) continue;
        const StatChangeBase& payload = *effect->SB;
        if (payload.stunned > 0 || payload.frozen > 0 || payload.rooted > 0) return true;
        for (const char* bond : {"stunned", "rooted", "constricted"}) if (payload.effectName.find(bond) != std::string::npos) return true;
    }
    return false;
}

void CombatController::Afraid(Handle<Object> afraidCaster) {
    Log::Line("RUNNING AFRAID for: ", object.name);
    if (!afraidCaster || !combatCycler || combatCycler->roundOverPreEmpt || !IsPresent() || entityStats->totalHitPoints <= 0) return;
    if (IsBound()) { Log::Line("CANNOT RUN. I AM STUNNED OR FROZEN OR ROOTED!"); return; }
    combatCycler->needToMove = true;
    runningAfraid = true;
    // The fraction is cut off, so a movementRate of 5.75 gives 5 steps. It is set before
    // GoToLocation, so that the run starts with the full allowance.
    moveLimit = int(entityStats->movementRate);
    // The exit is sought from the caster's position, not from the runner's own.
    const Vec3 exit = combatCycler->combatAbilities->FindClosestCombatExit(afraidCaster->Position());
    Log::Line("RUN AWAY!!!!!!!!!!!!!!!!!!!!!!!!!!! to Tile: ", exit);
    combatCycler->combatAbilities->ShowWord(object, "Runs in fear", {1, 1, 1, 1});
    GoToLocation(false, exit.x, exit.y);
}

void CombatController::EndAfraid() {
    // If cut off on its way it jumps to index 0, the end of the walk in the order PlanEntry uses.
    // This must come before the list is replaced below.
    if (isMoving && !movementList.IsEmpty()) object.SetPosition({movementList[0], -1});
    pos = object.Position();
    walkCounter = -1;
    runningAfraid = isMoving = false;
    anim->SetFloat(ParameterIds::combatMoveX, 0);
    ToggleStanceOn();
    if (combatCycler) combatCycler->actionInProgress = false;
    movementList = newList;
}
