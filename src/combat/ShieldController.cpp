#include "combat/ShieldController.h"
#include "platform/SpriteRenderer.h"
#include "presentation/FakeRimLighting.h"

DESCRIBE(ShieldController);

// Its arm is marked beside the other one's, where a frame has the shape that covers the weapon.
void ShieldController::AfterUpdate() {
    if (!IsHeld() || !mySpriteRenderer) return;
    CalculateWeaponPosition(framesToMask);
    const Ref<Sprite> shown = mySpriteRenderer->sprite;
    if (shown) myOffset = {shown->pivot.x / pixelsPerUnit - 0.5f, shown->pivot.y / pixelsPerUnit - 0.5f, -1};
}
