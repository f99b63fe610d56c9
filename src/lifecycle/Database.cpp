#include "lifecycle/Database.h"
#include "core/TraitBase.h"
#include "platform/Log.h"
#include "core/HeroBase.h"
#include "platform/NotBuilt.h"
#include "rules/EntityStats.h"

DESCRIBE(Database);

void Database::MatchTrait(const Ref<TraitBase>& thisTrait, const Ref<TraitBase>& toMatch) {
    if (!thisTrait) { Log::Line("This trait == null"); return; }
    if (!toMatch) { Log::Line("toMatch trait == null"); return; }
    TraitBase matched = *toMatch;
    matched.lockedByMonster = thisTrait->lockedByMonster;
    matched.usableOnlyByHumanoids = thisTrait->usableOnlyByHumanoids;
    matched.unlocked = thisTrait->unlocked;
    matched.amountKnown = thisTrait->amountKnown;
    *thisTrait = matched;
}

void Database::SaveQuickly() { notBuilt("Database::SaveQuickly"); }
void Database::LoadQuickly() { notBuilt("Database::LoadQuickly"); }

// Attributes, points and what is left of life and mana; the lists are shared by whoever makes the hero.
void Database::CopyHeroValues(const HeroBase& hero, EntityStats& stats) {
    static constexpr const char* same[] = {"LVL", "STR", "AGI", "SPI", "MND", "RES", "SPD", "enhancedSTR", "enhancedAGI", "enhancedSPI", "enhancedMND", "enhancedRES", "enhancedSPD",
                                           "maxHP", "hitPoints", "maxMP", "manaPoints", "experiencePoints", "skillPoints", "abilityPoints", "traitPoints", "iconSize"};
    for (const char* field : same) if (const auto value = GetNumber(hero, field)) SetNumber(stats, field, *value);
}
