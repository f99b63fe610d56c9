#pragma once
#include "platform/Component.h"

class Image;
class Sprite;

// The wheel of eight actions, counter-clockwise from the top. On the way they are those of the row of buttons, in a battle the quick
// slots.
class RadialController : public Component {
    DESCRIBED(RadialController)
    NEEDED(List<Handle<Image>>, icons, newList);
    NEEDED(List<Ref<Sprite>>, iconSprites, newList);        // on the way
    NEEDED(Handle<Object>, highlighter);                    // turns to the chosen one

    void Open();
    void Mark(int sector);                          // -1: none
};
