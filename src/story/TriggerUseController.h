#pragma once
#include "platform/Component.h"

// Lets the player fire a trigger by pressing on it, from nearby.
class TriggerUseController : public Component {
    DESCRIBED(TriggerUseController)
    NEEDED(Handle<class TriggerController>, linkedTrigger);
    FIELD(float, useRange, 1.89f);                  // from the leader

    void BecameVisible() override;
    void BecameInvisible() override;
    void OnMouseDown() override;
    void OnMouseUp() override;

private:
    void Use() const;
};
