#include "core/SkillsHolder.h"
#include "core/AuraBase.h"
#include "core/SpellBase.h"
#include "core/TraitBase.h"
#include "rules/StatChangeBase.h"

DESCRIBE(SkillsHolder);

SkillsHolder::SkillsHolder() : statChangeBase(New<StatChangeBase>()) {}
