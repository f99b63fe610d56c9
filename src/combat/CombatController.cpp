#include "combat/CombatController.h"
#include "combat/FeatController.h"
#include "platform/Animator.h"
#include "platform/NotBuilt.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "world/EntityController.h"

DESCRIBE(CombatController);

void CombatController::ToggleMyHealthBar(bool) { notBuilt("CombatController::ToggleMyHealthBar"); }
