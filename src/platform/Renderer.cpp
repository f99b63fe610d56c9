/*
 * Keeps rosters of the renderers, masks and lights that are switched on, works out the box each
 * renderer covers in the world, and tells components when they come into view or leave it. TellAll
 * compares every box with what the cameras see; Tell passes on changes only. A renderer switched
 * off while in view leaves its roster at once and waits in a list of its own for the next TellAll.
 */
#include "platform/Renderer.h"
#include "platform/Camera.h"
#include "platform/SpriteRenderer.h"
#include "platform/World.h"

DESCRIBE(Renderer);
DESCRIBE(SpriteRenderer);
DESCRIBE(SpriteMask);
DESCRIBE(PointLight);
DESCRIBE(LineRenderer);
DESCRIBE(TrailRenderer);

// Made with new and not deleted, so they are still there for whatever leaves them after main.
Roster<Renderer>& allRenderers = *new Roster<Renderer>;
Roster<SpriteMask>& allMasks = *new Roster<SpriteMask>;
Roster<PointLight>& allLights = *new Roster<PointLight>;
static ClassWide<std::vector<Handle<Renderer>>> leaving;      // were in view when they were switched off

Material& Renderer::OwnMaterial() {
    // Made at the first call and kept. Later changes to the shared material do not reach it.
    if (!ownMaterial) {
        ownMaterial = New<Material>();
        if (sharedMaterial) {
            ownMaterial->shader = sharedMaterial->shader;
            ownMaterial->isGlowing = sharedMaterial->isGlowing;
            ownMaterial->isHazy = sharedMaterial->isHazy;
            // Each value is copied, or a change here would show on everything that uses the shared
            // material.
            for (Ref<MaterialValue> value : sharedMaterial->values) ownMaterial->values.Add(DeepCopy(value));
        }
        ownMaterial->isOwn = true;
    }
    return *ownMaterial;
}

void Renderer::Enabled() { allRenderers.Enter(*this); }

void Renderer::Disabled() {
    allRenderers.Leave(*this);
    // isVisible_ stays true, so that TellAll still finds a change to tell.
    if (isVisible_) (*leaving).push_back(*this);
}

void SpriteMask::Enabled() { allMasks.Enter(*this); }
void SpriteMask::Disabled() { allMasks.Leave(*this); }
void PointLight::Enabled() { allLights.Enter(*this); }
void PointLight::Disabled() { allLights.Leave(*this); }

Box Renderer::WorldBounds(Box local) const {
    const Vec2 corners[] = {local.low, {local.high.x, local.low.y}, local.high, {local.low.x, local.high.y}};
    // Starts from a real corner; an empty box would pull the origin in.
    Box bounds{object.ToWorld(corners[0]), object.ToWorld(corners[0])};
    for (Vec2 corner : corners) {
        // A turned box needs all four corners: one 2 by 2 about the origin, turned by 45 degrees,
        // is about 2.83 wide.
        const Vec2 p = object.ToWorld(corner);
        bounds = {{std::min(bounds.low.x, p.x), std::min(bounds.low.y, p.y)}, {std::max(bounds.high.x, p.x), std::max(bounds.high.y, p.y)}};
    }
    return bounds;
}

static Box Around(const std::vector<Vec2>& points, float margin) {
    if (points.empty()) return {};
    Box bounds{points[0], points[0]};
    for (Vec2 p : points) bounds = {{std::min(bounds.low.x, p.x), std::min(bounds.low.y, p.y)}, {std::max(bounds.high.x, p.x), std::max(bounds.high.y, p.y)}};
    return {bounds.low - Vec2{margin, margin}, bounds.high + Vec2{margin, margin}};
}

Box SpriteRenderer::Bounds() const {
    if (!sprite) return {object.Position(), object.Position()};
    Box local = sprite->Bounds();
    // Mirrored about the object's own origin, so the ends change places: -1 to 3 becomes -3 to 1.
    if (flipX) local = {{-local.high.x, local.low.y}, {-local.low.x, local.high.y}};
    if (flipY) local = {{local.low.x, -local.high.y}, {local.high.x, -local.low.y}};
    return WorldBounds(local);
}

// Lower on the screen means a higher number: y = 1.5 adds -150, y = -2 adds 200.
int SpriteRenderer::Order() const { return sortingOrder + (ordersByPlace ? int(HalfEven(object.Position().y * -100)) : 0); }

Box LineRenderer::Bounds() const {
    std::vector<Vec2> places;
    for (Vec3 p : points) places.push_back(useWorldSpace ? p : object.ToWorld(p));
    // Half the wider end on every side: widths 0.2 and 0.6 give a margin of 0.3.
    return Around(places, std::max(startWidth, endWidth) / 2);
}

Box TrailRenderer::Bounds() const {
    std::vector<Vec2> places{object.Position()};
    for (const Step& step : steps_) places.push_back(step.place);
    return Around(places, std::max(startWidth, endWidth) / 2);
}

void TrailRenderer::AfterUpdate() {
    std::erase_if(steps_, [this](const Step& step) { return Time::game - step.time > double(seconds); });
    const Vec3 here = object.Position();
    // An object at rest adds nothing until its last step has expired; then the list is empty and
    // one is set down here.
    if (steps_.empty() || Distance(Vec2(steps_.back().place), Vec2(here)) >= stepLength) steps_.push_back({here, Time::game});
}

// ---- Visibility

void Visibility::Tell(Renderer& renderer, bool isVisible) {
    // The new state is stored before anyone is told, so a renderer listed twice is told once.
    if (std::exchange(renderer.isVisible_, isVisible) == isVisible) return;
    Object& object = renderer.object;
    for (int i = 0; i < object.ComponentCount(); ++i) {
        Component& c = object.ComponentAt(i);
        if (isVisible) World::Guard(c, "BecameVisible", [&] { c.BecameVisible(); });
        else World::Guard(c, "BecameInvisible", [&] { c.BecameInvisible(); });
    }
}

void Visibility::TellAll() {
    // The list is emptied first: what is switched off during these calls waits for the next time.
    // One that is on again by now is left to the loop below.
    for (const Handle<Renderer>& r : std::exchange(*leaving, {})) if (r && !r->IsActiveAndEnabled()) Tell(*r, false);
    // Where a camera looks is worked out once, not for every renderer. Only a turned one sees no upright box.
    struct Sight { Handle<Camera> camera; Layers layers; std::optional<Box> view; };
    std::vector<Sight> sights;
    for (const Handle<Camera>& camera : Camera::All())
        sights.push_back({camera, camera->layers, camera->object.Rotation() == Turn{} ? std::optional(camera->View()) : std::nullopt});
    allRenderers.Each([&](Renderer& r) {
        const Box bounds = r.Bounds();
        const int layer = r.object.Layer();
        // The cameras were gathered before the calls below, which may end one, so its handle is
        // tested before it is asked.
        const bool isSeen = std::any_of(sights.begin(), sights.end(), [&](const Sight& sight) {
            return sight.layers.Has(layer) && (sight.view ? sight.view->Touches(bounds) : sight.camera && sight.camera->Sees(bounds));
        });
        // Comes first, so that components hear of becoming visible before they prepare for
        // drawing.
        Tell(r, isSeen);
        if (!isSeen) return;
        // Runs once for each renderer in view, so an object with two of them is called twice.
        for (int i = 0; i < r.object.ComponentCount(); ++i)
            if (Component& c = r.object.ComponentAt(i); c.Info().steps.beforeDrawing) World::Guard(c, "BeforeDrawing", [&] { c.BeforeDrawing(); });
    });
}
