#include "presentation/SeeThrough.h"
#include "core/Services.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

DESCRIBE(SeeThrough);

// Crowns are round: whoever stands in a corner of the picture is seen.
bool SeeThrough::Hides(const SpriteRenderer& figure) const {
    if (!figure.IsVisible() || figure.sortingLayer != picture->sortingLayer || figure.Order() >= picture->Order()) return false;
    const Box box = picture->Bounds();
    const Vec2 away = Vec2(figure.object.Position()) - box.Centre(), half = box.Size() / 2;
    return Length(Vec2{away.x / half.x, away.y / half.y}) < 1;
}

// In a battle an outline shows who is behind something.
void SeeThrough::BeforeDrawing() {
    bool hides = false;
    if (!Scene().inCombat) {
        hides = Hides(*Leader().mySpriteRenderer);
        for (const Handle<EntityController>& member : Party().allCharacterControllers) hides = hides || (member && Hides(*member->mySpriteRenderer));
    }
    picture->color.a = MoveTowards(picture->color.a, hides ? thinnest : 1, 3 * Time::realFrame);
}
