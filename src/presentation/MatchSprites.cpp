/*
 * Copies the sprite of one renderer to up to three targets, with flip, enabled state and pivot
 * placement as options. A missing sprite is copied too, but leaves the position alone.
 */
#include "presentation/MatchSprites.h"
#include "platform/Graphic.h"
#include "platform/Sprite.h"
#include "platform/SpriteRenderer.h"

DESCRIBE(MatchSprites);

void MatchSprites::MatchLayers() {
    if (!imageToMatch) return;
    const Ref<Sprite> sprite = imageToMatch->sprite;
    if (mainSpriteRenderer) mainSpriteRenderer->sprite = sprite;
    if (mainSpriteMask) mainSpriteMask->sprite = sprite;
    if (canvasImageToMatch) canvasImageToMatch->sprite = sprite;
    if (overridePivot && sprite) {
        const float width = sprite->SizeInUnits().x;
        // A picture two units wide with its pivot in the middle gets 0 here.
        const float x = sprite->pivot.x / pixelsPerUnit - (width > 1 ? 1 : 0.5f);
        object.SetLocalPosition({imageToMatch->flipX ? -x : x, sprite->pivot.y / pixelsPerUnit - 0.5f, 0});
    }
    if (macthFlip && mainSpriteRenderer) mainSpriteRenderer->flipX = imageToMatch->flipX;
    if (matchEnabled && mainSpriteRenderer) mainSpriteRenderer->SetEnabled(imageToMatch->IsEnabled());
}
