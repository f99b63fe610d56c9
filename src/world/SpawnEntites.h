#pragma once
#include "platform/Component.h"

// Brings a scene's creatures and things to life from its record.
class SpawnEntites : public Component {
    DESCRIBED(SpawnEntites)
};
