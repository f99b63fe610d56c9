#include "input/ButtonLocationManager.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "lifecycle/SettingsController.h"
#include "platform/Element.h"
#include "platform/Interface.h"
#include "platform/Preferences.h"
#include "platform/Screen.h"
#include "platform/Widgets.h"
#include "presentation/DayNightController.h"
#include "presentation/RotationController.h"
#include "ui/UIController.h"

DESCRIBE(ButtonLocationManager, ChangeLeftThumbstickSize, ChangeRightThumbstickSize, ChangeThumbstickOpacity, ToggleDynamicThumbsticks, ResetThumbstickPositions);
DESCRIBE(DragThumbstick);

void ButtonLocationManager::Created() {
    startingLeft_ = Element::Of(*leftStick)->anchoredPosition;
    startingRight_ = Element::Of(*rightStick)->anchoredPosition;
}

// On small screens the buttons and the clock leave more of the field to be seen: smaller, and nearer to each other and to the edge.
void ButtonLocationManager::Start() {
    if (!Tracker::ST->settingsController->simplerUI) return;
    const UIState& shown = Shown();
    const List<Handle<Object>> buttons{shown.tooltipButton, shown.combatTooltipButton, Clock().rotationControllers[0]->object.Parent()};
    for (const List<Handle<Object>>& row : {shown.upperLeftButtons, shown.buttonLineUp}) buttons.AddAll(row);
    for (const Handle<Object>& button : buttons) {
        if (!button) continue;
        button->SetLocalScale(button->LocalScale() * 0.85f);
        Vec2& place = Element::Of(*button)->anchoredPosition;
        place = place * 0.85f;
    }
}

// A share of the screen's width or height, as the window may change its size. Above 1 it is a pixel of the window in which it was chosen.
static float Chosen(const std::string& key, int length) {
    const float place = Preferences::GetFloat(key);
    return Clamp(place > 1 ? place : place * float(length), 0.f, float(length));
}

// In force, and on the page that changes it. They begin in their corners.
void ButtonLocationManager::Place() {
    const struct { const char* name; Handle<Object> stick, dummy; Vec2 start; } both[] = {
        {"LeftThumbStick", leftStick, leftDummyThumbstick, startingLeft_}, {"RightThumbStick", rightStick, rightDummyThumbstick, startingRight_}};
    for (const auto& one : both) {
        const std::string key = one.name;
        const float size = Clamp(Preferences::GetFloat(key + "SizeMod", 1), 0.25f, 3.f);
        if (Preferences::Has(key + "X")) one.stick->SetPosition({Chosen(key + "X", Screen::width), Chosen(key + "Y", Screen::height)});
        else Element::Of(*one.stick)->anchoredPosition = one.start;
        one.dummy->SetPosition(one.stick->Position());
        for (const Handle<Object>& thing : {one.stick, one.dummy}) thing->SetLocalScale({size, size, 1});
    }
    useDynamicThumbstick = Preferences::GetInt("DynamicThumbsticks") != 0;
    if (dynamicMark) dynamicMark->SetEnabled(useDynamicThumbstick);
    const float opacity = Preferences::GetFloat("ThumbstickOpacity", 1);
    thumbstickOpacitySlider->SetValueQuietly(opacity);
    for (const Handle<Object>& thing : {leftDummyThumbstick, rightDummyThumbstick, rightStick}) thing->Get<Image>()->color = {1, 1, 1, opacity};
    UI().JoystickToggleAlpha(useDynamicThumbstick ? 0 : opacity);           // one that appears is not seen before
    Shown().joyStick->Get<Image>()->isTarget = !useDynamicThumbstick;       // nor does it take presses from what lies where it last was
}

static void Keep() { Preferences::FlushLater(); }

void ButtonLocationManager::ChangeSize(const char* key, float by) {
    Preferences::SetFloat(key, Clamp(Preferences::GetFloat(key, 1) + by, 0.25f, 3.f));
    Keep();
    Place();
}

void ButtonLocationManager::ChangeThumbstickOpacity() {
    Preferences::SetFloat("ThumbstickOpacity", thumbstickOpacitySlider->value);
    Keep();
    Place();
}

void ButtonLocationManager::ToggleDynamicThumbsticks() {
    const bool appears = Preferences::GetInt("DynamicThumbsticks") == 0;
    Preferences::SetInt("DynamicThumbsticks", appears);
    if (appears) Preferences::SetFloat("ThumbstickOpacity", 0.5f);
    Keep();
    Place();
}

void ButtonLocationManager::SetNewThumbstickPos() {
    for (const auto& [key, dummy] : {std::pair{"LeftThumbStick", leftDummyThumbstick}, {"RightThumbStick", rightDummyThumbstick}}) {
        Preferences::SetFloat(key + std::string("X"), dummy->Position().x / float(Screen::width));
        Preferences::SetFloat(key + std::string("Y"), dummy->Position().y / float(Screen::height));
    }
    Keep();
    Place();
}

void ButtonLocationManager::ResetThumbstickPositions() {
    for (const std::string stick : {"LeftThumbStick", "RightThumbStick"}) for (const char* what : {"X", "Y", "SizeMod"}) Preferences::Delete(stick + what);
    Keep();
    Place();
}

void DragThumbstick::OnDrag(PointerEvent& event) { object.SetPosition(event.position); }
void DragThumbstick::OnEndDrag(PointerEvent&) { Tracker::ST->buttonLocManager->SetNewThumbstickPos(); }
