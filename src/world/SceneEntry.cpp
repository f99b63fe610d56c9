/*
 * Makes a loaded place ready for the party, in three stages. Created() links the scene to the
 * shared controllers and finds or begins its record; Start() uses that record to bring back
 * triggers, music and stashes; FinishedLoading() decides whether the party follows, camps or goes
 * back to the last save. The record, thisScene, belongs to the database's list of visited scenes,
 * so what is changed in it here is found again on the next visit. Without a player, Created()
 * stops early and Start() merely runs the timers of the first second.
 */
#include "world/SceneController.h"
#include "combat/CombatController.h"
#include "combat/FeatController.h"
#include "core/FindPathing.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/Named.h"
#include "core/ParserRecords.h"
#include "core/Parts.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/InteractionJoystick.h"
#include "input/UIJoystickController.h"
#include "lifecycle/Database.h"
#include "magic/SpellDetails.h"
#include "platform/AudioSource.h"
#include "platform/Content.h"
#include "platform/Graphic.h"
#include "platform/ParticleSystem.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "presentation/CameraController.h"
#include "presentation/DayNightController.h"
#include "presentation/MusicController.h"
#include "presentation/ShadowController.h"
#include "presentation/ToggleLight.h"
#include "story/AlertController.h"
#include "story/QuestListener.h"
#include "tutorial/TutorialManager.h"
#include "ui/Journal.h"
#include "ui/UIController.h"
#include "world/ContainerDataHandler.h"
#include "world/EntityController.h"
#include "world/KioskBase.h"
#include "world/KioskController.h"
#include "world/SecretBase.h"
#include "world/SecretController.h"
#include "world/SpawnEntites.h"
#include "world/StashBase.h"
#include "world/StashController.h"

// ---- As the scene is made

std::string SceneController::Problem(const Object*) const {
    // An empty answer means that nothing is wrong. A scene without a combatName passes, since it
    // asks for no battlefield.
    return combatName.empty() || Content::FileOf("scenes", combatName) ? "" : "its battles have no place: there is no " + combatName;
}

// One field serves many places: whoever is met there is as strong, and leaves as much behind, as fits the place that the party came from.
static ClassWide<int> levelOfPlace{1};
// A battlefield reads the shared level and other scenes write it. After a place of level 4, a
// battlefield gets 4, whatever its own field said; a battlefield that comes before any other place
// gets the initial 1.
static void TakeLevel(SceneController& scene) {
    if (scene.IsBattlefield()) scene.sceneLevel = levelOfPlace;
    else levelOfPlace = scene.sceneLevel;
}

void SceneController::Created() {
    SceneController::sceneController = *this;
    sceneManager = object;
    sceneName = World::SceneName();
    TakeLevel(*this);
    useMask = Layers::Named({"Obstructions", "Ceiling"});
    // Exits that were listed by hand win: the container's children are taken when the list is
    // still empty.
    if (exitContainer && exitList.IsEmpty()) exitList.AddAll(exitContainer->Children());
    TakeOthers();
    if (playerController) playerController->StopPlayerMovement(true, true);
    // The steps below use the player, the database and the day and night controller without asking
    // whether they are there, so they must stay behind this check.
    if (!thePlayer) return;                         // no game has begun

    GreetLeader();
    Shown().SetWorldSpeed();
    // ShowMist() reads thisScene, so the record has to be found first.
    FindRecord();
    ShowMist();
    ReconcileFogTiles();
    if (Shown().loadingScreen) Run(HideLoadingScreen());
    Variables().previousScenes.Add(sceneName);
    if (fogBlockerTilemap) fogBlockerTilemap->object.SetActive(true);
    if (Tracker::ST->shadowController) Tracker::ST->shadowController->FindLights();
    dnController->SetSceneType(NameOf(m_locationState));
    TakeTorchAlong();
    HangParticles();
    BringBackHeroes();
    UpdateKiosks();
}

// Copies the shared handles into the scene. It runs before the check for a player, which is why
// the interface and the party are each tested before use.
void SceneController::TakeOthers() {
    const Tracker& all = **Tracker::ST;
    thePlayer = all.player;
    playerController = all.playerController;
    camController = all.cameraController;
    partyController = all.partyController;
    dnController = all.dayNightController;
    database = all.database;
    uiController = all.uiController;
    if (uiController) UI().ReLinkScene();
    if (partyController) playerLevelTotal = partyController->AssessPartyLevelTotal();
}

void SceneController::GreetLeader() {
    PlayerController& leader = *playerController;
    // The leader's own idea of where it stands is brought into line with the player object, which
    // may have been moved since the last scene.
    leader.pos = thePlayer->Position();
    leader.sceneController = *this;
    leader.loadNewArea = loadNewArea;
    leader.findPaths->ReEnable();
    leader.myEntityController->sceneController = *this;
    // Members may lack path finding and are tested for it; the leader is expected to have it.
    for (const Handle<EntityController>& member : partyController->allCharacterControllers) {
        member->sceneController = *this;
        if (member->findPaths) member->findPaths->ReEnable();
    }
}

void SceneController::FindRecord() {
    const List<Ref<SceneBase>>& visited = database->_lookupScene;
    if (Parser::SceneExist(visited, sceneName)) {
        // On a return, the database's record replaces whatever thisScene held. The usual humidity
        // is taken from the scene again, while tempHumidity stays as the record has it, and
        // ShowMist() compares the two.
        thisScene = Parser::GetScene(visited, sceneName);
        thisScene->humidityLevel = humidtyLevel;
        return;
    }
    // A record that the scene brought along is kept and filled in, so that its settings are not
    // lost; otherwise a blank one is made. Either way it joins the visited list, and the next
    // visit takes the branch above.
    if (!thisScene) thisScene = New<SceneBase>();               // some places say how the party rests there
    visited.Add(thisScene);
    thisScene->sceneName = sceneName;
    thisScene->firstTimeLoad = true;
    thisScene->oldSceneGlobalTime = dnController->WorldTime();
}

// The mist hangs as the party left it, and becomes what it usually is here.
void SceneController::ShowMist() {
    const Handle<SpriteRenderer> mist = Shown().fogMaskRenderer;
    if (!mist) return;
    mist->object.SetActive(humidtyLevel > 0);
    if (humidtyLevel > 0) mist->color = {1, 1, 1, humidtyLevel};
    if (thisScene->tempHumidity == thisScene->humidityLevel) return;
    // This overrides the colour set just before. If a known place usually has 0.4 and was left at
    // 0.7, the mist starts with an alpha of 0.7 and InitiateHumidty() is then given 0.4 as its
    // goal.
    mist->color = {1, 1, 1, thisScene->tempHumidity};
    InitiateHumidty(thisScene->humidityLevel, 0.5f);
}

Routine SceneController::HideLoadingScreen() {
    // Two frames pass behind the loading screen before it goes. It is looked up again afterwards,
    // because it may have vanished during the wait.
    co_await EndOfFrame;
    co_await EndOfFrame;
    if (Shown().loadingScreen) Shown().loadingScreen->SetActive(false);
}

// Lit or not, as it was, in the light of this place. Battles let it shine on figures only.
void SceneController::TakeTorchAlong() {
    if (const Handle<PointLight> lamp = Tracker::ST->shadowingLight) lamp->layers = Layers::all;
    ToggleLight& torch = *Tracker::ST->toggleLight;
    // The torch is set to the state it already has, so that this scene's light takes it over
    // without switching it.
    torch.SetTorch(torch.torchStatus, false);
    if (!dialogueOpen && !disableAllClicking && IsOn(Shown().alertScroll)) Shown().alertController->ClickCycle();      // told elsewhere
}

static void Hang(Handle<ParticleSystem>& place, const Handle<ParticleSystem>& particles, Object& camera) {
    // The camera outlives the scene's own particles, so the former ones are destroyed even when
    // this place has none to put there; the slot is then left empty.
    if (place) place->object.Destroy();
    place = particles;
    if (!particles) return;
    // The depth is read before the parent changes and then expressed relative to the camera. With
    // particles at z -5 and an unrotated, unscaled camera at -25, the local z is 20, which keeps
    // them at -5 in the world and centres them in view.
    const float depth = particles->object.Position().z;
    particles->object.SetParent(camera);
    particles->object.SetLocalPosition({0, 0, depth - camera.Position().z});
}

void SceneController::HangParticles() {
    if (!camController) return;
    CameraController& camera = *camController;
    Hang(camera.nightParticles, nightParticles, camera.object);
    Hang(camera.allDayParticles, allDayParticles, camera.object);
    if (nightParticles) {
        // The rate grows from 0 at a sunRotation of 0.8 to 7 at 0.9 and is held within those
        // limits. At 0.84 it is 0.04 * 70 = 2.8, rounded to 3.
        nightParticles->rate = HalfEven(Clamp((dnController->sunRotation - 0.8f) * 70, 0.f, 7.f));
        if (dnController->dayTime) Run(DelayParticleActivation(nightParticles->object));
    }
    if (allDayParticles) Run(DelayParticleActivation(allDayParticles->object));
    if (canRain && Progress().rainTime <= 0 && camera.rainParticles) camera.rainParticles->rate = 0;
}

bool SceneController::Trains(const HeroBase& hero) const {
    // The flag alone is not enough: a post must also name the hero as assigned. BringBackHeroes()
    // relies on this to notice a flag that no post backs up.
    if (hero.atKiosk) for (const Ref<KioskBase>& post : Progress().allKiosks) if (post->characterAssigned == hero.originalName) return true;
    return false;
}

// Heroes who wait for the party stand at their places; those who train are put there by their posts.
void SceneController::BringBackHeroes() {
    if (!spawnEntities) return;
    for (const Handle<Object>& place : characterLocations) {
        // The name of the place is the key to the hero, so a location must be called exactly as
        // the hero is. Unknown heroes, those not waiting and those in training are passed over.
        const Ref<HeroBase> hero = Parser::GetHeroBase(database->_heroBaseCollection, place->name);
        if (!hero || !hero->waiting || Trains(*hero)) continue;
        hero->atKiosk = false;
        spawnEntities->SpawnCharacter(place->name, place->Position());
    }
}

// ---- Before its first frame

void SceneController::Start() {
    inMenu = sceneName == "menu_start";
    inCombat = IsBattlefield();
    // The timers still have to run without a player, or the flags for the first moments would stay
    // set.
    if (!thePlayer) { Run(WithinFirstSecond()); return; }
    GameVariables& game = Variables();
    ReadySticks();
    if (!inMenu && database->introAudioSource) database->introAudioSource->SetEnabled(false);
    CheckForNewTriggers();
    ReadyMusic();
    Shown().ToggleButtonLineup();
    if (!inCombat) GrowPlants(0, false);
    ReadyView();
    if (!inCombat) {
        // The ground is felt 0.4 below the player's position rather than at it.
        playerController->myEntityController->FeelGround(thePlayer->Position() - Vec3(0, 0.4f));
        Journal::CheckQuestAlerts();
    }
    ReadyTitle();
    ActivateMustStones();
    AddDynamicStashes();
    Run(ShowCampStatus());
    // Traits answer to the kind of place: underground they get "onEnterUnderground", elsewhere
    // "dayNightChange". Members without a featController are skipped.
    for (const Handle<CombatController>& member : partyController->allCharacterCC)
        if (member->featController) member->featController->RunTraits(dnController->underGround ? "onEnterUnderground" : "dayNightChange");
    Run(CalculateBonuses());
    ChooseTorchColor();
    for (const Handle<QuestListener>& watcher : game.questListeners) if (watcher) watcher->Run(watcher->TestGoalsIE());
    SetFogTilesIE();
    Run(WithinFirstSecond());
    if (!inCombat) Tracker::ST->spellDetails->AddRuneBindings(false);
    if (game.cheatTeleporting) GoToCheatTarget();
    Shown().SetTutorialState(false);
    if (const Handle<TutorialManager> lessons = Tracker::ST->tutorialManager) lessons->GoOn();
    // Comes after the teleport, so that the trail begins where the leader really ends up.
    RestartTrail();
    // The party stands still here in battle and in camp. In other places FinishedLoading() sets it
    // following later.
    if (inCombat || Camps()) partyController->PartyStop();
    ReadySliders();
}

void SceneController::ReadySticks() {
    if (const Handle<UIJoystickController> pad = Tracker::ST->uiJoystickController) pad->ResetHJoystickHighlights();
    if (!inCombat) Shown().ToggleJoystick(Progress().joystickUse);
    const Handle<InteractionJoystick> disc = Shown().interactionJoystick;
    // A disc that is not in use has nothing to cleanse or close.
    if (!disc || !disc->interactionJoystickInUse) return;
    disc->CleanseInteraction();
    disc->CloseDisc();
}

void SceneController::CheckForNewTriggers() {
    const Handle<Object> triggers = containerDataHandler ? containerDataHandler->triggerContainerTransform : Handle<Object>();
    if (!triggers) return;
    // The list of known names may not exist yet in a record, and Contains() below needs one.
    if (!thisScene->_lookup_existingTriggerNames) thisScene->_lookup_existingTriggerNames = newList;
    for (const Handle<Object>& trigger : triggers->Children())
        if (!thisScene->_lookup_existingTriggerNames.Contains(trigger->name)) {
            // Two lists are kept: names seen at some time, and names that count as active. A
            // trigger enters the second at its first sighting alone, so one that was later taken
            // off that list does not come back on the next visit. One that was inactive at first
            // sight is known but not active.
            if (trigger->IsActive()) thisScene->_lookup_triggerNames.Add(trigger->name);
            thisScene->_lookup_existingTriggerNames.Add(trigger->name);
        }
}

// What the story once put in the place of the scene's own music plays on.
void SceneController::ReadyMusic() {
    if (!musicController) return;
    MusicController& music = *musicController;
    // Gives nothing when no name is recorded, when the name is that of the scene's own piece, or
    // when no clip bears it. In all three cases the music is left as it is.
    const auto pieceCalled = [&](const std::string& name, const Ref<Clip>& own) -> Ref<Clip> {
        if (name.empty() || (own && own->name == name)) return nullptr;
        return Named::Last(music.audioClips, &Clip::name, name);
    };
    if (music.dayMusicClip && music.dayMusicClipOriginal) if (const Ref<Clip> piece = pieceCalled(thisScene->dayClipName, music.dayMusicClipOriginal)) music.SwapDayMusic(piece);
    if (const Ref<Clip> piece = pieceCalled(thisScene->nightClipName, music.nightMusicClipOriginal)) music.SwapNightMusic(piece);
    // The track is chosen after the swaps, so that the choice falls on the replaced pieces.
    music.ChooseDayOrNightTrack(false);
}

void SceneController::ReadyView() {
    Shown().SetWorldSpeed();
    dnController->SetSunColor();
    if (!camController) return;
    camController->ReApplyRenderTexture();
    if (camController->lightRenderMaterial->GetFloat("_DarkenEntities") == 1) {        // a curse that the party left behind
        TriggerCurse(false, false);
        // Ending the curse is followed by setting the scene type anew, so that the light fits this
        // place again.
        dnController->SetSceneType(NameOf(m_locationState));
    }
    camController->lightRenderMaterial->SetFloat("_AmIInCombat", inCombat && dnController->underGround ? 1 : 0);
}

void SceneController::ReadyTitle() {
    GameVariables& game = Variables();
    // Letters of an earlier title may still hang in the holder. Coming out of a battle shows no
    // title, since the party has merely returned; the flag is cleared in any case and so serves
    // for one arrival.
    RemoveTitle();
    if (titlePopUp && !game.exitingCombat) Run(AnimateSceneName(sceneTitle));
    game.exitingCombat = false;
}

void SceneController::AddDynamicStashes() {
    const Handle<Object> origin = Content::Template("Prefabs/Items/buried_stash_1");
    if (!origin) return;
    const List<Ref<StashBase>>& stashes = thisScene->sceneStashes;
    // Goes backwards because records are removed on the way. Taking out index 1 of three moves the
    // last one to 1, but that one has already been handled.
    for (int i = stashes.Count() - 1; i >= 0; --i) {
        const Ref<StashBase> record = stashes[i];
        if (!record->temporary) continue;
        const Handle<Object> stash = origin->Copy(Vec3(record->myXLoc, record->myYLoc));
        stash->name = Parts(record->stashName)[0];
        stash->SetParent(stashContainer);
        StashController& container = *stash->Get<StashController>();
        // Name, parent and this flag are set before Created() is called by hand, so that it finds
        // them in place. Whether the stash holds anything is asked afterwards, of the record that
        // the container then has.
        container.stashBase->noAwakeUntilReady = false;
        container.Created();
        if (!container.stashBase->empty && !container.stashBase->myItems.IsEmpty()) continue;
        // An emptied stash loses both its object and its record, and so is not made again on the
        // next visit.
        stash->Destroy();
        stashes.RemoveAt(i);
    }
}

void SceneController::RegisterSecrets() {
    for (const Handle<Object>& secret : secretContainer->Children()) {
        SecretController& controller = *secret->Get<SecretController>();
        // Scene and controller share one record object, so a change by the controller shows in the
        // scene's list. A secret met for the first time lends its own record to that list; a
        // second one of the same name gets the first one's record.
        if (const Ref<SecretBase> known = Named::First(thisScene->sceneSecrets, &SecretBase::secretName, secret->name)) controller.thisSecret = known;
        else {
            controller.thisSecret->secretName = secret->name;
            thisScene->sceneSecrets.Add(controller.thisSecret);
        }
    }
}

Routine SceneController::ShowCampStatus() {
    co_await EndOfFrame;
    const List<Ref<Sprite>>& pictures = Tracker::ST->toggleLight->campSprites;
    const int status = int(thisScene->m_CampStatus);
    // The row of buttons may be too short to hold the camp's, and the status must have a picture;
    // otherwise the button keeps the one it has.
    if (Shown().buttonLineUp.Count() > FieldRow::Camp && status < pictures.Count())
        if (const Handle<Image> button = Shown().buttonLineUp[FieldRow::Camp]->Get<Image>()) button->sprite = pictures[status];
}

Routine SceneController::CalculateBonuses() {
    // Waits a frame, then works out the bonuses before the slider and icons are refreshed, since
    // these should show the new values.
    co_await NextFrame;
    partyController->CalculateAllEquipmentBonuses();
    Shown().UpdateStatSlider();
    Shown().UpdateIconColors();
}

Color SceneController::ChooseTorchColor() {
    ToggleLight& torch = *Tracker::ST->toggleLight;
    return torch.lightColor = torch.torchStatus ? torchColor : noTorchColor;
}

void SceneController::GoToCheatTarget() {
    // Cleared before the search, so that a missing target does not leave the request standing for
    // the next scene.
    Variables().cheatTeleporting = false;
    const Handle<Object> target = Object::FindActive("TeleportHere");
    if (!target) return;
    // The player's own z is kept and x and y come from the target. For a target at (10, 4) the
    // camera goes to (10.5, 4.25, -25).
    const Vec3 place{Vec2(target->Position()), thePlayer->Position().z};
    thePlayer->SetPosition(place);
    playerController->pos = place;
    if (camController) camController->object.SetPosition({place.x + 0.5f, place.y + 0.25f, -25});
}

void SceneController::RestartTrail() {
    PlayerController& leader = *playerController;
    // Points from the former scene mean nothing here, so the trail starts again with the one point
    // where the leader stands, and the measured distance from zero.
    leader.followList.Clear();
    leader.followList.Add(thePlayer->Position());
    leader.distanceChecker = 0;
    leader.lastPos = thePlayer->Position();
}

void SceneController::ReadySliders() {
    GameVariables& game = Variables();
    // The list is shared and outlasts the scene, so the old sliders are destroyed before it is
    // filled again. Some may be gone already.
    for (const Handle<Slider>& old : game.kioskSliders) if (old) old->object.Destroy();
    game.kioskSliders.Clear();
    if (!game.kioskSlider || !camController) return;
    for (const Handle<KioskController>& post : allKiosks) {
        if (!post) continue;
        const Handle<Object> made = game.kioskSlider->object.Copy(game.kioskSliderHolder);
        // Sliders lie on the screen while posts stand in the world, which is why none are made
        // without a camera.
        made->SetPosition(camController->thisCamera->WorldToScreen(post->object.Position()));
        made->SetLocalScale({1, 0.25f, 1});
        made->SetActive(true);
        post->mySlider = made->Get<Slider>();
        game.kioskSliders.Add(post->mySlider);
        // The slider has to be stored with its post first, for the progress to have somewhere to
        // appear.
        ShowProgress(*post->kioskBase);
    }
}

// A word that names no LocationState changes nothing. The day and night controller is not told
// from here.
void SceneController::SetSceneType(const std::string& sceneState) { if (const auto kind = ValueOf<LocationState>(sceneState)) m_locationState = *kind; }

// ---- When everybody is there

void SceneController::FinishedLoading() {
    finishedLoading = true;
    GameVariables& game = Variables();
    if (game.allDied) {
        partyController->SetPartyHealth(0.05f, false, true, true);
        // Cleared before the save is loaded, so that the next scene to finish does not take this
        // branch again. The rest is left out, as this scene is about to be replaced.
        game.allDied = false;
        database->LoadLastSave();
        return;
    }
    if (game.myVariables->savedInCamp) RestoreCamp();
    else if (!inCombat && !Camps()) partyController->PartyFollow();       // only now the monsters are there, from whom it keeps away
    if (playerController) playerController->distanceThreshold = 0.25f;
}

void SceneController::RestoreCamp() {
    ToggleLight& camp = *Tracker::ST->toggleLight;
    playerController->combatSafety = 99;
    partyController->instantSpread = true;
    // The resting state is set to None before the camp fire is toggled, and the party is stopped
    // last, once the camp stands.
    camp.GoOnTo(ToggleLight::Rest::None);
    camp.ToggleCampFire();
    partyController->PartyStop();
}
