#include "rules/EntityStatsDerived.h"
#include "platform/NotBuilt.h"

DESCRIBE(EntityStatsDerived);

void EntityStatsDerived::RecalculateStats(const List<Ref<SkillBase>>&) { notBuilt("EntityStats::RecalculateStats"); }
