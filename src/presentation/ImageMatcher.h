#pragma once
#include "platform/Component.h"

// Keeps one picture in step with that of a character.
class ImageMatcher : public Component {
    DESCRIBED(ImageMatcher)
    FIELD(Handle<class SpriteRenderer>, mySpriteRenderer);
    FIELD(Handle<class SpriteRenderer>, copiedSpriteRenderer);
    FIELD(Handle<class EntityController>, entityController);

    void AfterUpdate() override;
};
