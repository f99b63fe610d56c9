#pragma once
#include "platform/Component.h"

class SpriteRenderer;

// Lets a sprite flicker now and then, as if it were not quite there.
class Flicker : public Component {
    DESCRIBED(Flicker)
    FIELD(Handle<SpriteRenderer>, mySpriteRenderer);
    FIELD(bool, isCharacter, true);                 // its colour belongs to others: the material flickers instead
    FIELD(bool, active);                            // it flickers now
    FIELD(float, flickerMin);                       // how opaque it is meanwhile
    FIELD(float, flickerMax, 1);

    // Seconds until it begins or ends, and until it looks different while it flickers
    FIELD(float, mainInterval, 5);
    FIELD(float, mainIntervalMin, 1);
    FIELD(float, mainIntervalMax, 5);
    FIELD(float, currentMainInterval);
    FIELD(float, subInterval, 0.1f);
    FIELD(float, subIntervalMin, 0.01f);
    FIELD(float, subIntervalMax, 0.1f);
    FIELD(float, currentSubInterval);

    void Start() override;
    void Update() override;
    void ResetState();                              // wholly there
    void DestroyMe() { Destroy(); }

private:
    void DrawMainInterval();
    void DrawSubInterval();
    void Show(float opacity);
};
