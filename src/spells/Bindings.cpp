/*
 * Casts three spells that hold a single victim in place. Aim marks those in sight and lets whoever
 * plays by itself answer; the matching Phase2 then fetches the choice with Victim(), pays and
 * shows a picture. Web and Bonds must win a roll by Overcomes before Hold writes their state,
 * while Grasp attaches its effect without one. Hold returns its StatChange, where the caller then
 * overwrites timer and numbers. Web and Bonds wait between steps, so they keep a Handle to the
 * victim and ask it again afterwards.
 */
#include "abilities/StartEffect.h"
#include "core/Services.h"
#include "presentation/SoundNames.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "spells/FieldSpells.h"

// Spells that hold somebody where it is.
class Bindings : public FieldSpells {
    DESCRIBED(Bindings, FieldSpells)
    void Web() { Aim("Web", "Webbed"); }                                            Routine Web_Phase2();
    void BondsOfZakerunda() { Aim("BondsOfZakerunda", "BondsOfZakerunda"); }        Routine BondsOfZakerunda_Phase2();      // and silence it
    void SolmariasGrasp() { Aim("SolmariasGrasp", ""); }                            void SolmariasGrasp_Phase2();        // the ground crushes it

private:
    void Aim(const char* name, const char* title);
    StatChange& Hold(const char* title, CombatController& who, const char* field, float amount, bool isOngoing) const;
};
DESCRIBE(Bindings, Web, Web_Phase2, BondsOfZakerunda, BondsOfZakerunda_Phase2, SolmariasGrasp, SolmariasGrasp_Phase2);

// Whoever plays by itself leaves those alone who are bound already.
void Bindings::Aim(const char* name, const char* title) {
    OfferThoseInSight(name);
    if (!PlaysItself() || !Battle().currentTarget) return;
    // The titles are compared as text, so Aim must be given the same title that Phase2 hands to
    // Hold, such as "Webbed".
    for (const Handle<StatChange>& change : Battle().currentTarget->Get<EntityStats>()->statChange)
        if (change && change->SB->statChangeTitle == title) return ChooseAnother();
    AnswerByItself();
}

StatChange& Bindings::Hold(const char* title, CombatController& who, const char* field, float amount, bool isOngoing) const {
    // isOngoing picks one of two sets. True, for Web, is to end with the battle; false, for Bonds,
    // counts the caster's turns and names "rooted" as twin to the silenced field.
    return Abilities().CalculateStatChanges(who.object, {.level = int(amount), .title = title, .icon = isOngoing ? "buff_null" : "debuff_silenced", .field = field,
                                                         .twin = isOngoing ? "" : "rooted", .amount = amount, .low = 1, .high = 9999,
                                                         .type = isOngoing ? "debuff_effect_1-1" : "buff_effect_1-1", .isOngoing = isOngoing, .endsWithBattle = isOngoing, .countsCastersTurns = !isOngoing});
}

// ---- Web

Routine Bindings::Web_Phase2() {
    const Handle<CombatController> victim = Victim();
    const Ref<SpellBase> spell = Cast("Web");
    PayForSpell("Web");
    Practise("Web");
    Sounds().Play(Cues::webSticks);
    const Handle<Object> web = Leave("web", Caster().object.Position());
    // Follows a victim that moves, since its position is read anew at each step; four tiles take
    // 16 steps of 0.25. The test is for exact equality, so MoveTowards has to land on the goal and
    // not beside it.
    while (web && victim && Vec2(web->Position()) != Vec2(victim->object.Position())) {
        web->SetPosition(MoveTowards(web->Position(), {Vec2(victim->object.Position()), web->Position().z}, 0.25f));
        co_await Seconds(0.01f);
    }
    if (!victim) co_return;
    const EntityStats& stats = *victim->entityStats;
    if (!stats.isBig && !stats.cannotBeRooted && Overcomes("Web", stats.reflex - SchoolBonus(*spell), CasterStats().toHit)) {
        StatChange& bond = Hold("Webbed", *victim, "rooted", 999, true);
        bond.SB->effectName = "rooted";
        bond.SB->statTimer = 999;
        // At level 3 with totalSPI 20 this takes (3 * 2 + 1) * 20 / 10 = 14 off the reflex, so 40
        // becomes 26.
        bond.SB->vulnerabilityToDmg = stats.reflex - (3 * (Level(*spell) - 1) + 1) * CasterStats().totalSPI / 10;
        bond.SB->difficultyToBreak = Level(*spell) * spell->breakEffectMod;
        bond.effect = web;
        Strike(spell);
    } else {
        SayResisted(*victim);
        Vanish(web, 3);
    }
    End(0.25f);
}

// ---- Bonds

Routine Bindings::BondsOfZakerunda_Phase2() {
    const Handle<CombatController> victim = Victim();
    const bool isGhost = IsMadeOf(*victim, FeatController::BodyType::Incorporeal);
    // Ghosts go on even if they cannot be rooted. Others are turned away here, ahead of Cast and
    // PayForSpell.
    if (victim->entityStats->cannotBeRooted && !isGhost) {
        PlaysItself() ? ChooseAnother() : TryAgain("BondsOfZakerunda");
        co_return;
    }
    const Ref<SpellBase> spell = Cast("BondsOfZakerunda");
    PayForSpell("BondsOfZakerunda");
    Practise("BondsOfZakerunda");
    Sounds().Play(Cues::ironCloses);
    const Handle<Object> chains = Leave("bonds", victim->object.Position());
    co_await Seconds(0.4f);
    if (!victim) co_return;
    EntityStats& stats = *victim->entityStats;
    if (!stats.cannotBeSilenced && Overcomes("BondsOfZakerunda", stats.reflex - SchoolBonus(*spell), CasterStats().toHit)) {
        const float level = Down(Level(*spell)), spirit = CasterStats().totalSPI / 10;
        Strike(spell);
        StatChange& silence = Hold("BondsOfZakerunda", *victim, "silenced", level, false);
        StatChangeBase& numbers = *silence.SB;
        // The cap applies before the school's share is added: a timer of 9 with a modifier of 2
        // ends as 8, not 6.
        numbers.statTimer = Clamp(numbers.statTimer, 0.f, 6.f) + CasterStats().modTransmutationMagic;
        if (isGhost) numbers.modResistPhysicalDamage = -90;
        GF::OutlineEffect(silence, *victim, {0.55f, 0.45f, 0.85f, 1});
        // With bluntDmg 6, spirit 2, skill 4 below the cap and bluntMult 0.5 this is 6 * (2 * 3 *
        // 0.5 + 1) = 24, and the least is a third of it, 8. Skill 1 or less leaves the bare
        // bluntDmg.
        const float most = spell->bluntDmg * (spirit * std::max(std::min(spell->skill_Lvl, float(spell->cappedLevel)) - 1, 0.f) * spell->bluntMult + 1);
        Abilities().lastEffect = chains;
        StatChange& crush = Abilities().AttachSpellEffect(spell, *victim, {.effect = "constricted_1-1", .title = "Constricted", .damageType = "Blunt", .turns = Level(*spell) * spell->breakEffectMod,
                                                                           .vulnerability = stats.resistPhysical, .difficulty = 2 * Level(*spell) + (4 * (Level(*spell) - 1) + 1) * spirit,
                                                                           .least = HalfEven(most / 3), .most = HalfEven(most), .isOngoing = spell->onGoingEffect, .hurts = spell->onGoingDamage});
        crush.SB->statTimer = TowardZero(numbers.statTimer);            // both end together
    } else {
        SayResisted(*victim);
        Vanish(chains, 3);
    }
    End(1);
}

// ---- Grasp

void Bindings::SolmariasGrasp_Phase2() {
    const Handle<CombatController> victim = Victim();
    const Ref<SpellBase> spell = Cast("SolmariasGrasp");
    PayForSpell("SolmariasGrasp");
    Practise("SolmariasGrasp");
    Sounds().Play(Cues::vinesHold);
    Sounds().Play(Cues::webSticks);
    Abilities().lastEffect = Leave("grasp", victim->object.Position());
    Abilities().constrictTypes = {"Earth"};
    // At level 2 with totalSPI 30 the last part is (3 * 1 + 1) * 30 / 10 = 12, added to the two
    // bonuses.
    const float strength = SchoolBonus(*spell) + Abilities().addDamageMod + (3 * (Level(*spell) - 1) + 1) * CasterStats().totalSPI / 10;
    Abilities().Run(Abilities().AttachSpellEffectIE(spell, CasterStats(), victim->object, "Constrict", strength));
    End(1);
}
