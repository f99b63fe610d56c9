#include "rules/Leveler.h"
#include "core/AbilityBase.h"
#include "core/SkillBase.h"
#include "core/SpellBase.h"
#include "text/MessageQueuer.h"

DESCRIBE(Leveler);
