/*
 * Shows the lines of lessons on a shared panel and keeps track of which lesson is running and
 * which one waits behind it. ShowStep picks one of three boxes for a step and then has Point lay
 * out circle, arrow and drag demonstration from the present positions. A lesson about a panel puts
 * the running one on hold, and TakeBack makes that one active again. A press of the accept button
 * is only noted in hasConfirmed_, to be used up by the next HasConfirmed or dropped by
 * ResetTutorialbjects.
 */
#include "tutorial/TutorialManager.h"
#include "core/GameVariables.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "input/ButtonLists.h"
#include "input/Navigation.h"
#include "input/UIJoystickController.h"
#include "lifecycle/Database.h"
#include "platform/Label.h"
#include "platform/Preferences.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "presentation/CameraController.h"
#include "tutorial/ButtonBlinker.h"
#include "tutorial/DragSimulator.h"
#include "tutorial/TutorialBase.h"
#include "tutorial/TutorialController.h"
#include "tutorial/TutorialObject.h"
#include "ui/UIState.h"
#include "world/ContainerDataHandler.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

DESCRIBE(TutorialManager, LaunchSkillsTutorial, LaunchAbSpellTutorial, LaunchEquipmentTutorial, LaunchFormationTutorial, Accept, EndTutorial);

// Stores one flag for each part, in the order in which ReActivate lists them, so the two lists
// must be changed together. A missing part is stored as not seen, which keeps the places aligned.
// A second call before ReActivate would record the parts as already hidden.
void TutorialManager::DeActivate() {
    remembered_.clear();
    for (const Handle<Graphic>& part : std::initializer_list<Handle<Graphic>>{displayText, remarkBackdrop, speakerImage, uiPointer, uiCircle}) {
        remembered_.push_back(part && part->IsEnabled());
        if (part) part->SetEnabled(false);
    }
}

// Before the first DeActivate remembered_ is empty, and nothing is touched.
void TutorialManager::ReActivate() {
    const Handle<Graphic> parts[] = {displayText, remarkBackdrop, speakerImage, uiPointer, uiCircle};
    for (std::size_t i = 0; i < remembered_.size(); ++i) if (parts[i]) parts[i]->SetEnabled(remembered_[i]);
}

// ---- The line that is up

int TutorialManager::PlaceOf(const TutorialObject& step) const { return step.inUITutorial ? 2 : Scene().inCombat ? 1 : 0; }
// The place is also the index of the backdrop in ShowStep. A step about a panel is always 2, even
// in combat.
TextGraphic& TutorialManager::BoxFor(const TutorialObject& step) const { return *std::array{displayText1, displayText2, displayText3}.at(std::size_t(PlaceOf(step))); }

void TutorialManager::ShowStep(const TutorialObject& step, bool isSeen) {
    if (!isSeen) return ResetTutorialbjects();
    const std::array backdrops{textBackdrop, textBackdrop2, textBackdrop3};
    const int place = PlaceOf(step);
    for (int i = 0; i < int(backdrops.size()); ++i) backdrops.at(std::size_t(i))->SetActive(i == place);
    const Handle<Object> corner = backdrops.at(std::size_t(place))->Child("Corner");
    // There is one set of buttons for all three boxes, so it moves along. It is only moved if the
    // box has changed since the last call.
    if (!(buttons->Parent() == corner)) buttons->SetParent(corner, false);
    acceptButton->object.SetActive(step.showAcceptButton);
    // A remark may have been up: lessons write into their own boxes, so its text and backdrop go.
    displayText->SetEnabled(false);
    remarkBackdrop->SetEnabled(false);
    speakerImage->SetEnabled(place == 0);
    // The first hero's first sprite stands in for a missing picture, so there must be a hero with
    // a sprite.
    if (place == 0) speakerImage->sprite = step.characterImage ? step.characterImage : Party().allCharacterControllers[0]->mySprites[0];
    const bool usesPad = Saved().usingController && !step.controllerDialogue.empty();
    // With 0 and 2 in helpersByIndex the first and third pictures are shown, but only if the words
    // for pads are in use too. All others are hidden.
    for (int i = 0; i < allHelpers.Count(); ++i) Show(allHelpers[i], usesPad && step.helpersByIndex.Contains(i));
    Point(step);
    object.SetActive(true);
}

// A remark may be made there meanwhile.
void TutorialManager::ResetTutorialbjects() {
    for (const Handle<Object>& part : {textBackdrop, textBackdrop2, textBackdrop3, slideHolder, Handle<Object>(uiPointer->object), Handle<Object>(uiCircle->object)})
        part->SetActive(false);
    // A press that was meant for this line must not count for the next one.
    hasConfirmed_ = false;
    if (!Variables().chatIE.IsRunning()) object.SetActive(false);
}

// Elements of the interface have their places on the screen, all else is looked up there.
static Vec2 OnScreen(const Object& thing) { return Element::Of(thing) ? thing.Position() : Tracker::ST->cameraController->thisCamera->WorldToScreen(thing.Position()); }

void TutorialManager::Point(const TutorialObject& step) const {
    const Handle<Object> target = step.pointToThis, start = step.startFromThis ? step.startFromThis : Tracker::ST->player;
    const bool hasCircle = IsOn(target) && step.circleUIPointer, hasArrow = IsOn(target) && start && step.longUIPointer;
    uiCircle->object.SetActive(hasCircle);
    // DeActivate may have turned the image off. Whether it is seen here depends on its object
    // alone, as with the arrow below.
    uiCircle->SetEnabled(true);
    uiPointer->object.SetActive(hasArrow);
    uiPointer->SetEnabled(true);
    const bool isDragged = step.dragSimulator && !Tracker::ST->uiJoystickController->IsPlayedByButtons() && step.dragSimulator->IsSeen();      // keys and pads press a button
    slideHolder->SetActive(isDragged);
    if (isDragged) step.dragSimulator->Slide();
    if (hasCircle) {
        constexpr float turn = 60;                  // degrees in a second
        uiCircle->object.SetPosition(OnScreen(*target));
        // The angle comes from the clock, so no state is kept between calls: at 7 seconds 420
        // degrees become 60, and a full turn takes 6 seconds.
        uiCircle->object.SetLocalRotation(Turn::Degrees(std::fmod(float(Time::real) * turn, 360.f)));
    }
    if (!hasArrow) return;
    const Vec2 from = OnScreen(*start), way = OnScreen(*target) - from;
    uiPointer->object.SetPosition(from);
    // atan2 gives radians, and the factor turns them into degrees: a way of (100, 100) makes 45.
    uiPointer->object.SetLocalRotation(Turn::Degrees(std::atan2(way.y, way.x) * 57.29578f));
    // The way is measured on the screen, the width in units of the canvas: 300 at a canvas scale
    // of 1.5 makes an arrow 200 wide.
    Element::Of(uiPointer->object)->sizeDelta.x = Length(way) / Shown().mainCanvas->LocalScale().x;
}

// ---- Lessons

void TutorialManager::EnalbeTutorial(const std::string& nameToFind) {
    const Handle<Object> lesson = Tracker::ST->GMTutorialHolder->Child(nameToFind);
    if (!lesson) return;
    // Only one lesson can be on hold, so one about a panel is ended instead of parked. The next
    // line asks for activeTutorial again, since ending may have changed it.
    if (activeTutorial && uiTutorials.Contains(activeTutorial)) activeTutorial->End();
    if (activeTutorial) activeTutorial->Hold();
    onHoldTutorial = activeTutorial;
    Variables().StopChatter();
    if (Scene().inCombat && Tracker::ST->buttonLists->combatState == 1) Navigation::ReturnToField();       // a note about the button would hide the lesson
    ResetTutorialbjects();
    // TakeBack turns the holder off after a panel's lesson, so it must be on again before a lesson
    // inside it starts.
    Tracker::ST->GMTutorialHolder->SetActive(true);
    lesson->Get<TutorialController>()->ActivateAnew();
}

void TutorialManager::TakeBack(TutorialController& lesson) {
    if (uiTutorials.Contains(lesson)) Tracker::ST->GMTutorialHolder->SetActive(false);
    // The exchange empties the hold, so a lesson is resumed once. If the lesson that is over was
    // not the active one, both links stay as they are.
    if (activeTutorial == lesson) activeTutorial = std::exchange(onHoldTutorial, {});
}

void TutorialManager::Forget() {
    GameVariables& game = Variables();
    // This comes first because ResetTutorialbjects leaves the panel on as long as chatIE runs.
    game.StopChatter();
    game.tutorialObject = {};
    for (const Handle<TutorialController>& lesson : uiTutorials) {
        lesson->object.SetActive(false);
        lesson->running = false;                    // it may have been in the middle of a line
    }
    Show(Tracker::ST->GMTutorialHolder, false);
    activeTutorial = onHoldTutorial = {};
    ResetTutorialbjects();
    ButtonBlinker::ClearAll();
    for (const Handle<Object>& frame : game.iconHighlighters) if (frame) frame->Destroy();
    game.iconHighlighters.Clear();
}

// With the lesson that was begun last, unless it is over. Others wait for their triggers.
void TutorialManager::GoOn() {
    ResetTutorialbjects();
    const Handle<ContainerDataHandler> places = Scene().containerDataHandler;
    if (!places || !places->tutorialContainer || !IsWanted()) return;
    const List<Ref<TutorialBase>> records = Scene().thisScene->tutorialBases;
    // Searched from the newest record backwards. The first one with a teacher in this scene
    // decides, even if its lesson is over: with 5 steps, an index of 4 goes on, while 5 starts
    // nothing, and no older record is tried.
    for (int i = records ? records.Count() - 1 : -1; i >= 0; --i) {
        const Handle<Object> lesson = places->tutorialContainer->Child(records[i]->thisTutorialName);
        const Handle<TutorialController> teacher = lesson ? lesson->Get<TutorialController>() : nullptr;
        if (!teacher) continue;                     // it was about a panel
        if (records[i]->currentIndex < teacher->tutorialObject.Count()) teacher->Activate();
        return;
    }
}

// Without a stored choice the lessons are wanted.
bool TutorialManager::IsWanted() { return Preferences::GetInt("Lessons", 1) == 1; }
void TutorialManager::SetWanted(bool isWanted) { Preferences::SetInt("Lessons", isWanted); }

bool TutorialManager::AcceptOnField() {
    // The tests run from left to right: the present step is looked up only once a lesson is known
    // to be running.
    if (!activeTutorial || !activeTutorial->running || !IsOn(Handle<Object>(object)) || !activeTutorial->tutorialObject[activeTutorial->currentIndex]->IsOnlyRead()) return false;
    Accept();
    return true;
}

// A page is explained to whoever asks for it: he has only read enough of that.
void TutorialManager::EndTutorial() {
    const Handle<TutorialController> present = activeTutorial;
    if (!present) return;
    // The first of uiTutorials, at index 0, is about battles and so does not count as a page. In
    // the menu no lesson does, so ending one there turns them all off.
    const bool isAboutPage = uiTutorials.IndexOf(present) > 0 && !Scene().inMenu;
    if (!isAboutPage) SetWanted(false);
    present->End();
}
