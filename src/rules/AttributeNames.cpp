/*
 * Marks a kind of bonus as known once the shown hero's Survival reaches its difficulty; a lower
 * level later does not undo that.
 */
#include "rules/AttributeNames.h"
#include "core/ParserLevels.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "rules/EntityStats.h"
#include "ui/UIState.h"

DESCRIBE(AttributeNames);

void AttributeNames::EvaluateKnowledge() {
    const EntityStats& hero = *Shown().characterStats;
    if (Parser::GetSkillLvl(hero, hero.skillsHolder->mySkills, "Survival") >= float(attributeDifficult)) attributeKnown = true;
}
