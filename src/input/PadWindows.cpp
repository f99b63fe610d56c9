#include "input/UIJoystickController.h"
#include "combat/CombatCycler.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PlayerController.h"
#include "input/ButtonHighlighter.h"
#include "input/ButtonLists.h"
#include "input/DragObject.h"
#include "input/KeyMapperController.h"
#include "input/Navigation.h"
#include "input/OnScreenKeyboard.h"
#include "lifecycle/Database.h"
#include "magic/SpellDetails.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "presentation/SoundController.h"
#include "story/AlertController.h"
#include "text/LocalizationHelper.h"
#include "ui/HeroGrowth.h"
#include "ui/TooltipController.h"
#include "ui/UIController.h"
#include "world/SceneController.h"

static const KeyMapperController& Keys() { return *Tracker::ST->keyMapperController; }
static ButtonHighlighter& Frame() { return *Tracker::ST->buttonHighlighter; }
static bool IsUsable(const Handle<Object>& thing) { return thing && Navigation::IsUsable(*thing); }
static bool AreButtonsChosen() { return Tracker::ST->buttonLists->combatState == 1; }

// ---- The frame

static void CloseNote() {
    const Handle<GameVariables> game = Tracker::ST->gameVariables;
    if (game && game->autoTooltip && Shown().alertController->alertOpen) Shown().alertController->ClickCycle();
}

// With a pad there is no pointer to rest on a button: around the field it tells at once what it does.
static void Explain(const Handle<Object>& target) {
    const Handle<TooltipController> note = target ? target->Get<TooltipController>() : nullptr;
    if (!note || Navigation::HasWindow()) return;
    if (Tracker::ST->database->usingController) note->DisplayNoteFromButtonHighlighter();
    else note->DisplayNoteFromOver();
}

void UIJoystickController::Focus(Handle<Object> target) {
    ButtonHighlighter& frame = Frame();
    const Handle<Object> before = std::exchange(frame.myTarget, target);
    frame.object.SetActive(target && IsPlayedByButtons());
    if (target) frame.AdaptToObjectSize(target, true);
    if (before == target || !IsPlayedByButtons()) return;
    CloseNote();
    if (const Handle<TooltipController> note = before ? before->Get<TooltipController>() : nullptr) note->CancelPressHover();
    Explain(target);
}

void UIJoystickController::ResetHJoystickHighlights(Handle<Object> buttonTarget) {
    Navigation::Forget();
    if (buttonTarget && Tracker::ST->buttonHighlighter) Frame().object.SetPosition(buttonTarget->Position());
}

// Where somebody wished it, else where the player pressed last, else at the beginning.
void UIJoystickController::Settle() {
    const Navigation::Spots spots = Navigation::Reach();
    const auto find = [&](const Handle<Object>& button) { return std::ranges::find(spots, button, &Navigation::Spot::button); };
    const Handle<Object> wished = Frame().myTarget, selected = Interface::Selected();
    const auto pressed = find(selected);                        // what opened the window lies beside it
    const Handle<Object> target = find(wished) != spots.end() ? wished : pressed != spots.end() && !pressed->isBeside ? selected : Navigation::First(spots);
    Focus(target);
    if (target) Interface::Select(target);
}

// ---- Every frame

bool UIJoystickController::MoveInMenus() {
    const UIController& shown = Shown();
    const auto isOpen = [](const Handle<Dropdown>& list) { return list && list->IsOpen(); };
    const bool wasOpen = std::exchange(dropDownOpen, isOpen(shown.searchDropdown) || isOpen(shown.actionDropdown) || isOpen(shown.loreDropdown));
    if (dropDownOpen != wasOpen) shown.SetWorldSpeed();         // the world waits for the choice

    const Handle<Object> place = Navigation::Place();
    const bool isNew = place != std::exchange(place_, place);
    if (TakeBack()) return true;
    if (!place) {
        if (!isNew) return false;
        CloseNote();
        Frame().myTarget = {};
        nowDragging = false;
        if (Scene().combatCycler) Navigation::ReturnToField();
        else Frame().object.SetActive(false);
        return false;
    }
    const bool isAsked = Input::WasPressed(KeyCode::Return);        // also by those who use the mouse else
    const bool wasSeen = Frame().object.IsActive();
    if (isAsked && !IsPlayedByButtons()) usedWASD = true;
    if (IsPlayedByButtons() && (isNew || !IsUsable(Frame().myTarget) || !Frame().object.IsActive())) Settle();
    if (hAxis != 0 || yAxis != 0) Push({hAxis, yAxis});
    else if (leanTime_ > 0.4f && Frame().myTarget) if (const Handle<Slider> slider = Frame().myTarget->Get<Slider>()) Nudge(*slider, leaning_);
    if (wasSeen || !Keys().gpadSouth[0]) TakeConfirm();             // who just took up the pad sees first what a press would do
    TurnPages();
    ScrollList();
    return true;
}

// ---- Back

static void TellOfBattleWithoutMenu() {
    const Handle<CombatCycler> battle = Scene().combatCycler;
    if (!battle || !battle->roundBegun || battle->roundOverPreEmpt || Navigation::HasWindow()) return;
    Variables().ShowAlertText(LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", "NoMenuInBattle", "The menu opens after the battle. F9 loads the last quick save."), {1, 1, 1, 1}, 1);
}

bool UIJoystickController::TakeBack() {
    const bool byKey = Input::WasPressed(KeyCode::Escape), byMouse = Input::WasReleased(KeyCode::Mouse1) && Navigation::HasWindow();
    if ((!byKey && !byMouse && !Keys().gpadEast[0]) || (byKey && IsTyping())) return false;
    const Handle<Object> place = place_, cancel = Tracker::ST->spellDetails->cancelCastingButton;
    const Handle<Dropdown> list = place && place->Parent() ? place->Parent()->Get<Dropdown>() : nullptr;
    if (nowDragging) {
        Frame().myTarget = {};
        EndDrag();
    } else if (list) list->Hide();
    else if (const Handle<Object> exit = place ? Navigation::WayOut(Navigation::Reach()) : nullptr) Press(exit);
    else if (!Navigation::IsFieldCovered() && IsOn(cancel)) Press(cancel);
    else if (!Navigation::HasWindow() && AreButtonsChosen()) SwitchToButtons();
    else if (!Navigation::HasWindow() && place && choosesFromList) Navigation::Forget();
    else {
        if (byKey) TellOfBattleWithoutMenu();
        return false;
    }
    // The leader would open the menu.
    if (const Handle<PlayerController> leader = Tracker::ST->playerController; byKey && leader->IsActiveAndEnabled()) leader->escPressed = true;
    return true;
}

// ---- Confirm

// Held on the same button it presses again and again.
void UIJoystickController::TakeConfirm() {
    const KeyMapperController& keys = Keys();
    const bool isPressed = keys.gpadSouth[0] || (!IsTyping() && (Input::WasPressed(KeyCode::Return) || (usedWASD && keys.GetKeyDown(keys.skip))));
    const bool isHeld = keys.gpadSouth[1] || Input::IsHeld(KeyCode::Return);
    const Handle<Object> target = Frame().myTarget;
    if (isPressed && IsUsable(target)) {
        Press(target);
        held_ = target;
        heldTime_ = 0;
        dragObjectCheck = true;
        return;
    }
    if (!isHeld && !(usedWASD && Input::IsHeld(keys.skip))) {
        dragObjectCheck = false;
        if (nowDragging) EndDrag();
        held_ = {};
        return;
    }
    heldTime_ += Time::realFrame;
    if (heldTime_ < 0.35f || nowDragging || held_ != target || !IsUsable(target) || target->Get<DragObject>() || target->Get<InputField>()) return;
    heldTime_ = 0;
    Press(target);
}

void UIJoystickController::Press(const Handle<Object>& target) {
    CloseNote();
    buttonAClickDelay = true;
    if (const Handle<CombatCycler> battle = Scene().combatCycler) battle->pressedSkipLastFrame = true;
    else if (AreButtonsChosen()) SwitchToButtons();             // one press, and the leader walks on
    Interface::Select(target);
    const Handle<InputField> field = target->Get<InputField>();
    if (const Handle<OnScreenKeyboard> typewriter = Tracker::ST->OSK; field && typewriter && Tracker::ST->database->usingController) return typewriter->SetActiveFocus(field);
    Interface::Submit(*target);
}

// ---- Directions

void UIJoystickController::Push(Vec2 way) {
    const Handle<Object> from = Frame().myTarget;
    if (const Handle<Slider> slider = from ? from->Get<Slider>() : nullptr; slider && Nudge(*slider, way)) return;
    if (dragObjectCheck && !nowDragging) BeginDrag();
    const Handle<Object> next = Navigation::Next(Navigation::Reach(), from, way);
    if (!next) {
        // Texts have no rows to move to.
        const Handle<ScrollView> text = ListInView();
        if (text && way.y != 0) text->SetVerticalPosition(text->VerticalPosition() + (way.y > 0 ? 0.2f : -0.2f));
        return;
    }
    Navigation::ShowInList(*next);
    Focus(next);
    Interface::Select(next);
    if (moves) Tracker::ST->soundController->Play(moves, 0.15f);
}

// By the smallest step that it knows. False: that way leads off it.
bool UIJoystickController::Nudge(Slider& slider, Vec2 way) {
    const float along = slider.isVertical ? way.y : way.x, across = slider.isVertical ? way.x : way.y;
    if (std::abs(along) <= std::abs(across)) return false;
    if (leanTime_ > 0.4f) leanTime_ -= 0.08f;
    const float before = slider.value, step = (slider.maxValue - slider.minValue) / 20 * (along > 0 ? 1 : -1);
    for (int steps = 1; steps <= 20 && slider.value == before; ++steps) slider.SetValue(before + step * float(steps));
    return true;
}

// ---- Pages and lists

void UIJoystickController::TurnPages() {
    const KeyMapperController& keys = Keys();
    const bool isBack = keys.gpadLShoulder[0] || Input::WasPressed(KeyCode::PageUp), isOn = keys.gpadRShoulder[0] || Input::WasPressed(KeyCode::PageDown);
    const int tab = keys.gpadLTriggerValue > 0.25f ? -1 : keys.gpadRTriggerValue > 0.25f ? 1 : 0;
    const bool isNewPull = tab != 0 && !std::exchange(usedTabs_, true);
    if (tab == 0) usedTabs_ = false;
    if (!isBack && !isOn && !isNewPull) return;
    if (isNewPull && Shown().inventoryToggle && !Shown().talking && !Shown().duplicateOpen && place_ == Shown().inventoryUIElements[0])
        return Shown().combatSkillsDisplay->Get<HeroGrowth>()->Turn(tab);
    const Navigation::Spots spots = Navigation::Reach();
    const Handle<Object> target = Frame().myTarget;
    const Handle<Object> button = isNewPull ? Navigation::Tab(spots, lastTab_, tab) : Navigation::Page(spots, target, isOn);
    if (!button) return;
    if (isNewPull) lastTab_ = button;
    Press(button);
    if (IsUsable(target)) Interface::Select(target);
}

// The one that the frame is in, or else the window's first.
Handle<ScrollView> UIJoystickController::ListInView() const {
    const Handle<Object> target = Frame().myTarget;
    if (const Handle<ScrollView> own = target ? target->GetInParents<ScrollView>() : nullptr) return own;
    for (const Handle<ScrollView>& list : place_->GetAll<ScrollView>(true)) if (list->object.IsActiveInScene()) return list;
    return {};
}

void UIJoystickController::ScrollList() {
    const float tilt = Keys().gpadRJoyVertical;             // down is positive
    if (std::abs(tilt) < 0.15f) return;
    if (const Handle<ScrollView> list = ListInView()) list->SetVerticalPosition(list->VerticalPosition() - tilt * Time::realFrame * 0.6f);
}

// ---- Things that are carried

void UIJoystickController::BeginDrag() {
    const Handle<DragObject> thing = Frame().myTarget ? Frame().myTarget->Get<DragObject>() : nullptr;
    nowDragging = thing && thing->Begin();
    if (nowDragging) held_ = thing->object;
}

void UIJoystickController::EndDrag() {
    nowDragging = false;
    const Handle<DragObject> thing = held_ ? held_->Get<DragObject>() : nullptr;
    const Handle<Object> target = Frame().myTarget;
    if (thing) thing->End(target ? target->Get<DragObject>() : nullptr);
}

void UIJoystickController::CheckDragPrep() { if (dragObjectCheck && atRestLastFrame && !nowDragging) BeginDrag(); }
