#pragma once
#include "platform/Material.h"
#include "platform/Roster.h"

// Looks straight at the scene from above. `orthographicSize` is half the height of what it sees, in units.
class Camera : public Component {
    DESCRIBED(Camera)
    FIELD(float, orthographicSize, 5);
    FIELD(float, depth, 0);                     // cameras draw in this order, lowest first
    FIELD(Layers, layers, Layers::all);
    FIELD(Color, background, Color{0, 0, 0, 1});
    FIELD(Ref<RenderTexture>, target);          // none: the window
    FIELD(bool, isLit, false);                  // point lights shine in its picture; without them it is dark
    FIELD(Ref<Material>, finish);               // the finished picture passes through it
    FIELD(bool, takesPointer, true);            // presses on the scene are looked up in its picture
    FIELD(float, fieldOfView, 60);
    FIELD(float, nearDistance, 0.3f);

    int PixelWidth() const;
    int PixelHeight() const;
    float Aspect() const { return float(PixelWidth()) / float(PixelHeight()); }
    Box View() const;                           // around what it sees; larger when it is turned
    bool Sees(Box box) const;                   // the box is not wholly outside

    // Screen points are pixels of the window from its lower left corner, also for a camera that draws into a texture of
    // another size; viewport points run from 0 to 1.
    Vec3 ScreenToWorld(Vec3 point) const;
    Vec3 WorldToScreen(Vec3 point) const;
    Vec3 ViewportToWorld(Vec3 point) const;
    Vec3 WorldToViewport(Vec3 point) const;

    static std::vector<Handle<Camera>> All();   // those that are on, in drawing order

    void Enabled() override;
    void Disabled() override;
    Roster<Camera>::Member onRoster;
};

// Keeps its camera at a size in which every pixel of the art is a whole number of pixels on the screen: half the screen's
// height, in units of the art, divided by how often the reference resolution fits in (at least once).
class PixelPerfectCamera : public Component {
    DESCRIBED(PixelPerfectCamera)
    static constexpr int callOrder = 1000;      // after all who change it in the same frame
    FIELD(int, referenceWidth, 640);
    FIELD(int, referenceHeight, 360);
    FIELD(int, assetsPixelsPerUnit, 32);
    float Size() const;
    void Enabled() override { Apply(); }
    void AfterUpdate() override { Apply(); }
private:
    void Apply();
};

// The light that a scene has without any lamp, as lit cameras see it.
class AmbientLight : public Component {
    DESCRIBED(AmbientLight)
    FIELD(Color, color);
    void Enabled() override;
};
