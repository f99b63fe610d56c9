/*
 * Shows a yes-or-no question and acts on the answer. Ask hands the operation's name to the
 * floating trigger; YesButton sends that trigger `triggerToCall`, while NoButton sends it nothing.
 * Both close the panel and allow clicking again. Enabled clears `isAboutAllLessons`, so that flag
 * has to be set after the panel is enabled.
 */
#include "input/BinaryChoiceController.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "input/ButtonLists.h"
#include "input/Navigation.h"
#include "input/UIJoystickController.h"
#include "lifecycle/Database.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "story/TriggerController.h"
#include "tutorial/TutorialManager.h"
#include "ui/Bag.h"
#include "ui/UIState.h"
#include "world/SceneController.h"

DESCRIBE(BinaryChoiceController, YesButton, NoButton);

void BinaryChoiceController::Ask(const std::string& question, const std::string& operation) {
    questionText->text = question;
    TriggerController& trigger = *Tracker::ST->floatingTrigger;
    trigger.inputName = operation;
    trigger.ActivateBinaryChoice();
    // The trigger is shared, so the name stays on it only for the call above.
    trigger.inputName.clear();
    Navigation::Offer(Tracker::ST->buttonLists->binaryChoiceButtons, noButton);
}

void BinaryChoiceController::Close() {
    object.SetActive(false);
    Variables().FinishBinaryChoice();
}

static void AllowClicking() { Scene().disableUIClicking = Scene().disableAllClicking = Scene().clickingDeactivated = false; }

// The answer finds the player's hands free, and may take them. What was asked about may have changed meanwhile, so that nothing comes of it.
void BinaryChoiceController::YesButton() {
    // Comes before the operation, which may block clicking again; done afterwards, it would undo
    // that.
    AllowClicking();
    if (const Handle<TriggerController> trigger = Tracker::ST->floatingTrigger) trigger->SendAMessage(triggerToCall);
    Close();
    if (triggerToCall == "UnloadCombat") return;
    Saved().ResetHighlightButtons();
    Tracker::ST->uiJoystickController->lockoutXYAB = true;
}

void BinaryChoiceController::NoButton() {
    const SceneController& scene = Scene();
    if (isAboutAllLessons) TutorialManager::SetWanted(false);
    Close();
    AllowClicking();
    Saved().ResetHighlightButtons();
    Tracker::ST->uiJoystickController->lockoutXYAB = true;
    if (!scene.inCombat) return;
    UIState& shown = Shown();
    if (UIState::IsShown(shown.combatResolutionUIElements)) {
        // Ask offered the question's buttons, so over the results of a battle the player has to be
        // led back to theirs. The list is set up before it is read, and place 12 needs at least 13
        // entries.
        shown.Bags().SetUpCombatEndButtons();
        const List<Handle<Object>>& buttons = Tracker::ST->buttonLists->combatEndButtons;
        constexpr int leave = 12;                   // behind the slots
        if (buttons.Count() > leave) Navigation::Offer(Tracker::ST->uiJoystickController->objectsList, buttons[leave]);
    }
}
