/*
 * Moves a sprite's alpha towards alphaTarget, at most 1 a second, and does nothing once the two
 * are equal.
 */
#include "presentation/NearFadeController.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"

DESCRIBE(NearFadeController);

void NearFadeController::Created() { mySR->color = myColor = myColor.WithAlpha(alphaValue); }

void NearFadeController::Update() {
    if (alphaValue == alphaTarget) return;
    alphaValue = MoveTowards(alphaValue, alphaTarget, Time::frame);
    mySR->color = myColor = myColor.WithAlpha(alphaValue);
}
