/*
 * Links the sign to the talk with its keeper. Drop shows the sign, raises a flag in the UI and
 * stores the keeper's name, and Raise lowers the flag. A press looks that name up among the
 * townsfolk and starts the talk.
 */
#include "economy/ShopSign.h"
#include "core/Services.h"
#include "economy/TradeWindow.h"
#include "input/InteractionJoystick.h"
#include "platform/Graphic.h"
#include "story/BookController.h"
#include "ui/UIController.h"
#include "world/ContainerDataHandler.h"
#include "world/SceneController.h"

DESCRIBE(ShopSign, HangingShopButton);

void ShopSign::Drop(const std::string& keeperName, int picture) {
    UIController& shown = UI();
    object.SetActive(true);
    shown.shopTabActive = true;
    keeper->name = keeperName;
    // A picture number outside the list leaves the sprite as it was.
    if (shown.shopTabSubImage && picture >= 0 && picture < pictures.Count()) shown.shopTabSubImage->sprite = pictures[picture];
}

void ShopSign::Raise() { Shown().shopTabActive = false; }

void ShopSign::HangingShopButton() {
    UIController& shown = UI();
    const Handle<InteractionJoystick> disc = shown.interactionJoystick;
    if (!shown.shopTabActive || shown.aMenuIsOpen() || Scene().inCombat || (disc && (disc->interactionJoystickInUse || disc->failedAndStillPressed))) return;
    const Handle<Object> person = Scene().containerDataHandler->townsfolkContainerTransform->Child(keeper->name);
    if (!person) return;
    shown.currentTalker = person;
    shown.TalkToggle();
    // The window takes its shop from the speaker in the book, so it needs a running talk.
    if (shown.talking) shown.bookController->tradeWindow->Open();
}
