/*
 * Turns the next weapon blow into a special one, in two or three phases. The first phase checks
 * weapon or footing and uses Prepare to set the battle's flags, bonuses and reach before the blow.
 * The second works with what the blow did, such as didAnythingGetHit and damageDealt, to pay the
 * cost and add a stun, a weakness, bleeding or a push. The phases share their state through
 * Battle, Hits and Abilities, so a second phase relies on its first one having run.
 */
#include "abilities/BlowFamily.h"
#include "combat/GFLevels.h"
#include "combat/GFPools.h"
#include "core/AbilityBase.h"
#include "platform/Collider.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"

// The next blow of the caster's weapon becomes a special one: it hits better or harder, and does something besides.
class WeaponBlows : public BlowFamily {
    DESCRIBED(WeaponBlows, BlowFamily)
    void Backstab();            void Backstab_Phase2();         Routine Backstab_Phase3();
    void Takedown();            void Takedown_Phase2();
    void StunningBlow();        void StunningBlow_Phase2();
    void CrushingBlow();        void CrushingBlow_Phase2();
    void DisorientingStrike();  void DisorientingStrike_Phase2();
    void Gouge();               void Gouge_Phase2();
    void Hamstring();           void Hamstring_Phase2();
    void Wallop();              void Wallop_Phase2();

private:
    struct Aim {
        bool needsFeet = false;             // the rooted cannot use it
        bool standsFirm = false;            // nothing pushes the caster in this turn
        bool addsSkill = true;
        float extraDamage = 0;
        bool hasPrey = false;               // hurts one kind of creature more
        float extraReach = 0;
        bool showsTargets = false;          // or only how far the weapon reaches
    };
    bool Prepare(const std::string& ability, const Aim& aim);
    void PayForBlow(const std::string& ability);
    bool CutsOrPierces() const;
    bool Cuts() const;
    void Weaken(const std::string& ability, const char* icon, const char* field, const char* twin);
    void KnockNeighbours(float level);
};
DESCRIBE(WeaponBlows, Backstab, Backstab_Phase2, Backstab_Phase3, Takedown, Takedown_Phase2, StunningBlow, StunningBlow_Phase2, CrushingBlow, CrushingBlow_Phase2,
         DisorientingStrike, DisorientingStrike_Phase2, Gouge, Gouge_Phase2, Hamstring, Hamstring_Phase2, Wallop, Wallop_Phase2);

// Returns false just for a rooted caster whose ability needs its feet, and then nothing has been
// set up yet. Callers that go on to answer or add modifiers must check this; without needsFeet the
// result is always true.
bool WeaponBlows::Prepare(const std::string& ability, const Aim& aim) {
    ClearMarks();
    if (aim.needsFeet && CasterStats().rooted) {
        Abilities().ResetButton(true);
        Abilities().RebootActions();
        return false;
    }
    const Ref<AbilityBase> row = Row(ability);
    CombatCycler& battle = Battle();
    battle.attackAbility = battle.attackAbilityResponse = battle.performAbCheckInCalc = true;
    if (aim.standsFirm) battle.resistKnockbackTemp = true;
    if (aim.addsSkill) AddSkill(*row, aim.extraDamage);
    if (aim.hasPrey) {
        Hits().attackerTypeAdvantage = row->monsterTypeAdvantage;
        Hits().attackerTypeAdvantageDmgMult = row->dmgMult;
    }
    // The extra reach is added before opponents are offered, so that those one tile farther off
    // can be among them.
    battle.tempMaxRange += aim.extraReach;
    if (aim.showsTargets) OfferOpponents();
    else Abilities().PlaceRangeRing(Caster().object.Position(), battle.maxRange, {0, 1, 0, 0.149f});
    return true;
}

void WeaponBlows::PayForBlow(const std::string& ability) {
    Abilities().executingAbilityOrSpell = true;
    Pay(ability);
}

// ---- From behind

static bool IsOf(const ItemBase& weapon, std::string_view kind) { return NameOf(weapon.m_DamageType) == kind || NameOf(weapon.m_OtherDamageType) == kind; }
// Either damage type of the weapon is enough, so one that is Blunt first and Piercing second
// passes.
bool WeaponBlows::CutsOrPierces() const { return IsOf(*Caster().weaponIB, "Slashing") || IsOf(*Caster().weaponIB, "Piercing"); }

void WeaponBlows::Backstab() {
    if (!CutsOrPierces()) return Abilities().ResetButton(true);
    Prepare("Backstab", {});
    // At an effective level of 6 this is 10. It is set after Prepare, whose result needs no check
    // here because Backstab does not ask for feet.
    Abilities().backstabMod = Abilities().EffectiveLevel(*Row("Backstab")) + 4;
}

void WeaponBlows::Backstab_Phase2() {
    Abilities().executingAbilityOrSpell = true;
    Run(Backstab_Phase3());
}

// From the front it is a blow like any other, and costs nothing.
Routine WeaponBlows::Backstab_Phase3() {
    if (!Hits().canBackstab) co_return;
    Pay("Backstab");
    Lunge(0.2f, 0.075f);
}

// ---- Stunning ones

void WeaponBlows::Takedown() { if (Prepare("Takedown", {.needsFeet = true, .standsFirm = true, .hasPrey = true, .extraReach = 1, .showsTargets = true})) AnswerByItself(); }

// It has no highest strength, and lasts beyond the battle.
void WeaponBlows::Takedown_Phase2() {
    PayForBlow("Takedown");
    // The cost is already paid, so a blow that fails to stun is not free.
    if (Stuns("Takedown")) {
        const float level = Abilities().EffectiveLevel(*Row("Takedown"));
        StatChange& stun = Hits().Attach(*Victim(), "debuff_stun", "Stunned", float(GF::GetLevelingCurve(1.25f, int(level), 1, 9999) + 1));
        stun.caster = Caster().object;
        stun.SB->stunned = level;
        stun.SB->effectName = "stunned";
        // Attach only supplies the effect; caster, strength and name have to be filled in before
        // it is initiated. Its duration is the curve's value for the level plus one turn, so a
        // curve value of 2 gives 3 turns.
        stun.Initiate();
    }
    Lunge(0.2f, 0.575f);
}

void WeaponBlows::StunningBlow() { Prepare("StunningBlow", {.hasPrey = true, .showsTargets = true}); }

void WeaponBlows::StunningBlow_Phase2() {
    Abilities().executingAbilityOrSpell = true;
    if (Stuns("StunningBlow")) Stun(Abilities().EffectiveLevel(*Row("StunningBlow")));
    Pay("StunningBlow");
    Lunge(0.35f, 0.575f);
}

// ---- Those that wear down resistance

void WeaponBlows::Weaken(const std::string& ability, const char* icon, const char* field, const char* twin) {
    // Paid before the test, so a blow that weakens nobody costs as much. The loss starts at 25 and
    // grows by 3 a level: level 3 gives -(25 + 6) = -31.
    PayForBlow(ability);
    if (!HasHitLiving()) return;
    const float level = Abilities().EffectiveLevel(*Row(ability));
    Abilities().CalculateStatChanges(Victim()->object, {.level = int(level), .title = ability, .icon = icon, .field = field, .twin = twin, .amount = -(25 + 3 * (level - 1)),
                                                        .low = -9999, .high = 9999, .countsCastersTurns = true});
}

void WeaponBlows::CrushingBlow() { Prepare("CrushingBlow", {.extraDamage = 1}); }
void WeaponBlows::CrushingBlow_Phase2() { Weaken("CrushingBlow", "debuff_resist_physical", "modResistPhysical", "modResistSlashing"); }
void WeaponBlows::DisorientingStrike() { Prepare("DisorientingStrike", {.extraDamage = 1}); }
void WeaponBlows::DisorientingStrike_Phase2() { Weaken("DisorientingStrike", "debuff_reflex", "modReflex", "modResistPiercing"); }

// ---- Wounds that last

void WeaponBlows::Gouge() { if (Prepare("Gouge", {.needsFeet = true, .standsFirm = true, .addsSkill = false, .showsTargets = true})) AnswerByItself(); }

void WeaponBlows::Gouge_Phase2() {
    PayForBlow("Gouge");
    const float level = Abilities().EffectiveLevel(*Row("Gouge"));
    // HasHitLiving is asked first, so the contest takes place only after a hit that counts. Each
    // level above the first takes 2 off the resistance: 30 becomes 24 at level 4.
    if (HasHitLiving() && Overcomes("Gouge", Victim()->entityStats->resistPhysical - 2 * (level - 1), 0)) {
        // With 12 damage dealt at level 4 the harm is 12 + 6 = 18, and Bleed gets 18, 36 and 20.
        const float harm = Hits().damageDealt + 2 * (level - 1);
        Hits().Bleed(*Victim(), harm, 2 * harm, 5 * level);
    }
    Lunge(0.2f, 0.575f);
}

// An archer's arrows may cut, whatever the bow does.
bool WeaponBlows::Cuts() const {
    // Arrows are worn in the Shield slot. They count only if they have a modifier, and only the
    // first one is looked at; the empty test must come before that access. If the arrows do not
    // cut, the weapon's own damage types decide.
    const Ref<ItemBase> arrows = CasterStats().myWornEquipmentIB[EntityStats::Place::Shield];
    const bool areArrows = arrows && arrows->m_ItemType == ItemBase::ItemType::Arrow && !arrows->itemAttributeModifiers.IsEmpty();
    return (areArrows && arrows->itemAttributeModifiers[0]->modSlashingDamage > 0) || IsOf(*Caster().weaponIB, "Slashing");
}

void WeaponBlows::Hamstring() {
    if (Cuts()) { Prepare("Hamstring", {}); return; }
    Abilities().ResetButton(true);
    Abilities().ResetMods();
    Abilities().ShowWord(Caster().object, "Need a slashing weapon", {1, 0.922f, 0.016f, 1}, 0.375f);
}

void WeaponBlows::Hamstring_Phase2() {
    Abilities().executingAbilityOrSpell = true;
    const float level = Abilities().EffectiveLevel(*Row("Hamstring"));
    // Cuts is asked again here, so the slowing depends on the weapon and arrows worn when the blow
    // lands, not just when it was chosen.
    if (HasHitLiving() && Cuts() && Overcomes("Hamstring", Victim()->entityStats->resistPhysical - level, CasterStats().toHit))
        Abilities().CalculateStatChanges(Victim()->object, {.level = int(level), .title = "Hamstring", .icon = "debuff_speed", .field = "modSPD",
                                                            .amount = -Down(Clamp(0.34f * level, 1.f, 99.f) + 3), .low = -100, .high = 100});
    Pay("Hamstring");
    Lunge(0.35f, 0.575f);
}

// ---- One that scatters everybody around the victim, but no heroes

void WeaponBlows::Wallop() {
    if (!Prepare("Wallop", {.needsFeet = true, .addsSkill = false, .showsTargets = true})) return;
    // Doubled only once Prepare has succeeded, and before AnswerByItself, which may go straight on
    // to the blow.
    Abilities().multDamageMod = 2;
    AnswerByItself();
}

void WeaponBlows::Wallop_Phase2() {
    PayForBlow("Wallop");
    // A miss still costs the ability, but moves nobody.
    if (Hits().didAnythingGetHit) KnockNeighbours(Abilities().EffectiveLevel(*Row("Wallop")));
    Battle().waitingForResponse = false;
    Abilities().Run(Abilities().EndSpellCasting(1.5f, false));
}

// Pushes each neighbour one tile directly away from the victim. With the victim at (5, 5), a
// neighbour at (6, 5) and direction (1, 0), the tile behind is (7, 5).
void WeaponBlows::KnockNeighbours(float level) {
    CombatAbilities& abilities = Abilities();
    const Vec3 middle = Victim()->object.Position();
    const Layers walls = Layers::Named({"MinorObstructions", "Obstructions", "Ceiling"});
    for (const Vec3& offset : Battle().surroundingTiles) {
        const Handle<CombatController> neighbour = abilities.GetEntityAtLocation(middle + offset);
        if (!neighbour || Battle().heroesList.Contains(neighbour->object)) continue;
        const Vec3 from = neighbour->object.Position();
        const Vec2 direction = abilities.KnockDirection(from - middle);
        const Vec3 behind = from + Vec3(direction);
        // Whoever cannot be moved is not hurt either: one that stands firm, or has a wall, another
        // creature or no free tile behind it. Since pushes happen one by one, an earlier one can
        // change what a later neighbour finds behind it.
        if (StandsFirm(*neighbour->entityStats) || Physics::IsBlocked(from, behind, walls) || abilities.GetEntityAtLocation(behind) || !abilities.SeemsFree(behind)) continue;
        abilities.MoveTargetToLocation(neighbour->object, behind, direction, 10, 1, true);
        // Rounded once, so the health lost and the number shown are the same.
        const float harm = HalfEven(GF::DamageProcessor(*neighbour->entityStats, level, "Blunt", "None"));
        GF::CalcualteHPLoss(*neighbour->entityStats, int(harm));
        abilities.ShowHarm(neighbour->object, harm, 1);
        Battle().UpdateMonsterSlider(*neighbour->entityStats);
    }
}
