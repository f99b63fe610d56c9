#pragma once
#include "platform/Component.h"

class Image;
class LineRenderer;
class PointLight;
class SpriteRenderer;
class TextGraphic;

// Fades its object out, or in, and may remove it then. Whoever starts it again sets the colour and the delay first.
class FadeToNothing : public Component {
    DESCRIBED(FadeToNothing)
    FIELD(float, fadeSpeed);                        // of the alpha, a second
    FIELD(bool, destroyOnTrue);                     // as soon as the delay is over
    FIELD(bool, destroyOnFade);
    FIELD(bool, turnOffOnFade);
    FIELD(bool, destroyParent);                     // along with the object
    FIELD(bool, noFading);                          // keeps its colour when it starts
    FIELD(float, minimumFade);
    FIELD(float, maximumFade, 1);
    FIELD(Color, objectAlpha);                      // its alpha is what fades
    FIELD(Handle<SpriteRenderer>, thisSpriteR);     // its own, as the image
    FIELD(Handle<LineRenderer>, thisLR);
    FIELD(Handle<PointLight>, thisLight);           // only fades in
    FIELD(Handle<Image>, thisImageR);
    FIELD(Handle<TextGraphic>, thisText);
    FIELD(bool, realTime);
    FIELD(float, startingFade, 1);
    FIELD(bool, reverseFade);                       // fades in
    FIELD(float, delay);                            // in seconds

    void Start() override;
    void Update() override;
    void DestroyMe();

private:
    void FadeIn(float step);
    void FadeOut(float step);
    void Show();
};
