/*
 * Runs two countdowns: the long one switches the flickering on and off, and the short one, which
 * runs only while it is on, draws a new random opacity each time. Both draw their next length from
 * their own range when they run out.
 */
#include "presentation/Flicker.h"
#include "core/ParameterIds.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"

DESCRIBE(Flicker, ResetState, DestroyMe);

void Flicker::DrawMainInterval() { currentMainInterval = mainInterval = Random::Real(mainIntervalMin, mainIntervalMax); }
void Flicker::DrawSubInterval() { currentSubInterval = subInterval = Random::Real(subIntervalMin, subIntervalMax); }

void Flicker::Start() {
    DrawMainInterval();
    DrawSubInterval();
}

void Flicker::Update() {
    currentMainInterval -= Time::frame;
    if (currentMainInterval <= 0) {
        active = !active;
        DrawMainInterval();
        // A new phase starts with a whole short interval, not with what was left of the last one.
        DrawSubInterval();
    }
    if (!active) return;
    currentSubInterval -= Time::frame;
    if (currentSubInterval > 0) return;
    DrawSubInterval();
    Show(Random::Real(flickerMin, flickerMax));
}

void Flicker::ResetState() { Show(1); }

void Flicker::Show(float opacity) {
    if (isCharacter) mySpriteRenderer->OwnMaterial().SetFloat(ParameterIds::fade_ShaderAlpha, opacity);
    else mySpriteRenderer->color = {1, 1, 1, opacity};
}
