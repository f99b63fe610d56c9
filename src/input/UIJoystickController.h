#pragma once
#include "platform/Component.h"

// Which window keys and pads move in, and between what.
class UIJoystickController : public Component {
    DESCRIBED(UIJoystickController)
    FIELD(List<Handle<Object>>, objectsList, newList);      // what the frame may move to now
    FIELD(bool, usedWASD);                                  // the movement keys drive the interface

    void SetWindowState(std::string_view windowName);
    void CheckDragPrep();                                   // a drag that the pad asked for begins
    void ShakeGamePad(float shakeTime, float lowFreq, float highFreq);
    FIELD(bool, dropDownOpen);
};
