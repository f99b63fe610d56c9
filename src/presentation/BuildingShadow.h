#pragma once
#include "platform/Component.h"

class Tilemap;

// The shadow of a house: a map of tiles that leans away from the sun. It lies at the foot of the wall, from where it leans. At night
// there is none.
class BuildingShadow : public Component {
    DESCRIBED(BuildingShadow)
    FIELD(Handle<class DayNightController>, dnController);
    FIELD(Handle<class ShadowController>, shadowController);
    FIELD(Handle<Tilemap>, thisTileMap);
    FIELD(float, myHorizontalSkew);
    FIELD(Color, shadowAlpha, Color{0, 0, 0, 0});

    void Start() override;
    void Update() override;
};

// A layer of tiles that lies in the shadow of the one above it, shifted along the rays of the sun.
class LayerShadowOffset : public Component {
    DESCRIBED(LayerShadowOffset)
    FIELD(Handle<Object>, lightObject);
    FIELD(Handle<Tilemap>, myTilemap);
    FIELD(Vec3, startPosition);
    FIELD(Vec3, sunDirection);
    FIELD(Color, shadowAlpha);

    void Start() override;
    void AfterUpdate() override;
};
