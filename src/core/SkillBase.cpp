#include "core/SkillBase.h"
#include "abilities/CombatAbilities.h"
#include "core/AbilityBase.h"
#include "magic/FieldMagic.h"
#include "platform/Content.h"

DESCRIBE(SkillBase);

std::string SkillBase::Problem(const Object*) const {
    if (skillName.empty()) return {};
    if (!Content::FileOf("sprites", "Abilities/" + skillName, ".png")) return skillName + " has no icon in sprites/Abilities";
    const bool isDone = !Info().Is(AbilityBase::StaticInfo()) || CombatAbilities::HasStep(skillName) || FieldMagic::Has(skillName);
    return isDone ? "" : "nobody can do " + skillName + ": no DESCRIBE in src/abilities, src/spells or src/magic names it";
}
