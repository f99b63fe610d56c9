/*
 * Keeps one renderer in step with its host's. After the frame's updates it takes over the sorting
 * order plus an offset, and on request the sprite and flip, then places the object by the pivot of
 * a frame. Start copies the sorting layer once and finds the host's fighter, whose sheet
 * CalculatePivotPosition reads later.
 */
#include "presentation/LayerPositionMatcher.h"
#include "combat/CombatController.h"
#include "core/Services.h"
#include "exploration/PlayerController.h"
#include "platform/SpriteRenderer.h"
#include "rules/EntityStats.h"
#include "world/EntityController.h"

DESCRIBE(LayerPositionMatcher);

void LayerPositionMatcher::Start() {
    if (myHostSpriteRenderer) mySpriteRenderer->sortingLayer = myHostSpriteRenderer->sortingLayer;
    if (myHost) myWeilderCContoller = myHost->Get<CombatController>();
}

void LayerPositionMatcher::AfterUpdate() {
    if (!myHostSpriteRenderer || !mySpriteRenderer) return;
    mySpriteRenderer->sortingOrder = myHostSpriteRenderer->sortingOrder + layerOffset;
    if (matchSprite) {
        mySpriteRenderer->sprite = myHostSpriteRenderer->sprite;
        mySpriteRenderer->flipX = myHostSpriteRenderer->flipX;
    }
    if (matchHost) CalculatePivotPosition();
    // The call also moves this object, so a subObject makes it follow the pivot even with
    // matchHost off.
    if (subObject) subObject->SetLocalPosition(-CalculatePivotPosition());
}

Vec3 LayerPositionMatcher::CalculatePivotPosition() {
    const SpriteRenderer& host = *myHostSpriteRenderer;
    const Handle<SpriteRenderer> leader = Leader().myShadowSpriteRenderer;
    Ref<Sprite> frame = mySpriteRenderer->sprite;
    if (onPlayer) frame = leader ? leader->sprite : nullptr;
    else if (myWeilderCContoller && host.sprite) {
        const List<Ref<Sprite>>& sheet = myWeilderCContoller->entityController->mySprites;
        // A frame number beyond the sheet leaves this renderer's own sprite as the one to measure.
        if (host.sprite->frame < sheet.Count()) frame = sheet[host.sprite->frame];
    }
    if (!frame) return object.LocalPosition();
    // A pivot half of pixelsPerUnit from the edge gives 0, a whole one gives 0.5.
    const auto offset = [](float pixels) { return pixels / pixelsPerUnit - 0.5f; };
    const bool isLarge = onPlayer ? frame->size.x == 64 : myWeilderCContoller && myWeilderCContoller->entityStats->pixel64;
    Vec3 place{offset(frame->pivot.x) * (host.flipX ? -1.f : 1.f), offset(frame->pivot.y), -1};
    if (isLarge) place += Vec3{host.flipX ? 0.5f : -0.5f, -0.25f};          // large pictures reach lower
    object.SetLocalPosition(place);
    return place;
}
