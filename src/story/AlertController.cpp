/*
 * Fills, shows and closes the message window. OpenAlert ends an earlier delay, chooses the layout
 * and its buttons, and either calls Appear at once or parks the window out of sight until
 * OpenAlertDelay does so. ClickCycle takes it all back: it empties the window, lets clicks through
 * again and returns the controls that suit what lies behind, be it a battle, a shop or a talk.
 * YesButton closes the window first and then has the action in yesInvoker performed. From
 * OpenAlert to ClickCycle alertOpen is true and hands_ keeps its hold, even while a delay is
 * running.
 */
#include "story/AlertController.h"
#include "core/GameVariables.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/Navigation.h"
#include "input/ButtonHighlighter.h"
#include "input/ButtonLists.h"
#include "input/InteractionJoystick.h"
#include "lifecycle/AchievementBase.h"
#include "lifecycle/Database.h"
#include "magic/SpellDetails.h"
#include "platform/Camera.h"
#include "platform/Input.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/Unicode.h"
#include "platform/Widgets.h"
#include "story/ActionFamily.h"
#include "story/BookController.h"
#include "story/PlaqueController.h"
#include "story/ScrollController.h"
#include "text/MessageQueuer.h"
#include "ui/InfoController.h"
#include "ui/PickList.h"
#include "ui/UIController.h"
#include "world/SceneController.h"

DESCRIBE(AlertController, ClickCycle, YesButton, SetAlertButtons, InitiateDialogueProgression);

static bool IsDiscInUse() { return Shown().interactionJoystick && Shown().interactionJoystick->interactionJoystickInUse; }

// ---- Opening

void AlertController::OpenAlert(const std::string& alertText, float delay, bool showSideButtons, const std::string& titleText, bool showAlternative, bool showContinue,
                                bool yesNoButtons, const Ref<Sprite>& spriteImage, bool allowExpansion) {
    Log::Line("Opened Alert");
    // First of all, since an earlier alert that is still waiting would otherwise write its text
    // over this one. It would also leave the window at its parking place, which would then be
    // remembered as alertPosition.
    EndDelay();
    yesButton->object.Parent()->Child(0)->SetActive(true);
    longParchment->SetActive(false);
    currentPlaque = nullptr;
    // Only needed with something behind the window: a menu, the stash or an open talk. Alerts with
    // side buttons go without it.
    Show(cover, !showSideButtons && (Shown().screenIsCoveredByMenu || Shown().stashIsOpen || IsOn(Shown().dialogueBook)));
    Shown().ToggleJoystick(false);

    // Of the first five children only the one at index 3 is wanted, the same that is moved next.
    for (int i = 0; i < 5; ++i) object.Child(i)->SetActive(i == 3);
    // What somebody has just said stays in sight.
    Element::Of(*object.Child(3))->anchoredPosition = Shown().talking && lowerPos ? Element::Of(*lowerPos)->anchoredPosition : Vec2();
    for (const Handle<TextGraphic>& text : {displayTextNormal, displayTextAlternate, displayTextAlternate2}) text->text.clear();
    Log::Line("!!!!!!!!!!", alertText);
    ShowPictures(spriteImage);
    for (const Handle<Button>& answer : {yesButton, noButton}) answer->object.SetActive(yesNoButtons);

    // 59 characters are still short, 60 are long. Length alone does not make the window large: the
    // alert must allow it and have a title or the alternative layout.
    const bool isShort = Unicode::Count(alertText) <= 59;
    ChooseLayout(showAlternative || !titleText.empty(), !isShort && allowExpansion);
    // After ChooseLayout, because it looks at whether the large parchment is up. Both set
    // buttonsActive and the later one wins; ShowCycleButtons can only raise it.
    ShowContinue(showContinue, isShort && allowExpansion);
    ShowCycleButtons(showSideButtons);
    if (!Variables().autoTooltip) SetAlertButtons();
    Shown().scrollController->clickWaitTime = 1000000;              // no click gets through to a talk behind it
    hands_ = Scene().clickingDeactivated.Hold();
    object.SetActive(true);
    alertOpen = true;

    if (delay == 0) Appear(alertText, titleText);
    else {
        // Remembered before the window is moved away, as OpenAlertDelay and EndDelay both put it
        // back there.
        alertPosition = object.Position();
        object.SetPosition({10000, 10000, 0});
        opening_ = Run(OpenAlertDelay(alertText, delay, titleText));
    }
    Shown().ToggleJoystick(false);
}

// The world already stands still, so the delay is one of real time.
Routine AlertController::OpenAlertDelay(std::string alertText, float delay, std::string titleText) {
    co_await RealSeconds(delay);
    object.SetPosition(alertPosition);
    // Cleared once the wait is over, so that a later EndDelay finds nothing to stop and leaves the
    // window where it is.
    opening_ = {};
    Appear(alertText, titleText);
}

// Whatever opens or closes the window meanwhile, it comes back into sight.
void AlertController::EndDelay() {
    if (!opening_) return;
    opening_.Stop();
    opening_ = {};
    object.SetPosition(alertPosition);
}

// For each picture the one template is set up and then copied, so the sprite has to be in place
// before add. A spell comes first, then each of the party's images.
void AlertController::ShowPictures(const Ref<Sprite>& spell) const {
    RemovePictures();
    const auto add = [this] {
        const Handle<Object> shown = itemInstance->Copy(itemInstanceHolder);
        shown->SetLocalScale({1, 1, 1});
        shown->SetActive(true);
    };
    if (spell) {
        itemImage->object.SetActive(false);
        spellImage->object.SetActive(true);
        spellImage->sprite = spell;
        add();
    }
    for (const Ref<Sprite>& item : Party().imagesToDisplay) {
        itemImage->object.SetActive(true);
        spellImage->object.SetActive(false);
        itemImageInstance->sprite = item;
        add();
    }
}

void AlertController::RemovePictures() const {
    for (const Handle<Object>& picture : itemInstanceHolder->Children()) {
        Log::Line("Destroying Items in Alert");
        // At once, since ShowPictures fills the same holder straight afterwards.
        picture->DestroyNow();
    }
}

// Without a title the plain layout is used, however long the text. With one, a small alert gets
// the darkening panel and a large one its own parchment.
void AlertController::ChooseLayout(bool isTitled, bool isLarge) {
    buttonsActive = isTitled;
    titleDarkeningPanel->SetActive(isTitled && !isLarge);
    largeParchment->SetActive(isTitled && isLarge);
    displayText = !isTitled ? displayTextNormal : isLarge ? displayTextAlternate2 : displayTextAlternate;
    // An untitled alert may keep the title field of an earlier one. Its title is empty, so Appear
    // only clears that field.
    if (isTitled) displayTitleText = isLarge ? displayTitleText2 : displayTitleText1;
    const Object& paper = isTitled && isLarge ? *largeParchment : *alertRect;               // the pictures stand on its upper edge
    // Half of both heights and 8 more: with paper 200 high and a holder of 60 this gives 138,
    // which puts the holder's lower edge at 108, just above the paper's at 100.
    Element::Of(*itemInstanceHolder)->anchoredPosition.y = (Element::Of(paper)->sizeDelta.y + Element::Of(*itemInstanceHolder)->sizeDelta.y) / 2 + 8;
}

// OpenAlert passes isShort as true only if the text is short and may expand; otherwise the second
// button is used.
void AlertController::ShowContinue(bool showContinue, bool isShort) {
    buttonsActive = showContinue;
    continueButton->SetActive(showContinue && isShort);
    continueButton2->SetActive(showContinue && !isShort);
    // It lies at the lower edge of whichever paper is up.
    const float lower = largeParchment->IsActive() ? (Element::Of(*largeParchment)->sizeDelta.y - Element::Of(*alertRect)->sizeDelta.y) / 2 : 0;
    Element::Of(*continueButton2)->anchoredPosition = Element::Of(*continueButton)->anchoredPosition - Vec2(0, lower);
    largeCloseButton->object.SetActive(!showContinue && largeParchment->IsActive());
    smallCloseButton->object.SetActive(!showContinue && !largeParchment->IsActive());
}

void AlertController::ShowCycleButtons(bool areShown) {
    CycleButtons->SetActive(areShown);
    tooltipNumbers->object.SetActive(areShown);
    if (!areShown) return;
    buttonsActive = true;
    // tooltipNum counts from 0, so 1 among five notes reads "2 / 5".
    tooltipNumbers->text = Log::Joined(Shown().tooltipNum + 1, " / ", Tracker::ST->messageQueuer->tooltipAlerts.Count());
}

// Needs ChooseLayout to have run, since the text goes into whatever displayText points to.
void AlertController::Appear(const std::string& alertText, const std::string& titleText) const {
    displayText->text = alertText;
    Shown().FixCJKWrapping(displayText);
    if (displayTitleText) displayTitleText->text = titleText;
    Shown().SetWorldSpeed();
    Log::Line("Alert Open End");
}

void AlertController::SetAlertButtons() {
    Log::Line("Setting Alert Highlight Buttons");
    const List<Handle<Object>>& buttons = Tracker::ST->buttonLists->alertButtons;
    Handle<Object> first;
    // The first active button in the order of the list gets the focus. If none is active, Offer
    // receives an empty handle.
    for (const Handle<Object>& button : buttons) if (!first && button->IsActive()) first = button;      // each layout has others
    if (first) Log::Line("Tracker.ST.buttonHighlighter.myTarget: ", first->name);
    Navigation::Offer(buttons, first);
}

// ---- Open

void AlertController::Update() {
    // Letting go of the mouse brings out the close button of the paper in use, also where
    // ShowContinue had hidden it.
    if (Input::WasReleased(KeyCode::Mouse0)) (largeParchment->IsActive() ? largeCloseButton : smallCloseButton)->object.SetActive(true);
    const Handle<InteractionJoystick> disc = Shown().interactionJoystick;
    // Repeated every frame, so the highlighter stays on the plaque when the camera moves.
    if (currentPlaque && disc && IsOn(disc->selectionHighlighter))
        disc->selectionHighlighter->SetPosition(Tracker::ST->camera->Get<Camera>()->WorldToScreen(currentPlaque->object.Position()));
}

// ---- Closing

void AlertController::Empty() {
    // Cleared before displayText goes back to the plain layout, or the words would remain in the
    // layout that was used.
    displayText->text.clear();
    if (displayTitleText) displayTitleText->text.clear();
    displayText = displayTextNormal;
    titleDarkeningPanel->SetActive(false);
    largeParchment->SetActive(false);
    ShowCycleButtons(false);
    buttonsActive = false;
    RemovePictures();
    // The images serve one alert only; whoever opens the next has to fill the list before
    // OpenAlert.
    Party().imagesToDisplay.Clear();
}

void AlertController::ClickCycle() {
    Log::Line("Closing Alert");
    UIState& shown = Shown();
    const VariableBase& progress = Progress();
    const bool isInBattle = bool(shown.combatCycler);

    // The window may be closed while it is still waiting. This stops the routine, which would
    // otherwise show the text later.
    EndDelay();
    Empty();
    object.SetActive(false);
    // Lowered before GiveBackButtons, because DialogueButtonSetup does nothing while an alert is
    // open.
    alertOpen = false;
    shown.scrollController->clickWaitTime = 0.1f;
    shown.SetWorldSpeed();
    hands_.reset();
    const bool isWorking = shown.shopping || shown.servicing || shown.brewing;
    Log::Line("Alert Closed");

    // Notes about the interface go with it.
    shown.showingInfo = false;
    if (shown.infoController) shown.infoController->object.SetActive(false);
    if (!shown.detailedUIInfoUIElements.IsEmpty()) shown.detailedUIInfoUIElements[0]->SetActive(false);

    if (!IsOn(shown.dialogueBook) && !isWorking && !isInBattle) shown.ToggleJoystick(progress.joystickUse);
    Leader().upClickDamper = 2;                   // this very click leads nobody anywhere
    const bool isChoosing = Tracker::ST->spellDetails->castingSpell || (shown.pickList && shown.pickList->IsOpen());
    // The row of buttons returns only if nothing else has a claim on the screen: no battle, menu,
    // trade, talk, open choice or death.
    if (!isInBattle && !shown.screenIsCoveredByMenu && !isWorking && !shown.talking && !isChoosing && !Variables().deathMode) {
        shown.SetButtonLineup(true);
        UI().ShowHintButton();                    // a chest that was closed, or heroes who changed places behind the guide, took it along
    }
    if (shown.interactionJoystick && !IsDiscInUse()) shown.interactionJoystick->selectionHighlighter->SetActive(false);

    // Asked before plaqueOpen is lowered, and only for plaques that carry the name of a townsfolk.
    if (plaqueOpen && currentPlaque && !currentPlaque->townsfolkName.empty())
        if (const Ref<AchievementBase> guards = Parser::GetAchievementBase(progress.allAchievements, "ACH_TALK_TO_ALL_GUARDS")) guards->CheckTally();
    plaqueOpen = false;
    if (Scene().dialogueOpen) shown.scrollController->ShutOut();        // the talk behind it goes on
    GiveBackButtons();
}

// Keys and pads go on where they were before.
void AlertController::GiveBackButtons() const {
    Log::Line("Resetting Buttons from AlertController");
    bool& isAutomatic = Variables().autoTooltip;
    // The flag is good for one closing: OpenAlert left the buttons alone because of it, so there
    // is nothing to reset, and it is taken down here.
    if (isAutomatic) isAutomatic = false;
    else Saved().ResetHighlightButtons();
    if (!Shown().talking) return;

    BookController& book = *Shown().bookController;
    ButtonHighlighter& frame = *Tracker::ST->buttonHighlighter;
    book.DialogueButtonSetup(true);
    if (book.lastWordClicked && book.lastWordClicked->name != "GiveItemButton") frame.myTarget = book.lastWordClicked;
    if (frame.myTarget) frame.AdaptToObjectSize(frame.myTarget, true);
}

void AlertController::YesButton() {
    // Closed first, so that an alert opened by the action is not the one this closes. With a delay
    // of 0 the action comes in the next frame at the earliest.
    ClickCycle();
    ScriptedActions::PerformLater(*Tracker::ST->invoker, yesInvoker, 0);
}
