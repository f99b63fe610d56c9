/*
 * Moves an object's size evenly to its end while its colour nears another by shares, and switches
 * on the fade once timer reaches startFadeAt.
 */
#include "presentation/ScaleObject.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/FadeToNothing.h"

DESCRIBE(ScaleObject);

void ScaleObject::Start() {
    if (thisSR) startColor = thisSR->color;
    objectToScale->SetLocalScale(startingScale);
}

void ScaleObject::Update() {
    const float step = scaleSpeed * (realTime ? Time::realFrame : Time::frame);
    timer += Time::frame;
    objectToScale->SetLocalScale(MoveTowards(objectToScale->LocalScale(), endingScale, step));
    if (timer >= startFadeAt && fadeToNothing) fadeToNothing->SetEnabled(true);
    // Keeps the present alpha, so this blend does not work against a fade.
    if (thisSR) thisSR->color = Blend(thisSR->color, endColor.WithAlpha(thisSR->color.a), step);
}
