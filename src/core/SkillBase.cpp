#include "core/SkillBase.h"

DESCRIBE(SkillBase);
