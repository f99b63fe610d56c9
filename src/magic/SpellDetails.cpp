#include "magic/SpellDetails.h"
#include "platform/NotBuilt.h"
#include "world/EntityController.h"

DESCRIBE(SpellDetails, CancelSpellsCasting);

void SpellDetails::CancelSpellsCasting() { if (castingSpell) notBuilt("SpellDetails::CancelSpellsCasting"); }
void SpellDetails::InitateSpellOCharacter(List<Handle<EntityStats>>) { notBuilt("SpellDetails::InitateSpellOCharacter"); }
void SpellDetails::ResetBasicOutlines() { notBuilt("SpellDetails::ResetBasicOutlines"); }
