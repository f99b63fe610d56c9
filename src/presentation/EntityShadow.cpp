#include "presentation/EntityShadow.h"
#include "platform/Sprite.h"
#include "platform/SpriteRenderer.h"
#include "presentation/FakeRimLighting.h"
#include "rules/EntityStats.h"
#include "world/EntityController.h"

DESCRIBE(EntityShadow);

Vec3 EntityShadow::GetMyAdjustedPivot(const Sprite& sprite) const {
    const bool isMirrored = myParentsSpriteRenderer && myParentsSpriteRenderer->flipX;
    float x = sprite.pivot.x / pixelsPerUnit - 0.5f;
    if (!isMirrored) x = -x;
    if (entityController && entityController->entityStats && entityController->entityStats->pixel64) x += isMirrored ? -0.5f : 0.5f;
    const float y = sprite.pivot.y / pixelsPerUnit - 0.5f;
    return {x, sprite.pivot.y < 0.5f ? y : -y};
}
