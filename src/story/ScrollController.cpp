/*
 * Plays a dialogue graph on a scroll that unrolls, shows speeches and answers, and rolls up again.
 * OpenScroll puts the graph at its start, and Update unrolls the parchment and then starts
 * DisplayText. A click, an answer or the end of the reading time steps the graph and leads back to
 * DisplayText, until CloseScroll marks the end and Update rolls up. A pause rolls up too, but
 * tempCloseScroll keeps the object active and DelayAndReturn takes the talk up again. A timeline
 * given along can stand still during speeches and run on between them.
 */
#include "story/ScrollController.h"
#include "core/GameVariables.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "input/ControlsWindow.h"
#include "input/FixedJoystick.h"
#include "input/KeyMapperController.h"
#include "input/Navigation.h"
#include "input/UIJoystickController.h"
#include "lifecycle/AchievementController.h"
#include "lifecycle/Database.h"
#include "lifecycle/SettingsController.h"
#include "platform/Input.h"
#include "platform/Interface.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/Meanwhile.h"
#include "platform/NumberText.h"
#include "platform/Time.h"
#include "platform/Timeline.h"
#include "platform/Unicode.h"
#include "story/DialogueGraph.h"
#include "text/LocalizationHelper.h"
#include "ui/UIState.h"
#include "world/ContainerDataHandler.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

DESCRIBE(ScrollController, CloseScroll, ClickCycle, RestoreScroll, ProgressDownOptionPath, OnOption, OffOption);

// Needs a currentDialogue. After a Step it is another speech, so a reference from before must not
// be used for the new one.
DialogueNode& ScrollController::Speech() const { return *currentDialogue->current; }

// ---- Opening

void ScrollController::OpenScroll(const Ref<DialogueGraph>& dialogue, Handle<TimelinePlayer> currentDirector) {
    Measure();
    finished = selectingOptions = pickingCharacterToSwap = incrementingTime = delaySkip = tempCloseScroll = closeScroll = false;
    SceneController& scene = Scene();
    UIState& shown = Shown();
    scene.runningDialogueChain = true;
    Variables().EndChatter();
    if (shown.fixedJoystick) shown.fixedJoystick->ResetJoystick();
    // A pause left over from the talk before would otherwise wake up and call DisplayText on this
    // one.
    StopDelayRoutine();
    ClearOptions();
    object.SetActive(true);
    unfurling = true;

    currentDialogue = dialogue;
    // The graph itself remembers where it is, so it is set back for each opening. ShutOut already
    // reads Speech() and has to come after this.
    currentDialogue->current = currentDialogue->startingNode;
    ShutOut();
    ShowSpeaker(false);
    CheckSpeakerBoxSize();
    displayText->text.clear();
    // Only a first speech with pauseTimeline makes the scroll keep the director; without one,
    // RunOn does nothing.
    if (Speech().pauseTimeline && currentDirector) {
        director = currentDirector;
        director->Pause();
        director->time += Speech().inchTimeForward;
    }
    // This overrides what ShutOut took from semiPauseTime; DisplayText sets it anew for each
    // speech.
    scene.dialogueOpen = scene.clickingDeactivated = true;
    ShowParchment(!doNotShowScroll);
}

void ScrollController::ShutOut() {
    Shown().DisableButtons();
    Shown().ToggleJoystick(false);
    Scene().clickingDeactivated = Speech().semiPauseTime;
}

// Rolled up, as it was built.
void ScrollController::Measure() {
    // A width above 0 means it has been measured. Measuring again while unrolled would take the
    // shifted tubes for their starting places.
    if (width_ > 0) return;
    width_ = leftParchment->Get<Element>()->Width();
    leftStart_ = leftTube->anchoredPosition.x;
    rightStart_ = rightTube->anchoredPosition.x;
    Fill(0);
}

void ScrollController::Fill(float amount) const {
    leftParchment->fillAmount = rightParchment->fillAmount = Clamp(amount, 0.f, 1.f);
    // With a width of 400 and half of it filled, the left tube stands 200 to the left of its start
    // and the right one 200 to the right.
    leftTube->anchoredPosition.x = leftStart_ - width_ * leftParchment->fillAmount;
    rightTube->anchoredPosition.x = rightStart_ + width_ * rightParchment->fillAmount;
}

void ScrollController::ShowParchment(bool isShown) const {
    for (const Handle<Image>& half : {leftParchment, rightParchment}) half->object.SetActive(isShown);
    for (const Handle<Element>& tube : {leftTube, rightTube}) tube->object.SetActive(isShown);
}

void ScrollController::ShowSpeaker(bool isShown) const { Show(speakerBackground, isShown); }

void ScrollController::Preview(const std::string& text, bool hasSpeaker) {
    Measure();
    object.SetActive(true);
    SetEnabled(false);
    Fill(1);
    ShowParchment(true);
    ShowSpeaker(hasSpeaker);
    displayTextSpeaker->object.SetActive(hasSpeaker);
    displayTextNoSpeaker->object.SetActive(!hasSpeaker);
    displayText = hasSpeaker ? displayTextSpeaker : displayTextNoSpeaker;
    displayText->text = text;
    speakerImage->sprite = Party().allCharacterControllers[0]->mySprites[0];
}

void ScrollController::EndPreview() {
    // Left full, the scroll would start its next talk without unrolling.
    Fill(0);
    displayText->text.clear();
    SetEnabled(true);
    object.SetActive(false);
}

void ScrollController::RestoreScroll() {
    Shown().DisableButtons();
    tempCloseScroll = delaySkip = false;
    // Unroll does the rest: once the parchment is full, it begins the current speech again from
    // its first line.
    unfurling = true;
    StopDelayRoutine();
}

// ---- Every frame

void ScrollController::Update() {
    if (!currentDialogue) return;
    if (Scene().inCombat && !closeScroll) InstantClose();
    if (unfurling) Unroll();
    clickWaitTime -= Time::frame;
    if (IsRollingUp()) RollUp();
    if (!object.IsActiveInScene() || !TakesClicks()) return;
    // A click during the typing only asks for it to be cut short; it takes another one to go on.
    if (animatingText) {
        Log::Line("TYPING INTERRUPTED!!!!!!!!!!");
        interruptTyping = true;
    } else if (Speech().clickableProgression && !IsOn(Shown().inputScroll)) ClickCycle();
}

void ScrollController::Unroll() {
    ShowParchment(!doNotShowScroll);
    closeScroll = false;
    // Fill clamps, so the amount reaches exactly 1 and the comparison holds. It is tested before
    // filling, so the talk starts a frame after the parchment is full.
    if (leftParchment->fillAmount == 1) {
        Log::Line("Opening Scroll");
        unfurling = false;
        InitiateDialogueProgression();
    }
    // With a fillTime of 2.5 half of it is filled in a second, and the whole takes two.
    Fill(leftParchment->fillAmount + 1.25f / fillTime * Time::frame);
}

// For a pause it only gets out of sight. It does so over whatever has opened meanwhile and holds the world.
void ScrollController::RollUp() {
    if (leftParchment->fillAmount == 0) {
        if (finished) GiveBackSticks();
        ShowParchment(false);
        // Only a real end switches the object off. After a pause it stays active, so that Update
        // can unroll it again.
        if (closeScroll && !tempCloseScroll) {
            object.SetActive(false);
            Tracker::ST->achievementController->TestAchivement("ACH_FIND_ALL_OBELISKS");
            doNotShowScroll = false;
        }
        closeScroll = false;
    }
    // With the time scale at 0 game time stands still, and the scroll would stay open; real time
    // rolls it up all the same.
    Fill(leftParchment->fillAmount - 1.25f / fillTime * (Time::scale == 0 ? Time::realFrame : Time::frame));
}

void ScrollController::GiveBackSticks() const { Shown().ToggleJoystick(Progress().joystickUse); }

bool ScrollController::TakesClicks() const {
    // None of these states may be cut short by a click: with answers on show, for instance, only a
    // button leads on.
    if (IsRollingUp() || unfurling || pickingCharacterToSwap || selectingOptions || incrementingTime || clickWaitTime > 0) return false;
    if (Shown().controls->object.IsActiveInScene()) return false;           // it may be opened over any talk
    const KeyMapperController& pad = Keys();
    return Input::WasPressed(KeyCode::Space) || Input::WasPressed(KeyCode::Return) || Input::WasReleased(KeyCode::Mouse0) ||
           pad.gpadSouth[0] || pad.gpadEast[0] || pad.gpadWest[0];
}

bool ScrollController::GoesOn() const {
    // Two answers in one: false without a dialogue, true while a routine is running that will lead
    // on by itself.
    if (!currentDialogue || delay_.IsRunning() || autoClose_.IsRunning() || incrementingTime) return bool(currentDialogue);
    if (selectingOptions) return tempButtonHolder->ChildCount() > 0;
    // Unrolling and clickWaitTime run on game time, so nothing would come of them with the time
    // scale at 0.
    if (unfurling || IsRollingUp() || clickWaitTime > 0) return Time::scale > 0 && clickWaitTime < 10;
    return animatingText || Speech().clickableProgression;
}

// ---- What is shown

void ScrollController::InitiateDialogueProgression() {
    Log::Line("Initiating Dialogue Progression");
    currentDialogueNum = 0;
    DisplayText();
}

// Speeches about somebody who is not there are left out.
bool ScrollController::IsPassedOver(const DialogueNode& speech) const {
    const auto isMissing = [](const std::string& hero) { return !Parser::GetHero(Saved()._heroBase, hero); };
    const bool isLeftOut = (speech.skipIfCharMissing && isMissing(speech.trueSpeaker)) ||
                           (!speech.referencedCharacterName.empty() && isMissing(speech.referencedCharacterName));
    // A speech that would be left out still stays if showCharacterIfJoined is set and its speaker
    // is among the heroes in the scene.
    if (!isLeftOut || !speech.showCharacterIfJoined) return isLeftOut;
    const Handle<ContainerDataHandler> containers = Scene().containerDataHandler;
    return !(containers && containers->heroContainerTransform->Child(speech.trueSpeaker));
}

void ScrollController::DisplayText() {
    Log::Line("Displaying Text");
    // Back from a pause: the action of this speech has been carried out, so the talk steps on.
    // Otherwise it would act and pause again without end.
    if (delaySkip) {
        delaySkip = tempCloseScroll = false;
        return ClickCycle();
    }
    currentDialogue->PassForks();
    if (As<BoolNode>(currentDialogue->current)) {           // one that leads nowhere
        // Cleared before CloseScroll, which frees the scene only when no chain is running.
        Scene().runningDialogueChain = false;
        return CloseScroll();
    }
    // Kept to find out below whether the action has moved the dialogue on, as GoOnBy does.
    const Ref<DialogueNode> speech = currentDialogue->current;
    float pause = 0;
    if (const Ref<InvokerNode> action = As<InvokerNode>(speech); action && !action->invokeFunction.empty()) {
        action->Act(*this, true);
        pause = action->pauseDelay;
        delaySkip = pause > 0;
        if (currentDialogue->current != speech || closeScroll) return;      // the action itself led on, and showed what follows
    }
    Scene().clickingDeactivated = speech->semiPauseTime;
    charInt = speech->characterInt;
    dialogueCharInt = speech->dialogueCharInt;
    if (IsPassedOver(*speech)) {
        Log::Line("Skipping: ", speech->trueSpeaker);
        if (!IsRollingUp()) charInt = 9999;
    } else if (charInt != 9999) {
        // Unroll calls DisplayText again once the parchment is full.
        if (leftParchment->fillAmount < 1) { unfurling = true; return; }        // it was rolled up for a pause
        SetUpSpeaker();
    }
    // At 9999 nobody's words are shown: the scroll pauses as long as the action asks, or goes
    // straight on.
    if (charInt == 9999) {
        if (delaySkip) Pause(pause);
        else ClickCycle();
    } else if (speech->autoClose) autoClose_ = Run(AutoClose());
}

void ScrollController::Pause(float seconds) {
    StopDelayRoutine();
    delay_ = Run(DelayAndReturn(seconds));
    CloseScroll();
    // CloseScroll has just marked a real end. Taking that back and setting tempCloseScroll makes
    // it a pause, after which RollUp leaves the object active.
    closeScroll = false;
    tempCloseScroll = true;
}

void ScrollController::StopDelayRoutine() {
    delay_.Stop();
    delay_ = {};
}

Routine ScrollController::DelayAndReturn(float amountToDelay) {
    while (IsOn(Shown().alertScroll)) co_await NextFrame;
    co_await RealSeconds(amountToDelay);
    // Forgotten before DisplayText, which may start another pause; StopDelayRoutine would then
    // stop the very routine it is called from.
    delay_ = {};
    delaySkip = true;
    DisplayText();
}

// ---- Going on

void ScrollController::ClickCycle() {
    Log::Line("Click Cycle");
    if (speakerPointer) speakerPointer->Destroy();
    selectingOptions = false;
    autoClose_.Stop();                                      // a click was faster than the reading time
    CycleText();
    ShowNext();
}

// The last speech may just have rolled it up.
void ScrollController::ShowNext() { if (!closeScroll) DisplayText(); }

void ScrollController::CycleText() {
    // With three lines, clicks at 0 and 1 show the next line, and one at 2 steps to the next
    // speech. A speech without lines steps on at once.
    if (currentDialogueNum < Speech().whatIHaveToSay.Count() - 1) ++currentDialogueNum;
    else {
        Speech().Step(DialogueNode::wayOn);
        currentDialogueNum = 0;
    }
    // Comes after the step, so the timeline runs for the inchTimeForward of the speech that is now
    // current.
    RunOn();
}

void ScrollController::RunOn() { if (director && !closeScroll) Run(IncrementTime()); }

Routine ScrollController::IncrementTime() {
    Meanwhile runsOn(*this, &ScrollController::incrementingTime);
    director->Play();
    for (float left = Speech().inchTimeForward; left > 0 && !closeScroll; left -= Time::realFrame) co_await NextFrame;
    runsOn.End();
    // CloseScroll may have let go of the director during the wait.
    if (director) director->Pause();
}

Routine ScrollController::AutoClose() {
    const List<std::string>& lines = Speech().whatIHaveToSay;
    const int letters = currentDialogueNum < lines.Count() ? int(Unicode::Count(lines[currentDialogueNum])) : 0;
    // 25 letters give 2 + 0.65 seconds, counted in real time. A speech without a line gets the
    // 0.65 alone.
    co_await RealSeconds(float(letters) / 12.5f + 0.65f);
    // Cleared first, because what follows may come to ClickCycle, which stops autoClose_, or may
    // start a new one.
    autoClose_ = {};
    CycleText();
    ShowNext();
}

// ---- Answers

// They wait until all is said.
void ScrollController::CheckForOptions() {
    optionNum = 0;
    if (currentDialogueNum < Speech().whatIHaveToSay.Count() - 1) return;
    for (const Ref<DialogueOption>& option : Speech().options) {
        selectingOptions = true;
        if (option->IsOffered()) AddAnswer(*option);
    }
    if (optionNum == 0) return;
    const List<Handle<Object>> answers = tempButtonHolder->Children();
    // The holder may still have older buttons before the new ones, so the first new one is counted
    // from the end: of 5 children with 3 new, it is number 2.
    Navigation::Offer(answers, answers[answers.Count() - optionNum]);
    Tracker::ST->uiJoystickController->fullLockout = 0.75f;         // who reads on quickly has not seen them yet
}

void ScrollController::AddAnswer(const DialogueOption& option) {
    const Handle<Object> button = answerButton->Copy(tempButtonHolder);
    const float step = 40 * Shown().canvasScale * Tracker::ST->settingsController->dpiValue;
    button->SetPosition(answerButton->Position() - Vec3{0, step * float(optionNum)});
    button->SetLocalScale(answerButton->LocalScale());
    // The name is the answer's number, which ProgressDownOptionPath reads back to know the way.
    button->name = std::to_string(optionNum++);
    const Handle<Element> area = button->Get<Element>();
    // The width grows with the untranslated text: 35 bytes make it three times as wide, and fewer
    // than 20 leave it as it is.
    if (option.extendButton) area->sizeDelta.x *= float(std::max(1, int(option.text.size()) / 10));
    const GameVariables& game = Variables();
    const Handle<TextGraphic> text = button->GetInChildren<TextGraphic>();
    const std::string key = LocalizationHelper::SanitizeKeyPart(option.text);
    text->text = LocalizationHelper::GetLocalizedStringOrFallback("Cutscenes_Main", key, option.text);
    text->color = option.affirmative ? game.affirmative : option.negative ? game.negative : game.neutral;
    button->SetActive(true);
}

void ScrollController::ClearOptions() {
    for (const Handle<Object>& button : tempButtonHolder->Children()) button->DestroyNow();
}

void ScrollController::ProgressDownOptionPath() {
    const Handle<Object> pressed = Interface::Selected();
    const std::optional<int> path = pressed ? ReadWhole(pressed->name) : std::nullopt;
    // Whatever else may be selected has no number for a name, and then nothing is changed.
    if (!path) return;
    Saved().ResetHighlightButtons();
    // The press that chose the answer must not count as a click on the next speech, so TakesClicks
    // refuses for a moment.
    clickWaitTime = 0.1f;
    displayText->text.clear();
    selectingOptions = false;
    for (const Handle<Object>& button : tempButtonHolder->Children()) button->Destroy();
    Speech().Step(*path);
    currentDialogueNum = 0;
    ShowNext();
    RunOn();
}

void ScrollController::GoOnBy(int option) {
    clickWaitTime = 0.1f;
    displayText->text.clear();
    selectingOptions = false;
    ClearOptions();
    // An action may call this from within DisplayText. The outer call then sees that current has
    // changed and stops, as ShowNext has already shown the speech.
    Speech().Step(option);
    currentDialogueNum = 0;
    ShowNext();
}

// ---- Closing

void ScrollController::CloseScroll() {
    SceneController& scene = Scene();
    // Only a mark: the parchment is rolled up by Update over the next frames.
    closeScroll = true;
    if (displayText) displayText->text.clear();
    // During a pause the chain is still running, so the scene stays held until the talk is really
    // over.
    if (!scene.runningDialogueChain) scene.dialogueOpen = scene.clickingDeactivated = false;
    ShowSpeaker(false);
    if (director) director->Play();
    director = {};
}

void ScrollController::InstantClose() {
    Log::Line("Instant Close Scroll");
    unfurling = false;
    // Rolled up at once, so that the next RollUp finds nothing left to do but switch the object
    // off.
    Fill(0);
    ClearOptions();
    StopDelayRoutine();
    GiveBackSticks();
    finished = true;
    Scene().runningDialogueChain = false;
    CloseScroll();
    // A pause may have been under way; with tempCloseScroll still set, RollUp would leave the
    // object active.
    alreadyRunning = animatingText = tempCloseScroll = false;
}
