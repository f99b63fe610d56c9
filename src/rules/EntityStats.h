#pragma once
#include "rules/EntityStatsLevels.h"

// The stat block of a hero, monster or townsperson. Each family of its operations has a header of its own.
class EntityStats : public EntityStatsLevels {
    DESCRIBED(EntityStats, EntityStatsLevels)
    void Created() override;        // counts, and levels a monster
    void Start() override;          // counts again, now that everybody has filled its fields; also after loading
};
