/*
 * Makes a way out usable, either to another spot of the same scene or, if levelName is set, into
 * another scene. A press reaches Use, which passes it through refusals, a closed door, required
 * items and an optional question before MoveInside or LeaveScene acts. CheckDistToExit gives the
 * distance and also leaves in hit_ what the line to the exit meets, which LeaveScene depends on.
 * Once a scene change has begun, loadScene makes IsRefused turn down further presses, except
 * during the intro.
 */
#include "exploration/LoadNewArea.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/BinaryChoiceController.h"
#include "input/FixedJoystick.h"
#include "lifecycle/Database.h"
#include "magic/SpellDetails.h"
#include "platform/Content.h"
#include "platform/AudioSource.h"
#include "platform/Clip.h"
#include "platform/NumberText.h"
#include "presentation/CameraController.h"
#include "presentation/DayNightController.h"
#include "presentation/MusicController.h"
#include "presentation/SoundController.h"
#include "rules/Belongings.h"
#include "rules/EntityStats.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "story/TriggerController.h"
#include "text/LocalizationHelper.h"
#include "ui/MapController.h"
#include "ui/UIState.h"
#include "world/ContainerDataHandler.h"
#include "world/DoorBase.h"
#include "world/DoorController.h"
#include "world/SceneController.h"
#include "world/SecretController.h"

DESCRIBE(LoadNewArea, ActivateOnMouseDown);

// An empty text means that all is well. Exits without a level name stay within the scene and need
// no scene file.
std::string LoadNewArea::Problem(const Object*) const { return levelName.empty() || Content::FileOf("scenes", levelName) ? "" : "it leads nowhere: there is no place " + levelName; }

LoadNewArea::LoadNewArea() : thisExit(New<ExitBase>()) {}

void LoadNewArea::Created() {
    checkMask = Layers::Named({"ExitLayers"});
    const Handle<SceneController> scene = SceneController::sceneController;
    // Exits within the scene get no entry in the scene's list.
    if (levelName.empty() || !scene || !scene->thisScene) return;
    const Vec3 place = object.Position();
    // The name is built from target and position, so two exits to the same level remain distinct:
    // "Cave" at (12, 7) becomes "Cave/12/7".
    thisExit->exitName = levelName + "/" + NumberText(place.x) + "/" + NumberText(place.y);
    thisExit->exitX = place.x;
    thisExit->exitY = place.y;
    const List<Ref<ExitBase>>& known = scene->thisScene->exitNames;
    // If the scene's record already knows this exit, that entry is used in place of the new one.
    // Coming back to a scene thus adds no duplicate, and what the entry holds is kept.
    for (int i = known.Count() - 1; i >= 0; --i) if (known[i]->exitName == thisExit->exitName) { thisExit = known[i]; return; }
    known.Add(thisExit);
}

float LoadNewArea::CheckDistToExit() {
    // Without a collider the distance counts as 0, so the exit is within reach from anywhere, and
    // hit_ is left alone.
    if (!colliderName) return 0;
    const Vec2 leader = Tracker::ST->player->Position(), exit = colliderName->object.Position();
    const auto hit = Physics::Line(leader, exit, checkMask);
    // A line that meets nothing gives an empty handle, unless the leader stands on the exit
    // itself: then the exit's own collider counts as met.
    hit_ = hit ? Handle<Collider>(hit->collider) : SamePlace(leader, exit) ? colliderName : Handle<Collider>();     // nothing is between
    return Distance(leader, exit);
}

// ---- Pressed

bool LoadNewArea::IsRefused() const {
    const UIState& shown = Shown();
    if (IsOn(shown.dialogueScroll) || shown.talking || shown.stashIsOpen || Tracker::ST->spellDetails->castingSpell || shown.consuming) return true;
    if (shown.skillAbilitySpellButtonHolder && shown.skillAbilitySpellButtonHolder->ChildCount() > 0) return true;
    if (shown.screenIsCoveredByMenu || shown.aFloatingMenuIsOpen || Party().spreading || Camps()) return true;
    const PlayerController& leader = Leader();
    if (leader.enteringBattle || SceneController::sceneController->searching) return true;    // nobody walks out of a battle that has begun, nor away from the digging dog
    // LeaveScene sets loadScene, so a second press while the new scene loads does not start the
    // change again.
    return loadScene && !Saved().runningIntro;
}

// A lamp that lights up by the way out is seen first: whatever it gives would stay behind.
void LoadNewArea::OnMouseDown() { if (Scene().TakesClicks() && CheckDistToExit() <= rangeToClick) Use(); }

void LoadNewArea::Use() {
    if (IsRefused()) return;
    // A shut door takes the press for itself, and the way behind it needs another one. A destroyed
    // door, or one marked staysOpen, does not hold anybody up.
    if (doorController && !doorController->doorBase->open && !doorController->doorBase->destroyed && !doorController->staysOpen) return doorController->OnMouseDown();
    Variables().tutorialObject = object;
    // The order matters: whoever lacks an item is told at once and is not first asked whether to
    // go.
    if (!MayPass() || !IsAgreed()) return;
    if (const Handle<Object> way = Tracker::ST->mapController->waypointIndicator) way->SetActive(false);
    if (levelName.empty()) MoveInside();
    else LeaveScene();
}

// Whoever lacks what it takes is told so, and stays; likewise where there is no place to go to.
bool LoadNewArea::MayPass() const {
    std::string missing;
    // Each missing item overwrites the one before, so the message names the last: with "Rope" and
    // "Lamp" both lacking, it speaks of "Lamp".
    for (const std::string& item : itemReqToPass) if (!item.empty() && !Belongings::Find(item)) missing = item;
    if (missing.empty() && (levelName.empty() || CanLoad(levelName))) return true;
    if (missing.empty()) Variables().WarnParty("Something Prevents You From Passing Through");
    else Variables().WarnParty(LocalizationHelper::GetPopUpMessage("PassNeeds", "Only with this: {0}", {LocalizationHelper::GetItemInfo(missing, "ItemInfo_Main")}));
    PlayerController& leader = Leader();
    leader.StopPlayerMovement(false, false);
    // Both dampers are set together with the stop, as the press that led to the refusal may still
    // be held.
    leader.clickDamper = leader.upClickDamper = 15;
    return false;
}

// While the question is open, only its yes leads here. What it was about may be gone by then, like a bed with its moon.
bool LoadNewArea::IsAgreed() {
    if (question.empty()) return true;
    BinaryChoiceController& choice = *Tracker::ST->binaryChoiceController;
    // The first pass asks and returns false, which ends Use. The yes comes in by a second pass
    // through Use, with all earlier checks made again, and finds the question still open.
    if (choice.object.IsActiveInScene()) return object.IsActiveInScene();
    Leader().StopPlayerMovement(false, false);
    Tracker::ST->floatingTrigger->inputGameObject = object;
    choice.Ask(LocalizationHelper::GetPopUp(question, "PopUps_Main"), "LoadNewArea");
    return false;
}

void LoadNewArea::ActivateOnMouseDown() {
    // An open character selection could otherwise be among the things for which IsRefused turns
    // the press down.
    Party().CloseCharacterSelect();                                 // before it may be refused
    Use();
}

// The leader walks up to rangeToClick and then presses on this same exit, so a press from afar
// ends in the same checks as one from nearby.
void LoadNewArea::SendLeader() { Leader().GoAndUse(object, rangeToClick, PlayerController::PressOn(Handle<LoadNewArea>(*this))); }

void LoadNewArea::OnMouseUp() {
    PlayerController& leader = Leader();
    if (IsOn(Shown().characterCreationUI) || !Scene().TakesClicks()) return;
    leader.actionWalkLock = false;
    // An exit without a collider gets a reach of a million units, in effect no limit, in keeping
    // with the distance of 0 it reports.
    if (leader.IsSentTo(object, colliderName ? rangeToClick : 1e6f)) SendLeader();
}

// ---- Within the scene

void LoadNewArea::PlaySound() const {
    SoundController& sounds = Sounds();
    sounds.Play(sounds.exitSounds, mySound);
}

void LoadNewArea::MoveInside() {
    PlayerController& leader = Leader();
    // The target has whole coordinates and no depth of its own, so the leader's present depth is
    // kept.
    const Vec3 place{float(playerNewLocX), float(playerNewLocY), leader.object.Position().z};
    Variables().StartFogDetectionFromSecure(3, 0, 0.01f, place);
    PutLeader(place);
    leader.StopPlayerMovement(false, false);
    leader.clickDamper = leader.upClickDamper = 15;         // the press that led here is not over yet
    PlaySound();
    // Called after the leader has been moved, so that the party follows to the new place and not
    // to the old one.
    Party().PartyFollow();
}

// ---- Into another scene

static void RememberMusic(const SceneController& scene) {
    if (!scene.musicController) return;
    const MusicController& music = *scene.musicController;
    // The name of the original clip is stored, not that of the clip now in the source, which may
    // be another one for the moment. Where either is missing, the stored name stays as it was.
    const auto remember = [](const Handle<AudioSource>& source, const Ref<Clip>& original, std::string& name) { if (source && source->clip && original) name = original->name; };
    remember(music.dayMusicSource, music.dayMusicClipOriginal, scene.thisScene->dayClipName);
    remember(music.nightMusicSource, music.nightMusicClipOriginal, scene.thisScene->nightClipName);
}

static void EndSceneEffects() {
    // The loop walks a copy, so it does not matter if ending an effect alters the list itself.
    // Effects without clearAfterEachScene go along into the next scene.
    for (const Handle<StatChange>& effect : Variables().globalStatChangesList.Copy())
        if (effect && effect->SB->clearAfterEachScene) effect->ReturnStatsToNormal();
}

// Those who belong to the party come along when it leaves, wherever they wait or train.
static void BringWaitingHeroes(const SceneController& scene) {
    const Handle<Object> holder = scene.containerDataHandler->heroContainerTransform;
    if (!holder) return;
    const List<Handle<Object>> heroes = holder->Children();
    for (int i = heroes.Count() - 1; i >= 0; --i) {
        const Handle<EntityStats> stats = heroes[i]->Get<EntityStats>();
        const Ref<HeroBase> hero = stats ? stats->heroBase : nullptr;
        // Only heroes who cannot be dismissed are fetched, and only if they wait or are at a
        // kiosk. All others in the holder stay behind with the scene.
        if (hero && !hero->canBeDismissed && (hero->waiting || hero->atKiosk)) Party().TakeBack(heroes[i]->name);
    }
}

void LoadNewArea::LeaveScene() {
    if (secretController) secretController->SecretFound();
    PlayerController& leader = Leader();
    leader.upClickDamper = 2;
    if (SpellDetails& spells = *Tracker::ST->spellDetails; spells.usingArcaneSight) {
        spells.arcanSightIE.Stop();
        spells.EndArcaneSight();
    }
    // Called for hit_, not for the distance: a press through ActivateOnMouseDown or without a
    // range check would otherwise be judged by an old result.
    CheckDistToExit();
    if (colliderName && hit_ != colliderName) return;               // something else stands between
    SceneController& scene = **SceneController::sceneController;
    UIState& shown = Shown();
    DayNightController& clock = Clock();
    clock.waitingShops.Clear();
    // The triggers run while the old scene is still there, before the loading screen is shown and
    // the load begins. The own trigger's object is switched on first.
    if (myTrigger) {
        myTrigger->object.SetActive(true);
        myTrigger->TriggerInitiate();
    }
    for (const Handle<TriggerController>& trigger : myTriggers) if (trigger) trigger->TriggerInitiate();
    if (shown.shopTab) shown.shopTab->SetActive(false);
    Variables().passThroughScene = true;
    ReleasePendingLoad();
    if (shown.loadingScreen) shown.loadingScreen->SetActive(true);
    LeaveRecord();
    Variables().EndChatter();                                       // it was about this place
    leader.petController = {};
    RememberMusic(scene);
    EndSceneEffects();
    // The heroes are looked up in the scene being left, so this has to come before the next one is
    // loaded.
    BringWaitingHeroes(scene);
    scene.withinFirstSecond = true;
    loadlevelNonAsync(levelName);
    PlaySound();
    // These coordinates belong to the scene being loaded, not to the one the leader is leaving.
    PutLeader({float(playerNewLocX), float(playerNewLocY), leader.object.Position().z});
    clock.SetSceneType(NameOf(m_locationState));
    loadScene = scene.playerIsReady = true;
    shown.shopTabActive = false;
    leader.fixedJoystick->SimulatePointerUp();
    leader.fixedJoystick->ResetJoystick();
    Tracker::ST->cameraController->ReApplyRenderTexture();
    Saved().autoSave = true;
}
