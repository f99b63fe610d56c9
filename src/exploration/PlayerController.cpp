#include "exploration/PlayerController.h"
#include "combat/CombatController.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/ScreenHelpers.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/LoadNewArea.h"
#include "exploration/PartyController.h"
#include "input/FixedJoystick.h"
#include "input/KeyMapperController.h"
#include "input/UIJoystickController.h"
#include "lifecycle/Database.h"
#include "magic/AbilityDetails.h"
#include "magic/SpellDetails.h"
#include "platform/Animator.h"
#include "platform/Camera.h"
#include "platform/Content.h"
#include "platform/Graphic.h"
#include "platform/Input.h"
#include "platform/Interface.h"
#include "platform/NotBuilt.h"
#include "platform/Screen.h"
#include "platform/Sprite.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/CameraController.h"
#include "presentation/DayNightController.h"
#include "presentation/NearFadeController.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "story/TriggerController.h"
#include "ui/MapController.h"
#include "ui/UIController.h"
#include "world/ArcaneMarkController.h"
#include "world/DoorController.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/KioskController.h"
#include "world/SceneController.h"
#include "world/StashController.h"
#include "world/TrapController.h"

DESCRIBE(PlayerController);

// ---- Beginning

void PlayerController::Created() {
    lightPos = {0, -0.095f, 0.1f};
    if (playerExists) { object.Destroy(); return; }
    playerExists = true;
    object.KeepAcrossScenes();
    mySprites = SpritesOf("Characters/Reziri_atlas_1");
}

void PlayerController::Enabled() { partyController = Tracker::ST->partyController; }

void PlayerController::Start() {
    const Tracker& all = **Tracker::ST;
    if (childObj) childObj->SetActive(true);
    unitGameObject = object;
    database = all.database;
    messageQueuer = all.messageQueuer;
    gameVariables = all.gameVariables;
    generateMonsterRoster = all.generateMonsterRoster;
    dnController = all.dayNightController;
    sceneController = SceneController::sceneController;
    if (mainCamera && mainCamera->object.ChildCount() > 3) playerCollider = mainCamera->object.Child(3);
    if (all.torchImage) torchImage = all.torchImage->object;
    spotMask = Layers::Named({"Obstructions", "Ceiling", "Gates"});
    ignoreMask = joyMask = Layers::Named({"Gates", "MinorObstructions", "HeroBlocker"});
    monsterIgnoreMask = Layers::Named({"MinorObstructions", "Gates", "TransparentFX"});
    fogMask = Layers::Named({"Fog"});
    scanMask = Layers::Named({"Ceiling", "Fog"});
    checkMask = Layers::Named({"ExitLayers"});
    pos = lastPos = object.Position();
    walkPosition = {};
    walkCounter = -1;
    myEntityController->CheckTileType(object.Position() - Vec3(0, 0.4f));
}

// ---- Every frame

bool PlayerController::IsTextBeingTyped() const { return uiController->inputScroll && uiController->inputScroll->IsActiveInScene(); }

void PlayerController::Update() {
    if (!escPressed && Input::WasPressed(KeyCode::Escape)) gameVariables->AttemptEscape();
    if (Input::WasReleased(KeyCode::Escape)) escPressed = false;
    SetScrollWheelNumbers();
    if (!uiController->dialogueBook || !uiController->dialogueBook->IsActiveInScene()) ShowChatBubbles();
    Tracker::ST->abilityDetails->oreBoostTimer -= Time::frame;
    if (!gameVariables->haltCountdown) gameVariables->masterTooltipCounter = Clamp(gameVariables->masterTooltipCounter - Time::realFrame, 0.f, 1.f);
    const KeyMapperController& keys = *Tracker::ST->keyMapperController;
    if (!IsTextBeingTyped() && Input::WasPressed(keys.mapKey)) gameVariables->AttemptMap();
    if (Tracker::ST->mapController->inMap) return;

    FindSpeed();
    if (ServeWalkThenInteract()) return;
    if (targetMatch) pos = targetMatch->Position();
    if (!IsTextBeingTyped() && !keys.isMapping) ReadCommandKeys();
    if (Tracker::ST->uiJoystickController->dropDownOpen) return;
    ReadDirectionKeys();
    CountDown();
    SpotThings();
    WalkOn();
    if (!partyController->allCharacterControllers.IsEmpty()) partyController->allCharacterControllers[0]->ActivateFollow();
    ReadPointer();
    if (SceneController::sceneController->combatCycler) return;
    SceneController::sceneController->allEntities.RemoveIf([](const Handle<EntityController>& it) { return !it; });
    ShrinkBrutes();
    anim->speed = moveSpeed / 3.5f;
}

void PlayerController::AfterUpdate() {
    gameVariables->CheckMouseMovement();
    SetCharacterLayer();
    MatchPictures();
    uiController->MoveShopTab();
    if (SceneController::sceneController->combatCycler) return;
    GrowBrutes();
    if (myEntityController->outlinerSpriteRenderer) myEntityController->outlinerSpriteRenderer->flipX = mySpriteRenderer->flipX;
    if (!IsTextBeingTyped()) CheckQuickKeys();
    if (std::exchange(setLastSprite, false)) SetLastSpellSprite();
}

// ---- Bubbles over those who have something to say: pictures 0 to 3, more with new words, and with a quest

static int BubbleOf(EntityController& creature) {
    const bool quest = creature.CheckForTakenQuests();
    creature.CheckForNewWords();
    const HeroBase& hero = *creature.entityStats->heroBase;
    const List<std::string>& topics = Tracker::ST->database->_knownTopicWords;
    for (const std::string& word : hero.iKnowTheseWords)
        if (topics.Contains(word) && !(hero.beenAskedTheseWords && hero.beenAskedTheseWords.Contains(word))) return quest ? 3 : 1;
    return quest ? 2 : 0;
}

void PlayerController::ShowChatBubbles() {
    if (!characterDetector) return;
    for (const Handle<EntityController>& creature : SceneController::sceneController->nearbyEntityController.Copy()) {
        if (!creature || !creature->chatBubble || creature->entityState->petrified) continue;
        const Handle<SpriteRenderer> bubble = creature->chatBubble->Get<SpriteRenderer>();
        if ((!creature->wordsChecked || !creature->questsChecked) && creature->myDialogue && creature->entityStats->heroBase) {
            const List<Ref<Sprite>>& pictures = gameVariables->chatBubbleSprites;
            if (const int picture = BubbleOf(*creature); bubble && picture < pictures.Count()) bubble->sprite = pictures[picture];
            creature->wordsChecked = creature->questsChecked = true;
        }
        if (const Handle<NearFadeController> fade = creature->chatBubble->Get<NearFadeController>())
            fade->alphaTarget = creature->object.IsActiveInScene() && creature->mySpriteRenderer->IsEnabled() && !creature->actionAlert && !IsClickingOff() &&
                                characterDetector->Bounds().Contains(creature->object.Position());
    }
}

// ---- Arrived where it meant to do something

template <class T, class Owner> static bool Serve(bool& wants, Handle<T>& target, bool Owner::*proxy) {
    if (!wants) return false;
    wants = false;                                  // also when the target is gone: nothing is left to be done
    if (!target) return false;
    T& thing = *target;
    target = {};
    thing.*proxy = true;
    thing.OnMouseDown();
    return true;
}

bool PlayerController::ServeWalkThenInteract() {
    if (!WalksToAct() || movementList.IsEmpty() || !SamePlace(Vec2(object.Position()), movementList[0])) return false;
    return Serve(moveToTalk, moveToTalker, &EntityController::usingProxy) || Serve(moveToOpenDoor, moveToThisDoor, &DoorController::usingProxy) ||
           Serve(moveToExit, moveToThisExit, &LoadNewArea::usingMoveProxy) || Serve(moveToStash, moveToThisStash, &StashController::usingProxy) ||
           Serve(moveToTrap, moveToThisTrap, &TrapController::usingProxy) || Serve(moveToKiosk, moveToThisKiosk, &KioskController::usingProxy);
}

// ---- Keys

void PlayerController::ReadCommandKeys() {
    const KeyMapperController& keys = *Tracker::ST->keyMapperController;
    const std::pair<KeyCode, void (*)(GameVariables&)> commands[] = {
        {keys.stealthKey, [](GameVariables& g) { g.AttemptStealth(); }}, {keys.torchKey, [](GameVariables& g) { g.AttemptTorch(); }},
        {keys.talentKey, [](GameVariables& g) { g.AttemptTalent(); }},   {keys.campKey, [](GameVariables& g) { g.AttemptCamp(); }},
        {keys.searchKey, [](GameVariables& g) { g.AttemptSearch(); }},   {keys.actionKey, [](GameVariables& g) { g.AttemptAction(); }},
        {keys.loreKey, [](GameVariables& g) { g.AttemptLore(); }},
    };
    for (const auto& [key, attempt] : commands) if (Input::WasPressed(key)) attempt(*gameVariables);
    if (Input::WasPressed(keys.actionKey)) setLastSprite = true;
    if (Input::WasPressed(keys.inventoryKey)) notBuilt("UIJoystickController::OpenInventory");
    if (Input::WasPressed(keys.questsKey)) notBuilt("UIController::ToggleQuests");
    if (Input::WasPressed(keys.repeatSpellKey)) notBuilt("SpellDetails::RepeatSpell");
}

void PlayerController::ReadDirectionKeys() {
    const KeyMapperController& keys = *Tracker::ST->keyMapperController;
    const bool up = Input::IsHeld(keys.upKey) || Input::IsHeld(KeyCode::UpArrow), down = Input::IsHeld(keys.downKey) || Input::IsHeld(KeyCode::DownArrow);
    const bool left = Input::IsHeld(keys.leftKey) || Input::IsHeld(KeyCode::LeftArrow), right = Input::IsHeld(keys.rightKey) || Input::IsHeld(KeyCode::RightArrow);
    FixedJoystick& stick = *fixedJoystick;
    const bool isFree = !stick.joyStickInUse && !IsClickingOff() && !IsTextBeingTyped() && !uiController->aMenuIsOpen && !uiController->screenIsCoveredByMenu && !uiController->inventoryToggle;
    if (isFree) {
        if (up || down || left || right) {
            stick.direction = {};
            keyboardMovement = true;
        }
        if (left && !right) stick.direction += {-100, -0.05f};
        if (up && !down) stick.direction += {0, 100};
        if (down && !up) stick.direction += {0, -100};
        if (right && !left) stick.direction += {100, -0.05f};
        if (keyboardMovement && stick.direction == Vec2()) {        // opposite keys
            keyboardMovement = false;
            stick.SimulatePointerUp();
        }
    }
    if (!keyboardMovement) return;
    if (!IsClickingOff() && !uiController->inventoryToggle) JoyStickDirectionMove(stick.direction, false);
    if (up || down || left || right) return;
    if (!Physics::At(object.Position(), joyMask) && !IsClickingOff()) StopPlayerMovement(false, false);
    keyboardMovement = false;
    Input::ResetAxes();
    stick.joyStickInUse = false;
    stick.direction = {};
    if (!IsClickingOff()) stick.SimulatePointerUp();
}

// ---- Clocks and looks

void PlayerController::CountDown() {
    --clickDamper;
    --upClickDamper;
    fogDamper += Time::frame;
    abilityTicker += Time::frame;
    dontWakeTimer -= Time::frame;
    if (abilityTicker >= 10 && uiController->abilityButtonImage) uiController->abilityButtonImage->sprite = uiController->specialActive;

    EntityController& body = *myEntityController;
    if (!body.waterOverlay) return;
    body.waterOverlay->sortingOrder = mySpriteRenderer->sortingOrder + 1;
    body.waterOverlay->sortingLayer = mySpriteRenderer->sortingLayer;
    if (!body.waterFading) return;
    body.fadeStart = MoveTowards(body.fadeStart, body.fadeDestination, 3 * Time::frame);
    body.waterOverlay->color.a = body.fadeStart;
    const Vec3 place = body.waterOverlay->object.LocalPosition();
    body.waterOverlay->object.SetLocalPosition({place.x, (1 - body.fadeStart) * -0.2f, place.z});
    if (body.fadeStart == body.fadeDestination) body.waterFading = false;
}

void PlayerController::SpotThings() {
    const SceneController& scene = **SceneController::sceneController;
    spotTicker += Time::frame;
    rapidTicker += Time::frame;
    combatSafety -= Time::frame;
    manualSearchTicker -= Time::frame;
    const auto look = [&] { partySpot = partyController->partyMembers.IsEmpty() ? 0 : partyController->GetSharedSkill(partyController->partyMembers[0], "Awareness", false, false); };
    if (spotTicker >= 0.5f) {
        spotTicker = 0;
        look();
        if (!scene.nearbySecrets.IsEmpty()) SecretsSpotCheck();
        if (!scene.nearbyToggles.IsEmpty()) TogglesSpotCheck();
        if (!scene.nearbyEntities.IsEmpty()) EnemySpotCheck();
    }
    if (rapidTicker >= 2) {
        rapidTicker = 0;
        look();
        if (!scene.nearbyStashes.IsEmpty()) StashSpotCheck();
    }

    if (myCollider) myCollider->SetEnabled(true);
    for (const Handle<EntityController>& creature : scene.nearbyEntityController.Copy()) if (creature) CheckCreature(*creature);
    for (const List<Handle<TriggerController>>& triggers : {scene.universalTriggerControllers, scene.nearbyTriggerController})
        for (const Handle<TriggerController>& trigger : triggers.Copy()) if (trigger && trigger->object.IsActiveInScene()) CheckTrigger(*trigger, posVec2);
    for (const Handle<ArcaneMarkController>& mark : scene.nearbyArcaneMarksController.Copy()) if (mark) CheckArcaneTrigger(*mark, posVec2);
    if (myCollider) myCollider->SetEnabled(false);
}

void PlayerController::WalkOn() {
    Move();
    const Vec2 here = object.Position();
    distToTarget = Distance(here, Vec2(pos));
    if (walkCounter >= 1 && walkCounter <= movementList.Count()) {
        const Vec2 next = movementList[walkCounter - 1];
        playerTestLoc = {here.x + (here.x + next.x >= 0 ? 0.5f : -0.5f), here.y - 0.45f};
        tileTestLoc = {next.x, next.y - 0.45f};
        TestForCorners(playerTestLoc, tileTestLoc);
    }
    posVec2 = here;
    if (currentlyMoving) {
        LookAround();
        myEntityController->CheckTileType(object.Position() - Vec3(0, 0.4f));
    }
    CountTheWay();
    LeaveTrail();
    TakePathPoints();
}

// ---- The pointer: a press marks the place, holding it leads the leader on, letting go sends it there

void PlayerController::ReadPointer() {
    const bool isOver = Interface::IsPointerOver() && !fixedJoystick->IsUnderPointer();
    pressedOnLeft = false;
    --pressDamper;
    if (Input::WasPressed(KeyCode::Mouse0)) Press(isOver);
    const bool isAllowed = !uiController->aMenuIsOpen && !IsClickingOff() && !doNotMove && !isOver;
    if (Input::IsHeld(KeyCode::Mouse0) && !startedOverUI && isAllowed && clickDamper <= 1 && !fixedJoystick->joyStickInUse && !actionWalkLock) {
        GoToLocation(false);
        ForgetActions();
    }
    if (Input::WasPressed(KeyCode::Mouse0) && isAllowed && !startedOverUI && Time::scale != 0 && !actionWalkLock)
        if (const Handle<Object> mark = Content::Template("Prefabs/Highlighters/position_highlighter"))
            mark->Copy(movingInStraightLine ? Vec3(clickPointFloat, -1) : Vec3(float(clickPointX), float(clickPointY), -1))->SetActive(true);
    if (!Input::WasReleased(KeyCode::Mouse0)) return;
    Release(isOver);
    startedOverUI = false;
}

void PlayerController::Press(bool isOverInterface) {
    startedOverUI = isOverInterface;
    if (isOverInterface || uiController->aMenuIsOpen || IsClickingOff() || doNotMove || clickDamper > 1 || Input::Pointer().x >= float(Screen::width / 4)) return;
    pressedOnLeft = true;
    pressDamper = 1;
}

void PlayerController::Release(bool isOverInterface) {
    if (startedOverUI || upClickDamper > 0 || moveToTalk || uiController->aMenuIsOpen || IsClickingOff() || doNotMove || isOverInterface) return;
    if (fixedJoystick->joyStickInUse || actionWalkLock) return;
    moveToTalk = false;
    moveToTalker = {};
    const Vec2 point = GF::SafeScreenToWorldPoint(*camController->thisCamera, Input::Pointer());
    clickPointFloat = {HalfAway(point.x), HalfAway(point.y)};
    GoToLocation(true);
}
