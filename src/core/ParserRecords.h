#pragma once
#include "platform/References.h"

class AbilityBase;
class AchievementBase;
class AuraBase;
class EntityStats;
class HeroBase;
class MonsterBase;
class Object;
class RecipeList;
class SceneBase;
class SkillBase;
class SpellBase;
class Sprite;
class StoneController;
class TraitBase;

// Finds records by their names, letter for letter. Where two share a name, most lookups give the last one; of traits,
// achievements, heroes and objects the first. What a missing name gives differs, and the callers count on it.
namespace Parser {

bool HasSkill(const List<Ref<SkillBase>>& skillBase, std::string_view theSkillName);
int GetSkillNum(const List<Ref<SkillBase>>& skillBase, std::string_view theSkillName);                  // 0 if missing
Ref<SkillBase> GetSkillBase(const List<Ref<SkillBase>>& skillBase, std::string_view theSkillName);

int GetAbilityNum(const List<Ref<AbilityBase>>& abilityBase, std::string_view theSkillName);            // 0 if missing
Ref<AbilityBase> GetAbilityBase(const List<Ref<AbilityBase>>& skillBase, std::string_view theSkillName);
bool FindAbility(const List<Ref<AbilityBase>>& abilityBase, std::string_view theSkillName);
bool DetermineIfAbility(const List<Ref<AbilityBase>>& abilityBase, std::string_view theSkillName);

int GetSpellNum(const List<Ref<SpellBase>>& spellBase, std::string_view theSkillName);                  // -1 if missing
Ref<SpellBase> GetSpellBase(const List<Ref<SpellBase>>& skillBase, std::string_view theSkillName);
bool FindSpell(const List<Ref<SpellBase>>& spellBase, std::string_view theSkillName);

std::string GetDeedName(std::string_view theSkillName);              // of any spell or ability, as players read it; empty if missing

Ref<AuraBase> GetAuraBase(const List<Ref<AuraBase>>& skillBase, std::string_view theSkillName);
Ref<TraitBase> GetTraitBase(const List<Ref<TraitBase>>& traitBase, std::string_view theTraitName);
bool FindTrait(const List<Ref<TraitBase>>& traitBase, std::string_view theSkillName);
Ref<TraitBase> GetAllTraits(std::string_view theTraitName);                                             // in every catalogue

Ref<AchievementBase> GetAchievementBase(const List<Ref<AchievementBase>>& achievementBase, std::string_view achievementName);
int GetRecipeNum(const List<Ref<RecipeList>>& recipeList, std::string_view recipeName);                 // -1 if missing

// ---- Heroes
int GetHeroNum(const List<Ref<HeroBase>>& heroBase, std::string_view heroName);                         // -1 if missing
Ref<HeroBase> GetHeroBase(const List<Ref<HeroBase>>& heroBase, std::string_view heroName);
bool IsHeroInParty(const List<Ref<HeroBase>>& heroBase, std::string_view heroName);
bool GetHero(const List<Ref<HeroBase>>& heroBase, std::string_view heroName);
Handle<Object> GetHeroGameObject(const List<Handle<Object>>& partyMembers, std::string_view heroName);
int GetHeroIndex(std::string_view heroName);                                                            // place in the party; -1: not in it
Handle<EntityStats> GetHeroStatsByOrigName(const List<Handle<EntityStats>>& entityStats, std::string_view heroName);    // by the object's

// ---- Scenes, monsters, stones, sounds
bool SceneExist(const List<Ref<SceneBase>>& sceneBase, std::string_view sceneName);
Ref<SceneBase> GetScene(const List<Ref<SceneBase>>& sceneBase, std::string_view sceneName);             // the first one if missing
int GetMonstersNum(const List<std::string>& monsterNames);                                              // the last page about any of them; 999999 if there is none
Ref<MonsterBase> GetMonsterBase(std::string_view monsterName);                                          // an empty page if missing
Handle<StoneController> GetSummoningStoneController(const Ref<SceneBase>& sceneBase, std::string_view summoningStoneName);
int GetSoundNum(std::string_view soundName);                                                            // 0 if missing

// The endings that a bonus lends to item names; `modName` is its field, such as "modResistFire".
List<std::string> GetAttributeModifiedName(std::string_view modName);

// Nobody asks for these.
bool DetermineIfSpell(const List<Ref<SpellBase>>& spellBase, std::string_view theSkillName);
int GetTraitNum(const List<Ref<TraitBase>>& traitBase, std::string_view theSkillName);                  // 0 if missing
int GetUniversalHeroNum(const List<Handle<Object>>& partyCollection, std::string_view heroName);        // 0 if missing
Handle<EntityStats> GetHeroStats(const List<Handle<EntityStats>>& entityStats, std::string_view heroName);              // by the name shown
std::string GetRenamedName(const std::string& originalName);                                            // as the player sees it
Ref<Sprite> GetHeroSprite(std::string_view heroName);
int GetMonsterNum(std::string_view monsterName);                                                        // in the bestiary; 99 if missing
Handle<Object> GetNearestSummoningStone(const Ref<SceneBase>& thisScene, Handle<Object> stonesContainer);   // an awake one

} // namespace Parser
