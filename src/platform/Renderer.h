#pragma once
#include "platform/Material.h"
#include "platform/Roster.h"

// Everything of the world that is seen. What lies on a later sorting layer covers the earlier ones; within a layer the
// higher order covers the lower, and of two equal ones the later in the tree.
class Renderer : public Component {
    DESCRIBED(Renderer)
    FIELD(std::string, sortingLayer, "Default");
    FIELD(int, sortingOrder, 0);
    FIELD(Color, color);
    FIELD(Ref<Material>, sharedMaterial);       // none: drawn plainly

    // This renderer's own: changing it changes no other. Made from the shared one when first asked for.
    Material& OwnMaterial();
    const Material* ShownMaterial() const { return ownMaterial ? ownMaterial.OrNull() : sharedMaterial.OrNull(); }
    void SetMaterial(Ref<Material> shared) { sharedMaterial = shared; ownMaterial = nullptr; }

    bool IsVisible() const { return isVisible_; }       // as the last frame ended
    virtual Box Bounds() const = 0;                     // in the world
    virtual int Order() const { return sortingOrder; }  // as it is drawn

    void Enabled() override;
    void Disabled() override;
    FIELD(Ref<Material>, ownMaterial);
    Roster<Renderer>::Member onRoster;

protected:
    Box WorldBounds(Box local) const;                   // around a rectangle that is turned, mirrored and scaled with the object

private:
    friend class Visibility;
    bool isVisible_ = false;
};

extern Roster<Renderer>& allRenderers;

// Tells objects when they come into the view of a camera and when they leave it, in a phase of its own after everything
// has moved. It needs no drawing. Objects switched off or renderers disabled while in view have left it.
class Visibility {
public:
    static void TellAll();
private:
    friend class Renderer;
    static void Tell(Renderer& renderer, bool isVisible);
};
