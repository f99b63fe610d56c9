#pragma once
#include "platform/Component.h"

class Sprite;

// The one window for messages that the player has to answer or to close.
class AlertController : public Component {
    DESCRIBED(AlertController)
    FIELD(bool, plaqueOpen);                        // it shows what is written on a plaque
    void OpenAlert(const std::string& alertText, float delay, bool showSideButtons, const std::string& titleText, bool showAlternative, bool showContinue,
                   bool yesNoButtons, const Ref<Sprite>& spriteImage, bool allowExpansion);
    void ClickCycle();                              // closes it
};
