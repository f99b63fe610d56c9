/*
 * Turns experience into levels and hands out what each level brings. ExperienceAt and LevelAt are
 * the two directions of one curve. UpdateLVL finds the level that the new total reaches and runs
 * GainLevel once for each level gained; GainLevel awards skill points and calls LevelUp for life,
 * mana and the other points. Equipment totals are reckoned again only after the last of these
 * levels, so heroes rise with the totals they had before. SetCharacterLvl takes the same path,
 * with the experience worked out backwards from the level.
 */
#include "rules/Leveler.h"
#include "combat/CombatController.h"
#include "combat/FeatController.h"
#include "core/GFText.h"
#include "core/HeroBase.h"
#include "core/Services.h"
#include "platform/Log.h"
#include "presentation/SoundNames.h"
#include "rules/EntityStats.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "ui/Bag.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

using Message = MessageQueuer::MessageType;

// ---- The curve

int Leveler::ExperienceAt(float level) const {
    // With levelMult at 2.5, levels 1 to 4 begin at 0, 6, 25 and 56: fractions are cut off.
    const float root = (level - 1) * levelMult;
    return int(root * root);
}

// Negative experience counts as 0, as it has no real root, so the result is at least 1. For 30
// experience: root 5.48, times 0.4 is 2.19, cut to 2, plus 1 makes level 3.
int Leveler::LevelAt(float experience) const { return int(Down(std::sqrt(std::max(experience, 0.f)) * (1 / levelMult)) + 1); }

int Leveler::ThisLevelsEXP(Handle<EntityStats> stats) const {
    const int experience = ExperienceAt(stats->LVL);
    Log::Line("This Levels EXP: ", experience);
    return experience;
}

int Leveler::LastLevelsEXP(Handle<EntityStats> stats) const {
    const int experience = ExperienceAt(stats->LVL - 1);
    Log::Line("Last Levels EXP: ", experience);
    return experience;
}

float Leveler::PercentToNextLVL(Handle<Object> entity) {
    EntityStats& stats = *entity->Get<EntityStats>();
    const float begin = float(ExperienceAt(stats.LVL)), next = float(ExperienceAt(stats.LVL + 1));
    // This writes to the stats. Without it, a level with too little experience behind it would
    // give a negative share. Level 2 with 15 experience: (15 - 6) / (25 - 6), about 0.47.
    stats.experiencePoints = std::max(stats.experiencePoints, begin);
    return (stats.experiencePoints - begin) / (next - begin);
}

float Leveler::amountToNextLVL(Handle<Object> entity) const { return float(ExperienceAt(entity->Get<EntityStats>()->LVL + 1)); }

// ---- Gaining levels

void Leveler::Tell(const EntityStats& who, Message what, const std::string& subject) {
    const Handle<CombatController> fighter = who.entityController ? who.entityController->combatController : nullptr;
    if (fighter && fighter->summoned) return;
    const std::string message = messageQueuer->GetMessage(what, who.displayName, subject, "", "");
    if (SceneController::sceneController->inCombat) GF::AddMessage(message);
    messageQueuer->messageQueue.Add(message);
}

// Traits that give a share of life or of the level give more now.
static void ReckonShares(const EntityStats& stats) {
    const Handle<CombatController> fighter = stats.isMonster || !stats.entityController ? nullptr : stats.entityController->combatController;
    if (fighter && fighter->featController) fighter->featController->CatchUp();
}

bool Leveler::UpdateLVL(Handle<Object> entity, float exp, bool playSound) {
    EntityStats& stats = *entity->Get<EntityStats>();
    const float experience = stats.experiencePoints + exp, oldLevel = stats.LVL;
    const int newLevel = LevelAt(experience);
    const float gained = float(newLevel) - oldLevel;
    if (gained != 0) {
        // From level 1 and 0 experience, 30 more lead to level 3: this runs twice and pays for
        // both levels.
        for (int i = 0; float(i) < gained; ++i) GainLevel(stats);
        if (gained > 0) {
            stats.CalculateEquipmentBonuses();                      // whoever heals now counts with the new totals
            Shown().UpdateStatSlider();                             // who had fallen gets up, and walks with the others
            ReckonShares(stats);
        }
        Shown().Bags().TriggerLvlTabs();
        // When several heroes rise within a second, only the first is heard; NoLongerLeveling
        // lowers the flag again.
        if (!playingLevelSound && playSound) {
            playingLevelSound = true;
            Sounds().Play(Cues::levelIsGained, 0.5f);
            Run(NoLongerLeveling());
        }
    }
    // Stored even when no level was gained, so that small amounts add up.
    stats.experiencePoints = experience;
    Log::Line("Level: ", newLevel, " Old Level: ", oldLevel, " EXP: ", experience, " Skill Points: ", stats.skillPoints,
              " Ability Points: ", stats.abilityPoints, " Trait Points: ", stats.traitPoints);
    return gained > 0;
}

Routine Leveler::NoLongerLeveling() {
    co_await RealSeconds(1);
    playingLevelSound = false;
}

// An attribute with what elixirs, training and lasting blessings added to it: rings and short spells teach nothing.
static float Lasting(const EntityStats& stats, float own, float enhanced, float StatChangeBase::*bonus) {
    float sum = own + enhanced;
    for (const Handle<StatChange>& change : stats.statChange)
        if (change && change->SB->permanent) sum += (*change->SB).*bonus;
    return sum;
}

// Monsters have no record of their own.
static void MarkUnseen(const EntityStats& stats, bool HeroBase::*seen) {
    if (stats.heroBase) (*stats.heroBase).*seen = false;
}

void Leveler::GainLevel(EntityStats& stats) {
    Tell(stats, Message::GainedLevel);
    stats.LVL += 1;
    const float mind = Lasting(stats, stats.MND, stats.enhancedMND, &StatChangeBase::modMND);
    // LVL has already risen, so this is the width of the level just completed. On reaching level 3
    // it is 25 - 6 = 19; with a mind of 10 that makes 4.75, rounded to 5 skill points. The clamp
    // grants at least one.
    const float span = float(ThisLevelsEXP(stats) - LastLevelsEXP(stats));
    stats.skillPoints += int(Clamp(HalfEven(mind / 10 * span * 0.25f), 1.f, 999999.f));
    MarkUnseen(stats, &HeroBase::sawSkillPoints);
    LevelUp(stats);
}

// What one level is worth, in life or mana.
static float OfOneLevel(float base, float first, float second) { return Clamp(base + HalfEven((first - 10) + (second - 10) * 0.5f), 3.f, 9999.f); }

void Leveler::LevelUp(Handle<EntityStats> who) {
    EntityStats& stats = *who;
    // A monster's new life is added to the old and stays, so only lasting attributes may count. A
    // hero's is reckoned afresh for all levels, so a better attribute also pays for the earlier
    // ones. Base 8, resilience 14 and strength 12 give 8 + 4 + 1 = 13 a level, or 65 at level 5.
    if (stats.isMonster) {
        const float strength = Lasting(stats, stats.STR, stats.enhancedSTR, &StatChangeBase::modSTR);
        const float spirit = Lasting(stats, stats.SPI, stats.enhancedSPI, &StatChangeBase::modSPI);
        const float mind = Lasting(stats, stats.MND, stats.enhancedMND, &StatChangeBase::modMND);
        const float resilience = Lasting(stats, stats.RES, stats.enhancedRES, &StatChangeBase::modRES);
        stats.maxHP += OfOneLevel(stats.hitPointBase, resilience, strength);
        stats.maxMP += OfOneLevel(stats.magicPointBase, mind, spirit);
    } else {
        stats.maxHP = OfOneLevel(stats.hitPointBase, stats.totalRES, stats.totalSTR) * stats.LVL;
        stats.maxMP = stats.LVL * OfOneLevel(stats.magicPointBase, stats.totalMND, stats.totalSPI);
    }
    stats.hitPoints = stats.maxHP;
    stats.manaPoints = stats.maxMP;

    // Multiples of 6 are multiples of 3 too: level 6 brings both kinds of point, level 9 only a
    // trait point.
    if (std::fmod(stats.LVL, 6.f) == 0) {
        stats.abilityPoints += 1;
        MarkUnseen(stats, &HeroBase::sawAbilityPoints);
        Tell(stats, Message::NewAbilityAvailable);
    }
    if (std::fmod(stats.LVL, 3.f) == 0) {
        stats.traitPoints += 1;
        MarkUnseen(stats, &HeroBase::sawTraitPoints);
        Tell(stats, Message::NewTraitAvailable);
    }
}

void Leveler::SetCharacterLvl(Handle<EntityStats> stats, Handle<Object> entity, int levelToSet) {
    // Dividing by 0.4 equals multiplying by the default levelMult of 2.5; another levelMult would
    // need another number here. Both handles must belong to the same character, as the experience
    // is read from one and added to the other.
    const float root = float(levelToSet - 1) / 0.4f;
    // The extra 1 makes up for rounding. Level 4: 7.5 squared is 56.25, rounded to 56, which
    // LevelAt still counts as level 3; 57 reaches level 4.
    UpdateLVL(entity, HalfEven(root * root) + 1 - stats->experiencePoints, false);
}
