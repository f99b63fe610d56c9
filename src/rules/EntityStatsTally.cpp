#include "rules/EntityStatsTally.h"
#include "platform/NotBuilt.h"

DESCRIBE(EntityStatsTally);

void EntityStatsTally::CalculateEquipmentBonuses() { notBuilt("EntityStats::CalculateEquipmentBonuses"); }
void EntityStatsTally::CalculateWornEquipment() { notBuilt("EntityStats::CalculateWornEquipment"); }
void EntityStatsTally::CalculateSets() { notBuilt("EntityStats::CalculateSets"); }
void EntityStatsTally::TallyAttributeModifiers(const Ref<ItemAttributeModifier>&, Handle<Object>, const Ref<ItemBase>&) { notBuilt("EntityStats::TallyAttributeModifiers"); }
void EntityStatsTally::CalculateResonance() { notBuilt("EntityStats::CalculateResonance"); }
void EntityStatsTally::CheckForSTRReqFailures() { notBuilt("EntityStats::CheckForSTRReqFailures"); }
bool EntityStatsTally::AssessChilled() const { notBuilt("EntityStats::AssessChilled"); return false; }
void EntityStatsTally::CalculateCharms() { notBuilt("EntityStats::CalculateCharms"); }
