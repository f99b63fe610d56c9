/*
 * Describes the component Leveler, with the records its lists hold.
 */
#include "rules/Leveler.h"
#include "core/AbilityBase.h"
#include "core/SkillBase.h"
#include "core/SpellBase.h"

DESCRIBE(Leveler);
