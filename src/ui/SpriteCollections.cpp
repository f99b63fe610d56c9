/*
 * Finds the picture of a monster by its name, in a list that is gathered from the templates on
 * first use if it was left empty.
 */
#include "ui/SpriteCollections.h"
#include "platform/Content.h"
#include "platform/SpriteRenderer.h"
#include "rules/EntityStats.h"

DESCRIBE(SpriteCollections);

const List<Ref<Sprite>>& SpriteCollections::Monsters() {
    if (!allEnemySprites.IsEmpty()) return allEnemySprites;
    for (const Handle<Object>& kind : Content::Templates("Prefabs/Monsters"))
        if (const Handle<EntityStats> stats = kind->Get<EntityStats>(); stats && stats->isMonster) allEnemySprites.Add(kind->Get<SpriteRenderer>()->sprite);
    return allEnemySprites;
}

Ref<Sprite> SpriteCollections::OfMonster(const std::string& name) {
    Ref<Sprite> found;
    // Without a hyphen the whole name is compared. Of several matches the last is taken; without
    // one the result is null.
    for (const Ref<Sprite>& picture : Monsters()) if (picture->name.starts_with(name.substr(0, name.find('-')))) found = picture;
    return found;
}
