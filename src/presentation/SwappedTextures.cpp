/*
 * Loads the numbered sheet of a hero's look, hands its frames to the entity and shows the first.
 */
#include "presentation/SwappedTextures.h"
#include "core/HeroBase.h"
#include "platform/Sprite.h"
#include "platform/SpriteRenderer.h"
#include "rules/EntityStats.h"
#include "world/EntityController.h"

DESCRIBE(SwappedTextures);

// The sheets of a hero's looks are numbered; all have the same frames.
void SwappedTextures::Start() {
    const Handle<EntityStats> stats = Get<EntityStats>();
    if (!stats || !stats->heroBase) return;
    HeroBase& hero = *stats->heroBase;
    // Zero means that nothing was chosen. The 1 is written back to the hero, so the name ends in
    // "_atlas_1".
    if (hero.myTextureIndex == 0) hero.myTextureIndex = 1;
    const List<Ref<Sprite>> look = SpritesOf("Characters/" + hero.originalName + "_atlas_" + std::to_string(hero.myTextureIndex));
    // Without such a sheet the present look stays.
    if (look.IsEmpty()) return;
    Get<EntityController>()->mySprites = look;
    Get<SpriteRenderer>()->sprite = look[0];
}
