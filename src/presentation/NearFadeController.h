#pragma once
#include "platform/Component.h"

// A bubble over somebody that shows when the leader is near.
class NearFadeController : public Component {
    DESCRIBED(NearFadeController)
    NEEDED(Handle<class SpriteRenderer>, mySR);
    FIELD(Color, myColor);
    FIELD(float, alphaValue);
    FIELD(float, alphaTarget);
    void Created() override;
    void Update() override;
};
