#pragma once
#include "platform/Component.h"

// A place or thing that sets off scripted actions.
class TriggerController : public Component {
    DESCRIBED(TriggerController)
    FIELD(std::string, inputName);                  // what its actions work with
    FIELD(int, inputInt);
    void TriggerInitiate();
    void ActivateBinaryChoice();                    // asks before it runs the action `inputName`
};
