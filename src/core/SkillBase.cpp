#include "core/SkillBase.h"
#include "platform/Content.h"

DESCRIBE(SkillBase);

std::string SkillBase::Problem(const Object*) const {
    const bool hasIcon = skillName.empty() || Content::FileOf("sprites", "Abilities/" + skillName, ".png");
    return hasIcon ? "" : skillName + " has no icon in sprites/Abilities";
}
