/*
 * Moves the alpha of a colour toward a goal and lays it on a sprite, an image or both. Begin sets
 * the fade up and shows the object; Update carries it on each frame.
 */
#include "ui/ScreenFade.h"
#include "platform/Graphic.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"

DESCRIBE(ScreenFade);

void ScreenFade::Begin(Color color, float goal, float speed, float alpha) {
    fadeColor = color;
    if (mySpriteRenderer) mySpriteRenderer->color = color;
    if (myImageRenderer) myImageRenderer->color = color;
    moveGoal = goal;
    fadeSpeed = speed;
    currentAlpha = alpha;
    object.SetActive(true);
}

void ScreenFade::Update() {
    waitCountdown -= Time::frame;
    if (waitCountdown > 0) return;
    currentAlpha = MoveTowards(currentAlpha, moveGoal, fadeSpeed * Time::frame);
    const Color shown = fadeColor.WithAlpha(currentAlpha);
    if (mySpriteRenderer) mySpriteRenderer->color = shown;
    if (myImageRenderer) myImageRenderer->color = shown;
    // The goal is asked too, so that a fade rising from 0 isn't hidden in a frame in which no time
    // passed.
    if (currentAlpha <= 0 && moveGoal <= 0 && (mySpriteRenderer || myImageRenderer)) object.SetActive(false);
}
