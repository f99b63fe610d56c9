/*
 * Gives spells their common steps: finding a spell among the caster's, aiming, waiting for a
 * press, taking it, and healing or harming. AimAt and Await prepare the choice, Take closes it,
 * and TryAgain reopens it after a bad one. They speak to each other only through flags in Battle
 * and Abilities, so each has to leave those as the next expects them.
 */
#include "spells/SpellFamily.h"
#include "abilities/Reach.h"
#include "combat/AutomaticTurns.h"
#include "combat/GFPools.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "presentation/SoundController.h"

DESCRIBE(SpellFamily);

List<Ref<SpellBase>> SpellFamily::CastersSpells() const { return CasterStats().mySkillsHolder->Get<SkillsHolder>()->mySpells; }
Ref<SpellBase> SpellFamily::Spell(const std::string& name) const { return Parser::GetSpellBase(CastersSpells(), name); }
float SpellFamily::Level(const SpellBase& spell) { return spell.CountingLevel(); }
// The field is looked up by a name put together from the school's: one named Fire would be read
// from modFireMagic. If there is no such number, the bonus is 0.
float SpellFamily::SchoolBonus(const SpellBase& spell) const { return GetNumber(CasterStats(), "mod" + NameOf(spell.m_MagicType) + "Magic").value_or(0); }
void SpellFamily::PayForSpell(const std::string& name) const { Abilities().CalculateMPLoss(CasterStats(), {}, CastersSpells(), name); }

void SpellFamily::AimAt(const SpellBase& spell) const {
    ClearMarks();
    Battle().tempMinRange = float(spell.minRange);
    Battle().tempMaxRange = ReachOf(spell, CasterStats());
    Battle().castingSpell = true;
}

// Only ever switches targetAllied on; with false it stays as it was.
void SpellFamily::Await(bool isForFriends) const {
    Battle().waitingForResponse = true;
    if (isForFriends) Battle().targetAllied = true;
}

void SpellFamily::Take() const {
    ClearMarks();
    Abilities().DisableOutliners(true);
    Abilities().executingAbilityOrSpell = true;
    Battle().waitingForResponse = false;
}

// Undoes what Take did to the two flags and names the spell again, so that the next press reaches
// it.
void SpellFamily::TryAgain(const std::string& name) const {
    Hits().defenders.Clear();
    Abilities().executingAbilityOrSpell = false;
    Battle().waitingForResponse = true;
    Battle().activeAbilityName = name;
    if (!PlaysItself()) return;
    Abilities().ResetButton(false);
    Abilities().RebootActions();
}

void SpellFamily::ChooseAnother() const {
    CombatCycler& battle = Battle();
    // Noted as failed before currentTarget is emptied, or the empty one would be noted instead.
    // The new turn starts last, when all of this is in place.
    battle.failedTargets.Add(battle.currentTarget);
    battle.currentTarget = {};
    battle.activeAbilityName.clear();
    ++battle.attemptNum;
    Abilities().DisableOutliners(true);
    Abilities().ResetButton(true);
    battle.Get<AutomaticTurns>()->AutoTurnPhase1();
}

// There must be a first defender, as it is used unasked. Its stats are returned for the caller to
// work on.
EntityStats& SpellFamily::Touch(const Cue& sound, Color glow) const {
    CombatController& target = *Victim();
    Caster().InitiateMagicAnimation();
    Sounds().Play(sound);
    Abilities().Flash(target, glow, 16, 0.5f, true, 1, 1, 0);
    return *target.entityStats;
}

// Who heals with a splash heals those around the target a little, too.
void SpellFamily::Restore(EntityStats& target, float amount) const {
    constexpr Color healing{0, 1, 0.75f, 1}, harming{1, 0.92f, 0.75f, 1};
    GF::GainLifeAndMana(target, amount, 0, true, true);
    if (Hits().splashDamage) Abilities().ApplySplash(target, Abilities().splashMod, true, true);
    // The number shown has no sign, so the colour tells: -12 appears as 12 in the harming colour,
    // and 0 counts as healing.
    Abilities().ShowLife(target.object, std::abs(amount), amount < 0 ? harming : healing);
    if (Battle().enemiesList.Contains(target.object)) Battle().UpdateMonsterSlider(target);
}
