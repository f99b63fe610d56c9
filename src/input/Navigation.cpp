#include "input/Navigation.h"
#include "combat/CombatCycler.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "input/ButtonHighlighter.h"
#include "input/ButtonLists.h"
#include "input/UIJoystickController.h"
#include "lifecycle/Database.h"
#include "platform/Camera.h"
#include "platform/Graphic.h"
#include "presentation/CameraController.h"
#include "ui/UIController.h"

static bool IsPlayedByButtons() { return Tracker::ST->database->usingController || Tracker::ST->uiJoystickController->usedWASD; }

void Navigation::Offer(const List<Handle<Object>>& buttons, Handle<Object> target) {
    const Handle<UIJoystickController> pad = Tracker::ST->uiJoystickController;
    const Handle<ButtonHighlighter> frame = Tracker::ST->buttonHighlighter;
    if (!pad || !frame) return;
    pad->objectsList = buttons;
    pad->dragObjectCheck = false;
    frame->myTarget = target;
    if (frame->myImage && !frame->mySprites.IsEmpty()) frame->myImage->sprite = frame->mySprites[0];
    frame->object.SetActive(target && IsPlayedByButtons());
    if (target) frame->AdaptToObjectSize(target, true);
}

void Navigation::ReturnToField() {
    ButtonHighlighter& frame = *Tracker::ST->buttonHighlighter;
    Tracker::ST->buttonLists->combatState = 0;
    Shown().ResetTurnOutliners();
    frame.HideBarOutlines();
    frame.myTarget = {};
    frame.object.SetPosition(Tracker::ST->cameraController->thisCamera->WorldToScreen(Battle().controllerPosXY));
    Tracker::ST->uiJoystickController->SetHighlighterCombatSize();
    frame.object.SetActive(IsPlayedByButtons());
}
