/*
 * Turns screen points into places in the world, measures interface elements, and puts outlines,
 * flashes, lines, trails and sounds into the game. What takes time is a Routine; those for
 * outlines test their handle again after a wait, because the renderer may be gone by then. An
 * outline's colour and size, written by SetOutline() and compared by IsOutlined(), tell a running
 * routine whether the outline is still its own.
 */
#include "core/ScreenHelpers.h"
#include "abilities/ProjectileController.h"
#include "combat/CombatController.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/TileGeometry.h"
#include "core/Tracker.h"
#include "lifecycle/SettingsController.h"
#include "platform/AudioSource.h"
#include "platform/Camera.h"
#include "platform/Graphic.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "platform/Screen.h"
#include "platform/SpriteRenderer.h"
#include "presentation/CameraController.h"
#include "presentation/FadeToNothing.h"
#include "presentation/ImageMatcher.h"
#include "presentation/SoundController.h"
#include "rules/EntityStats.h"
#include "story/ScrollController.h"
#include "ui/MapController.h"
#include "ui/UIState.h"
#include "world/ContainerDataHandler.h"
#include "world/EntityController.h"
#include "world/SceneController.h"
#include "world/WaypointChecker.h"

// ---- From the screen to the world

Vec3 GF::SafeScreenToWorldPoint(const Camera& camera, Vec3 screenPoint) {
    const Box screen{{0, 0}, Screen::Size()};
    // Points inside go through with their depth; others are pulled to the nearest edge and lose
    // it. On a screen of 1920 by 1080, {2000, 500} becomes {1920, 500}.
    if (screen.Contains(screenPoint)) return camera.ScreenToWorld(screenPoint);
    return camera.ScreenToWorld({Clamp(screenPoint.x, 0.f, screen.high.x), Clamp(screenPoint.y, 0.f, screen.high.y)});
}

Vec3 GF::GetScreenPos(Vec3 screenPoint) { return HalfEven(SafeScreenToWorldPoint(*Tracker::ST->cameraController->thisCamera, screenPoint)); }
Vec3 GF::GetScreenPosMap(Vec3 screenPoint) { return HalfEven(SafeScreenToWorldPoint(*Shown().mapCamera, screenPoint)); }

Vec3 GF::GetTrueScreenPos(Vec3 screenPoint) {
    const Vec3 place = Vec2(SafeScreenToWorldPoint(*Tracker::ST->cameraController->thisCamera, screenPoint));
    Log::Line("Screen Position: ", place);
    return place;
}

Vec2 GF::GetScreenCenter() { return {float(Screen::width / 2), float(Screen::height / 2)}; }

// ---- Interface elements

void GF::SetPivot(Handle<Element> element, Vec2 pivot) { if (element) element->MovePivot(pivot); }

Box GF::GetWorldRect(const Element& element) {
    const auto corners = element.WorldCorners();
    // Corner 0 is taken as the low one and corner 2, opposite, as the high one, which holds for
    // elements that are not turned.
    return {corners[0], corners[2]};
}

// The slack of extendedLimits is for height alone: with 2, an inner box from -1 to 11 fits an
// outer one from 0 to 10 in height, but not in width.
bool GF::RectContainsAnother(const Element& outer, const Element& inner, float extendedLimits) {
    const Box around = GetWorldRect(outer), box = GetWorldRect(inner);
    return around.low.x <= box.low.x && around.high.x >= box.high.x && box.low.y >= around.low.y - extendedLimits && box.high.y <= around.high.y + extendedLimits;
}

// Covers the element and its direct children, not what lies deeper. The factor scales sizes alone;
// positions are used as they are.
Box GF::CalculateBounds(const Element& element, float uiScaleFactor) {
    const auto boxOf = [&](const Element& e) { return Box::Around(e.object.Position(), e.Size() * uiScaleFactor); };
    Box bounds = boxOf(element);
    for (const Handle<Object>& child : element.object.Children())
        if (const Element* part = Element::Of(*child)) {
            const Box box = boxOf(*part);
            bounds = {{std::min(bounds.low.x, box.low.x), std::min(bounds.low.y, box.low.y)}, {std::max(bounds.high.x, box.high.x), std::max(bounds.high.y, box.high.y)}};
        }
    return bounds;
}

// ---- Pictures

Vec3 GF::CalculateSpritePosition(const EntityStats& wielder, const SpriteRenderer& body, const List<Ref<Sprite>>& maskSprites, int framesAhead) {
    // The current frame plus framesAhead has to be a valid index of maskSprites.
    const Vec2 pivot = maskSprites[body.sprite->frame + framesAhead]->pivot;
    // Measures from the middle of 32 pixels: 24 gives 0.25 and 8 gives -0.25. Below half a pixel
    // the sign turns over, so 0 gives 0.5.
    const auto offset = [](float pixels) { return (pixels / 32 - 0.5f) * (pixels < 0.5f ? -1 : 1); };
    float x = offset(pivot.x) * (body.flipX ? -1 : 1);
    if (!wielder.pixel64) return {x, offset(pivot.y), -1};
    // The shift follows the creature's own renderer, not body. With a pivot of 24 and neither
    // flipped, x is 0.25 - 0.5 = -0.25; with both flipped it is 0.25.
    x += wielder.entityController->mySpriteRenderer->flipX ? 0.5f : -0.5f;
    return {x, offset(pivot.y) - 0.25f, -1};                // large pictures reach lower
}

void GF::SetOutline(SpriteRenderer& renderer, Color color, float size, float alpha) {
    Material& look = renderer.OwnMaterial();
    look.SetColor(ParameterIds::outlineFade_OutlineColor, color);
    look.SetFloat(ParameterIds::outlineFade_OutlineSize, size);
    look.SetFloat(ParameterIds::outlineFade_OutlineAlpha, alpha);
}

Handle<SpriteRenderer> GF::AddOutliner(CombatController& cC) {
    EntityController& creature = *cC.entityController;
    creature.extraOutliners.RemoveIf([](const Handle<SpriteRenderer>& outline) { return !outline; });
    Log::Line("Adding outliner");
    const Handle<Object> copy = creature.outlinerSpriteRenderer->object.Copy(Vec3());
    copy->SetParent(cC.object);
    // Zero counts from the parent, so this has to follow SetParent().
    copy->SetLocalPosition({});
    copy->SetActive(true);
    const Handle<ImageMatcher> matcher = copy->Add<ImageMatcher>();
    matcher->mySpriteRenderer = copy->Get<SpriteRenderer>();
    matcher->copiedSpriteRenderer = creature.outlinerSpriteRenderer;
    matcher->entityController = creature;
    return matcher->mySpriteRenderer;
}

// Gives the outline the picture shown at this moment. Without a fighter it looks for a projectile
// on the same object and switches on that one's outliner; if there is none, nothing happens.
static void ShowOutline(CombatController* cC, SpriteRenderer& outline) {
    if (cC) {
        outline.object.SetActive(true);
        outline.sprite = cC->mySpriteRenderer->sprite;
        if (cC->entityController) outline.flipX = cC->entityController->mySpriteRenderer->flipX;
    } else if (const Handle<ProjectileController> projectile = outline.Get<ProjectileController>()) {
        projectile->outliner->SetActive(true);
        outline.sprite = projectile->mySpriteRenderer->sprite;
    }
}

// The strength is left out of the comparison, since FadeOutline() changes it as it goes.
static bool IsOutlined(SpriteRenderer& renderer, Color color, float size) {
    const Material& look = renderer.OwnMaterial();
    return look.GetColor(ParameterIds::outlineFade_OutlineColor) == color && look.GetFloat(ParameterIds::outlineFade_OutlineSize) == size;
}

// Whoever is outlined anew meanwhile, as a target perhaps, keeps that outline.
Routine GF::ActivateOutlineFlash(float delay, Handle<CombatController> cC, Handle<SpriteRenderer> sR, Color outlineColor, float outlineSize, float alphaValue,
                                 float duration, bool turnOffAtEnd, bool fadeAway, float fadeSpeed, float fadeStart, float fadeEnd) {
    if (!sR || (cC && cC->hidden)) co_return;
    co_await RealSeconds(delay);
    if (!sR) co_return;
    ShowOutline(cC.OrNull(), *sR);
    SetOutline(*sR, outlineColor, outlineSize, alphaValue);
    co_await RealSeconds(duration);
    if (!sR || !IsOutlined(*sR, outlineColor, outlineSize)) co_return;
    if (turnOffAtEnd) sR->object.SetActive(false);
    if (!fadeAway) co_return;
    // FadeOutline() takes the end before the start.
    const Routine fade = FadeOutline(sR, fadeSpeed, fadeEnd, fadeStart);
    co_await fade;
}

Routine GF::FadeOutline(Handle<SpriteRenderer> sR, float speed, float amountToFadeIn, float startingFade) {
    if (!sR) co_return;
    const Color color = sR->OwnMaterial().GetColor(ParameterIds::outlineFade_OutlineColor);
    const float size = sR->OwnMaterial().GetFloat(ParameterIds::outlineFade_OutlineSize);
    // Works in both directions. The loop relies on MoveTowards() stopping exactly at the target,
    // and speed must be above zero or it never ends. With equal start and end nothing is written.
    for (float alpha = startingFade; alpha != amountToFadeIn;) {
        if (!sR || !IsOutlined(*sR, color, size)) co_return;
        alpha = MoveTowards(alpha, amountToFadeIn, speed * Time::realFrame);
        sR->OwnMaterial().SetFloat(ParameterIds::outlineFade_OutlineAlpha, alpha);
        co_await RealSeconds(0.01f);
    }
    Log::Line("Finished Outline Fade");
}

Routine GF::ScreenFlash(Color flashColor) {
    const Handle<Image> flash = Shown().screenFlash;
    flash->object.SetActive(true);
    flash->color = flashColor;
    co_await Seconds(0.055f);
    // From a strength of 0.5 this takes 15 steps of 0.035, the last going just below zero: about
    // 0.15 seconds after the first 0.055.
    while (flash->color.a > 0) {
        flashColor.a -= 0.035f;
        flash->color = flashColor;
        co_await Seconds(0.01f);
    }
    flash->object.SetActive(false);
}

Routine GF::ChangeSizeOverTime(Handle<Object> objectToScale, float speed, float targetSize, float inbetweenDelay, bool rebound) {
    // A destroyed object counts as having the size, which ends the loops before approach() can
    // touch it.
    const auto hasSize = [&](float size) { return !objectToScale || objectToScale->LocalScale().x == size; };
    const auto approach = [&](Vec3 size) { objectToScale->SetLocalScale(MoveTowards(objectToScale->LocalScale(), size, speed * Time::smoothFrame)); };
    // Only x is remembered, and the way back sets all three axes to it, so rebound suits things
    // scaled evenly.
    const float before = objectToScale->LocalScale().x;
    for (; !hasSize(targetSize); co_await Seconds(0.01f)) approach({targetSize, targetSize, 1});
    co_await Seconds(inbetweenDelay);
    if (!rebound) co_return;
    for (; !hasSize(before); co_await Seconds(0.01f)) approach({before, before, before});
}

// ---- Lines and marks

Handle<Object> GF::DrawLine(Vec3 start, Vec3 end, Color color, float width, bool fadeAway, float duration) {
    // Whatever strength the given colour has, the line is drawn at a quarter.
    const Color pale = color.WithAlpha(0.25f);
    const Handle<Object> thing = Object::Make("_line");
    thing->SetPosition(start);
    const Handle<LineRenderer> line = thing->Add<LineRenderer>();
    line->sortingOrder = 14;
    line->SetMaterial(Variables().drawLineMat);
    line->startColor = line->endColor = pale;
    line->startWidth = line->endWidth = width;
    line->points = {start, end};
    // With forever and no fading nothing here removes the line; that is left to the caller or to
    // the parent it is given.
    if (duration != forever) thing->Destroy(duration);
    if (fadeAway) {
        const Handle<FadeToNothing> fade = thing->Add<FadeToNothing>();
        fade->thisLR = line;
        fade->objectAlpha = pale;
        fade->fadeSpeed = 0.25f;
        fade->destroyOnFade = true;
    }
    return thing;
}

void GF::DrawLineBetweenPoints(Vec2 point1, Vec2 point2) {
    const Color cream{1, 0.9215f, 0.74117f, 1};
    const Handle<Object> thing = Tracker::ST->speakingLine->Copy(Vec3());
    const Handle<LineRenderer> line = thing->Get<LineRenderer>();
    line->startColor = cream;
    line->endColor = cream.WithAlpha(0);
    line->startWidth = 0.2f;
    line->endWidth = 0.001f;
    line->useWorldSpace = false;
    line->points = {point1, point2};
    thing->SetActive(true);
    Shown().scrollController->speakerPointer = thing;
}

// Each step is two lines, one longer than the other: where both lie, the colour is stronger.
void GF::MakeHighlightPath(const List<Vec2>& pathToHighlight, bool fadeAway, Color color) {
    const Handle<Object> container = SceneController::sceneController->containerDataHandler->otherObjectsTransform;
    for (int i = 0; i + 1 < pathToHighlight.Count(); ++i) {
        const Vec2 from = pathToHighlight[i], to = pathToHighlight[i + 1], step = from - to;
        Log::Line(step);
        // step points back from the next place to this one, so the first share lengthens the line
        // at both ends and the negative one shortens it. Between x = 0 and x = 1 they run from
        // -0.046 to 1.046 and from 0.046 to 0.954.
        for (const Vec2 more : {step * (3 / 65.f), step * (-3 / 65.f)}) DrawLine(from + more, to - more, color, 0.3f, fadeAway, forever)->SetParent(container);
    }
}

void GF::DrawAngleLines(Vec3 start, Vec3 end) {
    // The length is also the angle between the two lines: at a distance of 10 they lie 5 to each
    // side of the bearing, at 40 they lie 20.
    const float length = Distance(Vec2(start), Vec2(end)), bearing = GetAngleBetweenPoints(start, end) + 90;
    for (const float angle : {bearing + length / 2, bearing - length / 2}) DrawLine(start, Vec2(start) + rotate({length, 0}, angle), {1, 0, 0}, 0.1f, true, 0.2f);
}

void GF::XMarkTarget(Vec3 place) {
    const Handle<Object> mark = Content::Template("Prefabs/Highlighters/fail_highlighter")->Copy(place);
    if (Tracker::ST->mapController->inMap) mark->SetPosition(place - Vec3{0, 0, 20});       // in front of the map
}

Handle<WaypointChecker> GF::DropTrail(Vec3 place, Color trailColor, int trailLayer, float trailSize, bool forMap) {
    MapController& map = *Tracker::ST->mapController;
    SpriteRenderer& dot = *map.dropTrail->ftn->thisSpriteR;
    dot.sortingOrder = trailLayer;
    dot.color = trailColor;
    Object& original = (forMap ? map.dropTrail : map.dropTrack)->object;
    // The size is set on the original so that the copy starts with it; the next call sets it anew.
    original.SetLocalScale({trailSize, trailSize, trailSize});
    const Handle<Object> dropped = original.Copy(place);
    dropped->SetParent(SceneController::sceneController->object);
    dropped->SetActive(true);
    (forMap ? map.trails : map.tracks).Add(dropped);
    return dropped->Get<WaypointChecker>();
}

// ---- Sounds

void GF::PlayRandomSound(AudioSource& source, const List<Ref<Clip>>& clips, float volume, int startingIndex) {
    // Of five clips, a startingIndex of 2 leaves those at 2, 3 and 4, which counts on
    // Random::Whole() never giving its upper bound. Where none is left, nothing plays.
    if (startingIndex < clips.Count()) source.PlayOnce(clips[Random::Whole(startingIndex, clips.Count())], volume * Tracker::ST->settingsController->masterSoundVolume);
}

Routine GF::PlayDelayedSound(Ref<Clip> clip, float volume, float delayTime) {
    co_await Seconds(delayTime);
    // The master volume is read after the wait, so a change made meanwhile counts.
    Sounds().sfxPlayer->PlayOnce(clip, volume * Tracker::ST->settingsController->masterSoundVolume);
}

// A cubic Bezier curve from p0 at t = 0 to p3 at t = 1, with p1 and p2 pulling it their way.
// Halfway the weights are 1/8, 3/8, 3/8 and 1/8. t is not clamped, so values outside 0 to 1 run on
// past the ends.
Vec3 GF::CubeBezier3(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t) {
    const float u = 1 - t;
    return u * u * u * p0 + 3 * u * u * t * p1 + 3 * u * t * t * p2 + t * t * t * p3;
}
