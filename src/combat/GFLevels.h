#pragma once

class EntityStats;
class SpellBase;

// How what somebody can do grows with its level.
namespace GF {

int GetLevelingCurve(float modifier, int lvl, int minClamp, int maxClamp);              // with the root of the level: level 4 twice as much as 1
int ReturnMaxCastingLevel(const SpellBase& mySpell, const EntityStats& characterStats); // at which it is cast, with all that is lent
float LevelScaleMultiplier(float myLevel, float maxLevel, float maxValue);              // fast at first, and all of maxValue at the highest level

} // namespace GF
