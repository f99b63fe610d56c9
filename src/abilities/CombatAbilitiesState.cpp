/*
 * Sets up what abilities share: the two battle components, looked up unless already set, the masks
 * for obstacles, and the neutral values of the attack modifiers.
 */
#include "abilities/CombatAbilities.h"
#include "combat/CombatCalculator.h"
#include "combat/CombatCycler.h"


void CombatAbilities::Created() {
    if (!combatCycler) combatCycler = Get<CombatCycler>();
    if (!combatCalculator) combatCalculator = Get<CombatCalculator>();
    blockMask = Layers::Named({"MinorObstructions", "Obstructions", "Ceiling", "TransparentFX"});
    // The same without TransparentFX.
    minorBlockMask = Layers::Named({"MinorObstructions", "Obstructions", "Ceiling"});
}

void CombatAbilities::ResetMods() {
    addToHitMod = addDamageMod = backstabMod = 0;
    multDamageMod = 1;
    nonMagicalDamage = false;
    numberOfProjectiles = 1;
}
