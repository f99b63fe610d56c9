#include "combat/CombatController.h"
#include "combat/FeatController.h"
#include "platform/Animator.h"
#include "platform/NotBuilt.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "world/EntityController.h"
#include "combat/WeaponController.h"
#include "rules/ItemBase.h"

DESCRIBE(CombatController);

void CombatController::ToggleMyHealthBar(bool) { notBuilt("CombatController::ToggleMyHealthBar"); }
void CombatController::DetermineBrute() { notBuilt("CombatController::DetermineBrute"); }

void CombatController::FlipOutliners() {
    for (const Handle<SpriteRenderer>& outline : entityController->extraOutliners) if (outline) outline->flipX = entityController->mySpriteRenderer->flipX;
}
