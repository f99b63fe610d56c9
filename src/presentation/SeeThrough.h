#pragma once
#include "platform/Component.h"

class SpriteRenderer;

// A crown, or something else that is taller than a person: it thins out while somebody of the party is behind it.
class SeeThrough : public Component {
    DESCRIBED(SeeThrough)
    NEEDED(Handle<SpriteRenderer>, picture);
    FIELD(float, thinnest, 0.4f);
    void BeforeDrawing() override;
private:
    bool Hides(const SpriteRenderer& figure) const;
};
