#include "input/ButtonLocationManager.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "lifecycle/SettingsController.h"
#include "platform/Interface.h"
#include "platform/Preferences.h"
#include "platform/Widgets.h"
#include "ui/UIController.h"

DESCRIBE(ButtonLocationManager, ChangeLeftThumbstickSize, ChangeRightThumbstickSize, ChangeThumbstickOpacity, ToggleDynamicThumbsticks, ResetThumbstickPositions);
DESCRIBE(DragThumbstick);

void ButtonLocationManager::Created() {
    startingLeft_ = leftStick->Position();
    startingRight_ = rightStick->Position();
}

// On small screens the buttons leave more of the field to be seen.
void ButtonLocationManager::Start() {
    if (!Tracker::ST->settingsController->simplerUI) return;
    const UIState& shown = Shown();
    const List<Handle<Object>> buttons{shown.tooltipButton, shown.combatTooltipButton};
    for (const List<Handle<Object>>& row : {shown.upperLeftButtons, shown.buttonLineUp, shown.statsLineUp}) buttons.AddAll(row);
    for (const Handle<Object>& button : buttons) if (button) button->SetLocalScale(button->LocalScale() * 0.85f);
}

// In force, and on the page that changes it.
void ButtonLocationManager::Place() {
    const struct { const char* name; Handle<Object> stick, dummy; Vec3 start; } both[] = {
        {"LeftThumbStick", leftStick, leftDummyThumbstick, startingLeft_}, {"RightThumbStick", rightStick, rightDummyThumbstick, startingRight_}};
    for (const auto& one : both) {
        const std::string key = one.name;
        const float size = Clamp(Preferences::GetFloat(key + "SizeMod", 1), 0.25f, 3.f);
        for (const Handle<Object>& thing : {one.stick, one.dummy}) {
            thing->SetPosition(Preferences::Has(key + "X") ? Vec3{Preferences::GetFloat(key + "X"), Preferences::GetFloat(key + "Y")} : one.start);
            thing->SetLocalScale({size, size, 1});
        }
    }
    useDynamicThumbstick = Preferences::GetInt("DynamicThumbsticks") != 0;
    if (dynamicMark) dynamicMark->SetEnabled(useDynamicThumbstick);
    const float opacity = Preferences::GetFloat("ThumbstickOpacity", 1);
    thumbstickOpacitySlider->SetValueQuietly(opacity);
    for (const Handle<Object>& thing : {leftDummyThumbstick, rightDummyThumbstick, rightStick}) thing->Get<Image>()->color = {1, 1, 1, opacity};
    UI().JoystickToggleAlpha(useDynamicThumbstick ? 0 : opacity);           // one that appears is not seen before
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
        Preferences::SetFloat(key + std::string("X"), dummy->Position().x);
        Preferences::SetFloat(key + std::string("Y"), dummy->Position().y);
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
