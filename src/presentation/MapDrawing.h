#pragma once
#include "platform/Component.h"

class Camera;

// Sits on the map's camera and shows what it sees as if drawn on old paper: blank where nobody has been, with the map's signs on
// top in their own colours.
class MapDrawing : public Component {
    DESCRIBED(MapDrawing)
    NEEDED(Handle<Camera>, unseen);                 // sees the fog alone
    NEEDED(Handle<Camera>, signs);                  // and this one the signs

    void Created() override;
    void AfterUpdate() override;                    // all three look at the same
};
