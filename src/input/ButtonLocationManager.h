#pragma once
#include "platform/Component.h"

class Image;

// Where buttons and sticks lie on each kind of screen.
class ButtonLocationManager : public Component {
    DESCRIBED(ButtonLocationManager)
    FIELD(bool, useDynamicThumbstick);              // the stick appears where the player presses
    FIELD(List<Handle<Image>>, simplerUIDisbale, newList);          // the first three frame the field in the full interface

    void ShowFrames(bool areShown);
};
