#pragma once
#include "platform/Component.h"

// What a scene shows of the nine keystones, and what happens when all of them are awake.
class KeystoneController : public Component {
    DESCRIBED(KeystoneController)
    FIELD(List<Handle<Object>>, keyStones, newList);        // one for each, in their order
    FIELD(List<Handle<Object>>, onToggle, newList);         // appear with the last of them
    FIELD(List<Handle<Object>>, offToggle, newList);        // and vanish

    void Start() override;
    void Update() override;
};
