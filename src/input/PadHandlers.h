#pragma once
#include "platform/Actions.h"
#include "platform/Component.h"

// Hears what the pads do and writes it into the key mapper, where everybody reads it. The first pad on which a button is
// pressed is the player's: buttons and triggers of others are not heard while it is plugged in.
class PadHandlers : public Component {
    DESCRIBED(PadHandlers)
    std::shared_ptr<Pad> selectedGamepad;
    std::shared_ptr<Pad> thisGamePad;               // the one that rumbles: plugged in when the game began

    void Created() override;
    void Start() override;
    void AfterUpdate() override;
    void Destroyed() override;
    bool AcceptGamepadInput(const ActionNotice& context);
    void ShakeGamePad(float shakeTime, float lowFreq, float highFreq);         // for 99999 seconds means for this frame

private:
    Routine ShakeGamepadIE(float shakeTime);
    std::unique_ptr<ActionMap> actions_;
};
