#pragma once
#include "platform/Component.h"

// A shield in a combatant's hand.
class ShieldController : public Component {
    DESCRIBED(ShieldController)
    FIELD(List<Ref<class Sprite>>, thisWeaponSprite, newList);
    FIELD(Handle<class SpriteRenderer>, mySpriteRenderer);
    void SetSprites();
};
