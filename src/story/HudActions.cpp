/*
 * Carries out the changes to the HUD that the story asks for, through two carriers: triggers,
 * which read their inputs from Trigger(), and invokers, which read theirs from Action(). What both
 * need lies in the free functions at the top, so a change there reaches both. What the player owns
 * or has chosen goes into Progress(), while Shown() gives the objects on screen, and a method may
 * change one without the other. Of the methods here, only the invokers' RestoreClicking clears the
 * flag that shuts out all clicks.
 */
#include "core/GFText.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PlayerController.h"
#include "input/InteractionJoystick.h"
#include "lifecycle/Database.h"
#include "platform/Graphic.h"
#include "platform/Log.h"
#include "platform/Preferences.h"
#include "story/ActionFamily.h"
#include "text/LocalizationHelper.h"
#include "text/MessageQueuer.h"
#include "ui/Journal.h"
#include "ui/MapController.h"
#include "ui/PopUpChatController.h"
#include "ui/UIController.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

// ---- What both carriers do

namespace {

void ShutOut() {                                            // the player's clicks
    if (Leader().myEntityController->entityState->hidden) Leader().StealthBypass(false);
    Scene().disableAllClicking = true;
}

void AddHint(const std::string& english) {
    const List<std::string>& hints = Tracker::ST->messageQueuer->tooltipAlerts;
    hints.Add(english);
    // The new hint is already counted here. A first hint leaves tooltipNum alone; a second one,
    // with furthestSeenTooltipNum at 3, sets it to 4.
    if (hints.Count() > 1) Shown().tooltipNum = Progress().furthestSeenTooltipNum + 1;
}

void ShowSticks(bool areShown) {
    const UIState& shown = Shown();
    Show(shown.joyStick, areShown);
    Show(shown.iaJoyStick, areShown);
    if (shown.interactionJoystick) Show(shown.interactionJoystick->buttonDisc, areShown);
}

// A button flies to its place, perhaps with the picture of one of its commands. It is the player's even if the game is saved and loaded
// meanwhile, and never comes twice.
void FlyIn(const Handle<Object>& button, const std::string& flag, bool hasPicture, const List<Ref<Sprite>>& pictures, int picture) {
    // The flag goes up before the flight starts, so a second call returns here at once. A flag
    // name that matches no field gives null, and then nothing holds the button back on later
    // calls.
    if (bool* isOwned = FieldOf<bool>(Progress(), flag); isOwned && std::exchange(*isOwned, true)) return;
    // A number outside the list drops the picture, not the flight: with four pictures, 4 or -1
    // sends the button off without one.
    hasPicture &= picture >= 0 && picture < pictures.Count();
    UI().ButtonPopIntoPlace(button, flag, hasPicture, hasPicture ? pictures[picture] : nullptr);
}

} // namespace

// ---- Triggers

class HudTriggers : public TriggerActions {
    DESCRIBED(HudTriggers, TriggerActions)

    void DisableAllClicking() {
        ShutOut();
        Leader().upClickDamper = 2;
        Variables().SetDropDownsInteractable(false);
        Tracker::ST->mapController->CancelMaker();
    }

    // ---- Buttons. The story gives them to the player one by one.
    void EnableSearch() { Progress().searchEnabled = true; }
    void EnableCamp() { Progress().campEnabled = true; }
    void EnableAction() { Progress().handEnabled = true; }
    void EnableTalent() { Progress().talentEnabled = true; }
    void EnableMap() { Progress().mapEnabled = true; }
    void EnableStealth() { Progress().stealthEnabled = true; }
    void EnableWhisper() { Progress().whisperEnabled = true; }
    void EnableLore() {
        Progress().loreEnabled = true;
        if (Shown().upperLeftButtons.Count() > 1) Show(Shown().upperLeftButtons[CornerRow::Lore], true);
        Journal::CheckQuestAlerts();
    }
    void DisableAllButtonVisibility() {
        // Only the objects are hidden. The flags in Progress() that the Enable methods set stay as
        // they are.
        for (const List<Handle<Object>>& row : {Shown().buttonLineUp, Shown().upperLeftButtons})
            for (const Handle<Object>& button : row) Show(button, false);
    }
    // inputGameObject flies to its place; the flag inputName2 is set when it arrives.
    void ButtonPopIntoPlace() { FlyIn(Trigger().inputGameObject, Trigger().inputName2, Trigger().genericBool, Shown().subSpritesAction, Trigger().inputInt); }
    // inputInt is a place in buttonLineUp and must lie within it.
    void HighlightButton() { UI().GenerateButtonFlasher(Shown().buttonLineUp[Trigger().inputInt]); }

    // ---- Help
    void AddTooltip() {                                     // and the button inputGameObject pulses, as by BlinkMenuItem
        AddHint(Trigger().inputName);
        Trigger().SendAMessage("BlinkMenuItem");
    }
    void ActivateTooltipButton() {}                         // it is there as soon as there is a hint
    void SetTutorialObject() { Variables().tutorialObject = Trigger().object; }
    void SetControllerHelpers() {                           // marks for those who play with a pad
        const Database& device = Saved();
        const bool areShown = Trigger().genericBool;
        // Only showing depends on the device. Hiding goes through on any, so marks shown earlier
        // still disappear after the player has put the pad away.
        if ((areShown && (!device.usingController || device.onAndroid)) || !Trigger().multipleObjects) return;
        for (int i = 0; i < Trigger().multipleObjects.Count(); ++i)
            if (const Handle<Object> mark = Trigger().multipleObjects[i]) mark->SetActive(areShown);
            else Log::Warning("Missing controller helper: ", Trigger().object.name, " | Index: ", i);
    }
    void SetJoystick() {
        Progress().joystickUse = Trigger().genericBool;
        // While the scene takes no clicks the sticks are switched directly, otherwise through
        // ToggleJoystick. The choice itself is stored in both cases.
        if (!Scene().TakesClicks()) ShowSticks(Trigger().genericBool);
        else Shown().ToggleJoystick(Trigger().genericBool);
    }
};
DESCRIBE(HudTriggers, DisableAllClicking, EnableSearch, EnableCamp, EnableAction, EnableTalent, EnableMap, EnableStealth, EnableWhisper,
         EnableLore, DisableAllButtonVisibility, ButtonPopIntoPlace, HighlightButton, AddTooltip, ActivateTooltipButton,
         SetTutorialObject, SetControllerHelpers, SetJoystick);

// ---- Invokers

class HudInvokers : public InvokerActions {
    DESCRIBED(HudInvokers, InvokerActions)

    void DisableAllClicking() {
        ShutOut();
        Done();
    }
    void DisableCharClicking() {
        Scene().disableCharClicking = true;
        Done();
    }
    void RestoreClicking() {
        Scene().disableAllClicking = false;
        // The drop-downs are enabled whichever carrier shut out the clicks, although only the
        // trigger's DisableAllClicking disables them.
        Variables().SetDropDownsInteractable(true);
        Done();
    }

    // ---- Buttons
    void EnableUpperRightButtons() { Shown().SetButtonLineup(true); }
    // genericBool3: one of the upper left ones, with the picture of a kind of lore; genericBool2: one of the field's; else entity
    void ButtonPopIntoPlace() {
        Invoker& a = Action();
        const UIState& shown = Shown();
        // genericBool3 wins if both flags are set. The button found replaces whatever entity held
        // before; with neither flag, the entity already set is used.
        if (a.genericBool3) a.entity = shown.upperLeftButtons[a.indexNum];
        else if (a.genericBool2) a.entity = shown.buttonLineUp[a.indexNum];
        // Decides which list the picture comes from, by the same precedence as above. Setting
        // genericBool3 with indexNum 1 and indexNum2 2 sends upperLeftButtons[1] off with
        // subSpritesLore[2], provided genericBool asks for a picture. With neither flag, picture 0
        // of the lore list is taken.
        const bool isAction = a.genericBool2 && !a.genericBool3;
        FlyIn(a.entity, a.substituteName, a.genericBool, isAction ? shown.subSpritesAction : shown.subSpritesLore, a.genericBool3 || isAction ? a.indexNum2 : 0);
    }
    void HighlightButton() {
        // The index is looked up twice: with listOfInts 4, 7 and indexNum 1, the button at place 7
        // flashes. Both indices must be within their lists.
        UI().GenerateButtonFlasher(Shown().buttonLineUp[Action().listOfInts[Action().indexNum]]);
        Done();
    }

    void CreatePopUpChat() {                                // beside the portrait indexNum: the words, seconds until then, red, green, blue
        // The numbers arrive as texts and have to be parsed. The fourth part of the colour is
        // fixed at 1, so the texts choose only the other three.
        PopUpChatController::CreatePopUpChat(Action().indexNum, LocalizationHelper::GetPopUp(Text(0), "PopUps_Main"), GF::FixParse(Text(1)), {GF::FixParse(Text(2)), GF::FixParse(Text(3)), GF::FixParse(Text(4)), 1});
        Done();
    }

    // ---- Help
    void AddTooltip() {
        AddHint(Action().inputText);
        Done();
    }
    Routine ToolTipFlash() { return FlashHints(Action()); }
    void SetJoystick() {
        // Unlike the trigger's version, this one switches the sticks directly whether or not the
        // scene takes clicks.
        ShowSticks(Action().genericBool);
        Progress().joystickUse = Action().genericBool;
        Done();
    }
    void DetermineJoystick() {
        Preferences::SetInt("JoystickInitial", 1);
        Progress().joystickUse = true;
    }

private:
    // The button's own children have the two pictures, dark and bright.
    static Routine FlashHints(Invoker& action) {
        const Handle<Object> button = Shown().tooltipButton;
        if (!button || button->ChildCount() < 2) co_return;
        // Both pictures are read once, before the loop starts to change the button's own. Each of
        // the two children needs an Image.
        const Ref<Sprite> dark = button->Child(0)->Get<Image>()->sprite, bright = button->Child(1)->Get<Image>()->sprite;
        // toolTipActive is asked only before a bright step, so a flash that has begun still gets
        // its dark half and the buttons are left dark. If the hint ends during a bright
        // half-second, the dark picture follows for another half, and then the loop stops.
        for (bool isBright = true; !isBright || Shown().toolTipActive; isBright = !isBright) {
            // The combat button is fetched anew on each pass and both are tested, so either may be
            // absent while the other goes on flashing.
            for (const Handle<Object>& one : {button, Shown().combatTooltipButton})
                if (one) one->Get<Image>()->sprite = isBright ? bright : dark;
            co_await Seconds(0.5f);
        }
        action.activated = true;
    }
};
DESCRIBE(HudInvokers, DisableAllClicking, DisableCharClicking, RestoreClicking, EnableUpperRightButtons, ButtonPopIntoPlace,
         HighlightButton, CreatePopUpChat, AddTooltip, ToolTipFlash, SetJoystick, DetermineJoystick);
