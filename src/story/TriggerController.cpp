#include "story/TriggerController.h"
#include "core/Tracker.h"
#include "input/BinaryChoiceController.h"
#include "platform/Collider.h"
#include "platform/Graphic.h"
#include "platform/NotBuilt.h"
#include "story/ActionFamily.h"
#include "ui/UIController.h"
#include "world/SceneController.h"
#include "world/TrapController.h"

DESCRIBE(TriggerController, UnloadCombat);

std::string TriggerController::Problem(const Object*) const { return ScriptedActions::ProblemOf(StaticInfo(), invokeFunctionOnLeave); }

void TriggerController::SendAMessage(const std::string& messageToSend) { ScriptedActions::Perform(*this, messageToSend); }

void TriggerController::ActivateBinaryChoice() {
    BinaryChoiceController& choice = *Tracker::ST->binaryChoiceController;
    SceneController& scene = **SceneController::sceneController;
    if (choice.tutorialImage) choice.tutorialImage->SetEnabled(true);
    scene.disableUIClicking = scene.disableAllClicking = scene.clickingDeactivated = true;
    choice.triggerToCall = inputName;
    choice.object.SetActive(true);
}

void TriggerController::UnloadCombat() {
    SceneController::sceneController->disableAllClicking = false;
    Tracker::ST->uiController->UnloadCombat(false);
}

void TriggerController::TriggerInitiate() { notBuilt("TriggerController::TriggerInitiate"); }
void TriggerController::DisableTrigger() { notBuilt("TriggerController::DisableTrigger"); }
void TriggerController::LeftTrigger() { notBuilt("TriggerController::LeftTrigger"); }
