#pragma once
#include "platform/Element.h"
#include "platform/Material.h"
#include "platform/Sprite.h"

// What an interface element shows. The later in the tree, the nearer to the player.
class Graphic : public Component {
    DESCRIBED(Graphic)
    FIELD(Color, color);
    FIELD(bool, isTarget, true);                    // takes the pointer
    FIELD(Ref<Material>, material);
    Color tint;                                     // multiplied with the colour: buttons show so what happens to them

    virtual Ref<Material> MaterialForDrawing() const { return material; }
    bool IsHit(Vec2 screenPoint) const;
};

class Image : public Graphic {
    DESCRIBED(Image, Graphic)
    enum class Filling { Whole, Horizontal, Vertical, Radial };
    FIELD(Ref<Sprite>, sprite);                     // none: a plain area of its colour
    FIELD(Vec2, border);                            // pixels of the sprite at each side and at top and bottom that never stretch
    FIELD(bool, keepsShape, false);                 // fits the sprite into the element without stretching it
    FIELD(Filling, filling, Filling::Whole);
    FIELD(float, fillAmount, 1);                    // how much of it is seen, from the left, the bottom, or the top clockwise
};
