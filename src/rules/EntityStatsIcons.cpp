#include "rules/EntityStatsIcons.h"
#include "platform/NotBuilt.h"

DESCRIBE(EntityStatsIcons);

void EntityStatsIcons::FlushIcons() { notBuilt("EntityStats::FlushIcons"); }
void EntityStatsIcons::AddApplicableIcon(Handle<Object>, Handle<StatChange>, const Ref<ItemAttributeModifier>&, const Ref<ItemBase>&, float) { notBuilt("EntityStats::AddApplicableIcon"); }
