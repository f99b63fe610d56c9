/*
 * Charges a combatant for the ability or spell it has just used and lets that skill grow through
 * use. CalculateMPLoss is the way in: it takes the mana, then passes the name to Master or Learn,
 * which raise a fraction whose full value is 1. When a threshold is crossed, they announce the
 * skill and whatever it unlocks. The price and part of the growth come from the combatant whose
 * turn it is, while the mana, the mind and the skills to unlock belong to the payer passed in.
 */
#include "abilities/CombatAbilities.h"
#include "combat/CombatCalculator.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/GFPools.h"
#include "core/GFText.h"
#include "core/GameVariables.h"
#include "core/ParserLevels.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "lifecycle/AchievementController.h"
#include "rules/EntityStats.h"
#include "text/LocalizationHelper.h"
#include "text/MessageQueuer.h"
#include "ui/UIState.h"

using Message = MessageQueuer::MessageType;

float CombatAbilities::EffectiveLevel(const AbilityBase& ability) { return std::min(std::max(ability.skill_Lvl, 1.f), float(ability.cappedLevel)); }
float CombatAbilities::DmgModCalc(const AbilityBase& ability) { return ability.dmgMod + (EffectiveLevel(ability) - 1) * ability.dmgMult; }

void CombatAbilities::CalculateMPLoss(EntityStats& entityStats, const List<Ref<AbilityBase>>& abilityBase, const List<Ref<SpellBase>>& spellBase, const std::string& skillName) {
    const EntityStats& caster = *combatCycler->currentEntityStats;
    if (combatCycler->heroesList.Contains(entityStats.object)) Variables().tutorialObject = combatCycler->quickSlots;
    if (abilityBase) {
        // The cast drops fractions, so a cost of 7.9 takes 7.
        GF::CalcualteMPLoss(entityStats, int(Parser::GetAbilityCost(caster, abilityBase, skillName, caster.isMonster)));
        Master(entityStats, abilityBase, skillName);
    }
    if (spellBase) {
        const bool callsMonster = skillName == "SummonMonster" || skillName == "SummonVermin";      // each has its own price
        const int cost = int(Parser::GetSpellCost(caster, spellBase, skillName, caster.isMonster));
        GF::CalcualteMPLoss(entityStats, callsMonster ? combatCycler->partyController->summoningManaCost : cost);
        Learn(entityStats, spellBase, skillName);
        // Has to follow Learn, which may have set isLearned a moment ago.
        Tracker::ST->achievementController->TestAchivement("ACH_MEMORIZE_ALL_SPELLBOOK_SPELLS");
    }
    if (combatCycler->currentEntityController->PlaysItself()) TellUsed(caster, skillName);
    Shown().UpdateStatSlider();
}

// The player has not chosen it. What came of it is told already, or will be: this stands before it.
void CombatAbilities::TellUsed(const EntityStats& user, const std::string& skillName) const {
    const MessageQueuer& log = *Tracker::ST->messageQueuer;
    std::string name = Parser::GetDeedName(skillName);
    if (name.empty()) name = LocalizationHelper::GetSkillInfo(Parser::GetAbilityBase(user.skillsHolder->myAbilities, skillName), LocalizationHelper::SkillTextType::Text, "Skills_Main");
    const std::string line = log.GetMessage(Message::UsedSkill, combatCalculator->NameFor(user), name, "", "");
    // With 12 lines before the turn and 15 now, the line goes in at 12, ahead of the three that
    // the turn has added. Count is the upper bound, so a shorter book gets it at its end.
    log.logBook.Insert(std::min(combatCycler->linesBeforeTurn, log.logBook.Count()), line);
}

// ---- Growth

void CombatAbilities::Master(EntityStats& payer, const List<Ref<AbilityBase>>& abilities, const std::string& name) {
    if (abilities.IsEmpty()) return;
    // The index is used as it comes, so the name must belong to an ability in the list.
    const Ref<AbilityBase> ability = abilities[Parser::GetAbilityNum(abilities, name)];
    // With a mind of 20 and no learning bonus each use adds 2 * 0.03 = 0.06, so the 17th use from
    // nothing passes 1.
    ability->mastery += payer.totalMND / 10 * 0.03f + combatCycler->currentEntityStats->modLearnChance / 100;
    // The exchange runs only once mastery has reached 1, and it returns the old flag. The first
    // time it sets the flag and goes on to the messages; later uses leave here, though mastery
    // keeps growing.
    if (ability->mastery < 1 || std::exchange(ability->isMastered, true)) return;
    Tell(payer, ability, int(Message::Mastered), "/Mastered/");
    TellUnlocked(payer, payer.skillsHolder->myAbilities, name, "/Unlocked2/");
}

// Destruction, protection and summoning are learned by nothing but practice.
static float SchoolBonus(const EntityStats& caster, SpellBase::MagicType school) {
    using School = SpellBase::MagicType;
    switch (school) {
        case School::Binding: return caster.modBindingMagic / 100;
        case School::Travelling: return caster.modTravellingMagic / 100;
        case School::Transmutation: return caster.modTransmutationMagic / 100;
        case School::Transference: return caster.modTransferenceMagic / 100;
        default: return 0;
    }
}

void CombatAbilities::Learn(EntityStats& payer, const List<Ref<SpellBase>>& spells, const std::string& name) {
    const Ref<SpellBase> spell = Parser::GetSpellBase(spells, name);
    if (!spell) return;
    const EntityStats& caster = *combatCycler->currentEntityStats;
    const float before = spell->percentLearned;
    // With a mind of 30, a multiplier of 1 and no bonuses a cast adds 3 * 0.1 = 0.3, so the fourth
    // from nothing memorises the spell.
    spell->percentLearned = SchoolBonus(caster, spell->m_MagicType) + caster.modLearnChance / 100 + before + payer.totalMND / 10 * 0.1f * spell->learnMultiplier;
    if (spell->percentLearned >= 1 && !std::exchange(spell->isLearned, true)) Tell(payer, spell, int(Message::Memorized), "/Memorized/");
    // No flag remembers this; comparing with the value before the cast keeps it to the crossing.
    // Going from 0.3 to 0.6 tells it, going on to 0.9 does not.
    if (before < 0.5f && spell->percentLearned >= 0.5f) TellUnlocked(payer, payer.skillsHolder->mySpells, name, "/Unlocked1/");
}

// Monsters learn silently.
void CombatAbilities::Tell(const EntityStats& hero, const Ref<SkillBase>& skill, int message, const char* alert) const {
    if (combatCycler->allEnemiesList.Contains(hero.object)) return;
    // The alert carries the raw skillName behind its slashed tag, unlike the line below, which
    // uses the localised name.
    combatCycler->endAlerts.Add(hero.displayName + alert + skill->skillName);
    const MessageQueuer& log = *Tracker::ST->messageQueuer;
    const std::string name = LocalizationHelper::GetSkillInfo(skill, LocalizationHelper::SkillTextType::Text, "Skills_Main");
    const std::string line = log.GetMessage(Message(message), hero.displayName, name, "", "");
    GF::AddMessage(line);
    log.messageQueue.Add(line);
    log.logBook.Add(line);
}

// Only announces: lockedBy stays as it is. The body stands in this source file, so calls from
// another one would find nothing to instantiate.
template <class Skill> void CombatAbilities::TellUnlocked(const EntityStats& hero, const List<Ref<Skill>>& skills, const std::string& key, const char* alert) const {
    for (const Ref<Skill>& skill : skills) if (skill->lockedBy == key) Tell(hero, skill, int(Message::Unlocked), alert);
}
