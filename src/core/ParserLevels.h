#pragma once
#include "platform/References.h"

class AbilityBase;
class EntityStats;
class ItemBase;
class SkillBase;
class SpellBase;

// Levels, progress and mana costs of what a character can do, by its name.
namespace Parser {

// The level that counts: its own and what equipment lends, times the hero's aptitude, as a whole number.
float GetSkillLvl(const EntityStats& entityStats, const List<Ref<SkillBase>>& skillBase, std::string_view theSkillName);
float GetOutsideEnhancements(const SkillBase& skillBase);

// Mana. Monsters pay the same at every level.
float GetAbilityCost(const EntityStats& thisES, const List<Ref<AbilityBase>>& abilityBase, std::string_view theSkillName, bool isEnemy);
float GetSpellCost(const EntityStats& thisES, const List<Ref<SpellBase>>& spellBase, std::string_view theSkillName, bool isEnemy);

// Whether one of the items lets its owner cast the spell.
bool CheckForSpellOnItems(const SpellBase& spellBase, const List<Ref<ItemBase>>& itemsToCheck);
void ToggleBookSpell(SpellBase& spellBase, const List<Ref<ItemBase>>& itemsToCheck);

// Nobody asks for these.
std::string GetSkillText(const List<Ref<SkillBase>>& skillBase, std::string_view theSkillName);         // in the player's language
float GetSkillProgress(const List<Ref<SkillBase>>& skillBase, std::string_view theSkillName);
void SetSkillProgress(const List<Ref<SkillBase>>& skillBase, std::string_view theSkillName, float setValue);
void SetSkillLvl(const List<Ref<SkillBase>>& skillBase, std::string_view theSkillName, float setValue);
float GetAbilityLvl(const List<Ref<AbilityBase>>& abilityBase, std::string_view theSkillName);          // as stored
float GetAbilityProgress(const List<Ref<AbilityBase>>& abilityBase, std::string_view theSkillName);
float GetAbilityStats(const List<Ref<AbilityBase>>& abilityBase, std::string_view theSkillName);        // the progress too
std::string GetAbilityText(const List<Ref<AbilityBase>>& abilityBase, std::string_view theSkillName);
void SetAbilityLvl(const List<Ref<AbilityBase>>& abilityBase, std::string_view theSkillName, float setValue);
void SetAbilityProgress(const List<Ref<AbilityBase>>& abilityBase, std::string_view theSkillName, float setValue);

} // namespace Parser
