#include "exploration/PartyController.h"
#include "core/ParserRecords.h"
#include "core/SkillBase.h"
#include "core/SkillsHolder.h"
#include "platform/Content.h"
#include "platform/NotBuilt.h"
#include "rules/EntityStats.h"

DESCRIBE(PartyController);

float PartyController::GetSkillBonuses(const EntityStats& hero, std::string_view skillToCheck) const {
    const List<Ref<SkillBase>>& skills = hero.skillsHolder->mySkills;
    const List<std::string>& helpers = skills[Parser::GetSkillNum(skills, skillToCheck)]->helperStats;
    if (helpers.IsEmpty()) return 0;
    float sum = 0;
    for (const std::string& stat : helpers) sum += GetNumber(hero, stat).value_or(0) / 10;
    return sum / float(helpers.Count());
}

void PartyController::EXPTrigger(int, float) { notBuilt("PartyController::EXPTrigger"); }
void PartyController::GiveRewards(const List<std::string>&) { notBuilt("PartyController::GiveRewards"); }

Handle<Object> PartyController::GenerateItem(const std::string& itemName, const std::string& itemType) {
    Handle<Object> item = Content::Template("Prefabs/" + itemType + "/" + itemName);
    if (!item) item = Content::Template("Prefabs/Items/Blank/blank_item");
    item = item->Copy(Vec3());
    item->name = itemName;
    return item;
}
