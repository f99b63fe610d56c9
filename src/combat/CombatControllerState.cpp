#include "combat/CombatControllerState.h"
#include "combat/CombatController.h"
#include "combat/CombatCalculator.h"
#include "combat/CombatCycler.h"
#include "combat/FeatController.h"
#include "combat/FollowerController.h"
#include "combat/ShieldController.h"
#include "combat/WeaponController.h"
#include "core/FindPathing.h"
#include "core/GameVariables.h"
#include "platform/Animator.h"
#include "platform/Clip.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "presentation/DayNightController.h"
#include "presentation/EntityShadow.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

DESCRIBE(CombatControllerState);

CombatControllerState::CombatControllerState() = default;

CombatController& CombatControllerState::Whole() { return static_cast<CombatController&>(*this); }
