/*
 * Turns points between window, viewport and world, tells what a camera sees, and keeps the list of
 * cameras that are on. The screen conversions go through the viewport ones, and View and Sees
 * build on those too, so size, aspect, place and rotation enter in one pair of methods.
 */
#include "platform/Camera.h"
#include "platform/Display.h"
#include "platform/Screen.h"
#include "platform/World.h"

DESCRIBE(Camera);
DESCRIBE(PixelPerfectCamera);
DESCRIBE(AmbientLight);

// Never deleted, so a camera that leaves late in the program's end still finds it.
static Roster<Camera>& cameras = *new Roster<Camera>;

void Camera::Enabled() { cameras.Enter(*this); }
void Camera::Disabled() { cameras.Leave(*this); }

std::vector<Handle<Camera>> Camera::All() {
    std::vector<Handle<Camera>> all;
    cameras.Each([&](Camera& c) { all.push_back(c); });
    // Stable: cameras of equal depth keep the order of the roster.
    std::stable_sort(all.begin(), all.end(), [](const Handle<Camera>& a, const Handle<Camera>& b) { return a->depth < b->depth; });
    return all;
}

// At least 1, so that Aspect never divides by zero.
int Camera::PixelWidth() const { return std::max(1, target ? target->width : Screen::width); }
int Camera::PixelHeight() const { return std::max(1, target ? target->height : Screen::height); }

// The middle (0.5, 0.5) falls on the camera's own place. With size 5 and aspect 2, (1, 1) lies 10
// to the right and 5 up, before the rotation.
Vec3 Camera::ViewportToWorld(Vec3 p) const {
    const Vec3 seen{(p.x * 2 - 1) * orthographicSize * Aspect(), (p.y * 2 - 1) * orthographicSize, p.z};
    return object.Position() + object.Rotation() * seen;
}

Vec3 Camera::WorldToViewport(Vec3 p) const {
    const Vec3 seen = object.Rotation().Back() * (p - object.Position());
    // Size 0 would divide by zero; it is taken as 1 here, though ViewportToWorld uses it as it is.
    const float size = orthographicSize == 0 ? 1 : orthographicSize;
    return {(seen.x / (size * Aspect()) + 1) / 2, (seen.y / size + 1) / 2, seen.z};
}

Vec3 Camera::ScreenToWorld(Vec3 p) const { return ViewportToWorld({p.x / float(Screen::width), p.y / float(Screen::height), p.z}); }

Vec3 Camera::WorldToScreen(Vec3 p) const {
    const Vec3 v = WorldToViewport(p);
    return {v.x * float(Screen::width), v.y * float(Screen::height), v.z};
}

Box Camera::View() const {
    Box view{ViewportToWorld({0, 0}), ViewportToWorld({0, 0})};
    // A turned camera may have its extremes at any corner, so all four are taken in.
    for (Vec3 corner : {Vec3{1, 0}, Vec3{1, 1}, Vec3{0, 1}}) {
        const Vec2 p = ViewportToWorld(corner);
        view = {{std::min(view.low.x, p.x), std::min(view.low.y, p.y)}, {std::max(view.high.x, p.x), std::max(view.high.y, p.y)}};
    }
    return view;
}

bool Camera::Sees(Box box) const {
    if (object.Rotation() == Turn{}) return View().Touches(box);
    // The box as the camera sees it, against the borders of the picture.
    Vec2 low{2, 2}, high{-1, -1};
    // The start values lie beyond the picture on purpose: a box whose corners are at x 3 and 4
    // leaves low.x at 2, still above 1, and is not seen.
    for (Vec2 corner : {box.low, Vec2{box.high.x, box.low.y}, box.high, Vec2{box.low.x, box.high.y}}) {
        const Vec2 p = WorldToViewport(corner);
        low = {std::min(low.x, p.x), std::min(low.y, p.y)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }
    return low.x <= 1 && low.y <= 1 && high.x >= 0 && high.y >= 0;
}

float PixelPerfectCamera::Size() const {
    // Whole divisions: a window of 1920x1080 holds 640x360 three times, so with 32 pixels per unit
    // the size is 1080 / (2 * 32 * 3) = 5.625. A window smaller than the reference counts as one.
    const int fits = std::max(1, std::min(Screen::width / std::max(1, referenceWidth), Screen::height / std::max(1, referenceHeight)));
    return float(Screen::height) / float(2 * assetsPixelsPerUnit * fits);
}

void PixelPerfectCamera::Apply() { if (Handle<Camera> camera = Get<Camera>()) camera->orthographicSize = Size(); }

// The color is copied at this moment; a later change to the field shows only after the next
// Enabled.
void AmbientLight::Enabled() { Display::ambientLight = color; }
