/*
 * Decides which buttons and sticks around the field can be seen, from battle, camp, open menus and
 * the flags of the progress. The main row goes by a table that shares its index with buttonLineUp;
 * the sticks go by IsFieldFree and by the player's own choice, kept in Progress().joyStickVisible.
 * Further down, new buttons are sent flying to their places, and the tutorials get their
 * highlighters and their target.
 */
#include "ui/UIController.h"
#include "core/GameVariables.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "input/ButtonLocationManager.h"
#include "input/InteractionJoystick.h"
#include "input/UIJoystickController.h"
#include "magic/SpellDetails.h"
#include "platform/Content.h"
#include "platform/Graphic.h"
#include "platform/Interface.h"
#include "platform/Log.h"
#include "platform/Preferences.h"
#include "presentation/TimeController.h"
#include "tutorial/HighlightController.h"
#include "tutorial/TutorialManager.h"
#include "ui/FlyingButton.h"
#include "world/SceneController.h"

// ---- The main row

namespace {

enum Camping { Never, Always, Awake };          // Awake: unless the party rests

// A null isGiven means that no flag is needed, as with the torch.
struct HudButton { bool VariableBase::*isGiven; Camping inCamp; };
// The order has to be that of buttonLineUp, as both are read with the same index.
constexpr HudButton row[] = {
    {nullptr, Never},                           // torch
    {&VariableBase::searchEnabled, Never},
    {&VariableBase::campEnabled, Always},
    {&VariableBase::handEnabled, Awake},
    {&VariableBase::talentEnabled, Never},
    {&VariableBase::mapEnabled, Awake},
    {&VariableBase::stealthEnabled, Never},
};

// Given, and of use where the party is now
bool IsOffered(const HudButton& button) {
    if (button.isGiven && !(Progress().*button.isGiven)) return false;
    // Outside a camp a given button is offered at once. In camp the map, being Awake, is offered
    // until time begins to advance, while searching is not offered there at all.
    return !Camps() || button.inCamp == Always || (button.inCamp == Awake && !Tracker::ST->timeController->timeAdvancing);
}

} // namespace

// In camp the whole row is hidden first, and then what is of use there comes back. On the open
// field this only adds buttons and hides none; SetButtonLineup settles them either way.
void UIController::ToggleButtonLineup() {
    Log::Line("Toggline button Lineup");
    const bool isInBattle = SceneController::sceneController->inCombat;
    ShowHintButton();
    if (aMenuIsOpen() || isInBattle || Camps()) for (const Handle<Object>& button : buttonLineUp) Show(button, false);
    if (aMenuIsOpen() || isInBattle) return;
    for (int i = 0; i < std::min(int(std::size(row)), buttonLineUp.Count()); ++i) if (IsOffered(row[i])) Show(buttonLineUp[i], true);
}

// Hiding goes through the whole list, but showing stops at the shorter of table and list, so
// buttons beyond the seventh are left as they are.
void UIController::SetButtonLineup(bool toSet) {
    if (!toSet) {
        for (const Handle<Object>& button : buttonLineUp) Show(button, false);
        return;
    }
    // A later game may have had more of them.
    for (int i = 0; i < std::min(int(std::size(row)), buttonLineUp.Count()); ++i) Show(buttonLineUp[i], IsOffered(row[i]));
}

void UIController::DisableLineupButtons() {
    Log::Line("DisablingButtonLineup");
    SetButtonLineup(false);
}

// ---- The others

void UIController::ToggleQuickSlotLineup() {
    // While something is aimed, the way back stands in their place.
    const bool areSeen = SceneController::sceneController->inCombat && quickSlotStatus && !aMenuIsOpen() && !screenIsCoveredByMenu &&
                         !IsOn(Tracker::ST->spellDetails->cancelCastingButton);
    for (const Handle<Object>& slot : quickSlotLineUp) Show(slot, areSeen);
}

// The last one enlarges the pages of the inventory.
void UIController::ToggleStatsLineup() {
    for (int i = 0; i < statsLineUp.Count() - 1; ++i) Show(statsLineUp[i], inventoryToggle);
    // Last() needs an element. With an empty list the loop above does not run either, as its bound
    // is -1.
    if (statsLineUp.IsEmpty()) return;
    Show(statsLineUp.Last(), inventoryToggle);
}

// ---- Sticks

bool UIController::IsFieldFree() const {
    // Whatever else claims the player's input must be absent. ToggleJoystick keeps the stick for
    // actions on this alone, and JoyStickButton waits for it before it shows the pictures.
    return !SceneController::sceneController->inCombat && !stashIsOpen && !Camps() && !Tracker::ST->spellDetails->castingSpell && !aMenuIsOpen() &&
           !Tracker::ST->uiJoystickController->dropDownOpen;
}

void UIController::ToggleJoystick(bool toggleValue) {
    if (SceneController::sceneController->disableAllClicking) return;
    const bool isBarred = Camps() || Tracker::ST->uiJoystickController->dropDownOpen;
    // The stick to walk with needs the request, no bar and a closed inventory. That for actions
    // comes along with it, or stays by itself: with toggleValue false on a free field, the first
    // goes and the second remains. A bar rules out both, since IsFieldFree asks for camp and list
    // as well.
    const bool walks = toggleValue && !isBarred && !IsShown(inventoryUIElements), acts = walks || IsFieldFree();
    Show(joyStick, walks);
    // A stick that is in use is not taken away in the middle of it, unless the camp or an open
    // list bars it.
    if (!isBarred && !acts && interactionJoystick && interactionJoystick->interactionJoystickInUse) return;
    Show(iaJoyStick, acts);
    if (interactionJoystick) Show(interactionJoystick->buttonDisc, acts);
}

// Switches the Image components only and leaves the objects active or not, as ToggleJoystick set
// them. The first child of a stick is its knob.
void UIController::ShowStickPictures(bool areShown) const {
    const auto show = [areShown](const Handle<Object>& part) { if (const Handle<Image> look = part ? part->Get<Image>() : nullptr) look->SetEnabled(areShown); };
    for (const Handle<Object>& stick : {joyStick, iaJoyStick}) {
        show(stick);
        if (stick && stick->ChildCount() > 0) show(stick->Child(0));
    }
}

void UIController::JoystickToggleVisibility(bool isOn) {
    if (!IsOn(inputScroll) && !SceneController::sceneController->disableAllClicking && !Camps()) ShowStickPictures(isOn);
}

void UIController::JoyStickButton(bool setOnly) {
    if (IsOn(inputScroll) || SceneController::sceneController->disableAllClicking || Camps()) return;
    // With a dynamic thumbstick the pictures are shown whatever was chosen, and the stored choice
    // stays untouched.
    if (const Handle<ButtonLocationManager> layout = Tracker::ST->buttonLocManager; layout && layout->useDynamicThumbstick) {
        ShowStickPictures(true);
        return;
    }
    ToggleJoystick(true);
    // A reference, so the flip below goes straight into the progress, and it is kept even if the
    // return leaves the pictures for later. With setOnly nothing flips; only the opacity is
    // applied again.
    bool& isVisible = Progress().joyStickVisible;
    if (setOnly) {
        JoystickToggleAlpha(Preferences::GetFloat("ThumbstickOpacity", 1));
    } else {
        isVisible = !isVisible;
        if (isVisible && !IsFieldFree()) return;            // seen as soon as there is a field to walk on
    }
    ShowStickPictures(isVisible);
}

// The colour is replaced as a whole: any earlier tint of base or knob turns white.
void UIController::JoystickToggleAlpha(float alpha) {
    if (!joyStick) return;
    if (const Handle<Image> base = joyStick->Get<Image>()) base->color = {1, 1, 1, alpha};
    if (joyStick->ChildCount() > 0) if (const Handle<Image> knob = joyStick->Child(0)->Get<Image>()) knob->color = {1, 1, 1, alpha};
}

// ---- A new button

void UIController::ButtonPopIntoPlace(Handle<Object> buttonToMimic, const std::string& boolToEnable, bool useSubSprite, const Ref<Sprite>& spriteToUse) {
    // Only starts the flight: the flag is handed to FlyingButton together with the place, and is
    // not set here.
    Log::Line("PoppingButton!!!!!");
    const Handle<Object> copy = Object::Make("Flying button", mainCanvas);
    // Size() of the target and a scale of 3: a button 80 wide sets out from the middle of the
    // screen at 240.
    copy->Add<Element>()->sizeDelta = Element::Of(*buttonToMimic)->Size();
    const Handle<Image> look = copy->Add<Image>(), original = buttonToMimic->Get<Image>();
    // The given sprite is used on request, or where the button has no Image to copy from.
    look->sprite = useSubSprite || !original ? spriteToUse : original->sprite;
    look->isTarget = false;
    look->keepsShape = true;
    copy->SetPosition(GF::GetScreenCenter());
    copy->SetLocalScale({3, 3, 3});
    const Handle<FlyingButton> flight = copy->Add<FlyingButton>();
    flight->place = buttonToMimic;
    flight->flag = boolToEnable;
    flyingButtons.Add(copy);
}

// ---- Tutorials

void UIController::GenerateButtonFlasher(Handle<Object> attachTo) {
    const Handle<Object> flasher = Content::Template("Prefabs/Highlighters/icon_highlighter")->Copy();
    // Attached while still being set up, and only then switched on. The list in Variables() keeps
    // hold of it afterwards.
    flasher->Get<HighlightController>()->AttachToButton(*attachTo);
    flasher->SetActive(true);
    Variables().iconHighlighters.Add(flasher);
}

void UIController::ResetButton(Handle<Image> thisButton) { thisButton->color = {}; }

void UIController::SetTutorialState(bool onOrOff) {
    Log::Line("SetTutorialState: ", onOrOff);
    if (const Handle<TutorialManager> tutorials = Tracker::ST->tutorialManager) {
        if (onOrOff) tutorials->ReActivate();
        else tutorials->DeActivate();
    }
    GameVariables& game = Variables();
    // All three are cleared whether the tutorial is shown or hidden, and even without a
    // TutorialManager.
    game.abilityMenuOpen = game.traitAbilitySelectionOpen = game.traitMenuOpen = false;
}

void UIController::SetTutorialObject(Handle<Object> setThis) { Variables().tutorialObject = setThis; }
void UIController::SetClickedAsTutorialObject() { SetTutorialObject(Interface::Selected()); }

void UIController::SendMessageMe(const std::string& messageThis) {
    Log::Line("Sending Message from UI: ", messageThis);
    object.Call(messageThis);
}
