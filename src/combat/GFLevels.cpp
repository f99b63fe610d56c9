/*
 * Stateless formulas that turn a level into a capped or curved whole number.
 */
#include "combat/GFLevels.h"
#include "core/SpellBase.h"
#include "rules/EntityStats.h"
#include <numbers>

int GF::GetLevelingCurve(float modifier, int lvl, int minClamp, int maxClamp) { return Clamp(int(Down(std::sqrt(float(lvl)) * modifier)), minClamp, maxClamp); }

int GF::ReturnMaxCastingLevel(const SpellBase& mySpell, const EntityStats& characterStats) {
    const int level = int(mySpell.skill_Lvl) + mySpell.bonusLevels;
    // With a cap of 6, max_Level 5 and 2 lent, the highest is 6.
    const int highest = mySpell.cappedLevel < 1 ? 1 : std::min(mySpell.cappedLevel, mySpell.max_Level + int(characterStats.modMaxSpellLvl));
    return level < 1 ? 1 : std::min(level, highest);
}

// Level 5 of 10 with maxValue 20: the sine of 45 degrees times 20 is 14.1, so 14.
float GF::LevelScaleMultiplier(float myLevel, float maxLevel, float maxValue) {
    return Down(std::sin(myLevel / maxLevel * std::numbers::pi_v<float> * 0.5f) * maxValue);
}
