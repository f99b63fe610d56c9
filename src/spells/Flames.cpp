/*
 * Three fire spells that burn whoever is in their way. The first phase asks for a tile or an
 * opponent, Phase2 begins the cast and starts a routine, and that routine waits a moment, fills
 * Hits().defenders, sets or raises addDamageMod and calls Strike before End. Wave of Fire strikes
 * its victims one by one as it reaches them, while the other two strike everybody in a single
 * blow.
 */
#include "abilities/ProjectileController.h"
#include "combat/GFPools.h"
#include "core/Services.h"
#include "core/TileGeometry.h"
#include "platform/Random.h"
#include "presentation/CameraShake.h"
#include "presentation/SoundNames.h"
#include "spells/AimedSpells.h"

// Fire that spares nobody in its way, friends neither.
class Flames : public AimedSpells {
    DESCRIBED(Flames, AimedSpells)
    void WaveOfFire();      void WaveOfFire_Phase2();       // rolls over the field
    void FlameLance();      void FlameLance_Phase2();       // through somebody, and on
    void Explode();         void Explode_Phase2();          // the caster itself

private:
    static constexpr float waveSpeed = 7;                   // tiles a second
    Routine WaveOfFire_Phase3(Vec3 goal);
    List<Handle<Object>> ThoseInWave(Vec2 from, Vec2 way) const;
    void ShowWave(Vec2 from, Vec2 direction) const;
    Routine FlameLance_Phase3(Vec3 goal);
    Routine Explode_Phase4();
};
DESCRIBE(Flames, WaveOfFire, WaveOfFire_Phase2, FlameLance, FlameLance_Phase2, Explode, Explode_Phase2);

// A quarter turn that keeps the length: (1, 0) becomes (0, 1).
static Vec2 ToTheLeft(Vec2 direction) { return {-direction.y, direction.x}; }

// ---- Wave of Fire

void Flames::WaveOfFire() { AskForTile("WaveOfFire"); }

void Flames::WaveOfFire_Phase2() {
    const Vec3 goal = ChosenPlace();
    // A wave needs a direction. Aimed at the caster's own tile its way would have no length, and
    // the later divisions by Length(way) would be by zero.
    const bool hasDirection = !SamePlace(Vec2(goal), Vec2(Caster().object.Position()));
    if (!hasDirection || !IsInRange(goal) || !IsClear(goal)) return AskForAnotherTile("WaveOfFire");
    Begin("WaveOfFire", goal);
    Sounds().Play(Cues::flamesRun);
    Run(WaveOfFire_Phase3(goal));
}

// Two tiles wide, and ten times as far as the tile that was aimed at.
List<Handle<Object>> Flames::ThoseInWave(Vec2 from, Vec2 way) const {
    const List<Handle<Object>> met(newList);
    const Vec2 aside = ToTheLeft(way / Length(way));
    // Five parallel lines, half a tile apart, cover the width. Somebody met by several of them is
    // listed once, or the wave would strike them several times.
    for (const float offset : {0.f, 1.f, -1.f, 0.5f, -0.5f}) {
        const Vec2 start = from + aside * offset;
        for (const Handle<Object>& one : ThoseOnLine(start, start + way * 10)) if (!met.Contains(one)) met.Add(one);
    }
    return met;
}

// The direction must have length 1, because the offsets and the 12 tiles of travel are multiplied
// by it. At 7 tiles a second the flames are on their way for about 1.7 seconds, however near the
// aim was. The random start makes the front uneven.
void Flames::ShowWave(Vec2 from, Vec2 direction) const {
    constexpr float length = 12;
    for (const float offset : {-1.f, -0.5f, 0.f, 0.5f, 1.f}) {
        const Vec3 start(from + direction * Chance::Real(0.5f, 0.9f) + ToTheLeft(direction) * offset);
        const Handle<Object> flame = Picture("Prefabs/Spells/flame_1-1", start, length / waveSpeed);
        Abilities().Run(Send(flame, start + Vec3(direction * length), waveSpeed));
    }
}

// Each burns when the wave reaches it. A hero's wave grows hotter on its way.
Routine Flames::WaveOfFire_Phase3(Vec3 goal) {
    co_await Seconds(0.25f);
    const Vec2 from = Caster().object.Position(), way = Vec2(goal) - from;
    // Nearest first: the loop below waits only for the distance added since the previous victim,
    // so it depends on this order.
    const List<Handle<Object>> victims = GF::SortObjectsByDistance(ThoseInWave(from, way), from);
    const bool isHeros = !Battle().enemiesList.Contains(Caster().object);
    ShowWave(from, way / Length(way));
    float reached = 0;
    for (int i = 0; i < victims.Count(); ++i) {
        // With victims at 3 and 6.5 tiles the waits are 3 / 7 and 3.5 / 7 seconds. A victim that
        // is already gone takes the distance reached so far and adds no wait.
        const float distance = victims[i] ? Distance(Vec2(victims[i]->Position()), from) : reached;
        // Somebody may have come nearer since the list was sorted, and the wait must not become
        // negative.
        co_await Seconds(std::max(distance - reached, 0.f) / waveSpeed);
        reached = distance;
        if (!victims[i]) continue;
        Hits().defenders = {victims[i]};
        // Set and not added, so that the heat for one victim is not carried on to the next: 3
        // tiles give 6, and 6 tiles give 12.
        if (isHeros) Abilities().addDamageMod = HalfEven(2 * distance);
        // Only the last in the list passes learns as true, so a long row of victims does not count
        // as many lessons.
        Strike(Spell("WaveOfFire"), "Fire", 1, 0, i == victims.Count() - 1);
    }
    End(1);
}

// ---- Flame Lance

void Flames::FlameLance() { AskForOpponent("FlameLance"); }

void Flames::FlameLance_Phase2() {
    const Vec3 goal = Victim()->object.Position();
    Begin("FlameLance", goal);
    Sounds().Play(Cues::groundOpens);
    Sounds().Play(Cues::thunderRolls, 2);
    Run(FlameLance_Phase3(goal));
}

Routine Flames::FlameLance_Phase3(Vec3 goal) {
    co_await Seconds(0.5f);
    const Ref<SpellBase> spell = Spell("FlameLance");
    const Vec3 from = Caster().object.Position(), way = goal - from;
    constexpr float length = 9;
    // The lower limit of 0.01 prevents a division by zero when both stand in the same place.
    const Vec3 direction = way / std::max(Length(way), 0.01f);
    // The lance is placed 4.5 + 0.3 = 4.8 tiles ahead of the emission point, half its length and a
    // small gap.
    ProjectileController& lance = Throw("Prefabs/Spells/flame_lance_1-1", spell, from + Abilities().CalcualteSpellEmissionPoint(Caster()) + direction * (length / 2 + 0.3f), goal);
    lance.nullSpell = true;                                         // it only burns there
    Abilities().Run(Flicker(lance.object));
    // The search goes ten times as far as the victim, so one 2 tiles away means a line of 20
    // tiles, longer than the lance that is seen.
    Hits().defenders = ThoseOnLine(from, from + way * 10);
    Abilities().addDamageMod += SchoolBonus(*spell);
    Strike(spell, "Fire");
    End(1);
}

// ---- Explode

void Flames::Explode() { AskForTile("Explode"); }

void Flames::Explode_Phase2() {
    const Vec3 own = Caster().object.Position();
    const Ref<SpellBase> spell = Begin("Explode", own);
    Sounds().Play(Cues::fireFlies);
    ProjectileController& fire = Throw("Prefabs/Spells/fire_ball_1-1", spell, own, own);
    // The projectile gets no ability to call; the blow is dealt by Explode_Phase4, which runs
    // separately.
    fire.abilityToInvoke.clear();
    Run(Explode_Phase4());
}

// Nothing is left of it.
Routine Flames::Explode_Phase4() {
    co_await Seconds(0.1f);
    const Ref<SpellBase> spell = Spell("Explode");
    const Vec3 middle = Caster().object.Position();
    CameraShake::Shake(0.25f, 0.45f);
    Hits().defenders = {Caster().object};
    TakeThoseAround(middle);
    Abilities().addDamageMod += SchoolBonus(*spell);
    // The caster loses all the hit points it has, before the blow at half strength is dealt to the
    // others.
    GF::CalcualteHPLoss(CasterStats(), int(CasterStats().totalHitPoints));
    Strike(spell, "Fire", 0.5f);
    End(1.5f);
}
