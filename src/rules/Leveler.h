#pragma once
#include "rules/LevelerChecks.h"

// Experience, levels and learning: Tracker::ST->leveler.
class Leveler : public LevelerChecks {
    DESCRIBED(Leveler, LevelerChecks)
};
