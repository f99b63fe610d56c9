/*
 * Brings saved copies of skills, abilities, spells, traits, quests, recipes and achievements up to
 * the present definitions and keeps the player's progress. Fields are copied by name in one of two
 * ways: Take overwrites just the listed fields, while TakeAllBut overwrites everything except the
 * listed ones. MatchDefinitions runs the matching of skills, abilities, spells and quests for a
 * loaded game, once its records are in place.
 */
#include "lifecycle/Database.h"
#include "core/HeroBase.h"
#include "core/Named.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/TraitBase.h"
#include "economy/RecipeList.h"
#include "lifecycle/AchievementBase.h"
#include "platform/CopyField.h"
#include "platform/Log.h"
#include "rules/ItemBase.h"
#include "story/QuestBase.h"

using Names = std::initializer_list<const char*>;

static void Take(Described& saved, const Described& authored, Names fields) { for (const char* field : fields) CopyField(authored, saved, field); }

// Everything but these
template <class T> static void TakeAllBut(T& saved, const T& authored, Names own) {
    // Starts from the authored definition, puts the saved values of the own fields back on it, and
    // assigns the whole to the saved object, which stays the same object for whoever refers to it.
    // A new field that holds progress must join the own list, or loading resets it.
    T matched = authored;
    Take(matched, saved, own);
    saved = matched;
}

static const SkillsHolder& Catalogue(Database& database) { return *static_cast<Database&>(database).defaultSkillsHolder; }

// What the catalogue no longer has stays as it is.
void Database::MatchSkill(SkillBase& skill) {
    const Ref<SkillBase> authored = Named::Last(Catalogue(*this).mySkills, &SkillBase::skillName, skill.skillName);
    if (!authored) return;
    TakeAllBut(skill, *authored,
               {"skillName", "skill_Lvl", "max_Level", "skill_Progress", "doIHaveThisSkill", "outsideEnhancement", "iAmSkill"});
}

void Database::MatchAbility(AbilityBase& ability) {
    const Ref<AbilityBase> authored = Named::Last(Catalogue(*this).myAbilities, &AbilityBase::skillName, ability.skillName);
    if (!authored) return;
    // Uses already made this turn, combat or day are kept, so loading does not give them back.
    TakeAllBut(ability, *authored,
               {"skillName", "skill_Lvl", "skill_Progress", "doIHaveThisSkill", "outsideEnhancement", "iAmSkill", "quickSlottable", "shareable", "teachable",
                "pickableOnlyByHumanoids", "pickableOnlyByAnimals", "usableOnlyByHumanoids", "usableOnlyByAnimals", "ignoresArmor", "helperStats", "conditionsForUse",
                "cappedLevel", "soundName", "canStack", "usedThisTurn", "usedThisCombat", "usedThisDay", "mastery", "isMastered"});
}

void Database::MatchSpell(SpellBase& spell, const SpellBase& authored) {
    // skillName is not listed because MatchDefinitions finds the authored spell under that very
    // name.
    TakeAllBut(spell, authored,
               {"skill_Lvl", "skill_Progress", "doIHaveThisSkill", "outsideEnhancement", "iAmSkill", "shareable", "teachable", "pickableOnlyByHumanoids",
                "pickableOnlyByAnimals", "usableOnlyByHumanoids", "usableOnlyByAnimals", "ignoresArmor", "helperStats", "conditionsForUse", "cappedLevel", "soundName",
                "canStack", "doesNotEndTurn", "abilityDamageOnly", "minAbilityRange", "maxAbilityRange", "mastery", "isMastered", "usedThisTurn", "usedThisCombat",
                "usedThisDay", "percentLearned", "learnMultiplier", "inSpellBook", "isLearned", "isLocked", "iAmSpell", "bonusLevels"});
}

void Database::MatchTrait(const Ref<TraitBase>& thisTrait, const Ref<TraitBase>& toMatch) {
    if (!thisTrait) { Log::Line("This trait == null"); return; }
    if (!toMatch) { Log::Line("toMatch trait == null"); return; }
    TakeAllBut(*thisTrait, *toMatch, {"lockedByMonster", "usableOnlyByHumanoids", "unlocked", "amountKnown"});
}

void Database::MatchQuests(QuestBase& quest, const QuestBase& authored) {
    // Here the list names what is taken; apart from the phases, everything else about the quest
    // stays as saved.
    Take(quest, authored, {"m_QuestType", "description", "expReward", "skillPointReward", "itemRewards", "questGiver", "wordToGiveQuestGiver"});
    // Phases are matched by position. With 2 saved and 4 authored, copies of the third and fourth
    // are added; with 5 saved and 3 authored, the last two go. The copies are deep, so progress on
    // them does not reach the authored quest.
    const List<Ref<QuestPhaseBase>>& phases = quest.phases;
    while (phases.Count() > authored.phases.Count()) phases.RemoveAt(phases.Count() - 1);
    while (phases.Count() < authored.phases.Count()) phases.Add(DeepCopy(authored.phases[phases.Count()]));
    for (int i = 0; i < phases.Count(); ++i)
        TakeAllBut(*phases[i], *authored.phases[i], {"known", "completed", "hidden", "finalized", "numberNeeded", "remainingNumber"});
}

void Database::MatchRecipes(RecipeList& recipe, const RecipeList& authored) {
    Take(recipe, authored, {"firstIngredient", "potion", "secondIngredient", "thirdIngredient", "craftResult"});
}

void Database::MatchAchievement(AchievementBase& achievement, const AchievementBase& authored) {
    TakeAllBut(achievement, authored, {"achievementName", "prepToComplete", "completed", "tallyRecieved"});
}

// Puts a blank item in the place of each match, so the other items keep their positions. Names
// with blank_item in them are passed over.
void Database::RemoveItem(const std::string& itemName, HeroBase& hero) {
    for (int i = 0; i < hero.myStandardItems.Count(); ++i) {
        Ref<ItemBase>& item = hero.myStandardItems[i];
        if (item->prefabName != itemName || item->prefabName.find("blank_item") != std::string::npos) continue;
        item = New<ItemBase>();
        item->prefabName = "blank_item";
    }
}
