#pragma once
#include "platform/World.h"

class AbilityBase;
class AchievementBase;
class HeroBase;
class QuestBase;
class RecipeList;
class SkillBase;
class SpellBase;
class TraitBase;

// A saved game has copies of all that its heroes can do and have been asked. What the game says about such a thing may change with a
// new version; what the player has made of it stays. Each of these takes over the first and leaves the second.
class DatabaseMatching : public virtual Component {
    DESCRIBED(DatabaseMatching)
    void MatchSkill(SkillBase& thisSkill);                                  // with the catalogue's skill of that name, as the next
    void MatchAbility(AbilityBase& thisAbility);
    void MatchSpell(SpellBase& thisSpell, const SpellBase& toMatch);
    void MatchTrait(const Ref<TraitBase>& thisTrait, const Ref<TraitBase>& toMatch);
    void MatchQuests(QuestBase& thisQuest, const QuestBase& questToMatch);
    void MatchRecipes(RecipeList& thisRecipe, const RecipeList& recipeToMatch);
    void MatchAchievement(AchievementBase& thisAch, const AchievementBase& toMatch);
    void RemoveItem(const std::string& itemName, HeroBase& thisHero);       // off what it wears
};
