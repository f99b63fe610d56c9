/*
 * Finds records of many kinds by name: skills, spells, traits, heroes, scenes, monsters, stones
 * and sounds. Most functions hand their list and the field that holds the name to the Named
 * helpers, while party objects, stones and sounds are searched by loops here. What differs between
 * them, and matters to callers, is which of two equal names wins and what a missing name gives: an
 * empty reference, -1, 0, another number or a stand-by record.
 */
#include "core/ParserRecords.h"
#include "combat/TraitHolder.h"
#include "core/AbilityBase.h"
#include "core/AuraBase.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/MonsterBase.h"
#include "core/Named.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "core/TraitBase.h"
#include "economy/RecipeList.h"
#include "exploration/PartyController.h"
#include "lifecycle/AchievementBase.h"
#include "lifecycle/Database.h"
#include "platform/Clip.h"
#include "platform/Log.h"
#include "platform/Sprite.h"
#include "presentation/SoundController.h"
#include "rules/AttributeNames.h"
#include "rules/EntityStats.h"
#include "text/LocalizationHelper.h"
#include "world/EntityController.h"
#include "world/SceneController.h"
#include "world/StoneController.h"

// Writes one line for each record of the name, so duplicates show up in the log, and then gives
// the last of them.
template <class T, class Class> static Ref<T> LastWithLine(const List<Ref<T>>& list, std::string Class::*key, std::string_view name) {
    for (const Ref<T>& record : list) if ((*record).*key == name) Log::Line("Matched: ", name);
    return Named::Last(list, key, name);
}

// ---- Skills, abilities, spells, auras, traits

bool Parser::HasSkill(const List<Ref<SkillBase>>& skillBase, std::string_view theSkillName) { return Named::Has(skillBase, &SkillBase::skillName, theSkillName); }
// A missing skill gives 0, the same as a skill in first place; HasSkill tells the two apart.
int Parser::GetSkillNum(const List<Ref<SkillBase>>& skillBase, std::string_view theSkillName) { return Named::LastIndex(skillBase, &SkillBase::skillName, theSkillName, 0); }
Ref<SkillBase> Parser::GetSkillBase(const List<Ref<SkillBase>>& skillBase, std::string_view theSkillName) { return Named::Last(skillBase, &SkillBase::skillName, theSkillName); }

int Parser::GetAbilityNum(const List<Ref<AbilityBase>>& abilityBase, std::string_view theSkillName) { return Named::LastIndex(abilityBase, &SkillBase::skillName, theSkillName, 0); }
Ref<AbilityBase> Parser::GetAbilityBase(const List<Ref<AbilityBase>>& skillBase, std::string_view theSkillName) { return LastWithLine(skillBase, &SkillBase::skillName, theSkillName); }
bool Parser::FindAbility(const List<Ref<AbilityBase>>& abilityBase, std::string_view theSkillName) { return Named::Has(abilityBase, &SkillBase::skillName, theSkillName); }
bool Parser::DetermineIfAbility(const List<Ref<AbilityBase>>& abilityBase, std::string_view theSkillName) { return FindAbility(abilityBase, theSkillName); }

// Has no fallback of 0 as GetAbilityNum has, so the answer must be checked before it is used as an
// index.
int Parser::GetSpellNum(const List<Ref<SpellBase>>& spellBase, std::string_view theSkillName) { return Named::LastIndex(spellBase, &SkillBase::skillName, theSkillName); }
Ref<SpellBase> Parser::GetSpellBase(const List<Ref<SpellBase>>& skillBase, std::string_view theSkillName) { return Named::Last(skillBase, &SkillBase::skillName, theSkillName); }
bool Parser::FindSpell(const List<Ref<SpellBase>>& spellBase, std::string_view theSkillName) { return Named::Has(spellBase, &SkillBase::skillName, theSkillName); }
bool Parser::DetermineIfSpell(const List<Ref<SpellBase>>& spellBase, std::string_view theSkillName) { return FindSpell(spellBase, theSkillName); }

std::string Parser::GetDeedName(std::string_view theSkillName) {
    // Reads the default catalogue, not what a hero has learnt, so the name of an unlearnt deed can
    // be found as well.
    const SkillsHolder& catalogue = *Saved().defaultSkillsHolder;
    const Ref<SpellBase> spell = GetSpellBase(catalogue.mySpells, theSkillName);
    // Spells come first: an ability of the same name is looked up only if no spell has it.
    return LocalizationHelper::GetSkillInfo(spell ? spell : GetAbilityBase(catalogue.myAbilities, theSkillName), LocalizationHelper::SkillTextType::Text, "Skills_Main");
}

Ref<AuraBase> Parser::GetAuraBase(const List<Ref<AuraBase>>& skillBase, std::string_view theSkillName) { return LastWithLine(skillBase, &AuraBase::skillName, theSkillName); }

int Parser::GetTraitNum(const List<Ref<TraitBase>>& traitBase, std::string_view theSkillName) { return Named::LastIndex(traitBase, &TraitBase::actualName, theSkillName, 0); }
// Takes the first trait of the name, whereas GetTraitNum gives the last place. With duplicates the
// two can point to different records.
Ref<TraitBase> Parser::GetTraitBase(const List<Ref<TraitBase>>& traitBase, std::string_view theTraitName) { return Named::First(traitBase, &TraitBase::actualName, theTraitName); }
bool Parser::FindTrait(const List<Ref<TraitBase>>& traitBase, std::string_view theSkillName) { return Named::Has(traitBase, &TraitBase::actualName, theSkillName); }

Ref<TraitBase> Parser::GetAllTraits(std::string_view theTraitName) {
    const Database& database = Saved();
    // The learnable traits win over those in the trait holder when a name appears in both.
    if (const Ref<TraitBase> learnable = GetTraitBase(database.defaultSkillsHolder->myTraits, theTraitName)) return learnable;
    // Pointers to members let one loop go through the three lists, in the order type, body,
    // species; the first hit ends the search.
    for (const auto kind : {&TraitHolder::typeTraits, &TraitHolder::bodyTraits, &TraitHolder::speciesTraits})
        if (const Ref<TraitBase> trait = GetTraitBase((*database.traitHolder).*kind, theTraitName)) return trait;
    return nullptr;
}

Ref<AchievementBase> Parser::GetAchievementBase(const List<Ref<AchievementBase>>& achievementBase, std::string_view achievementName) {
    return Named::First(achievementBase, &AchievementBase::achievementName, achievementName);
}
int Parser::GetRecipeNum(const List<Ref<RecipeList>>& recipeList, std::string_view recipeName) { return Named::LastIndex(recipeList, &RecipeList::recipeName, recipeName); }

// ---- Heroes

int Parser::GetHeroNum(const List<Ref<HeroBase>>& heroBase, std::string_view heroName) { return Named::LastIndex(heroBase, &HeroBase::originalName, heroName); }
// The key is originalName, so a hero who was renamed is still found by the old name. The first
// match counts here, the last in GetHeroNum.
Ref<HeroBase> Parser::GetHeroBase(const List<Ref<HeroBase>>& heroBase, std::string_view heroName) { return Named::First(heroBase, &HeroBase::originalName, heroName); }
bool Parser::IsHeroInParty(const List<Ref<HeroBase>>& heroBase, std::string_view heroName) { return Named::Has(heroBase, &HeroBase::originalName, heroName); }
// Answers whether the hero is in the list; GetHeroBase gives the record itself.
bool Parser::GetHero(const List<Ref<HeroBase>>& heroBase, std::string_view heroName) { return IsHeroInParty(heroBase, heroName); }

Handle<Object> Parser::GetHeroGameObject(const List<Handle<Object>>& partyMembers, std::string_view heroName) {
    for (const Handle<Object>& member : partyMembers) if (member->name == heroName) return member;
    return {};
}

// The place counts from 0 in the party's current order, so it holds until that order changes.
int Parser::GetHeroIndex(std::string_view heroName) {
    const List<Handle<Object>>& members = Party().partyMembers;
    for (int i = 0; i < members.Count(); ++i) if (members[i]->name == heroName) return i;
    return -1;
}

// Searches from the end, so the last of equal names wins. A missing hero gives 0, the same as the
// first member, unlike GetHeroIndex with its -1.
int Parser::GetUniversalHeroNum(const List<Handle<Object>>& partyCollection, std::string_view heroName) {
    for (int i = partyCollection.Count() - 1; i >= 0; --i) if (partyCollection[i]->name == heroName) return i;
    return 0;
}

// Compares the displayed name; for the name of the object itself use GetHeroStatsByOrigName.
Handle<EntityStats> Parser::GetHeroStats(const List<Handle<EntityStats>>& entityStats, std::string_view heroName) {
    for (const Handle<EntityStats>& stats : entityStats) if (stats->displayName == heroName) return stats;
    return {};
}

Handle<EntityStats> Parser::GetHeroStatsByOrigName(const List<Handle<EntityStats>>& entityStats, std::string_view heroName) {
    for (const Handle<EntityStats>& stats : entityStats) if (stats->object.name == heroName) return stats;
    return {};
}

std::string Parser::GetRenamedName(const std::string& originalName) {
    const Ref<HeroBase> hero = GetHeroBase(Saved()._heroBaseCollection, originalName);
    // A name that belongs to no hero comes back unchanged, so any speaker's name can be passed
    // through.
    return hero ? hero->ShownName() : originalName;
}

Ref<Sprite> Parser::GetHeroSprite(std::string_view heroName) {
    const int place = GetHeroIndex(heroName);
    // The place was found in partyMembers but is used in allCharacterControllers, so both lists
    // must keep the same order. The controller needs at least one sprite.
    return place < 0 ? nullptr : Party().allCharacterControllers[place]->mySprites[0];
}

// ---- Scenes, monsters, stones, sounds

bool Parser::SceneExist(const List<Ref<SceneBase>>& sceneBase, std::string_view sceneName) { return Named::Has(sceneBase, &SceneBase::sceneName, sceneName); }

Ref<SceneBase> Parser::GetScene(const List<Ref<SceneBase>>& sceneBase, std::string_view sceneName) {
    const Ref<SceneBase> scene = Named::Last(sceneBase, &SceneBase::sceneName, sceneName);
    // An unknown name gives the first scene, so the list must not be empty; SceneExist tells
    // whether the name was really there.
    return scene ? scene : sceneBase[0];
}

int Parser::GetMonsterNum(std::string_view monsterName) { return Named::LastIndex(Saved()._knownMonsters, &MonsterBase::monsterName, monsterName, 99); }

// The last page whose name is among those asked for wins, whatever the order of monsterNames: with
// pages Rat, Wolf, Bat and the names Wolf and Rat the answer is 1. None gives 999999, where
// GetMonsterNum gives 99.
int Parser::GetMonstersNum(const List<std::string>& monsterNames) {
    const List<Ref<MonsterBase>>& pages = Saved()._knownMonsters;
    for (int i = pages.Count() - 1; i >= 0; --i) if (monsterNames.Contains(pages[i]->monsterName)) return i;
    return 999999;
}

Ref<MonsterBase> Parser::GetMonsterBase(std::string_view monsterName) {
    const Ref<MonsterBase> page = Named::Last(Saved()._knownMonsters, &MonsterBase::monsterName, monsterName);
    // The new record spares callers a null check but is not added to the known monsters, so
    // changes made to it are not kept there.
    return page ? page : New<MonsterBase>();
}

// The scene passed in has no influence: the stones of the current SceneController are searched.
// Each child of the container must carry a StoneController.
Handle<StoneController> Parser::GetSummoningStoneController(const Ref<SceneBase>&, std::string_view summoningStoneName) {
    for (const Handle<Object>& child : SceneController::sceneController->stonesContainer->Children()) {
        const Handle<StoneController> stone = child->Get<StoneController>();
        Log::Line(stone->thisStone->stoneName, " ", summoningStoneName);
        if (stone->thisStone->stoneName == summoningStoneName) return stone;
    }
    return {};
}

Handle<Object> Parser::GetNearestSummoningStone(const Ref<SceneBase>& thisScene, Handle<Object> stonesContainer) {
    Handle<Object> nearest;
    // A scene without stones ends here, before the container is touched, so no container is needed
    // for it.
    if (thisScene->summoningStones.IsEmpty()) return nearest;
    // Also the limit of the search: a stone at a distance of 10000 or more is not found.
    float best = 10000;
    for (const Handle<Object>& child : stonesContainer->Children()) {
        // Stones that are not activated are passed over, so the result can be empty although the
        // scene has stones.
        if (!child->Get<StoneController>()->thisStone->activated) continue;
        // Both positions are cut to two coordinates, so a difference in the third does not count.
        const float distance = Distance(Vec2(Tracker::ST->player->Position()), Vec2(child->Position()));
        // On equal distances the earlier child stays: 12, 5 and 5 give the second one.
        if (distance < best) { best = distance; nearest = child; }
    }
    return nearest;
}

// A missing sound gives 0, which is also the place of the first one in the bank.
int Parser::GetSoundNum(std::string_view soundName) {
    const List<Ref<Clip>>& sounds = Sounds().soundFXBank;
    for (int i = sounds.Count() - 1; i >= 0; --i) if (sounds[i]->name == soundName) return i;
    return 0;
}

List<std::string> Parser::GetAttributeModifiedName(std::string_view modName) {
    // Drops the first three characters, so "modStrength" is looked up as "Strength". The name
    // needs at least three characters, since substr throws when it starts beyond the end. An
    // unknown attribute gives a null list.
    const Ref<AttributeNames> names = Named::First(Variables().attributeNames, &AttributeNames::attributeName, modName.substr(3));
    return names ? names->progressiveNames : nullptr;
}
