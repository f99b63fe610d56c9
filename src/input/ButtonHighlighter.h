#pragma once
#include "platform/Component.h"

// The frame around what keys and pads would press.
class ButtonHighlighter : public Component {
    DESCRIBED(ButtonHighlighter)
    FIELD(Handle<Object>, myTarget);                // what it surrounds
    FIELD(Handle<class Image>, myImage);
    FIELD(List<Ref<class Sprite>>, mySprites, newList);             // everywhere, and on the battle's board

    void AdaptToObjectSize(Handle<Object> adaptTo, bool constrict);     // moves there and fits; may pulse once
    FIELD(Handle<Object>, upperBarOutline);         // along the portraits of those whose turn comes
    FIELD(Handle<Object>, lowerBarOutline);
    void HideBarOutlines() { Show(upperBarOutline, false); Show(lowerBarOutline, false); }
};
