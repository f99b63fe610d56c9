/*
 * Heals or cures a friend at once, the caster included. Both spells offer targets through
 * OfferFriends, and their second phases reckon the life from school bonus, level and spirit before
 * Restore gives it. Heal ends the casting in the usual way, while Cure hands control back to the
 * caster through GoOn, so that he can act again in the same turn. Practice is earned only where
 * there was something to mend.
 */
#include "core/Tracker.h"
#include "core/Services.h"
#include "presentation/SoundNames.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "spells/FieldSpells.h"
#include "spells/Remedies.h"
#include "ui/BattleControls.h"
#include "ui/QuickSlotButton.h"
#include "ui/UIState.h"

// Spells for friends. They work at once, without anything that flies.
class HealingSpells : public FieldSpells {
    DESCRIBED(HealingSpells, FieldSpells)
    void Heal();        void Heal_Phase2();
    void Cure();        void Cure_Phase2();

private:
    void OfferFriends(const std::string& name);
    void GoOn(SpellBase& spell);
};
DESCRIBE(HealingSpells, Heal, Heal_Phase2, Cure, Cure_Phase2);

// ---- Whom

void HealingSpells::OfferFriends(const std::string& name) {
    const Ref<SpellBase> spell = Spell(name);
    AimAt(*spell);
    Battle().tempMinRange = 0;                                      // the caster, too
    Abilities().ShowAlliedEntities(Caster().object.Position(), {}, true, true, false);
    Await(true);
}

void HealingSpells::Heal() {
    OfferFriends("Heal");
    if (!PlaysItself()) return OfferToo(IsUndead);                 // they suffer from it
    const Handle<EntityStats> target = Battle().currentTarget ? Battle().currentTarget->Get<EntityStats>() : nullptr;
    // A fighter that plays itself answers only for a target that is alive and wounded.
    if (target && target->totalHitPoints > 0 && target->totalHitPoints < target->totalMaxHP) AnswerByItself();
    else ChooseAnother();
}

void HealingSpells::Cure() { OfferFriends("Cure"); }

// ---- What they do

void HealingSpells::Heal_Phase2() {
    Take();
    const SpellBase& spell = *Spell("Heal");
    // With a school bonus of 4, level 3 and 20 spirit: 4 + (15 + 10) * 20 / 10 = 54.
    const float life = HalfEven(SchoolBonus(spell) + (15 + 5 * (Level(spell) - 1)) * CasterStats().totalSPI / 10);
    // The undead lose a quarter of it, cut toward zero: 54 becomes -13.
    const float amount = IsUndead(*Victim()) ? -TowardZero(life / 4) : life;
    EntityStats& target = Touch(amount < 0 ? Cues::graveOpens : Cues::woundsClose, {0, 1, 1, 1});
    if (amount >= 0) Appear("mending", target.object.Position());
    // Looked up before Restore, which may fill the target up and hide that it was wounded.
    const bool wasWounded = target.totalHitPoints < target.totalMaxHP;
    End(1.25f);
    Restore(target, amount);
    if (wasWounded) Practise("Heal", CasterStats().toHit);
    PayForSpell("Heal");
}

// One match is enough: a running count, the one effect name, or one of the four titles.
bool IsCurable(const StatChange& change) {
    const StatChangeBase& harm = *change.SB;
    if (harm.frozen > 0 || harm.stunned > 0 || harm.afraid > 0 || harm.effectName == "chilled_1-1") return true;
    for (const char* title : {"Fear", "OnFire", "ManaFire", "Poisoned"}) if (harm.statChangeTitle == title) return true;
    return false;
}

void HealingSpells::Cure_Phase2() {
    Take();
    SpellBase& spell = *Spell("Cure");
    EntityStats& target = Touch(Cues::woundsClose, {0, 1, 0, 1});
    Appear("mending", target.object.Position());
    Abilities().Run(Abilities().EndSpellCasting(1.35f, false));                     // not before the caster may act again
    bool hasCured = false;
    // A copy is walked, so that changes may leave the target's own list meanwhile.
    for (const Handle<StatChange>& change : target.statChange.Copy()) {
        if (!change || !IsCurable(*change)) continue;
        change->ReturnStatsToNormal();
        hasCured = true;
    }
    // The second part starts at level 2. Level 3, 100 life at most, 20 spirit and no bonus give
    // 100 * 0.02 * 2 * 20 / 10 = 8.
    const float life = HalfEven(SchoolBonus(spell) + target.totalMaxHP * 0.02f * (Level(spell) - 1) * CasterStats().totalSPI / 10);
    if (life != 0) Restore(target, life);
    Abilities().Flash(*Victim(), {1, 0, 1, 1}, 15, 1.75f, true, 1, 1, 0);
    if (hasCured) Practise("Cure", CasterStats().toHit);
    PayForSpell("Cure");
    GoOn(spell);
}

// The caster may act again.
void HealingSpells::GoOn(SpellBase& spell) {
    CombatCycler& battle = Battle();
    // These three flags mark a battle that is busy, and they come down before
    // CheckButtonAvailability looks at the buttons.
    battle.waitingForResponse = battle.actionInProgress = battle.abilityInProgress = false;
    Abilities().DisableAllEntityBuffers(false);
    if (const Handle<QuickSlotButton> slots = Tracker::ST->quickSlotButton) slots->buttonIsPressed = false;
    battle.CheckButtonAvailability();
    Caster().positionIteration = 0;
    battle.PlaceTurnHighlighter(Caster());
    spell.usedThisTurn = true;
    Show(Shown().InBattle().delayTurnButton, false);
    Show(Shown().InBattle().skipTurnButton, true);
    // The same 1.35 seconds as for EndSpellCasting in Cure_Phase2; change both together.
    Abilities().Run(Abilities().ResetButtonOnDelay(1.35f));
}
