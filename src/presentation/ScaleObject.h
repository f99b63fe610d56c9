#pragma once
#include "platform/Component.h"

class FadeToNothing;
class SpriteRenderer;

// Lets something grow or shrink while its colour changes, and in the end fade.
class ScaleObject : public Component {
    DESCRIBED(ScaleObject)
    NEEDED(Handle<Object>, objectToScale);
    FIELD(Vec3, startingScale);
    FIELD(Vec3, endingScale);
    FIELD(float, scaleSpeed, 1);                    // a second; colours change by that part of what is left
    FIELD(bool, realTime);                          // for size and colour; not for the fade
    FIELD(Handle<SpriteRenderer>, thisSR);          // may be missing
    FIELD(Color, startColor);
    FIELD(Color, endColor, Color{1, 0, 0, 1});      // its alpha does not count
    FIELD(Handle<FadeToNothing>, fadeToNothing);    // may be missing
    FIELD(float, startFadeAt, 10);                  // in seconds
    FIELD(float, timer);

    void Start() override;
    void Update() override;
};
