#include "rules/EntityStatsState.h"
#include "combat/WeaponController.h"
#include "core/HeroBase.h"
#include "core/SkillsHolder.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "story/CommentController.h"
#include "ui/UIController.h"
#include "world/EntityController.h"

DESCRIBE(EntityStatsState);
