#pragma once
#include "platform/Component.h"

class Image;
class SpriteMask;
class SpriteRenderer;

// Shows the picture that something else shows: in the world, as a mask or on the screen.
class MatchSprites : public Component {
    DESCRIBED(MatchSprites)
    FIELD(Handle<SpriteRenderer>, mainSpriteRenderer);
    FIELD(Handle<SpriteMask>, mainSpriteMask);
    FIELD(Handle<Image>, canvasImageToMatch);
    FIELD(Handle<SpriteRenderer>, imageToMatch);
    FIELD(bool, overridePivot);                     // lies where the other's pivot would put it
    FIELD(bool, macthFlip);
    FIELD(bool, matchEnabled);
    FIELD(bool, lateUpdate);                        // after everybody has moved

    void Update() override { if (!lateUpdate) MatchLayers(); }
    void AfterUpdate() override { if (lateUpdate) MatchLayers(); }
    void MatchLayers();
};
