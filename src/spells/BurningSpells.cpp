/*
 * Strengthens fires that already burn, sets people alight, and turns a victim's mana against it.
 * EnduringFlame needs no victim: it walks through those present and looks for the title OnFire.
 * Ignite and ManaFire share SetAlight, which works on Hits().defenders, but ask CanBurn first, as
 * SetAlight casts and pays. Feedback reckons its own harm and uses the same number for the wound
 * and the lost mana.
 */
#include "combat/GFPools.h"
#include "core/Services.h"
#include "presentation/SoundNames.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "spells/FieldSpells.h"

// Fire that lasts, and fire that feeds on mana.
class BurningSpells : public FieldSpells {
    DESCRIBED(BurningSpells, FieldSpells)
    void EnduringFlame();                                                       // whatever burns burns on
    void Ignite();          void Ignite_Phase2();
    void ManaFire();        void ManaFire_Phase2();
    void Feedback();        void Feedback_Phase2();                             // its own mana hurts it

private:
    bool CanBurn(const char* name) const;                                       // nobody burns in the water
    void SetAlight(const char* name, const char* effect, float difficulty) const;
};
DESCRIBE(BurningSpells, EnduringFlame, Ignite, Ignite_Phase2, ManaFire, ManaFire_Phase2, Feedback, Feedback_Phase2);

static bool Burns(const Handle<CombatController>& one) {
    if (one && one->IsPresent()) for (const Handle<StatChange>& change : one->entityStats->statChange) if (change && change->SB->statChangeTitle == "OnFire") return true;
    return false;
}

void BurningSpells::EnduringFlame() {
    bool anybodyBurns = false;
    for (const Handle<CombatController>& one : Battle().allCombatController) anybodyBurns |= Burns(one);
    // Settled before Cast, so nothing is paid when there is no fire.
    if (!anybodyBurns) return PlaysItself() ? ChooseAnother() : Refuse("Nobody is burning");
    Hits().defenders.Clear();
    const Ref<SpellBase> spell = Cast("EnduringFlame");
    const float level = Level(*spell), more = 0.5f * (level - 1);
    for (const Handle<CombatController>& one : Battle().Present()) {
        if (!one || !one->IsPresent()) continue;
        // A copy, since DealDamage can end a change and so alter the list while it is walked.
        for (const Handle<StatChange>& change : one->entityStats->statChange.Copy()) {
            if (!change || change->SB->statChangeTitle != "OnFire") continue;
            StatChangeBase& fire = *change->SB;
            // Keeps the fire's own range, because its fields are borrowed for one blow now. At
            // level 5 without addDamageMod that blow is 11 to 22; a fire of 3 to 6 goes on
            // afterwards as 5 to 8.
            const float least = HalfEven(fire.minDamagePerTurn), most = HalfEven(fire.maxDamagePerTurn);
            fire.maxDamagePerTurn = 4 * level + Abilities().addDamageMod + more;
            fire.minDamagePerTurn = HalfEven(fire.maxDamagePerTurn * 0.5f);
            change->DealDamage();
            // The blow may have ended this fire, and then the reference to its numbers must not be
            // touched any more.
            if (!change) continue;
            fire.statTimer += CasterStats().modTransmutationMagic + 1;
            fire.minDamagePerTurn = least + more;
            fire.maxDamagePerTurn = most + more;
        }
        if (one) Battle().UpdateMonsterSlider(*one->entityStats);
    }
    Sounds().Play(Cues::burns);
    PayForSpell("EnduringFlame");
    Practise("EnduringFlame");
    End(1);
}

// ---- Setting somebody alight

bool BurningSpells::CanBurn(const char* name) const {
    // Answers and, in the water, also acts: on false the choice has already been sent back, so the
    // caller just returns.
    if (!IsInWater(*Victim())) return true;
    if (PlaysItself()) ChooseAnother();
    else TryAgain(name);
    return false;
}

void BurningSpells::SetAlight(const char* name, const char* effect, float difficulty) const {
    const Ref<SpellBase> spell = Cast(name);
    Sounds().Play(Cues::flameBursts);
    for (const Handle<Object>& one : Hits().defenders.Copy()) {
        if (!one) continue;
        Appear(effect == std::string("Fire") ? "nova" : "mana_flame", one->Position());
        Abilities().Run(Abilities().AttachSpellEffectIE(spell, CasterStats(), one, effect, difficulty));
        // Practised for each one set alight, whereas the spell is paid for once below.
        Practise(name);
    }
    PayForSpell(name);
}

void BurningSpells::Ignite() {
    OfferEverybody("Ignite");
    AnswerByItself();
}

// A hero acts again in the same turn.
void BurningSpells::Ignite_Phase2() {
    if (!CanBurn("Ignite")) return;
    SpellBase& spell = *Spell("Ignite");
    SetAlight("Ignite", "Fire", SchoolBonus(spell) + Level(spell));
    if (PlaysItself()) End(0.5f);
    else GoOn(spell);
}

void BurningSpells::ManaFire() {
    OfferEverybody("ManaFire");
    AnswerByItself();
}

void BurningSpells::ManaFire_Phase2() {
    if (!CanBurn("ManaFire")) return;
    SetAlight("ManaFire", "ManaFire", 1);
    End(1.25f);
}

// ---- Feedback

void BurningSpells::Feedback() {
    OfferThoseInSight("Feedback");
    AnswerByItself();
}

void BurningSpells::Feedback_Phase2() {
    const Ref<SpellBase> spell = Cast("Feedback");
    EntityStats& target = *Victim()->entityStats;
    Sounds().Play(Cues::guardRises);
    Appear("mana_flame", target.object.Position());
    // With 80 mana on the target, level 3 and magicMult 2 this is 20 + 4 = 24; a caster with 15
    // mana of its own brings the harm down to 15.
    const float power = HalfEven(target.totalManaPoints * 0.25f) + (Level(*spell) - 1) * spell->magicMult;
    const float harm = Clamp(power, 0.f, CasterStats().totalManaPoints);
    const float usual = spell->magicMult;
    // harm already holds the part that grows with level, so magicMult is 0 while Strike runs. It
    // has to be put back, because spell is a Ref and not a copy.
    spell->magicMult = 0;
    Strike(spell, "", 1, harm);
    spell->magicMult = usual;
    GF::CalcualteMPLoss(target, int(HalfEven(harm)));
    PayForSpell("Feedback");
    End(1.25f);
}
