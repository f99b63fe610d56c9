#pragma once
#include "rules/LevelerProgress.h"

// The two throws that decide everything uncertain. Whoever makes one learns from it.
class LevelerChecks : public LevelerProgress {
    DESCRIBED(LevelerChecks, LevelerProgress)

    // The level and 0 to 20 must be above the difficulty.
    bool SkillCheck(Handle<Object> entity, float difficulty, const std::string& skillToCheck, float monsterLvl, bool party, bool useBonuses);
    // The level, 0 to 100 and the bonus must be above the difficulty.
    bool AbilityCheck(Handle<Object> entity, float difficulty, const std::string& skillToCheck, float bonusToHit, float monsterLvl, bool updateLevel);
    void IncreasePartySkill(const List<Handle<Object>>& heroes, float difficulty, const std::string& skillName, float defenseLevel);
};
