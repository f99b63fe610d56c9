/*
 * Wires the small game together and adds its larger pieces on request. The constructor joins
 * scene, party, ui and database, which the header has already made as members. AddLeader builds
 * the walking figure with its camera and enters both in the tracker, where OnScreen then finds the
 * camera. AddAlert and Block add a message window and an obstacle.
 */
#include "tests/Game.h"
#include "input/ButtonHighlighter.h"
#include "input/ButtonLists.h"
#include "input/FixedJoystick.h"
#include "input/KeyMapperController.h"
#include "input/UIJoystickController.h"
#include "magic/AbilityDetails.h"
#include "platform/Camera.h"
#include "platform/Collider.h"
#include "platform/InputEvents.h"
#include "platform/Screen.h"
#include "platform/Widgets.h"
#include "presentation/CameraController.h"
#include "presentation/DayNightController.h"
#include "presentation/ToggleLight.h"
#include "story/AlertController.h"
#include "story/ScrollController.h"
#include "text/MessageQueuer.h"
#include "ui/Bag.h"
#include "ui/BattleControls.h"
#include "ui/MapController.h"

Game::Game() {
    ui.object.Add<Bag>();
    ui.object.Add<BattleControls>();
    SceneController::sceneController = scene;
    ui.sceneController = scene;
    ui.partyController = scene.partyController = party;
    scene.uiController = ui;
    party.uiController = ui;
    party.database = scene.database = database;
    database._myVariables = variables.myVariables;
    Need(tracker.toggleLight);
    ui.skillAbilitySpellButtonHolder = Object::Make("skills");
    ui.screenIsCoveredByMenu = false;
}

// Add the heroes first, since PartyFollow is called once, at the end. Figure and eye stay inactive
// until their parts are linked and the tracker knows them, so that no first step meets an empty
// handle.
PlayerController& Game::AddLeader(Vec2 place) {
    Need(tracker.abilityDetails);
    // Only a clock made here is stopped; one that is already in the tracker goes on as it was.
    if (!tracker.dayNightController) Serve(tracker.dayNightController).SetEnabled(false);       // time stands still
    Need(tracker.keyMapperController);
    Need(tracker.mapController);
    Need(tracker.messageQueuer);
    Need(tracker.toggleLight);
    Need(tracker.uiJoystickController);

    const Handle<Object> body = Object::Make("Player"), eye = Object::Make("Main Camera");
    body->SetActive(false);
    eye->SetActive(false);
    body->SetPosition({place, -1});
    eye->SetPosition({place.x + 0.5f, place.y + 0.25f, -25});

    PlayerController& leader = *body->Add<PlayerController>();
    leader.anim = *body->Add<Animator>();
    leader.mySpriteRenderer = *body->Add<SpriteRenderer>();
    leader.findPaths = *body->Add<FindPathing>();
    leader.myCollider = *body->Add<BoxCollider>();
    leader.toggleLight = tracker.toggleLight;
    leader.fixedJoystick = *Add<Element>("Joystick", tracker.object).object.Add<FixedJoystick>();
    leader.uiController = ui;
    leader.mainCamera = *eye->Add<Camera>();
    leader.camController = *eye->Add<CameraController>();
    leader.camController->thisCamera = leader.mainCamera;
    leader.camController->followTarget = body;

    EntityController& creature = *body->Add<EntityController>();
    creature.entityStats = *body->Add<EntityStats>();
    creature.findPaths = leader.findPaths;
    leader.myEntityController = creature;

    tracker.player = body;
    tracker.playerController = leader;
    tracker.camera = eye;
    tracker.cameraController = leader.camController;
    eye->SetActive(true);
    // Half the height of the view in units: 720 / 64 = 11.25, so 22.5 units fill 720 pixels, 32
    // for each. A later change of Screen::height does not alter it.
    leader.mainCamera->orthographicSize = float(Screen::height) / 64;
    body->SetActive(true);
    party.PartyFollow();
    return leader;
}

// The window is copied under a canvas made for it, and its buttons are listed only afterwards,
// because they come with the copy.
AlertController& Game::AddAlert() {
    const Handle<Object> screen = Object::Make("Canvas");
    screen->Add<Element>();
    screen->Add<Canvas>();
    ui.alertScroll = Content::Template("Prefabs/Game/alertController")->Copy(screen);
    ui.alertController = ui.alertScroll->Get<AlertController>();
    Need(tracker.buttonLists).alertButtons = {ui.alertController->smallCloseButton->object, ui.alertController->yesButton->object};
    Need(tracker.buttonHighlighter);
    Need(tracker.mapController);
    Need(tracker.messageQueuer);
    Need(tracker.toggleLight);
    Need(tracker.uiJoystickController);
    Need(ui.scrollController);
    return *ui.alertController;
}

Object& Game::Block(Vec2 place, const char* layer, Vec2 size) {
    BoxCollider& block = Add<BoxCollider>("block");
    block.SetSize(size);
    block.object.SetLayer(layer);
    block.object.SetPosition(place);
    return block.object;
}

// Call AddLeader first, which sets mainCamera. With the leader at (2, 3) the eye starts at (2.5,
// 3.25), so (5, 3) appears 80 pixels right of the middle and 8 below it.
Vec2 Game::OnScreen(Vec2 place) const { return tracker.playerController->mainCamera->WorldToScreen(place); }
