/*
 * Works out the strength an item asks for and whether a hero may use it, by strength and by kind.
 * Nothing here changes the hero or the item.
 */
#include "rules/ItemRequirements.h"
#include "combat/CombatController.h"
#include "combat/FeatController.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "world/EntityController.h"

namespace Requirements {

// What has no figure of its own for both hands needs as much as in one.
float StrengthFor(const ItemBase& item, bool withBothHands) {
    // Only the first modifier counts. With strReq 14, strReqTwoHanded 10, strReqMod 1 and a bonus
    // of 2, one hand needs 11 and both need 7.
    const float bonus = item.itemAttributeModifiers.IsEmpty() ? 0 : item.itemAttributeModifiers[0]->modStrReq;
    return (withBothHands && item.strReqTwoHanded > 0 ? item.strReqTwoHanded : item.strReq) - item.strReqMod - bonus;
}

bool IsStrongEnough(const EntityStats& hero, const ItemBase& item) {
    return hero.totalSTR >= StrengthFor(item, false) || hero.totalSTR >= StrengthFor(item, true);
}

static bool IsFae(const EntityStats& hero) {
    // Each link may be missing; then the hero is no fae.
    const Handle<CombatController> fighter = hero.entityController ? hero.entityController->combatController : nullptr;
    return fighter && fighter->featController && fighter->featController->m_CreatureType == FeatController::CreatureType::Fae;
}

bool IsMadeFor(const EntityStats& hero, const ItemBase& item) {
    return (hero.isAnimal || !item.usableOnlyByAnimals) && (hero.isHumanoid || !item.usableOnlyByHumanoids) && (!item.usableOnlyByFae || IsFae(hero));
}

} // namespace Requirements
