/*
 * Tints and places shadow tilemaps by the hour. BuildingShadow takes opacity, skew and scale from
 * the shadow controller by day and turns transparent at night; LayerShadowOffset works out its own
 * opacity and shift from the rotation of proxySun, after the frame's updates.
 */
#include "presentation/BuildingShadow.h"
#include "core/ParameterIds.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "platform/Tilemap.h"
#include "presentation/DayNightController.h"
#include "presentation/ShadowController.h"

DESCRIBE(BuildingShadow);
DESCRIBE(LayerShadowOffset);

void BuildingShadow::Start() {
    dnController = Tracker::ST->dayNightController;
    shadowController = Tracker::ST->shadowController;
    if (!thisTileMap) thisTileMap = Get<Tilemap>();
    thisTileMap->color.a = 0.25f;
    myHorizontalSkew = 0;
}

void BuildingShadow::Update() {
    if (!dnController || !shadowController || !thisTileMap) return;
    // With neither flag set, the map keeps the colour, skew and scale it had last.
    if (dnController->nightTime) thisTileMap->color = shadowAlpha = shadowAlpha.WithAlpha(0);
    else if (dnController->dayTime) {
        thisTileMap->color = shadowAlpha = shadowAlpha.WithAlpha(shadowController->shadowDayAlpha);
        myHorizontalSkew = shadowController->buildingMyHorizontalSkew;
        thisTileMap->OwnMaterial().SetFloat(ParameterIds::shadows_HorizontalSkew, myHorizontalSkew);
        object.SetLocalScale(shadowController->buildingReScale);
    }
}

void LayerShadowOffset::Start() {
    if (Tracker::ST->dayNightController) lightObject = Clock().proxySun;
    if (!myTilemap) myTilemap = Get<Tilemap>();
    myTilemap->color.a = 0.25f;
    shadowAlpha = myTilemap->color;
    // The shift is added to this fixed point and not to the present position, so it does not pile
    // up from frame to frame.
    startPosition = object.Parent() ? object.Parent()->Position() : object.Position();
}

void LayerShadowOffset::AfterUpdate() {
    if (!lightObject || !myTilemap) return;
    const Turn sun = lightObject->Rotation();
    // Gives 0.6 where sun.y is 0 and 0.1 where it is 0.5, so the layer fades as the sun turns.
    shadowAlpha.a = std::abs(1 - std::abs(sun.y)) - 0.4f;
    myTilemap->color = shadowAlpha;
    sunDirection = sun * Vec3{0, 0, 1};
    object.SetPosition(startPosition + sunDirection);
}
