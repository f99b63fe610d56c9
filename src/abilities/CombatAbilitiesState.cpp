#include "abilities/CombatAbilitiesState.h"
#include "abilities/CombatAbilities.h"
#include "abilities/ProjectileController.h"
#include "combat/CombatCalculator.h"
#include "combat/CombatCycler.h"
#include "core/SpellBase.h"
#include "rules/EntityStats.h"

DESCRIBE(CombatAbilitiesState);

CombatAbilities& CombatAbilitiesState::Whole() { return static_cast<CombatAbilities&>(*this); }

void CombatAbilitiesState::Created() {
    if (!combatCycler) combatCycler = Get<CombatCycler>();
    if (!combatCalculator) combatCalculator = Get<CombatCalculator>();
    blockMask = Layers::Named({"Obstructions", "Ceiling", "TransparentFX"});
    minorBlockMask = Layers::Named({"MinorObstructions", "Obstructions", "Ceiling"});
}

void CombatAbilitiesState::ResetMods() {
    addToHitMod = addDamageMod = backstabMod = 0;
    multDamageMod = 1;
    nonMagicalDamage = false;
    numberOfProjectiles = 1;
}
