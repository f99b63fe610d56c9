#pragma once
#include "platform/Describe.h"

// A skill, and what abilities and spells have in common with it. The authored ones are the catalogue; every character has
// copies of its own, which learn.
class SkillBase : public Record {
    DESCRIBED(SkillBase)
    FIELD(std::string, skillName);          // everything finds it by this name, its texts too
    FIELD(int, skill_Price, 1);             // in points
    FIELD(float, skill_Lvl);
    FIELD(int, max_Level, 15);              // training goes no further
    FIELD(float, skill_Progress);           // towards the next level
    FIELD(float, skill_Cost);               // mana at the first level
    FIELD(float, skill_CostMultiplier);     // growth of the cost with each further level

    FIELD(bool, doIHaveThisSkill);
    FIELD(bool, quickSlottable);            // may stand on the combat quick bar
    FIELD(bool, shareable);
    FIELD(bool, teachable);
    FIELD(bool, pickableOnlyByHumanoids);   // who may buy it
    FIELD(bool, pickableOnlyByAnimals);
    FIELD(bool, usableOnlyByHumanoids);     // and who may use it
    FIELD(bool, usableOnlyByAnimals);
    FIELD(bool, ignoresArmor);

    // English; translations fall back on them.
    FIELD(std::string, skill_Text);
    FIELD(std::string, skill_Description);
    FIELD(std::string, skill_Detail);

    FIELD(List<std::string>, helperStats);  // names of the stats that add to its level
    FIELD(bool, displayOnSideBar);          // saved, and read by nobody
    FIELD(bool, singleTarget);              // cast on one character; in battles those beside may be splashed
    FIELD(bool, allTarget);                 // or on the whole party
    FIELD(float, outsideEnhancement);       // levels lent by equipment and rest
    FIELD(bool, iAmSkill);                  // saved, and read by nobody

    std::string Problem(const Object* bearer) const override;
};
