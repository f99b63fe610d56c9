#pragma once
#include "platform/Component.h"

class Image;
class Sprite;

// Lies over the small figure of somebody who speaks, and shows the face of whoever has one. The figure is still there for those who ask
// whose it is.
class Bust : public Component {
    DESCRIBED(Bust)
    NEEDED(Handle<Image>, figure);
    void AfterUpdate() override;
private:
    Ref<Sprite> shown_;                             // the figure whose face this is
};
