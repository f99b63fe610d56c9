#pragma once
#include "platform/Renderer.h"
#include "platform/Sprite.h"

class SpriteRenderer : public Renderer {
    DESCRIBED(SpriteRenderer, Renderer)
    enum class Masking { None, Inside, Outside };
    FIELD(Ref<Sprite>, sprite);
    FIELD(bool, flipX, false);
    FIELD(bool, flipY, false);
    FIELD(Masking, masking, Masking::None);     // seen only inside, or only outside, of the masks whose range it lies in
    FIELD(bool, ordersByPlace, false);          // what stands further down covers it: a unit counts for 100 orders
    Box Bounds() const override;
    int Order() const override;
};

// Shows or hides parts of the sprites that lie between its back and its front.
class SpriteMask : public Component {
    DESCRIBED(SpriteMask)
    FIELD(Ref<Sprite>, sprite);
    FIELD(bool, flipX, false);
    FIELD(std::string, frontLayer, "Default");
    FIELD(int, frontOrder, 0);
    FIELD(std::string, backLayer, "Default");
    FIELD(int, backOrder, 0);
    void Enabled() override;
    void Disabled() override;
    Roster<SpriteMask>::Member onRoster;
};

class PointLight : public Component {
    DESCRIBED(PointLight)
    FIELD(Color, color);
    FIELD(float, intensity, 1);
    FIELD(float, brightness, 1);                // what one unit of intensity adds to the picture
    FIELD(float, range, 5);                     // 0: the light of the sky, everywhere alike
    FIELD(Layers, layers, Layers::all);         // of the objects that it lights
    void Enabled() override;
    void Disabled() override;
    Roster<PointLight>::Member onRoster;
};

// A line through points, from one colour and width to another.
class LineRenderer : public Renderer {
    DESCRIBED(LineRenderer, Renderer)
    FIELD(List<Vec3>, points, newList);
    FIELD(bool, useWorldSpace, true);
    FIELD(Color, startColor);
    FIELD(Color, endColor);
    FIELD(float, startWidth, 0.1f);
    FIELD(float, endWidth, 0.1f);
    Box Bounds() const override;
};

// The way that the object took during the last seconds.
class TrailRenderer : public Renderer {
    DESCRIBED(TrailRenderer, Renderer)
    FIELD(float, seconds, 1);
    FIELD(Color, startColor);                   // at the object
    FIELD(Color, endColor, Color{1, 1, 1, 0});
    FIELD(float, startWidth, 0.2f);
    FIELD(float, endWidth, 0);
    FIELD(float, stepLength, 0.05f);            // how far it moves before the trail takes a new point
    struct Step { Vec3 place; double time; };
    const std::vector<Step>& Steps() const { return steps_; }
    Box Bounds() const override;
    void AfterUpdate() override;
    void Clear() { steps_.clear(); }
private:
    std::vector<Step> steps_;                   // oldest first
};

extern Roster<SpriteMask>& allMasks;
extern Roster<PointLight>& allLights;
