#pragma once
#include "platform/Component.h"

class TileCollider;
class Tilemap;

// Fog that lifts where the leader touches it.
class FogInteractionController : public Component {
    DESCRIBED(FogInteractionController)
    FIELD(Handle<Tilemap>, fogTilemap);             // its own, as the next
    FIELD(Handle<TileCollider>, fogCollider);
    void Start() override;
    void Update() override;
};
