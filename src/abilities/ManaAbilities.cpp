/*
 * Works on mana in four ways: an effect is turned into it, a lack of it hurts, foes burn with
 * their own, and past attackers are struck back. Apart from the first, the abilities fill
 * Hits().attackers and defenders and let AttemptAbility work out the harm, so both lists must be
 * right before that call. The burst alone needs a chosen target and runs in phases, while the
 * others finish in one call.
 */
#include "abilities/AbilityFamily.h"
#include "combat/GFPools.h"
#include "core/AbilityBase.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "platform/NumberText.h"
#include "platform/Random.h"
#include "presentation/SoundNames.h"
#include "rules/ItemBase.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "ui/UIState.h"

// Abilities that work through mana: one's own, what others have, and what they lack.
class ManaAbilities : public AbilityFamily {
    DESCRIBED(ManaAbilities, AbilityFamily)
    void AbsorbEnergy();                                        // one effect on the caster becomes mana
    void VoidBurst();       void VoidBurst_Phase2();        Routine VoidBurst_Phase3();     // hurts for the mana that somebody lacks
    void ManaSiphon();                                          // burns opponents with their own mana, and gives some to friends
    void ManaTrace();                                           // strikes back at all who have attacked the caster

private:
    static constexpr Color pink{1, 0, 0.75f, 1};
    void Flare(CombatController& who) const { Abilities().Flash(who, pink, 16, 0.5f, true, 1, 1, 0); }
    void BurnMana(CombatController& victim, const Ref<AbilityBase>& row, float amount);
};
DESCRIBE(ManaAbilities, AbsorbEnergy, VoidBurst, VoidBurst_Phase2, VoidBurst_Phase3, ManaSiphon, ManaTrace);

// ---- Absorb Energy

void ManaAbilities::AbsorbEnergy() {
    const Ref<ItemBase> orb = CasterStats().myWornEquipmentIB[EntityStats::Place::Trinket];
    if (!orb || orb->m_ItemType != ItemBase::ItemType::Orb) return Refuse("Need an Orb");
    const List<Handle<StatChange>> temporary(newList);
    // Empty handles and permanent effects are passed over, so one of those can't be picked below.
    for (const Handle<StatChange>& change : CasterStats().statChange) if (change && !change->SB->permanent) temporary.Add(change);
    if (temporary.IsEmpty()) return Refuse("No Temporary Effect", 1);

    Abilities().executingAbilityOrSpell = true;
    const Ref<AbilityBase> row = Row("AbsorbEnergy");
    StatChange& last = *temporary[Random::Whole(0, temporary.Count())];
    // The effect is set to its last turn and then counted down, so it runs out through its own
    // routine instead of being cut from the list here.
    last.SB->statTimer = 1;
    last.CycleDown();
    // Skill 6 with 12 spirit gives 20 * 12 / 10 = 24 mana.
    const float mana = HalfEven((row->skill_Lvl + 14) * CasterStats().totalSPI / 10);
    GF::GainLifeAndMana(CasterStats(), 0, mana, true, true);
    PopUp{.text = NumberText(mana), .over = Caster().object, .color = {0, 1, 0.75f, 1}}.Show();
    Sounds().Play(Cues::commands);
    Practise("AbsorbEnergy");
    GoOnLater(*row, 0.5f);
}

// ---- Void Burst

void ManaAbilities::VoidBurst() {
    ClearMarks();
    Battle().castingSpell = true;
    OfferOpponents();
    // Stands before AnswerByItself, so the battle is already waiting if an answer comes at once.
    Battle().waitingForResponse = true;
    AnswerByItself();
}

void ManaAbilities::VoidBurst_Phase2() {
    Abilities().executingAbilityOrSpell = true;
    Run(VoidBurst_Phase3());
}

// Nobody else acts until the turn ends: the same press would do it twice.
Routine ManaAbilities::VoidBurst_Phase3() {
    CombatAbilities& abilities = Abilities();
    const Ref<AbilityBase> row = Row("VoidBurst");
    const Handle<CombatController> victim = Victim();
    Battle().waitingForResponse = false;
    ClearMarks();
    abilities.CheckFlip(Caster().object.Position().x, victim->object.Position().x);
    Caster().InitiateMagicAnimation();
    Battle().castingSpell = true;
    if (Caster().specialSound && !Caster().specialSound.IsEmpty()) Caster().PlaySpecialSound();
    co_await Seconds(0.3f);
    // The victim may be gone after the wait. The turn is then closed with nothing paid, as payment
    // comes further down.
    if (!victim) { End(0); co_return; }
    if (CasterStats().extremePull) abilities.ExtremePull(*victim, Caster(), 100);
    Pay("VoidBurst");
    Sounds().Play(Cues::guardRises);
    Hits().attackers = {Caster().object};
    const EntityStats& stats = *victim->entityStats;
    // Somebody with 20 of 50 mana is hit for 30, and one with full mana brings 0.
    const float missing = stats.totalMaxMP - stats.totalManaPoints;
    Hits().AttemptAbility({row}, true, false, missing, true);
    Pay("VoidBurst");                                   // such a burst costs twice
    End(1.25f);
}

// ---- Mana Siphon

void ManaAbilities::BurnMana(CombatController& victim, const Ref<AbilityBase>& row, float amount) {
    Flare(victim);
    // The list holds this victim alone, because the amount differs from one to the next.
    Hits().defenders = {victim.object};
    // Nobody burns with more than they have: an amount of 25 against 10 mana burns 10.
    const float burn = Clamp(amount, 0.f, float(victim.entityStats->totalManaPoints));
    GF::CalcualteMPLoss(*victim.entityStats, int(HalfEven(burn)));
    // The row outlives this call, so its own magicDmg is put back after the attempt. Otherwise the
    // next use of the ability would start from this victim's burn.
    const auto usual = std::exchange(row->magicDmg, burn);          // this victim's own
    Hits().AttemptAbility({row}, true, false, burn, true);
    row->magicDmg = usual;
}

void ManaAbilities::ManaSiphon() {
    ClearMarks();
    const Ref<AbilityBase> row = Row("ManaSiphon");
    CombatCycler& battle = Battle();
    Abilities().executingAbilityOrSpell = battle.castingSpell = battle.waitingForResponse = true;
    battle.performAbCheckInCalc = false;
    // Copied, so that nothing the loop sets off can change the list it is walking through.
    const List<Handle<Object>> reached =
        Abilities().GetNearbyEntities(Caster(), false, Caster().object.Position(), 99, true, true, true, true, battle.surroundingTilesTwoLayers).Copy();
    Hits().attackers = {Caster().object};
    // Worked out once, before BurnMana touches the row. A magicDmg of 10 at skill 3 with a
    // magicMult of 0.1 gives 12.
    const float amount = row->magicDmg * (1 + (row->skill_Lvl - 1) * row->magicMult);
    // For an enemy who plays by itself the heroes are the foes; in other cases it is the enemies.
    const List<Handle<Object>>& foes = PlaysItself() && battle.enemiesList.Contains(battle.currentEntity) ? battle.heroesList : battle.enemiesList;
    for (const Handle<Object>& one : reached) {
        Hits().defenders.Clear();
        const Handle<CombatController> fighter = one ? one->Get<CombatController>() : nullptr;
        // Things that aren't fighters, and the dead, are passed over.
        if (!fighter || fighter->entityStats->totalHitPoints <= 0) continue;
        if (foes.Contains(one)) BurnMana(*fighter, row, amount);
        else GF::GainLifeAndMana(*fighter->entityStats, 0, Clamp(amount, 0.f, float(fighter->entityStats->totalManaPoints)), true, true);
    }
    Practise("ManaSiphon");
    Pay("ManaSiphon");
    Sounds().Play(Cues::boltFlies);
    Shown().UpdateStatSlider();
    End(0.5f);
}

// ---- Mana Trace

void ManaAbilities::ManaTrace() {
    ClearMarks();
    CombatCycler& battle = Battle();
    Hits().defenders.Clear();
    Abilities().executingAbilityOrSpell = true;
    // Attackers are remembered by name, so one name can bring in several enemies. The Contains
    // test keeps somebody from being struck twice when a name is listed twice.
    for (const std::string& name : Caster().lastAttackedMe)
        for (const Handle<Object>& enemy : battle.enemiesList)
            if (enemy && enemy->name == name && !Hits().defenders.Contains(enemy)) Hits().defenders.Add(enemy);
    for (const Handle<Object>& one : Hits().defenders) Flare(*one->Get<CombatController>());
    battle.castingSpell = battle.waitingForResponse = true;
    Hits().attackers = {Caster().object};
    // With nobody to strike back at, the attempt is left out, but the ability is still practised
    // and paid for, and the turn ends.
    if (!Hits().defenders.IsEmpty()) Hits().AttemptAbility({Row("ManaTrace")}, true, true, 0, true);
    Practise("ManaTrace");
    Sounds().Play(Cues::boltFlies);
    Pay("ManaTrace");
    End(0.5f);
}
