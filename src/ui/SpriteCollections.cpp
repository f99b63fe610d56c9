#include "ui/SpriteCollections.h"
#include "platform/Sprite.h"

DESCRIBE(SpriteCollections);

Ref<Sprite> SpriteCollections::OfMonster(const std::string& name) const {
    Ref<Sprite> found;
    for (const Ref<Sprite>& picture : allEnemySprites) if (picture->name.starts_with(name.substr(0, name.find('-')))) found = picture;
    return found;
}
