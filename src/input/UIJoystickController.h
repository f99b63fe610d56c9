#pragma once
#include "platform/Component.h"

// Which window keys and pads move in, and between what.
class UIJoystickController : public Component {
    DESCRIBED(UIJoystickController)
    FIELD(List<Handle<Object>>, objectsList, newList);      // what the frame may move to now
    FIELD(bool, usedWASD);                                  // the movement keys drive the interface

    void ShakeGamePad(float shakeTime, float lowFreq, float highFreq);
    FIELD(bool, dropDownOpen);
};
