/*
 * Takes over sprite and flip after the updates, so that it shows the body's picture of the same
 * frame; without either renderer it does nothing.
 */
#include "presentation/ImageMatcher.h"
#include "platform/SpriteRenderer.h"
#include "world/EntityController.h"

DESCRIBE(ImageMatcher);

void ImageMatcher::AfterUpdate() {
    const Handle<SpriteRenderer> body = entityController ? entityController->mySpriteRenderer : nullptr;
    if (!body || !mySpriteRenderer) return;
    mySpriteRenderer->sprite = body->sprite;
    mySpriteRenderer->flipX = body->flipX;
    if (copiedSpriteRenderer) object.SetLocalPosition(copiedSpriteRenderer->object.LocalPosition());
}
