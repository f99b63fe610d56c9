/*
 * Keeps an effect's outline in step with the figure that bears it. SetEffectType picks the kind
 * and may switch the component on; AfterUpdate then copies the figure's picture every frame, until
 * statChange is gone and it switches itself off.
 */
#include "presentation/EffectController.h"
#include "core/Services.h"
#include "exploration/PlayerController.h"
#include "platform/SpriteRenderer.h"
#include "presentation/LayerPositionMatcher.h"
#include "presentation/SwappedTextures.h"
#include "rules/EntityStats.h"
#include "rules/StatChange.h"
#include "world/EntityController.h"

DESCRIBE(EffectController);

void EffectController::SetEffectType(const std::string& effectName) {
    // An unknown name leaves the earlier type in place.
    if (const auto type = ValueOf<EffectType>(effectName)) m_EffectType = *type;
    if (effectName == "Ice") SetEnabled(true);
}

void EffectController::AfterUpdate() {
    if (!statChange) return SetEnabled(false);
    if (!entityOutlineRenderer) return;
    const Handle<SpriteRenderer> leader = Leader().myShadowSpriteRenderer;
    if (onPlayer && leader) {
        entityOutlineRenderer->sprite = leader->sprite;
        entityOutlineRenderer->flipX = leader->flipX;
    } else if (statChange->entityStats) {
        EntityController& bearer = *statChange->entityStats->entityController;
        const SpriteRenderer& body = *bearer.mySpriteRenderer;
        // The frame is also stored with the bearer, where other code such as EntityShadow reads
        // it.
        bearer.currentAnimationNum = body.sprite ? body.sprite->frame : 0;
        // A frame beyond the list leaves the outline's last picture standing.
        if (bearer.currentAnimationNum < bearer.mySprites.Count()) entityOutlineRenderer->sprite = bearer.mySprites[bearer.currentAnimationNum];
        entityOutlineRenderer->flipX = body.flipX;
    }
}
