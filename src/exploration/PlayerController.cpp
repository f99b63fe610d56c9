/*
 * Runs the leader's part of each frame. Created lets a single leader live on from scene to scene,
 * and Start gathers the references and layer masks that the rest relies on. Update goes from input
 * to speed, errands, clocks, looking about, contact and triggers, and moves the leader with WalkOn
 * after these; AfterUpdate then fits picture and interface to the result. An open map, an errand
 * just carried out, an open list or a battle each end Update early, and whatever stands below that
 * point waits.
 */
#include "exploration/PlayerController.h"
#include "combat/GenerateMonsterRoster.h"
#include "core/FindPathing.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/LoadNewArea.h"
#include "exploration/PartyController.h"
#include "input/FixedJoystick.h"
#include "input/KeyMapperController.h"
#include "input/UIJoystickController.h"
#include "lifecycle/Database.h"
#include "magic/AbilityDetails.h"
#include "platform/Animator.h"
#include "platform/Camera.h"
#include "platform/Graphic.h"
#include "platform/Input.h"
#include "platform/Layers.h"
#include "platform/Object.h"
#include "platform/Sprite.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "platform/Values.h"
#include "presentation/CameraController.h"
#include "presentation/DayNightController.h"
#include "presentation/FakeRimLighting.h"
#include "presentation/NearFadeController.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "story/TriggerController.h"
#include "text/MessageQueuer.h"
#include "ui/MapController.h"
#include "ui/UIController.h"
#include "world/ArcaneController.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

DESCRIBE(PlayerController, ActivateConstantIdling, PetSetup, RemovePet, ResetLongstride, SecretsSpotCheck, TogglesSpotCheck,
         EnemySpotCheck, StashSpotCheck, ToggleStealth, StealthBypass, KillEveryone);

// ---- Beginning

void PlayerController::Created() {
    lightPos = {0, -0.095f, 0.1f};
    // A second leader removes itself and returns before KeepAcrossScenes, so the first one, with
    // its state, stays in use.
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
    if (mainCamera->object.ChildCount() > 3) playerCollider = mainCamera->object.Child(3);
    if (all.torchImage) torchImage = all.torchImage->object;
    if (characterDetector) characterDetector->object.SetActive(false);             // it only measures, and takes no presses
    spotMask = Layers::Named({"Obstructions", "Ceiling", "Gates"});
    ignoreMask = joyMask = Layers::Named({"Gates", "MinorObstructions", "HeroBlocker"});
    monsterIgnoreMask = Layers::Named({"MinorObstructions", "Gates", "TransparentFX"});
    fogMask = Layers::Named({"Fog"});
    scanMask = Layers::Named({"Ceiling", "Fog"});
    checkMask = Layers::Named({"ExitLayers"});
    // The goal starts where the leader stands; otherwise it would set off toward a stale point in
    // its first frame.
    pos = lastPos = object.Position();
    walkPosition = {};
    walkCounter = -1;
    FeelGround();
    // Children 1 and 2 are both measured, so the mover needs at least three children.
    if (const Handle<Object> mover = Shown().shopTabMover; mover && mover->ChildCount() > 2)
        shopTabDistanceToDrop = Distance(mover->Child(1)->LocalPosition(), mover->Child(2)->LocalPosition());
}

// ---- Every frame

void PlayerController::Update() {
    NotePress();
    if (!escPressed && Input::WasPressed(KeyCode::Escape)) gameVariables->AttemptEscape();
    // While escPressed is set, Escape does not reach AttemptEscape. Letting go of the key clears
    // it, so the next press counts again.
    if (Input::WasReleased(KeyCode::Escape)) escPressed = false;
    SetScrollWheelNumbers();
    if (!IsOn(Shown().dialogueBook)) ShowChatBubbles();
    Tracker::ST->abilityDetails->oreBoostTimer -= Time::frame;
    CountTooltipsDown();
    const KeyMapperController& keys = Keys();
    if (!IsTextBeingTyped() && Input::WasPressed(keys.mapKey)) gameVariables->AttemptMap();
    // The clocks in RunClocks stand still while the map is open; the ore boost and the tooltip
    // counter above go on.
    if (Tracker::ST->mapController->inMap) return;

    FindSpeed();
    // When an errand arrives and acts, the rest of the frame is skipped, so no key or pointer
    // input can start another walk on top of it.
    if (RunErrand()) return;
    if (targetMatch) pos = targetMatch->Position();
    // Letters typed into a text, or keys being assigned, must not set off commands as well.
    if (!IsTextBeingTyped() && !keys.assigningKeyboardKey && !keys.assigningJoyKey) {
        ReadDebugKeys();
        ReadCommandKeys();
    }
    if (Tracker::ST->uiJoystickController->dropDownOpen) return;
    LookForCheatChord();
    ReadDirectionKeys();
    RunClocks();
    LookForHiddenThings();
    // The collider is on only for the contact and trigger checks. Whoever adds an early return
    // between here and the line that turns it off would leave it on.
    if (myCollider) myCollider->SetEnabled(true);
    MeetCreatures();
    EnterTriggers();
    if (myCollider) myCollider->SetEnabled(false);
    WalkOn();
    if (!partyController->allCharacterControllers.IsEmpty()) partyController->allCharacterControllers[0]->ActivateFollow();
    ReadPointer();
    const SceneController& scene = **SceneController::sceneController;
    if (scene.combatCycler) return;
    // Drops entries whose creature is gone. A battle returns above, so the list is left alone
    // during one.
    scene.allEntities.RemoveIf([](const Handle<EntityController>& it) { return !it; });
    ShrinkBrutes();
    // Keeps the steps in time with the ground covered: 3.5 units a second plays at speed 1,
    // sneaking at 1.75 plays at 0.5.
    anim->speed = moveSpeed / 3.5f;
}

void PlayerController::AfterUpdate() {
    gameVariables->CheckMouseMovement();
    SetCharacterLayer();
    MatchOutline();
    MatchFrame();
    MoveShopTab();
    PlaceTorch();
    if (SceneController::sceneController->combatCycler) return;
    GrowBrutes();
    if (myEntityController->outlinerSpriteRenderer) myEntityController->outlinerSpriteRenderer->flipX = mySpriteRenderer->flipX;
    CheckQuickKeys();
}

void PlayerController::CountTooltipsDown() {
    float& left = gameVariables->masterTooltipCounter;
    // Counts in real time and stays within 0 and 1: with 0.01 left, a frame of 0.016 gives 0, and
    // a value set to 3 drops to 1 at the next count.
    if (!gameVariables->haltCountdown) left = Clamp(left - Time::realFrame, 0.f, 1.f);
}

// ---- Bubbles over those who have something to say: pictures 0 to 3, more with new words, and with a quest

static int BubbleOf(EntityController& creature) {
    const bool quest = creature.CheckForTakenQuests();
    creature.CheckForNewWords();
    const HeroBase& hero = *creature.entityStats->heroBase;
    const List<std::string>& topics = Saved()._knownTopicWords;
    // One known topic that this creature has not been asked about is enough. A missing list of
    // asked words counts as nothing asked. With a quest the picture is then 3, and 2 once every
    // such word has been asked.
    for (const std::string& word : hero.iKnowTheseWords)
        if (topics.Contains(word) && !(hero.beenAskedTheseWords && hero.beenAskedTheseWords.Contains(word))) return quest ? 3 : 1;
    return quest ? 2 : 0;
}

void PlayerController::ShowChatBubbles() {
    if (!characterDetector) return;
    const Box nearby = characterDetector->Bounds();
    for (const Handle<EntityController>& creature : SceneController::sceneController->nearbyEntityController.Copy()) {
        if (!creature || !creature->chatBubble || creature->entityState->petrified) continue;
        // The picture is worked out once and kept. Code that changes words or quests must clear
        // one of the two flags, or the old picture stays.
        if ((!creature->wordsChecked || !creature->questsChecked) && creature->myDialogue && creature->entityStats->heroBase) {
            const int picture = BubbleOf(*creature);
            const Handle<SpriteRenderer> bubble = creature->chatBubble->Get<SpriteRenderer>();
            if (bubble && picture < gameVariables->chatBubbleSprites.Count()) bubble->sprite = gameVariables->chatBubbleSprites[picture];
            creature->wordsChecked = creature->questsChecked = true;
        }
        // The fade is set anew in every frame, unlike the picture. The detector is a circle, but
        // its bounds are a box, so a creature in a corner of the box counts as near.
        if (const Handle<NearFadeController> fade = creature->chatBubble->Get<NearFadeController>())
            fade->alphaTarget = creature->object.IsActiveInScene() && creature->mySpriteRenderer->IsEnabled() && !creature->actionAlert && Scene().TakesClicks() &&
                                nearby.Contains(creature->object.Position());
    }
}

// ---- Clocks, and whatever lies near

void PlayerController::RunClocks() {
    // These two count frames, the clocks below count seconds. Those that count down run on below
    // zero, which means that their time is up.
    --clickDamper;
    --upClickDamper;
    fogDamper += Time::frame;
    abilityTicker += Time::frame;
    dontWakeTimer -= Time::frame;
    toggleLight->gainSurvivalTimer -= Time::frame;
    if (abilityTicker >= 10 && Shown().abilityButtonImage) Shown().abilityButtonImage->sprite = Shown().specialActive;
    if (myEntityController->waterOverlay) myEntityController->FadeWater(3, 1);
    spotTicker += Time::frame;
    rapidTicker += Time::frame;
    combatSafety -= Time::frame;
    closeRanks -= Time::frame;
    manualSearchTicker -= Time::frame;
}

void PlayerController::LookForHiddenThings() {
    const SceneController& scene = **SceneController::sceneController;
    const bool looks = spotTicker >= 0.5f, searches = rapidTicker >= 2;
    // The shared skill is asked for once and serves whichever looks are due in this frame; an
    // empty party has 0.
    if (looks || searches) partySpot = partyController->partyMembers.IsEmpty() ? 0 : partyController->GetSharedSkill(partyController->partyMembers[0], "Awareness", false, false);
    if (looks) {
        // The clock starts again from 0 even if nothing is near, and what ran over is dropped:
        // 0.51 becomes 0, not 0.01.
        spotTicker = 0;
        if (!scene.nearbySecrets.IsEmpty()) SecretsSpotCheck();
        if (!scene.nearbyToggles.IsEmpty()) TogglesSpotCheck();
        if (!scene.nearbyEntities.IsEmpty()) EnemySpotCheck();
    }
    if (searches) {
        rapidTicker = 0;
        if (!scene.nearbyStashes.IsEmpty()) StashSpotCheck();
    }
}

void PlayerController::MeetCreatures() {
    // A copy is walked through, since a check may start a battle or wake somebody and so change
    // the list.
    for (const Handle<EntityController>& creature : SceneController::sceneController->nearbyEntityController.Copy()) if (creature) CheckCreature(*creature);
}

// Whatever begins now would be lost in the battle.
void PlayerController::EnterTriggers() {
    if (enteringBattle) return;
    const SceneController& scene = **SceneController::sceneController;
    // Universal triggers come before the nearby ones. Inactive triggers are passed over.
    for (const List<Handle<TriggerController>>& triggers : {scene.universalTriggerControllers, scene.nearbyTriggerController})
        for (const Handle<TriggerController>& trigger : triggers.Copy()) if (trigger && trigger->object.IsActiveInScene()) CheckTrigger(*trigger, posVec2);
    for (const Handle<ArcaneController>& mark : scene.nearbyArcaneMarksController.Copy()) if (mark) CheckArcaneTrigger(*mark, posVec2);
}
