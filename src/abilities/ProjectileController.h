#pragma once
#include "platform/Component.h"

// Something that flies from its caster to its target and does there what it was made for.
class ProjectileController : public Component {
    DESCRIBED(ProjectileController)
    FIELD(Handle<class SpriteRenderer>, mySpriteRenderer);
    FIELD(Handle<Object>, outliner);                // shown while its outline flashes
};
