#include "magic/SpellDetails.h"
#include "core/SpellBase.h"
#include "platform/NotBuilt.h"
#include "rules/EntityStats.h"
#include "presentation/MoonCycleController.h"
#include "world/EntityController.h"

DESCRIBE(SpellDetails, CancelSpellsCasting);

bool SpellDetails::IsThere(std::string_view spell) const {
    objectSpells.RemoveIf([](const Handle<Object>& gone) { return !gone; });
    for (const Handle<Object>& thing : objectSpells) if (thing->name == spell) return true;
    return false;
}

void SpellDetails::CancelSpellsCasting() { if (castingSpell) notBuilt("SpellDetails::CancelSpellsCasting"); }
void SpellDetails::InitateSpellOnObject(Handle<Object>) { notBuilt("SpellDetails::InitateSpellOnObject"); }
void SpellDetails::AddRuneBindings(bool) { notBuilt("SpellDetails::AddRuneBindings"); }
void SpellDetails::RepeatSpell() { notBuilt("SpellDetails::RepeatSpell"); }
void SpellDetails::EndArcaneSight() { notBuilt("SpellDetails::EndArcaneSight"); }
void SpellDetails::ClearSpell(const std::string&) { notBuilt("SpellDetails::ClearSpell"); }
void SpellDetails::CleanEnvironmentalSpells() { notBuilt("SpellDetails::CleanEnvironmentalSpells"); }
void SpellDetails::InitateSpellOCharacter(List<Handle<EntityStats>>) { notBuilt("SpellDetails::InitateSpellOCharacter"); }
void SpellDetails::SetFadeOn() { notBuilt("SpellDetails::SetFadeOn"); }
void SpellDetails::ResetBasicOutlines() { notBuilt("SpellDetails::ResetBasicOutlines"); }
