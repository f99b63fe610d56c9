#include "lifecycle/Database.h"
#include "core/HeroBase.h"
#include "core/ParserRecords.h"
#include "core/SkillsHolder.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "platform/Log.h"
#include "platform/NotBuilt.h"
#include "rules/EntityStats.h"
#include "rules/ItemHolder.h"
#include "world/EntityController.h"

DESCRIBE(Database);

void Database::SaveData() { notBuilt("Database::SaveData"); }
void Database::ResetHighlightButtons() { notBuilt("Database::ResetHighlightButtons"); }
void Database::LoadData() { notBuilt("Database::LoadData"); }
void Database::SetSaveIndex(int) { notBuilt("Database::SetSaveIndex"); }

// ---- Heroes

static constexpr const char* ownNumbers[] = {"LVL", "STR", "AGI", "SPI", "MND", "RES", "SPD", "maxHP", "hitPoints", "maxMP", "manaPoints",
                                             "experiencePoints", "skillPoints", "abilityPoints", "traitPoints"};
static constexpr const char* lastingGains[] = {"enhancedSTR", "enhancedAGI", "enhancedSPI", "enhancedMND", "enhancedRES", "enhancedSPD"};

void Database::CopyHeroValues(HeroBase& hero, EntityStats& stats) {
    for (const char* number : ownNumbers) SetNumber(stats, number, *GetNumber(hero, number));
    if (!hero.myRevisedStartingAbilities) hero.myRevisedStartingAbilities = newList;
    stats.myRevisedStartingAbilities = hero.myRevisedStartingAbilities;
    stats.myQuickChoices = hero.myQuickChoices;
    SkillsHolder& known = *stats.skillsHolder;
    known.mySkills = hero.mySkills;
    known.myAbilities = hero.myAbilities;
    known.mySpells = hero.mySpells;
    known.myTraits = hero.myTraits;
}

void Database::RegisterHero(const Ref<HeroBase>& hero, EntityStats& stats) {
    Log::Line("Registering: ", stats.object.name);
    for (const char* number : ownNumbers) SetNumber(*hero, number, *GetNumber(stats, number));
    for (const char* number : lastingGains) SetNumber(*hero, number, *GetNumber(stats, number));
    hero->myQuickChoices = stats.myQuickChoices;
    const SkillsHolder& known = *stats.skillsHolder;
    hero->mySkills = known.mySkills;
    hero->myAbilities = known.myAbilities;
    hero->mySpells = known.mySpells;
    hero->myTraits = known.myTraits;
    hero->statChangeBase = stats.statChangeBase;
    hero->entityState = stats.entityController->entityState;

    if (stats.equipmentHolder->ChildCount() < EntityStats::Place::count) Tracker::ST->partyController->RegenerateEquipSetup(stats);
    hero->myCarriedItems.Clear();
    hero->myStandardItems.Clear();
    for (int place = 0; place < EntityStats::Place::count; ++place)
        hero->myStandardItems.Add(stats.equipmentHolder->Child(place)->Get<ItemHolder>()->itemBase);
    if (const int known = Parser::GetHeroNum(_heroBaseCollection, hero->originalName); known >= 0) _heroBaseCollection[known] = hero;
}
void Database::SetMenuButtons() { notBuilt("Database::SetMenuButtons"); }
