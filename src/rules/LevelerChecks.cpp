/*
 * Decides uncertain deeds by adding a random throw to a level and comparing the sum with a
 * difficulty. SkillCheck serves skills, AbilityCheck abilities and spells, and IncreasePartySkill
 * runs a skill check for each hero who stands. Both checks set the Leveler's own lists to those of
 * whoever acts, then hand the attempt to the Update methods for learning.
 */
#include "rules/Leveler.h"
#include "core/ParserLevels.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "presentation/DayNightController.h"
#include "rules/EntityStats.h"
#include "world/EntityController.h"

// The two ends come half as often as what lies between.
static float Throw(float low, float high) { return HalfEven(Random::Real(low, high)); }

bool Leveler::SkillCheck(Handle<Object> entity, float difficulty, const std::string& skillToCheck, float monsterLvl, bool party, bool) {
    Log::Line(skillToCheck);
    const EntityStats& stats = *entity->Get<EntityStats>();
    skillBase = stats.skillsHolder->mySkills;
    const int index = Parser::GetSkillNum(skillBase, skillToCheck);
    const float level = Parser::GetSkillLvl(stats, skillBase, skillToCheck);
    const float lowest = skillToCheck == "Disarm" ? 10 : 0;         // nobody blunders with a trap before his eyes
    // A tie fails: level 4 against difficulty 15 needs a throw of 12, as 4 and 11 only make 15.
    const bool succeeded = level + Throw(lowest, 20) > difficulty;

    const bool isBeast = stats.isMonster || stats.entityController->isLivestock;
    // An animal does not learn skills kept for humanoids, yet its throw counts all the same.
    if (!isBeast && !skillBase.IsEmpty() && !(stats.isAnimal && skillBase[index]->usableOnlyByHumanoids))
        UpdateSkillLVL(entity, skillToCheck, succeeded, monsterLvl, index, party);
    return succeeded;
}

// One not learned yet counts as the first level; the player may hold one back.
static float Counting(const AbilityBase& ability) { return std::min(std::max(ability.skill_Lvl, 1.f), float(ability.cappedLevel)); }

bool Leveler::AbilityCheck(Handle<Object> entity, float difficulty, const std::string& skillToCheck, float bonusToHit, float monsterLvl, bool updateLevel) {
    const EntityStats& stats = *entity->Get<EntityStats>();
    abilityBase = stats.skillsHolder->myAbilities;
    int index = Parser::GetAbilityNum(abilityBase, skillToCheck);
    // A level of 0 counts as 1, and a level of 6 with cappedLevel 4 counts as 4.
    float value = abilityBase.IsEmpty() ? 0 : Counting(*abilityBase[index]);
    // What is not among the abilities is looked up as a spell, whose index then replaces the
    // ability's.
    const bool isSpell = !Parser::DetermineIfAbility(abilityBase, skillToCheck);
    if (isSpell) {
        spellBase = stats.skillsHolder->mySpells;
        index = Parser::GetSpellNum(spellBase, skillToCheck);
        if (index >= 0) {
            const SpellBase& spell = *spellBase[index];
            // With totalSPI 20, level 3 and a multiplier of 1 the value is 2 * 3 = 6.
            value = stats.totalSPI / 10 * Counting(spell) * Clock().mialaMagicMult;
            monsterLvl = GetNumber(stats, "mod" + NameOf(spell.m_MagicType) + "Magic").value_or(0);      // the caster's own school teaches, not the victim
        }
    }
    const float thrown = Throw(0, 100);
    const bool succeeded = value + thrown + bonusToHit > difficulty;
    Log::Line(skillToCheck, " Roll: ", thrown, " Value: ", value, " Difficulty: ", difficulty);
    if (succeeded) Log::Line(entity->name, " succeeded with ", skillToCheck);

    // Passes false whatever the throw gave, since an attempt teaches either way. An index below 0
    // means there is nothing to teach.
    if (!stats.entityController->isMonster && updateLevel && index >= 0) UpdateAbilityLVL(entity, skillToCheck, false, monsterLvl, index, isSpell);
    return succeeded;
}

void Leveler::IncreasePartySkill(const List<Handle<Object>>& heroes, float difficulty, const std::string& skillName, float defenseLevel) {
    Log::Line(skillName, " ", defenseLevel);
    // The result is dropped; the check is made for the learning alone.
    for (const Handle<Object>& hero : heroes)
        if (hero->Get<EntityStats>()->Stands()) SkillCheck(hero, difficulty, skillName, defenseLevel, true, false);
}
