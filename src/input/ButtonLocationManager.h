#pragma once
#include "platform/Component.h"

class Image;
class Slider;

// The sticks on the screen: where the player has put them, how large and how visible they are.
class ButtonLocationManager : public Component {
    DESCRIBED(ButtonLocationManager)
    FIELD(bool, useDynamicThumbstick);              // the stick appears where the player presses
    NEEDED(Handle<Object>, leftStick);
    NEEDED(Handle<Object>, rightStick);
    NEEDED(Handle<Object>, leftDummyThumbstick);    // stand for them while they are moved
    NEEDED(Handle<Object>, rightDummyThumbstick);
    NEEDED(Handle<Slider>, thumbstickOpacitySlider);
    FIELD(Handle<Image>, dynamicMark);              // on the switch for a stick that appears

    void Created() override;
    void Start() override;
    void ChangeLeftThumbstickSize(float amountToChange) { ChangeSize("LeftThumbStickSizeMod", amountToChange); }
    void ChangeRightThumbstickSize(float amountToChange) { ChangeSize("RightThumbStickSizeMod", amountToChange); }
    void ChangeThumbstickOpacity();                 // to what the slider shows
    void ToggleDynamicThumbsticks();
    void SetNewThumbstickPos();                     // where their stand-ins are
    void ResetThumbstickPositions();
    void Place();                                   // as remembered

    // Nobody asks for these.
    FIELD(List<Handle<Image>>, simplerUIDisbale, newList);          // the first three frame the field in the full interface

private:
    void ChangeSize(const char* key, float by);
    Vec2 startingLeft_, startingRight_;
};

// Can be dragged anywhere, and the stick follows.
class DragThumbstick : public Component {
    DESCRIBED(DragThumbstick)
    void OnBeginDrag(PointerEvent&) override {}
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
};
