#pragma once
#include "platform/Component.h"

class SpriteRenderer;

// Fades a sprite in or out by its material, so that its colour stays free.
class FadeInShader : public Component {
    DESCRIBED(FadeInShader)
    FIELD(float, startingFade);                     // how opaque it is now
    FIELD(float, amountToFadeIn);                   // and shall be
    FIELD(float, fadeSpeed);                        // a second
    FIELD(Handle<SpriteRenderer>, mySpriteRenderer);
    void Update() override;
};
