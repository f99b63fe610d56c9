/*
 * Counts a delay down, then changes the alpha of one shared colour frame by frame and hands that
 * colour to the sprite, image, line, text or light that is there. Start takes the colour over from
 * the sprite or image, and Update picks the direction. A fade out can end by destroying the
 * object, by switching it off or by stopping this component alone.
 */
#include "presentation/FadeToNothing.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"

DESCRIBE(FadeToNothing, DestroyMe);

void FadeToNothing::Start() {
    if (!noFading) {
        thisSpriteR = Get<SpriteRenderer>();
        if (thisSpriteR) objectAlpha = thisSpriteR->color;
        thisImageR = Get<Image>();
        // Read last, so the image's colour wins where the object has both.
        if (thisImageR) objectAlpha = thisImageR->color;
        objectAlpha.a = 1;
        if (thisSpriteR) thisSpriteR->color = objectAlpha;
        if (thisImageR) thisImageR->color = objectAlpha;
        if (thisText) thisText->color = objectAlpha;
    }
    // Not bound to noFading: a reversed fade sets its first alpha here either way, after the 1
    // written above.
    if (reverseFade) {
        objectAlpha.a = startingFade;
        if (thisSpriteR) thisSpriteR->color = objectAlpha;
    }
}

void FadeToNothing::Update() {
    const float seconds = realTime ? Time::realFrame : Time::frame;
    // The frame in which the delay runs out does not fade yet; the next one does.
    if (delay > 0) delay -= seconds;
    else if (reverseFade) FadeIn(fadeSpeed * seconds);
    else FadeOut(fadeSpeed * seconds);
}

void FadeToNothing::FadeIn(float step) {
    const float alpha = realTime ? objectAlpha.a + step : Clamp(objectAlpha.a + step, 0.f, startingFade);
    if (thisLight) {
        objectAlpha.a = alpha;
        thisLight->color = objectAlpha;
    } else if (objectAlpha.a < maximumFade) {
        objectAlpha.a = alpha;
        if (thisSpriteR) thisSpriteR->color = objectAlpha;
        else if (alpha >= maximumFade) SetEnabled(false);
    }
}

void FadeToNothing::FadeOut(float step) {
    if (objectAlpha.a > minimumFade) {
        objectAlpha.a = realTime ? objectAlpha.a - step : Clamp(objectAlpha.a - step, 0.f, startingFade);
        Show();
    } else if (!destroyOnFade && !destroyOnTrue) SetEnabled(false);

    // Asked again after the step above, so the frame that reaches the minimum also ends the fade.
    if (objectAlpha.a <= minimumFade) {
        if (destroyOnFade) DestroyMe();
        else if (turnOffOnFade) {
            object.SetActive(false);
            SetEnabled(false);
        }
    }
    if (destroyOnTrue) DestroyMe();
}

void FadeToNothing::Show() {
    // Both are looked up anew, so a picture added after Start fades too.
    thisSpriteR = Get<SpriteRenderer>();
    thisImageR = Get<Image>();
    if (thisSpriteR) thisSpriteR->color = objectAlpha;
    if (thisImageR) thisImageR->color = objectAlpha;
    if (thisLR) thisLR->startColor = thisLR->endColor = objectAlpha;
    if (thisText) thisText->color = objectAlpha;
}

void FadeToNothing::DestroyMe() {
    if (const Handle<Object> parent = object.Parent(); destroyParent && parent) parent->Destroy();
    object.Destroy();
}
