/*
 * Resolves the attacks that creatures make on whoever stands beside them, and one, PsychicSlap,
 * that goes through the living entries of the battle's enemy list. The victims of Frenzy, Sweep
 * and SeismicSlam pass through the defenders list shared with the hit calculation: it is cleared,
 * filled by way of Neighbours and then struck at in one go. Sting and PsychicSlap roll for their
 * victims themselves and attach the effects directly. Sting stops to ask for a target and
 * continues in its second phase, while Frenzy starts its second phase itself.
 */
#include "abilities/BlowFamily.h"
#include "combat/GFPools.h"
#include "core/AbilityBase.h"
#include "core/Services.h"
#include "platform/Animator.h"
#include "platform/Clip.h"
#include "presentation/CameraShake.h"
#include "presentation/SoundNames.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"

// Stings, claws and slams of creatures.
class CreatureBlows : public BlowFamily {
    DESCRIBED(CreatureBlows, BlowFamily)
    void Sting();       Routine Sting_Phase2();             // poisons
    void Frenzy();      Routine Frenzy_Phase2();            // at one neighbour after the other
    void Sweep();                                           // at many of them
    void SeismicSlam();                                     // at all of them, and the ground breaks
    void CreateRift();
    void PsychicSlap();                                     // stuns all monsters that do not resist

private:
    List<Handle<Object>> Neighbours(int most) const;        // who are opponents; they become the defenders
};
DESCRIBE(CreatureBlows, Sting, Sting_Phase2, Frenzy, Sweep, SeismicSlam, CreateRift, PsychicSlap);

// Looks at the tiles in surroundingTiles around the caster. It is called for its side effect as
// much as for its result: Sweep drops the returned list and counts on the defenders being filled.
List<Handle<Object>> CreatureBlows::Neighbours(int most) const {
    return Abilities().GetNearbyEntities(Caster(), false, Caster().object.Position(), most, false, true, false, true, Battle().surroundingTiles);
}

// ---- Sting

void CreatureBlows::Sting() {
    ClearMarks();
    if (CasterStats().rooted) return Abilities().ResetButton(true);
    AskForOneNear();
}

// Pays before the blow is rolled, so a miss costs as much as a hit. The victim is tested after the
// wait, because it may be gone by then.
Routine CreatureBlows::Sting_Phase2() {
    Abilities().executingAbilityOrSpell = true;
    Battle().waitingForResponse = false;
    const Handle<CombatController> victim = Victim();
    const AbilityBase& row = *Row("Sting");
    const float level = Level("Sting");
    Pay("Sting");
    ClearMarks();
    Caster().InitiateMagicAnimation();
    co_await Seconds(0.45f);
    if (!victim) co_return;
    EntityStats& stats = *victim->entityStats;
    if (Overcomes("Sting", stats.reflex, CasterStats().toHit)) {
        // With poisonDmg 5, level 3 and poisonMult 1 this is 5 + 3 - 1 = 7. It serves as both
        // least and most, so the poison has no spread.
        const float poison = HalfEven(row.poisonDmg + level - row.poisonMult);
        StatChange& change = Abilities().AttachSpellEffect({}, *victim, {.effect = "poisoned_1-1", .title = "Poisoned", .damageType = "Poison", .turns = float(Turns(level)), .least = poison, .most = poison});
        change.SB->statTimer = float(Turns(level));
        Sounds().Play(Cues::piercesDeep);
        Sounds().Play(Cues::acidSplashes);
        const float wound = HalfEven(GF::DamageProcessor(stats, row.piercingDmg + level - row.piercingMult, "Piercing", "None"));
        GF::CalcualteHPLoss(stats, int(wound));
        Abilities().ShowHarm(victim->object, wound, 0);
        if (stats.hitPoints <= 0) Hits().Run(Hits().InitiateDeath(victim->object));
        else Battle().UpdateMonsterSlider(stats);
    } else Sounds().Play(Cues::misses);
    End(0.8f);
}

// ---- Frenzy

void CreatureBlows::Frenzy() {
    ClearMarks();
    Hits().defenders.Clear();
    // Neighbours is not asked when the caster is rooted. Otherwise the defenders hold up to three
    // victims once this test is over, and Frenzy_Phase2 reads them from there.
    if (CasterStats().rooted || Neighbours(3).IsEmpty()) {
        Hits().defenders.Clear();
        return Abilities().ResetButton(true);
    }
    CombatCycler& battle = Battle();
    battle.resistKnockbackTemp = battle.actionInProgress = battle.performAbCheckInCalc = true;
    Abilities().addToHitMod -= Level("Frenzy");
    Pay("Frenzy");
    Abilities().executingAbilityOrSpell = true;
    Run(Frenzy_Phase2());
}

Routine CreatureBlows::Frenzy_Phase2() {
    const Handle<CombatController> caster = Caster();
    // Copied, since the routine waits many times and the shared list may change meanwhile. The
    // copy is put back before the strike.
    const List<Handle<Object>> victims = Hits().defenders.Copy();
    const Vec3 start = caster->object.Position();
    float wait = 0.25f;
    Abilities().DisableOutliners(true);
    // The caster visits the victims one by one, but StrikeWith is called once for all of them,
    // after it has dashed back to its start.
    for (const Handle<Object>& victim : victims) {
        if (!victim) continue;
        const Vec3 there = victim->Position();
        Abilities().CheckSpriteFlip(*caster, there.x);
        caster->ToggleStanceOff();
        caster->anim->SetBool("OneHandedSwing", true);
        caster->PlayWeaponSound();
        co_await Seconds(wait);
        wait = 0.1f;
        const Routine way = Dash(caster, there, 20);
        co_await way;
        caster->attackPosition = there;
        caster->GenerateAttackEffect();
        CameraShake::Shake(0.15f, 0.04f);
        co_await Seconds(0.05f);
    }
    co_await Seconds(0.1f);
    caster->anim->SetBool("OneHandedSwing", false);
    const Routine back = Dash(caster, start, 14);
    co_await back;
    caster->ToggleStanceOn();
    Hits().defenders = victims;
    StrikeWith(Row("Frenzy"), false);
    End(0.5f);
}

// ---- All around

void CreatureBlows::Sweep() {
    ClearMarks();
    Abilities().executingAbilityOrSpell = Battle().performAbCheckInCalc = true;
    const Ref<AbilityBase> row = Row("Sweep");
    if (const List<Ref<Clip>>& own = Caster().specialSound; own && !own.IsEmpty()) Caster().PlaySpecialSound();
    Hits().defenders.Clear();
    // Half the level as a count: a creature of level 8 reaches up to four neighbours. StrikeWith
    // then works on the defenders this has filled.
    Neighbours(int(HalfEven(float(CasterStats().LVL) * 0.5f)));
    Abilities().multDamageMod = row->dmgMult;
    Caster().InitiateMagicAnimation();
    StrikeWith(row, false);
    Pay("Sweep");
    End(1);
}

void CreatureBlows::SeismicSlam() {
    ClearMarks();
    Abilities().executingAbilityOrSpell = Battle().performAbCheckInCalc = true;
    Hits().defenders.Clear();
    // Neighbours has put everybody into the defenders already, so a fresh list replaces them and
    // takes in just those who fail to resist.
    const List<Handle<Object>> near = Neighbours(8).Copy();
    Hits().defenders = List<Handle<Object>>(newList);
    for (const Handle<Object>& one : near) {
        const EntityStats& stats = *one->Get<EntityStats>();
        // Whoever cannot be stunned is left out before a roll is made, and so is no defender in
        // AttemptAbility.
        if (!stats.cannotBeStunned && Overcomes("SeismicSlam", stats.resistPhysical, 0)) Hits().defenders.Add(one);
    }
    Sounds().Play(Cues::earthStrikes);
    Hits().attackers = {Caster().object};
    Caster().InitiateMagicAnimation();
    Hits().AttemptAbility({Row("SeismicSlam")}, true, true, 0, true);
    Pay("SeismicSlam");
    CreateRift();
    End(1);
}

void CreatureBlows::CreateRift() { Abilities().Run(Abilities().CollateralRift(Caster().object.Position(), 0)); }

void CreatureBlows::PsychicSlap() {
    ClearMarks();
    Abilities().executingAbilityOrSpell = Battle().performAbCheckInCalc = true;
    Hits().defenders.Clear();
    const List<Handle<CombatController>> living = Battle().allEnemiesCC.Copy();
    living.RemoveIf([](const Handle<CombatController>& one) { return !one || one->isDead; });
    Sounds().Play(Cues::earthStrikes);
    Caster().InitiateMagicAnimation();
    const float level = Level("PsychicSlap");
    for (const Handle<CombatController>& one : living) {
        const EntityStats& stats = *one->entityStats;
        // Each further living monster makes the check harder: with willpower 10 and four alive the
        // difficulty is 10 + 4 - 1 = 13. The bonus is one less than the level. The roll comes
        // first, even for those who cannot be stunned.
        if (!Overcomes("PsychicSlap", stats.willpower + float(living.Count() - 1), level - 1) || stats.cannotBeStunned) continue;
        StatChange& stun = Hits().Attach(*one, "debuff_stun", "Stunned", 2);
        stun.SB->stunned = 1;
        stun.SB->effectName = "stunned";
        stun.Initiate();
    }
    Practise("PsychicSlap");
    Pay("PsychicSlap");
    End(1);
}
