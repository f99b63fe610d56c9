#pragma once
#include "rules/EntityStatsState.h"

// The stat block of a hero, monster or townsperson.
class EntityStats : public EntityStatsState {
    DESCRIBED(EntityStats, EntityStatsState)
};
