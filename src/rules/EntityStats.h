#pragma once
#include "platform/Component.h"

// The stat block of a hero, monster or townsperson.
class EntityStats : public Component {
    DESCRIBED(EntityStats)
};
