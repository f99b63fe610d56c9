#include "combat/HitSpells.h"
#include "platform/NotBuilt.h"

DESCRIBE(HitSpells);

void HitSpells::AttemptMagic(const List<Ref<SpellBase>>&, bool, const std::string&, bool, float, bool, bool, float, float, bool) { notBuilt("CombatCalculator::AttemptMagic"); }
Routine HitSpells::AddDelay(float) { co_return; }
float HitSpells::AssessPhysicalSpellTypes(const SpellBase&, const EntityStats&) { return 1; }
float HitSpells::AssessSpellTypes(const SpellBase&, const EntityStats&) { return 1; }
