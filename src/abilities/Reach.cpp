/*
 * Works out the range of an ability for a given caster. ReachOf takes the base range and level
 * from the ability, looks its name up in a table and lets the function found there change the
 * range. A name that isn't in the table keeps its base range at any level.
 */
#include "abilities/Reach.h"
#include "abilities/CombatAbilities.h"
#include "combat/GFLevels.h"
#include "core/SpellBase.h"
#include "platform/Values.h"
#include "rules/EntityStats.h"

// Spirit scales the ceiling: at 10 it is `most` itself, at 20 twice that.
float GrowthBySpirit(float level, const EntityStats& caster, float most) { return GF::LevelScaleMultiplier(level, 20, caster.totalSPI / 10 * most); }

// `range` is what the catalogue says.
static float ByLevel(float range, float level, const EntityStats&) { return range + level - 1; }
// Levels 1 to 5 add 1 tile, level 6 adds 2, level 9 adds 3; the minimum keeps levels 1 and 2 from
// adding nothing.
static float ByThirdLevel(float range, float level, const EntityStats&) { return range + std::max(Down(level / 3), 1.f); }
static float BySpirit(float range, float level, const EntityStats& caster) { return range + GrowthBySpirit(level, caster, 3); }
// Here the range is its own ceiling, so long ranges gain more than short ones.
static float ByItself(float range, float level, const EntityStats& caster) { return range + GrowthBySpirit(level, caster, range); }
static float ByTravelling(float range, float, const EntityStats& caster) { return HalfEven(range + caster.modTravellingMagic); }
static float ByBonus(float range, float, const EntityStats& caster) { return range + caster.modSpellRange; }
static float Anywhere(float, float, const EntityStats&) { return everywhere; }
// Leaves the catalogue's range aside: a movement rate of 5 at level 3 reaches 6.
static float BySteps(float, float level, const EntityStats& caster) { return caster.movementRate + Down(level / 2); }

static constexpr struct { const char* name; float (*reach)(float range, float level, const EntityStats& caster); } growing[] = {
    {"Heal", ByLevel},               {"Cure", ByLevel},              {"DedivovesBreath", ByLevel},
    {"SummonMonster", ByThirdLevel}, {"SummonVermin", ByThirdLevel},
    {"Shock", BySpirit},             {"PrismaticHalo", BySpirit},    {"Collapse", ByItself},
    {"Blink", ByTravelling},         {"IcyGrip", ByBonus},
    {"Strike", BySteps},             {"Clash", BySteps},
    {"Ignite", Anywhere},            // the catalogue tells monsters how near they come before they cast it
};

float ReachOf(const AbilityBase& deed, const EntityStats& caster) {
    // Spells and other abilities keep range and level in different places, so the cast decides
    // where both are read.
    const SpellBase* spell = dynamic_cast<const SpellBase*>(&deed);
    const float range = float(spell ? spell->maxRange : deed.maxAbilityRange), level = spell ? spell->CountingLevel() : CombatAbilities::EffectiveLevel(deed);
    for (const auto& [name, reach] : growing) if (deed.skillName == name) return reach(range, level, caster);
    return range;
}
