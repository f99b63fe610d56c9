/*
 * Runs a lesson as a row of steps, each with a line that is typed out, taken down and said again
 * until the step is done. Activate finds the player's record and enters BeginAt, through which
 * CycleTutorial moves on as well; Update then decides each frame whether to end, advance, wait or
 * speak. BeginAt and End copy currentIndex into tutorialBase, so FindRecord has to run before
 * them. An index equal to the number of steps means that the lesson is over.
 */
#include "tutorial/TutorialController.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/Named.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PlayerController.h"
#include "input/BinaryChoiceController.h"
#include "input/ButtonNames.h"
#include "input/UIJoystickController.h"
#include "lifecycle/Database.h"
#include "platform/Label.h"
#include "platform/Locales.h"
#include "platform/Time.h"
#include "platform/Unicode.h"
#include "presentation/SoundController.h"
#include "story/TriggerController.h"
#include "text/LocalizationHelper.h"
#include "tutorial/TutorialBase.h"
#include "tutorial/TutorialManager.h"
#include "tutorial/TutorialObject.h"
#include "ui/UIState.h"
#include "world/SceneController.h"

DESCRIBE(TutorialController);

static TutorialManager& Panel() { return *Tracker::ST->tutorialManager; }

bool TutorialController::IsOver() const { return currentIndex >= tutorialObject.Count(); }
// Does not check the index, so IsOver has to be asked first wherever the lesson may have ended.
TutorialObject& TutorialController::Step() const { return *tutorialObject[currentIndex]; }

Handle<CombatCycler> TutorialController::Battlefield() {
    // The lesson about battles is known only by its first place in uiTutorials, so that order must
    // be kept. Other lessons get null here, which makes CloseField do nothing.
    const bool isAboutBattles = Panel().uiTutorials.IndexOf(*this) == 0;
    return isAboutBattles && Scene().inCombat ? Shown().combatCycler : nullptr;
}

// ---- Beginning and end

// Panels are taught in many scenes, and in many games: the record is that of the present one.
void TutorialController::FindRecord() {
    // The name of the object is the key of the record: once renamed, a lesson no longer finds its
    // old progress.
    thisTutorialName = object.name;
    const Ref<SceneBase> scene = Scene().thisScene;
    if (scene && !scene->tutorialBases) scene->tutorialBases = newList;
    tutorialBase = scene ? Named::First(scene->tutorialBases, &TutorialBase::thisTutorialName, thisTutorialName) : nullptr;
    if (tutorialBase) return;
    tutorialBase = New<TutorialBase>();
    tutorialBase->thisTutorialName = thisTutorialName;
    // Without a scene the new record is held by this lesson alone.
    if (scene) scene->tutorialBases.Add(tutorialBase);
}

void TutorialController::Activate() {
    FindRecord();
    object.SetActive(true);
    Panel().activeTutorial = *this;
    // With 5 steps, a record of 3 goes on at 3, and a record of 5 starts again at 0.
    BeginAt(tutorialBase->currentIndex < tutorialObject.Count() ? tutorialBase->currentIndex : 0);
}

void TutorialController::ActivateAnew() {
    FindRecord();
    tutorialBase->currentIndex = 0;
    Activate();
}

void TutorialController::End() {
    TakeDown();
    tutorialBase->currentIndex = currentIndex = tutorialObject.Count();
    object.SetActive(false);
    if (myTrigger) myTrigger->object.SetActive(false);
    Panel().TakeBack(*this);
    SceneController& scene = Scene();
    scene.inTutorial = scene.inUITutorial = false;
    const Handle<CombatCycler> battle = Battlefield();
    // Outside the battle lesson the clicking flags are left as they are.
    if (!battle) return;
    OpenField(*battle);
    scene.disableAllClicking = scene.disableUIClicking = scene.clickingDeactivated = false;
}

void TutorialController::Hold() {
    TakeDown();
    // The step stays the same, but its first wait starts over.
    countDown = Step().initialStartTime;
}

// Also with its scene
void TutorialController::Disabled() {
    // Tracker may already be gone when this is switched off along with its scene, so Panel()
    // cannot be used here.
    const Handle<TutorialManager> panel = Tracker::ST ? Tracker::ST->tutorialManager : nullptr;
    if (panel && panel->activeTutorial == *this) panel->ResetTutorialbjects();
}

// ---- Steps

void TutorialController::CycleTutorial() {
    // Comes first, since its StopAll would also end the routine that BeginAt may start.
    TakeDown();
    BeginAt(currentIndex + 1);
}

void TutorialController::BeginAt(int step) {
    // Passes over steps meant for a controller when none is in use. IsOver is tested before
    // Step(), so a run of such steps at the end finishes the lesson instead of reading past the
    // list.
    for (currentIndex = step; !IsOver() && Step().controllerOnly && !Saved().usingController;) ++currentIndex;
    tutorialBase->currentIndex = currentIndex;
    Variables().tutorialObject = {};
    if (IsOver()) return End();
    countDown = Step().initialStartTime;
    Scene().inUITutorial = Step().inUITutorial;
    CloseField();
    Step().ReWake();
    if (Step().waitForCombatAction) Run(PrepareForPlayerInteraction());
}

void TutorialController::Update() {
    if (IsOver() || Panel().activeTutorial != *this) return;
    if (!IsWanted()) return End();
    const bool waits = MustWait();
    // HasBeenSaid also moves the clocks. It is asked only when nothing has to wait, and that is
    // what makes them stand still.
    if (Panel().HasConfirmed() || Step().IsFulfilled() || (!waits && HasBeenSaid())) return CycleTutorial();
    if (Step().keepUpdated) Step().KeepUpdated();
    // After a change of language the line is said again from its start in the new one.
    if (running && language_ != Locales::Selected().code) {
        TakeDown();
        Say();
    }
    Panel().ShowStep(Step(), running && !waits);
}

// Whoever puts the lesson away with its panel, or wins the battle that it is about, has learned enough.
bool TutorialController::IsWanted() {
    const Handle<CombatCycler> battle = Battlefield();
    return !(battle && battle->roundOverPreEmpt) && Step().HasItsPlace();
}

bool TutorialController::MustWait() const {
    const UIState& shown = Shown();
    const SceneController& scene = Scene();
    const bool isPanelOpen = shown.aMenuIsOpen() || IsOn(shown.characterCreationUI);
    if (Tracker::ST->binaryChoiceController->object.IsActive() || IsOn(Tracker::ST->deathScreen)) return true;
    // The reverse of a lesson about the world: a step about panels waits until one is open.
    if (Step().inUITutorial) return !isPanelOpen;
    if (Variables().chatIE.IsRunning()) return true;            // somebody speaks, or will go on when the panel is closed
    const bool isBusy = !scene.TakesClicks() || Leader().enteringBattle;
    // In a battle, blocked clicks do not hold the line back, but an open panel or a stopped clock
    // still does.
    return isPanelOpen || shown.aFloatingMenuIsOpen || Time::scale == 0 || scene.dialogueOpen || (isBusy && !scene.inCombat);
}

// ---- The line

// True when it has been up for its time, and once is enough.
bool TutorialController::HasBeenSaid() {
    countDown -= Time::realFrame;
    removeTextCountdown -= Time::realFrame;
    if (!running) {
        // countDown keeps running while the line is up. With a repeatTime of 15 and the usual 10
        // seconds of showing, the line is gone for 5 seconds before it is said again; with a
        // repeatTime below 10 it returns at once.
        if (countDown <= 0) Say();
        return false;
    }
    if (removeTextCountdown > 0) return false;
    TakeDown();
    return Step().cycleOnRepeat;
}

void TutorialController::Say() {
    const TutorialObject& step = Step();
    const Database& device = Saved();
    running = true;
    language_ = Locales::Selected().code;
    countDown = step.repeatTime;
    removeTextCountdown = timeBeforeRemoveText;
    // On Android the controller's line is not used, even when buttons are. A line for a device
    // that was left empty falls back to the common one.
    if (Tracker::ST->uiJoystickController->IsPlayedByButtons() && !device.onAndroid && !step.controllerDialogue.empty()) Run(AnimateText(step.controllerDialogue, "controller"));
    else if (device.onAndroid && !step.androidDialogue.empty()) Run(AnimateText(step.androidDialogue, "android"));
    else Run(AnimateText(step.dialogue, "dialogue"));
}

void TutorialController::TakeDown() {
    // The typing has to end before the panel is reset, or it would go on writing into the box.
    StopAll();
    running = false;
    // Another lesson may have taken the panel by now, and its line must stay.
    if (Panel().activeTutorial == *this) Panel().ResetTutorialbjects();
}

static std::string Replaced(std::string text, std::string_view what, const std::string& with) {
    // The search goes on behind the inserted text. AnimateText puts in a text that contains the
    // one it looks for, so starting again at the same place would never end. An empty search text
    // would be found everywhere and is ruled out.
    for (std::size_t at = text.find(what); !what.empty() && at != text.npos; at = text.find(what, at + with.size())) text.replace(at, what.size(), with);
    return text;
}

// The whole line stands there from the start, faintly, so that no word jumps to the next line. What has been typed shines, and so does
// whatever repeats it.
Routine TutorialController::AnimateText(std::string strComplete, std::string textType) {
    const Handle<TutorialObject> step = Step();
    TextGraphic& box = Panel().BoxFor(*step);
    std::string line = ButtonNames::FillIn(LocalizationHelper::GetTutorialLine(step, strComplete, textType, "Tutorial_Main"));
    // If no hero matches, the "@" stays in the line.
    if (const Ref<HeroBase> hero = Named::First(Saved()._heroBaseCollection, &HeroBase::originalName, step->characterReference))
        line = Replaced(line, "@", hero->ShownName());
    box.text = line;
    Shown().FixCJKWrapping(box);
    // Read back because the wrapping may have changed the text; what is typed has to match it
    // letter by letter.
    line = box.text;
    SoundController& sounds = Sounds();
    if (step->playSound) sounds.Play(step->playSound);

    // Split into characters instead of bytes, so that no letter is cut in half while typing.
    const std::u32string letters = Unicode::Characters(line);
    std::string typed;
    for (std::size_t i = 0; i < letters.size(); ++i) {
        while (MustWait()) co_await EndOfFrame;
        typed += Unicode::Text(letters.substr(i, 1));
        co_await RealSeconds(0.0125f);
        // Built from the unmarked line each time, so the colour marks do not pile up.
        box.text = Replaced(line, typed, "<color=#ffffff>" + typed + "</color>");
        if (letters[i] == U'.' || letters[i] == U'!') co_await RealSeconds(0.25f);
        else if (i % 2 == 0) sounds.Play(sounds.dialogueSounds, step->dialogueSound, 0.1f);
    }
}

// ---- In battles

// The field is closed between two steps, so that no press for the last one does something in the next.
void TutorialController::CloseField() {
    const Handle<CombatCycler> battle = Battlefield();
    if (!battle) return;
    battle->testing = true;
    // Only the fighter whose turn it is gets blocked here, while OpenField releases them all.
    if (battle->currentEntityController) battle->currentEntityController->overrideMouse = true;
}

// Whose turn it was when the field was closed may have acted since.
void TutorialController::OpenField(CombatCycler& battle) {
    battle.testing = false;
    for (const Handle<CombatController>& fighter : battle.allCombatController) if (fighter) fighter->overrideMouse = false;
}

Routine TutorialController::PrepareForPlayerInteraction() {
    co_await RealSeconds(0.5f);
    const Handle<CombatCycler> battle = Battlefield();
    // The battle may have ended during the half second, or nobody may be at turn; then there is
    // nothing to wait for and the whole lesson ends.
    if (!battle || !battle->currentEntityController) {
        End();
        co_return;
    }
    OpenField(*battle);
    Scene().disableAllClicking = Scene().clickingDeactivated = false;
}
