#pragma once
#include "platform/Component.h"

// A lever, button or anything else that can be flipped.
class ToggleController : public Component {
    DESCRIBED(ToggleController)
    NEEDED(Ref<class ToggleBase>, toggleBase);      // what is saved of it
    FIELD(bool, canBeSpotted);
    FIELD(float, spotDifficulty, 25);
    FIELD(bool, codeInput);                         // the next press comes from a script, which needs no reach

    ToggleController();
    void SawThis();                                 // the party has noticed it
};
