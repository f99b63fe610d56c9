#pragma once
#include "platform/Component.h"

class TileCollider;

// The cover of a room. It is gone at once if the party comes into the scene there.
class HideArea : public Component {
    DESCRIBED(HideArea)
    FIELD(Handle<TileCollider>, thisRoomCollider);  // on the layer "Holding"
    FIELD(Handle<class Tilemap>, thisTilemapRenderer);
    void Start() override;
};
