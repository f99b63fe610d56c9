/*
 * Moves one alpha value in even steps towards its goal and writes it to the sprite's own material
 * until both are equal.
 */
#include "presentation/FadeInShader.h"
#include "core/ParameterIds.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"

DESCRIBE(FadeInShader);

void FadeInShader::Update() {
    if (startingFade == amountToFadeIn) return;
    startingFade = MoveTowards(startingFade, amountToFadeIn, fadeSpeed * Time::frame);
    mySpriteRenderer->OwnMaterial().SetFloat(ParameterIds::fade_ShaderAlpha, startingFade);
}
