#pragma once
#include "platform/Component.h"

// One ward: a patch of tiles that acts on whoever stands there.
class WardController : public Component {
    DESCRIBED(WardController)
    enum class WardType { None, Magic, Earth, Fire, Ice, Shock, Poison, Holy, Light, ArmorRating, ResistMagic, Slow, Aura, Pulse };
    FIELD(WardType, m_WardType, WardType::None);
    FIELD(Handle<Object>, caster);
    FIELD(bool, isAura);
    FIELD(Ref<class ItemBase>, auraItem);       // that spreads it
    FIELD(int, timeLimit);                  // the caster's turns until it ends

    void CycleDown();                       // one of them is over
};
