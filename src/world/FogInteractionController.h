#pragma once
#include "platform/Component.h"

class Collider;
class TileCollider;
class Tilemap;

// Fog that lifts where the leader touches it.
class FogInteractionController : public Component {
    DESCRIBED(FogInteractionController)
    FIELD(Handle<Collider>, playerCollider);
    FIELD(Handle<Tilemap>, fogTilemap);             // its own, as the next
    FIELD(Handle<TileCollider>, fogCollider);
    void Start() override;
    void Update() override;
};
