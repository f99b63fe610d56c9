/*
 * Changes its bearer's numbers, life or mana according to the sky, as the clock shows it at the
 * moment a trait runs. The moon traits read the dials behind the sun's and start or end a stat
 * change titled with the trait's own name, so running one again after a moon has turned brings the
 * bearer up to date. The day and night traits test the clock first and then either start a change
 * or multiply the bearer's life. The family does not ask for a battle, so whatever needs one
 * checks for it.
 */
#include "combat/GFPools.h"
#include "combat/TraitFamily.h"
#include "core/Services.h"
#include "platform/Log.h"
#include "presentation/DayNightController.h"
#include "presentation/RotationController.h"
#include "presentation/SoundNames.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"

// Traits that follow day, night and the three moons.
class TraitMoons : public TraitFamily {
    DESCRIBED(TraitMoons, TraitFamily)

    // The number that the first word names changes by Amount() while the moon is up, or while it is down.
    void TethrysRiseStatChange();                                   // half of it may stay
    void TethrysFallStatChange() { Follow("Tethrys", false); }
    void MialaRiseStatChange() { Follow("Miala", true); }
    void MialaFallStatChange() { Follow("Miala", false); }
    void GammonRiseStatChange() { Follow("Gammon", true); }
    void GammonFallStatChange() { Follow("Gammon", false); }

    void TethrysImmovable();
    void MoonBound();                                               // all three moons burn it, for a part of its life
    void MoonStruck();                                              // and heal it
    void MoonCrave();                                               // each that is down gives back a part: "Health", "Mana" or both

    void TimeOfDayDamage() { if (Clock().dayNightLog == SecondWord()) LastUntilDawnOrDusk(Word()); }        // "Day" or "Night"
    // Without a first word, the trait's invokeString names the number to change.
    void StatChangeAtNight() { if (Clock().nightTime) LastUntilDawnOrDusk(Word().empty() ? Trait().invokeString : Word()); }
    void IncreaseHPAtNight() { if (Clock().nightTime) MultiplyLife(); }
    void SunlightReduceHP() { if (IsInSunlight()) MultiplyLife(); }

    // In the blow being resolved
    void DefenselessInDaylight() { if (IsInSunlight() && Feats().combatCycler) Hits().dynamicDefenseMod = Amount(); }
    // Hits() is reached through the battle, and this family also runs outside battles, so the
    // cycler is tested before it is used.
    void SlowerInDaytime() { if (Clock().dayTime && Feats().combatCycler) Hits().dynamicDodgeMod = Amount(); }

private:
    static bool IsInSunlight() { return Clock().dayTime && Clock().m_locationState != DayNightController::LocationState::Underground; }
    static List<Handle<RotationController>> Moons();
    static bool AreAllUp();
    void Follow(std::string_view moon, bool whileUp) const;
    void LastUntilDawnOrDusk(const std::string& field) const;
    void MultiplyLife() const;
};
DESCRIBE(TraitMoons, TethrysRiseStatChange, TethrysFallStatChange, MialaRiseStatChange, MialaFallStatChange, GammonRiseStatChange,
         GammonFallStatChange, TethrysImmovable, MoonBound, MoonStruck, MoonCrave, TimeOfDayDamage, StatChangeAtNight, IncreaseHPAtNight,
         SunlightReduceHP, DefenselessInDaylight, SlowerInDaytime);

// ---- The sky

// The first dial is the sun's.
List<Handle<RotationController>> TraitMoons::Moons() {
    const List<Handle<RotationController>> moons = Clock().rotationControllers.Copy();
    // Removes from the copy made above; the clock's own list must keep its first dial.
    if (!moons.IsEmpty()) moons.RemoveAt(0);
    return moons;
}

bool TraitMoons::AreAllUp() {
    const List<Handle<RotationController>> moons = Moons();
    for (const Handle<RotationController>& moon : moons) if (!moon->risen) return false;
    // With no moons the loop finds nothing that is down, so an empty sky has to be refused here.
    return !moons.IsEmpty();
}

void TraitMoons::Follow(std::string_view moon, bool whileUp) const {
    for (const Handle<RotationController>& dial : Moons()) {
        if (dial->object.name.find(moon) == std::string::npos) continue;
        // Equal flags mean the moon is where the trait wants it: a "Fall" trait passes false and
        // so keeps its change while risen is false. Otherwise the change ends.
        if (dial->risen == whileUp) Keep(Trait().actualName, Word(), Amount());
        else End(Trait().actualName);
    }
}

void TraitMoons::TethrysRiseStatChange() {
    // Both share one title, and a title is there only once, so the old one must go before the
    // other can start.
    End(Trait().actualName);                                        // the half and the whole take turns
    Follow("Tethrys", true);
    if (!Trait().hasHalfEffect) return;
    // Reached with the moon down, when Follow() has left nothing in place. The change carries the
    // full Amount(), but its override is the half: for an amount of 6 that is 3.
    for (const Handle<RotationController>& dial : Moons())
        if (dial->object.name.find("Tethrys") != std::string::npos && !dial->risen)
            Change(Trait().actualName, Word(), Amount(), Down(Amount() * 0.5f));
}

void TraitMoons::TethrysImmovable() {
    const List<Handle<RotationController>> moons = Moons();
    if (moons.IsEmpty()) return;
    EntityStats& stats = Stats();
    // Writes all three flags either way, so they are cleared again when the first moon is down.
    stats.cannotBeRooted = stats.cannotBeStunned = stats.resistKnockback = moons[0]->risen;
}

// ---- All three of them

void TraitMoons::MoonBound() {
    if (!AreAllUp()) return;
    EntityStats& stats = Stats();
    Sounds().Play(Cues::burns);
    // A boss takes a third: with 200 life and an amount of 0.1 others take 20, a boss 6.67,
    // rounded to 7.
    const float damage = HalfEven(stats.totalMaxHP * Amount() / (stats.isBoss ? 3 : 1));
    // Must be matched by the addition below, with no return in between, or the bearer would keep
    // the lowered resistance.
    stats.resistHoly -= 100;                                        // it is damned, as long as this lasts
    // The lower bound keeps a result below zero from turning into healing.
    const float taken = Clamp(HalfEven(GF::DamageProcessor(stats, damage, "Holy", "None")), 0.f, 999999.f);
    GF::CalcualteHPLoss(stats, int(taken));
    stats.resistHoly += 100;
    Log::Line("Dealing ", taken, " damage for MoonBound");
    PopUpDamage(object, taken, Word());
    // Death is played out by the battle's calculator, so it is started only where there is a
    // battle.
    if (stats.totalHitPoints <= 0 && Feats().combatCycler) Hits().Run(Hits().InitiateDeath(object));
}

static constexpr Color gold{1, 0.8f, 0, 1}, blue{0, 0.65f, 1, 1};

void TraitMoons::MoonStruck() {
    // The order matters: nothing is healed unless all moons are up, and neither sound nor number
    // appears if no life was left to heal.
    if (!AreAllUp() || !Restore(std::ceil(Amount()), 0)) return;
    Sounds().Play(Cues::woundsClose);
    ShowGain(object, Amount(), gold);
}

void TraitMoons::MoonCrave() {
    float part = 0;
    for (const Handle<RotationController>& moon : Moons()) if (moon->Height() < 0) part += Amount();
    // One gain serves for life and mana alike, measured by the maximum life. With an amount of
    // 0.05, two moons down and 125 life it is 12.5, raised to 13.
    const float gain = std::ceil(part * Stats().totalMaxHP);
    if (gain == 0) return;
    const std::string wanted = Word();
    if (wanted.find("Health") != std::string::npos && Restore(gain, 0)) ShowGain(object, gain, gold);
    if (wanted.find("Mana") != std::string::npos && Restore(0, gain)) ShowGain(object, gain, blue);
}

// ---- Day and night

void TraitMoons::LastUntilDawnOrDusk(const std::string& field) const {
    StatChange& change = Change(Trait().actualName, field, Amount(), Amount());
    // Change() starts a permanent effect that knows nothing of the clock, so the bearer's setting
    // is put on it afterwards.
    change.SB->clearAtDayNightChange = Feats().clearAtDayNightChange;
}

void TraitMoons::MultiplyLife() const {
    EntityStats& stats = Stats();
    // Works on the present maximum, so each run multiplies again: 80 at 1.5 becomes 120, and a
    // second run makes 180. The bearer is then filled up to the new maximum.
    stats.maxHP = HalfEven(stats.maxHP * Amount());
    stats.hitPoints = stats.maxHP;
    stats.CalculateEquipmentBonuses();
}
