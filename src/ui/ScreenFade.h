#pragma once
#include "platform/Component.h"

class Image;
class SpriteRenderer;

// Lets the whole screen fade to a colour and back. Faded out, it hides itself: whoever fades again shows it first.
class ScreenFade : public Component {
    DESCRIBED(ScreenFade)
    FIELD(float, moveGoal);                         // the alpha it moves toward
    FIELD(float, currentAlpha);
    FIELD(float, fadeSpeed, 1);                     // a second; the world's time, so that it stands while the world is paused
    FIELD(Color, fadeColor, Color{0, 0, 0, 1});
    FIELD(Handle<SpriteRenderer>, mySpriteRenderer);
    FIELD(Handle<Image>, myImageRenderer);
    FIELD(float, waitCountdown);

    void Begin(Color color, float goal, float speed, float alpha);          // from that alpha to the goal
    void Update() override;
};
