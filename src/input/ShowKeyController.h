#pragma once
#include "platform/Component.h"

// On a button that a key or a pad presses too: tells which, while the player asks for it.
class ShowKeyController : public Component {
    DESCRIBED(ShowKeyController)
    FIELD(std::string, command);                    // a key of the key mapper: "campKey"; or the key itself: "Escape"
    FIELD(std::string, padAction);                  // an action of the pad: "Start"; none: the wheel does it

    void Start() override;
    void Show(bool isShown);
    static Handle<Object> MakeCap(Object& button, const std::string& text);

private:
    Handle<Object> cap_;
};
