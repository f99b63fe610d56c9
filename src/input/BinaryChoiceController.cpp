#include "input/BinaryChoiceController.h"
#include "combat/CombatCycler.h"
#include "core/GameVariables.h"
#include "core/Tracker.h"
#include "input/ButtonLists.h"
#include "input/Navigation.h"
#include "input/UIJoystickController.h"
#include "lifecycle/Database.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/Sprite.h"
#include "story/TriggerController.h"
#include "ui/UIController.h"
#include "world/SceneController.h"

DESCRIBE(BinaryChoiceController, YesButton, NoButton);

void BinaryChoiceController::Close() {
    object.SetActive(false);
    Tracker::ST->gameVariables->FinishBinaryChoice();
}

// The answer leaves all clicking as its operation left it.
void BinaryChoiceController::YesButton() {
    if (const Handle<TriggerController> trigger = Tracker::ST->floatingTrigger) trigger->SendAMessage(triggerToCall);
    Close();
    if (triggerToCall != "UnloadCombat") Tracker::ST->database->ResetHighlightButtons();
}

void BinaryChoiceController::NoButton() {
    SceneController& scene = **SceneController::sceneController;
    Close();
    scene.disableUIClicking = scene.disableAllClicking = scene.clickingDeactivated = false;
    Tracker::ST->database->ResetHighlightButtons();
    if (!scene.inCombat) return;
    UIController& shown = *Tracker::ST->uiController;
    if (const Ref<Sprite> hint = scene.combatCycler->infoButtonT) {
        if (shown.combatTooltipButton) shown.combatTooltipButton->Get<Image>()->sprite = hint;
    } else if (UIController::IsShown(shown.combatResolutionUIElements)) {
        shown.SetUpCombatEndButtons();
        const List<Handle<Object>>& buttons = Tracker::ST->buttonLists->combatEndButtons;
        constexpr int leave = 12;                   // behind the slots
        if (buttons.Count() > leave) Navigation::Offer(Tracker::ST->uiJoystickController->objectsList, buttons[leave]);
    }
}
