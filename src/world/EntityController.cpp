/*
 * Sets up a creature when a scene begins and drives it from frame to frame. Created gathers its
 * parts, takes over a hero's recorded state and joins the scene's lists; Start then adds what
 * depends on the party and the player. Outside battle, Update hands over to Act and WalkOrRest,
 * which step toward `pos` or, once there, rest, and it is in resting that the counters run down,
 * the next action is chosen and the next point of a way is taken. Coming into view and leaving it
 * decide whether a creature is listed as nearby and, except for townsfolk, whether it is updated.
 */
#include "world/EntityController.h"
#include "combat/CombatController.h"
#include "combat/FeatController.h"
#include "combat/GenerateMonsterRoster.h"
#include "core/FindPathing.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/Tracker.h"
#include "economy/ShopController.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "magic/SpellDetails.h"
#include "platform/Animator.h"
#include "platform/AudioSource.h"
#include "platform/Camera.h"
#include "platform/Collider.h"
#include "platform/Graphic.h"
#include "platform/Layers.h"
#include "platform/Object.h"
#include "platform/Random.h"
#include "platform/Sprite.h"
#include "platform/SpriteRenderer.h"
#include "platform/Tilemap.h"
#include "platform/Time.h"
#include "platform/Values.h"
#include "presentation/DayNightController.h"
#include "presentation/EntityShadow.h"
#include "presentation/FollowBobController.h"
#include "rules/EntityStats.h"
#include "rules/ItemHolder.h"
#include "story/DialogueGraph.h"
#include "story/QuestBase.h"
#include "story/QuestHolder.h"
#include "ui/UIState.h"
#include "world/DailyBehaviorController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"
#include "world/SpawnEntites.h"
#include "world/WandererController.h"

// Animation clips call back into several of these, and SendMessageMe runs an operation by its
// name, so renaming or removing one affects more than the C++ calls to it.
DESCRIBE(EntityController, ActivateConstantIdling, TurnOffAnimations, StopAnimation, EndTaunt, SetIdling, SetWorking, HaltAnimations,
         PlayIdling, PlayWorking, PlayAwaken, PlayFootsteps, SetCharacterLayer, MakeRipples, StopMovement, CheckDailyPosition,
         InitiateDailyAction, FollowPlayer, FollowPlayerX, WakeUp, PutToSleep, EndOFAwaken, EndOfGoToSleep, SleepAfterIdle, ToggleStealth,
         ToggleStealth2, SetFleeLevels, ActivateFollow, MakePet, ClearDeadCampRoles, ShowQuestMarker, GenerateInterest, CheckForNewWords,
         ChooseAction, GenerateSpawnables);

// Gives the first fault found among the quest words, or an empty text if there is none. Without a
// bearer only the existence of each quest is checked, not who gives it.
std::string EntityController::Problem(const Object* bearer) const {
    for (const std::string& word : questWords) {
        const Ref<QuestBase> quest = QuestHolder::Catalogue(word);
        if (!quest) return "there is no quest " + word;
        if (bearer && !quest->questGiver.empty() && quest->questGiver != bearer->name) return word + " is given by " + quest->questGiver + ", not by " + bearer->name;
    }
    return {};
}

// ---- Coming into the scene

void EntityController::Created() {
    // Must come first: the lines below read the stats, the animator and the combat controller that
    // this fills in.
    FindOwnParts();
    unblockableMask = Layers::Named({"TransparentFX"});
    usesNL = object.Layer() == Layers::Number("NightEffect");
    if (enhanceLight) lightZ = enhanceLight->object.LocalPosition().z;
    // A state has to exist before FindHeroRecord, which may put this very one into the scene's
    // record.
    if (!entityState) entityState = New<EntityState>();
    if (isHero) FindHeroRecord();

    gameVariables = Tracker::ST->gameVariables;
    if (entityStats) isFlying = entityStats->isFlying;
    attackMask = isFlying ? gameVariables->flyingAttackMask : gameVariables->groundedAttackMask;
    moveMask = isFlying ? gameVariables->flyingMoveMask : gameVariables->groundedMoveMask;
    // The field starts as "grass"; whoever flies touches no ground, so it gets none.
    if (isFlying) surfaceType.clear();
    waterMask = Layers::Named({"Water"});

    // Sets `sceneController` and `inCombat`, which LearnGround and RestoreSleep need.
    JoinScene();
    pos = object.Position();
    // The random extra keeps creatures of one template from all choosing their first action at the
    // same moment.
    waitCounter = waitTime + float(Random::Whole(0, 7));
    if (randomSleepTime) sleepTime = Random::Real(0.7f, 0.8f);
    if (randomWakeTime) wakeTime = Random::Real(0.2f, 0.3f);
    animDelay = 0;
    anim->SetFloat("MoveX", 0);
    anim->SetFloat("MoveY", 0);
    movementList.Add({0, 0});
    LearnGround();
    RestoreSleep();
    if (isMonster && entityStats && !entityStats->isBoss) SetFleeLevels();
}

// What stands on the same object need not be named in every template.
void EntityController::FindOwnParts() {
    // Only what the template left empty is filled, so a part named there, perhaps on another
    // object, is kept.
    if (!anim) anim = Get<Animator>();
    if (!mySpriteRenderer) mySpriteRenderer = Get<SpriteRenderer>();
    if (!entityStats) entityStats = Get<EntityStats>();
    if (!combatController) combatController = Get<CombatController>();
    if (!findPaths) findPaths = Get<FindPathing>();
    if (!myAudioSource) myAudioSource = Get<AudioSource>();
    if (!myCollider) myCollider = Get<BoxCollider>();
    if (!dbController) dbController = Get<DailyBehaviorController>();
    const Ref<Sprite> shown = mySpriteRenderer ? mySpriteRenderer->sprite : nullptr;
    // AfterUpdate looks up the current picture here by its number, so a list with fewer than two
    // entries is replaced by the whole sheet of the sprite now shown.
    if (mySprites.Count() < 2 && shown && shown->sheet) mySprites = shown->sheet->sprites;
    // The links back are set only where they are empty, so stats or a combatant already tied to
    // another controller stay with it.
    if (entityStats && !entityStats->entityController) entityStats->entityController = *this;
    if (combatController && !combatController->entityController) combatController->entityController = *this;
}

// Names and states are two lists matched by position. A state already recorded replaces the fresh
// one; an empty place receives the fresh one, so that scene and creature share one object from
// then on.
void EntityController::FindHeroRecord() {
    SceneController& scene = **SceneController::sceneController;
    if (!scene.thisScene) return;
    const SceneBase& record = *scene.thisScene;
    for (int i = 0; i < record._lookup_heroNames.Count(); ++i) {
        // There may be more names than states, so the index is checked against the second list
        // too.
        if (record._lookup_heroNames[i] != object.name || i >= record._lookup_heroes.Count()) continue;
        if (record._lookup_heroes[i]) entityState = record._lookup_heroes[i];
        else record._lookup_heroes[i] = entityState;
        entityState->_lookup_entityLocX = 9999;
    }
}

void EntityController::JoinScene() {
    sceneController = SceneController::sceneController;
    SceneController& scene = *sceneController;
    // Set before the return below, so that reserves and unlisted creatures also know whether they
    // are in a battle.
    inCombat = scene.IsBattlefield();
    const bool isReserve = scene.spawnEntities && scene.spawnEntities->reserveMonsters.Contains(object);
    // Reserve monsters, and everybody in a scene without spawnEntities, go into no list. A hero
    // passes this test but is not added below either.
    if (!scene.spawnEntities || isReserve || !addToEntityList) return;
    if (isTownsfolk) scene.allTownsfolk.Add(*this);
    else if (!isHero) scene.allEntities.Add(*this);
}

void EntityController::LearnGround() {
    const List<Handle<Tilemap>>& maps = sceneController->avoidanceTilemaps;
    const GameVariables& game = *gameVariables;
    // The creature gets its own copy of the scene's maps. After any of these three rules it holds
    // all of them, so the water rules below find nothing to add and only contribute their tile
    // names.
    if (avoidsGrit) { avoidanceTilemaps = maps.Copy(); avoidanceTiles.AddAll(game.gritTileNames); }
    if (avoidsPaths) { avoidanceTilemaps = maps.Copy(); avoidanceTiles.AddAll(game.pathTileNames); }
    if (refusePaths) { avoidanceTilemaps = maps.Copy(); refusalTiles.AddAll(game.pathTileNames); }
    using Rule = std::pair<bool, List<std::string>>;
    const bool isAtHomeInWater = needsWater && !inCombat;                   // in a battle it comes ashore
    // Each rule pairs a flag with one of the member lists. This relies on a copied List sharing
    // its contents with the original, so that adding to `tiles` fills the member itself.
    for (const auto& [applies, tiles] : {Rule{avoidsWater, avoidanceTiles}, {refusesWater, refusalTiles}, {isAtHomeInWater, adherenceTiles}}) {
        if (!applies) continue;
        for (const Handle<Tilemap>& map : maps)
            if (map && map->object.name.find("Water") != std::string::npos && !avoidanceTilemaps.Contains(map)) avoidanceTilemaps.Add(map);
        tiles.AddAll(game.waterTileNames);
    }
}

void EntityController::RestoreSleep() {
    EntityState& state = *entityState;
    anim->SetBool("Constantly_Idling", false);
    // Whoever was asleep when the battle began sleeps on in it. Setting `sleeping` here also leads
    // into the next branch, which puts out its light and may hide it.
    if (state.sleepingAtCombat && inCombat) {
        state.sleeping = true;
        state.pursuing = false;
        anim->SetBool("Sleeping", true);
    }
    // A petrified sleeper fails this test and, outside battle, is set awake below. In battle the
    // saved flag is left as it is.
    if (state.sleeping && !state.petrified) {
        state.pursuing = false;
        anim->SetBool("Sleeping", true);
        if (enhanceLight) enhanceLight->object.SetActive(false);
        if (hideWhenAlseep) state.unnoticed = true;
    } else if (!inCombat) {
        state.sleeping = false;
        anim->SetBool("Sleeping", false);
    }
}

void EntityController::Enabled() {
    if (!entityStats) return;
    if (!entityState) entityState = New<EntityState>();
    if (entityStats->heroBase) CheckPetrifiedState();
}

void EntityController::Start() {
    // The body is mirrored by a negative width; mirroring the bubble as well cancels that, so it
    // reads the right way round.
    if (object.LocalScale().x < 0 && chatBubble) {
        const Vec3 size = chatBubble->LocalScale();
        chatBubble->SetLocalScale({-size.x, size.y, 1});
    }
    if (!entityState) entityState = New<EntityState>();
    if (alwaysIdles && !entityState->sleeping) anim->SetBool("Idling", true);
    if (alwaysWorks) anim->SetBool("Working", true);
    if (sits) anim->SetBool("Sitting", true);
    // The target is set to where it stands now, so WalkOrRest finds it already there and does not
    // send it off.
    if (alwaysIdles || alwaysWorks) pos = object.Position();
    CheckPetrifiedState();
    PartyController& party = Party();
    if (isTownsfolk && entityStats) {
        party.AddHeroToDatabase(object);
        party.GenerateTownsfolkItems(*entityStats, entityStats->heroBase->myCarriedItems);
    }

    if (entityShadows && entityShadows->shadowBender) entityShadows->shadowBender->SetLocalPosition({});
    useMask = Layers::Named({"Obstructions", "Ceiling", "Gates"});
    walkPosition = {0, 0, -1};
    pickAction = false;
    // The list of points holds one entry, {0, 0}, since Created. A counter of 0 would make Rest
    // take that for a step still to go; -1 means there is none.
    if (walkCounter == 0) walkCounter = -1;
    lastPosition = pos;
    stuckTimer = 0;
    if (alwaysIdling == 1) ActivateConstantIdling();
    // Replaces the wait set in Created. It runs down only while the creature rests.
    if (dailyBehaviors) waitCounter = 30;

    thePlayer = Tracker::ST->player;
    playerController = Tracker::ST->playerController;
    partyController = party;
    // Switches off the updates of the leader's own body and of everybody in battle; the rest of
    // Start still runs for them.
    if (object.name == "Player" || inCombat) SetEnabled(false);
    firstTimeRunning = false;
    if (isHero && entityStats && entityStats->heroBase) entityState->_lookup_entityFlipX = entityStats->heroBase->flipX;

    // The ground is felt 0.4 below the object's position, and Update and Act use the same offset.
    FeelGround(object.Position() - Vec3(0, 0.4f));
    anim->SetBool("Sleeping", entityState->sleeping);
    ShowQuestMarker();
    CheckForRandomSleepWake();
    if (!inCombat && entityState->dayNightSleepWake != 0) Clock().WakeSleepEntities();
    CheckForNewWords();
    SetCharacterLayer();
    GenerateInterest();
    if (entityStats && entityStats->Stands()) SetDead(false);
    if (isHero && party.allCharacterControllers.Contains(*this)) {
        // Whoever comes to a party that sneaks, sneaks along.
        const bool sneaks = entityState->sneaking = playerController && playerController->myEntityController->entityState->sneaking;
        if (sneaks && entityShadows) {
            entityShadows->shadowFadeAmount = 0.05f;
            entityShadows->stealthMod = 0.1f;
        }
        // The timer is asked first: below 1 it gives 0.01 even to somebody who sneaks. Otherwise a
        // sneaking member is shown at 0.5 and the others at 1.
        mySpriteRenderer->OwnMaterial().SetFloat("_ShaderAlpha", Tracker::ST->spellDetails->etherwalkTimer < 1 ? 0.01f : sneaks ? 0.5f : 1);
    }
    Run(RestUnlessSeen());
}

// Whoever has not been in view yet could not leave it.
Routine EntityController::RestUnlessSeen() {
    // Whether the sprite is in view is asked only after the first frame has been through, not
    // while Start is still setting it up.
    co_await EndOfFrame;
    if (!mySpriteRenderer->IsVisible()) BecameInvisible();
}

// ---- Every frame

// A menu over it, while the world stands still. Whoever is too far away can be seen, but not talked to.
static void ActivateMenu(EntityController& creature) {
    // Counts on each frame while `activateInteractionTimer` is set, and the menu opens once more
    // than 0.175 seconds have gathered. Opening clears both, so the next press starts from zero.
    creature.interactionTimer += Time::frame;
    UIState& shown = Shown();
    if (creature.inCombat || !creature.interactable || creature.interactionTimer <= 0.175f || !shown.interactionMenu) return;
    creature.activateInteractionTimer = false;
    creature.interactionTimer = 0;
    shown.currentTalker = creature.object;
    shown.interactionMenu->SetActive(true);
    shown.SetWorldSpeed();
    const bool isNear = Distance(Vec2(Leader().object.Position()), Vec2(creature.object.Position())) < 1.65f;
    shown.interactionMenu->Child(0)->Get<Image>()->color = isNear ? Color{1, 1, 1, 1} : Color{0.5f, 0.5f, 0.5f, 1};
    // The offset is added after the conversion to screen coordinates, so it grows with the
    // interface and not with the camera: at a canvasScale of 1.5 the menu stands 60 higher.
    shown.interactionMenu->SetPosition(Leader().mainCamera->WorldToScreen(creature.object.Position()) + Vec3(0, 40 * shown.canvasScale));
}

void EntityController::Update() {
    followXTimer -= Time::frame;
    CheckForRandomSleepWake();
    // Rises by one a second while moving and falls as fast at rest. From 0.65 it takes 0.35
    // seconds to reach its full value of 1.
    moveDamper = Clamp(moveDamper + (currentlyMoving ? Time::frame : -Time::frame), 0.65f, 1.f);
    // Has to be kept before AfterUpdate takes the new height, since the two are compared there to
    // see whether the drawing order must change.
    lastY = currentY;
    RunClocks();
    // On false the object has been destroyed, so nothing below may run for it.
    if (!WalkWandererPath()) return;
    if (activateInteractionTimer) ActivateMenu(*this);
    if (currentlyMoving) FeelGround(object.Position() - Vec3(0, 0.4f));
    rippleTimer -= Time::frame;
    if (inWater && currentlyMoving) MakeRipples();
    if (!inCombat) Act();
    // While it follows the leader its collider is off. So is that of somebody with a daily
    // schedule whose picture is switched off.
    const bool isThere = !followingPlayer && (!dailyBehaviors || mySpriteRenderer->IsEnabled());
    if (myCollider && myCollider->IsEnabled() != isThere) myCollider->SetEnabled(isThere);
    ActivateFollow();
    // RunClocks sets the timer to exactly 0 when it reaches a second, so the way to the leader is
    // sought about once a second and not in every frame.
    if (entityState->pursuing && !entityState->fleeing && pursuitTimer == 0) InitiatePursuit(playerController->object.Position(), true);
    if (waterOverlay) FadeWater();
}

void EntityController::RunClocks() {
    pursuitTimer += Time::frame;
    spotTimeOutTimer += Time::frame;
    alertTimer -= Time::frame;
    // These two saved times stand still while the scene loads or a menu covers the screen; the
    // clocks above run on.
    if (sceneController->finishedLoading && !Shown().screenIsCoveredByMenu) {
        entityState->combatSafety -= Time::frame;
        entityState->spotAttempted -= Time::frame;
    }
    if (pursuitTimer >= 1) pursuitTimer = 0;
    // The six seconds are counted by this clock, not from the alert itself: one raised when the
    // clock stands at 5 ends about a second later, unless the clock is set anew.
    if (spotTimeOutTimer >= 6) {
        spotTimeOutTimer = 0;
        entityState->alerted = false;
    }
}

bool EntityController::WalkWandererPath() {
    if (!wandererController || !wandererController->wanderer || myPath.IsEmpty()) return true;
    // A reference, so each step forward is kept in the wanderer's own record.
    int& reached = wandererController->amountAlongPath;
    // The clamp keeps the lookup inside the path, whatever the recorded number is.
    if (!SamePlace(Vec2(object.Position()), Vec2(myPath[Clamp(reached, 0, myPath.Count() - 1)]))) return true;
    // With three points it goes from 0 to 1 to 2, and on arriving at 2 it leaves: first its record
    // is taken out of the scene, then the object is destroyed.
    if (reached >= myPath.Count() - 1) {
        sceneController->thisScene->_wandererControllers.Remove(wandererController);
        object.Destroy();
        return false;
    }
    GoToLocation(myPath[++reached]);
    currentlyMoving = true;
    return true;
}

void EntityController::Act() {
    if (pickAction) {
        originalPos = firstTestPos = secondTestPos = pos;
        static constexpr Vec3 directions[] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}};
        // Option 0 walks in one of four directions. Options 1 and 2 name idling and working, but
        // if that was the last action the other is begun, so the two take turns.
        if (actionOption == 0 && moves) Run(MoveEntity(directions[Random::Whole(0, 4)]));
        else if (actionOption == 1 && idles) lastAction == "Idle" ? InitiateWorkAction(false) : InitiateIdleAction(false);
        else if (actionOption == 2 && works) lastAction == "Work" ? InitiateIdleAction(false) : InitiateWorkAction(false);
        else if (actionOption == 4 && moves) {
            // ChooseAction draws only 0 to 2, so option 4 comes from elsewhere. The flags of
            // idling and working are cleared before it sets out, so that no gesture goes on during
            // the flight.
            for (const char* flag : {"LoopWork", "LoopIdle", "Idling", "Working"}) anim->SetBool(flag, false);
            GoToLocation(chosenFleePosition);
        }
    }
    if (entityState->pursuing) FeelGround(object.Position() - Vec3(0, 0.4f));
    WalkOrRest();
}

void EntityController::WalkOrRest() {
    // Without a variance the distance is not measured here, and only arriving at `pos` counts.
    // With one, a point may be cut short while `walkCounter` is 2 or more; the last points are
    // still walked to exactly.
    if (distanceVariance > 0) distToTarget = Distance(Vec2(object.Position()), Vec2(pos));
    if (followingPlayer) return;
    if (SamePlace(object.Position(), pos)) {
        if (object.Position() != pos) object.SetPosition(pos);      // what a place holds for it is found by the very spot
        Rest();
    } else if (distToTarget < distanceVariance && walkCounter >= 2) Rest();
    else {
        // A pursuer goes half as fast again: with a speed of 2 and a frame of 0.02 seconds it
        // moves 0.06 instead of 0.04.
        pursuitMult = entityState->pursuing ? 1.5f : 1;
        ShowWay(*anim, pos - object.Position());
        object.SetPosition(MoveTowards(object.Position(), pos, Time::frame * animalMoveSpeed * pursuitMult));
    }
}

void EntityController::Rest() {
    // Between two points of a way it still counts as moving, although it has reached `pos` in this
    // frame.
    currentlyMoving = !movementList.IsEmpty() && walkCounter >= 0;
    waitCounter -= Time::frame;
    // For those whose gesture never ends the counter stands still, so the branch that clears both
    // gestures is not reached by time.
    if (!alwaysIdles && !alwaysWorks) actionCounter -= Time::frame;
    if (waitCounter < 0) ChooseAction();
    if (actionCounter < 0) {
        anim->SetBool("Idling", false);
        anim->SetBool("Working", false);
        ActivateConstantIdling();
    }
    // Stopping takes two resting frames: 1 becomes 0 in the first, and the second clears the
    // walking direction and sets -1, after which nothing more is done. Whoever walks on after the
    // first keeps its direction.
    if (animDelay == 1) animDelay = 0;
    else if (animDelay == 0) {
        anim->SetFloat("MoveX", 0);
        anim->SetFloat("MoveY", 0);
        ActivateConstantIdling();
        animDelay = -1;
        if (lookTarget) CheckFlip(lookTarget->Position().x, object.Position().x);
    }
    // `walkCounter` is the next point and 0 is the goal, so with `moveTarget` at -1 points are
    // taken until the goal itself has been handed out.
    if (walkCounter > moveTarget && moves) TakeNextPoint();
    if (!dailyBehaviors || !dbController || dbController->completedAction || dbController->myPaths.IsEmpty()) return;
    // Being at rest is not enough: only at the place the schedule names are the gestures ended and
    // the day's next step looked up.
    if (!SamePlace(Vec2(object.Position()), dbController->nextTargetLocation)) return;
    TurnOffAnimations();
    CheckDailyPosition();
}

void EntityController::AfterUpdate() {
    // The number of the current picture can lie beyond the list, so it is checked before the
    // lookup.
    if (entityShadows && currentAnimationNum < mySprites.Count()) {
        const Ref<Sprite> shown = mySprites[currentAnimationNum];
        if (enhanceLight) enhanceLight->object.SetLocalPosition({0, 0, lightZ});
        if (inWater && combatController && combatController->myFakeLightingRenderer) combatController->myRimMaskRenderer->sprite = shown;
    }
    currentY = object.Position().y;
    // The drawing order is worked out anew only when the height has changed. The fields start at
    // -1 and 1.
    if (currentY != lastY || (isWanderer && mySpriteRenderer->sortingOrder == 61)) SetCharacterLayer();
    if (outlinerSpriteRenderer) outlinerSpriteRenderer->flipX = mySpriteRenderer->flipX;
    // Repeated each frame until `bruteSet` is true. The saved number is one lower than the one
    // used: 2 gives a brute of 3.
    if (entityState->forcedBrute > 0 && combatController && !combatController->bruteSet && !inCombat) {
        combatController->brute = entityState->forcedBrute + 1;
        combatController->DetermineBrute();
    }
}

// ---- What to do next

bool EntityController::Trains() const { return isHero && entityStats->heroBase && entityStats->heroBase->atKiosk; }

void EntityController::ChooseAction() {
    const SceneController& scene = *sceneController;
    // A refusal leaves `waitCounter` below zero, so Rest asks again in each resting frame and the
    // choice is made as soon as nothing stands against it.
    if (!scene.TakesClicks() || scene.dialogueOpen || (isTownsfolk && dailyBehaviors) || isWanderer) return;
    if (anim->GetBool("Petrified") || entityState->pursuing || entityState->sleeping) return;
    actionOption = Random::Whole(Trains() ? 1 : 0, 3);                  // it stays at its post
    walkDistance = Random::Whole(1, 4);
    pickAction = true;
    // Later waits last just `waitTime`; the random extra belongs to the first one.
    waitCounter = waitTime;
}

void EntityController::GenerateSpawnables() {
    const SceneController& scene = **SceneController::sceneController;
    EntityState& state = *entityState;
    const bool isUpToDate = scene.playerLevelTotal == state.playerLevelTotal || isHero;
    // A list is kept while the party's level total is the one it was made for; a hero's is kept
    // whatever the total. If the total has changed, or the list is empty outside "menu_start", it
    // is made anew.
    if (isUpToDate && (scene.sceneName == "menu_start" || !state.mySpawnables.IsEmpty())) return;
    state.playerLevelTotal = scene.playerLevelTotal;
    // Without a combat controller the roster is made from null traits.
    const Handle<FeatController> traits = combatController ? combatController->featController : nullptr;
    state.mySpawnables = Tracker::ST->generateMonsterRoster->PreGenerateList(traits, combatOverride);
}

// ---- In view or not

// The leader's own body too: it goes where the leader goes, and must not pull the other way.
bool EntityController::StaysOutOfLists() const {
    // The cast is there only because the list holds handles to non-const controllers; nothing is
    // changed through it.
    return inCombat || !addToEntityList || object.name == "Player" || Party().allCharacterControllers.Contains(const_cast<EntityController&>(*this));
}

void EntityController::BecameVisible() {
    // Comes before the test, so that party members and combatants get their place in the picture
    // too.
    SetCharacterLayer();
    if (StaysOutOfLists()) return;
    SceneController& scene = *sceneController;
    const bool wasNear = scene.nearbyEntityController.Contains(*this);          // only the map lay over it
    if (!wasNear) {
        // The object and its controller go into two lists that must stay in step; BecameInvisible
        // takes both out together.
        scene.nearbyEntities.Add(object);
        scene.nearbyEntityController.Add(*this);
    }
    if (!isTownsfolk) SetEnabled(true);
    // Whoever comes near a camp does so unseen. When a game is loaded that was saved in one, those in view are no newcomers.
    if (!isMonster || !Camps() || wasNear || (scene.withinFirstFrames && !entityState->unnoticed)) return;
    // The monster is in view of the camera but drawn fully transparent and without its shadow, and
    // then the leader tries at once to notice it.
    entityState->unnoticed = true;
    mySpriteRenderer->OwnMaterial().SetFloat("_ShaderAlpha", 0);
    if (myShadowSpriteRenderer) myShadowSpriteRenderer->SetEnabled(false);
    Leader().EnemySpotCheck();
}

void EntityController::BecameInvisible() {
    // In a camp, monsters stay listed and switched on even out of view, so they can go on
    // approaching.
    if ((isMonster && Camps()) || StaysOutOfLists() || !sceneController) return;
    SceneController& scene = *sceneController;
    // The object is removed only if its controller was listed, so leaving view twice does no harm
    // to the lists.
    if (scene.nearbyEntityController.Remove(*this)) scene.nearbyEntities.Remove(object);
    // Townsfolk stay switched on and go on with their day, which is why BecameVisible need not
    // wake them.
    if (!isTownsfolk) SetEnabled(false);
}
