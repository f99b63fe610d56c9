#pragma once
#include "platform/Component.h"

// What spells have made of a crack in the ground of a battle.
class VentCrack : public Component {
    DESCRIBED(VentCrack)
    FIELD(int, riftLevel);          // of an Unstable Rift that rose from it: what rises later strikes that much harder
    FIELD(bool, hasSpat);           // fire: it does so again with every eruption

    static VentCrack& Of(Object& crack);
};
