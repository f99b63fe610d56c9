#pragma once
#include "platform/Component.h"

// Keeps a picture on the character that it belongs to, just above it.
class LayerPositionMatcher : public Component {
    DESCRIBED(LayerPositionMatcher)
    FIELD(Handle<Object>, myHost);
    FIELD(Handle<class SpriteRenderer>, myHostSpriteRenderer);
    NEEDED(Handle<class SpriteRenderer>, mySpriteRenderer);
    FIELD(Handle<class CombatController>, myWeilderCContoller);     // of the host, if it ever fights
    FIELD(Handle<Object>, subObject);   // lies opposite
    FIELD(bool, matchHost, true);
    FIELD(bool, matchSprite);
    FIELD(int, layerOffset, 3);         // how far above, in sorting orders
    FIELD(bool, onPlayer);              // the host is the leader

    void Start() override;
    void AfterUpdate() override;
    Vec3 CalculatePivotPosition();      // where the host's present frame has its middle; goes there
};
