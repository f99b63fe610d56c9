/*
 * Strikes from one chosen tile into its neighbourhood. Each Phase2 checks the tile, lets Begin
 * cast and pay, throws the pictures and leaves the harm to a routine that first gives them time to
 * fly. That routine fills Hits().defenders shortly before Strike, which finds its victims there.
 * PlasmaBurst needs somebody on the tile and thins out the neighbours by chance; GlacialShards may
 * fall on an empty tile.
 */
#include "abilities/ProjectileController.h"
#include "core/Services.h"
#include "core/TileGeometry.h"
#include "platform/Random.h"
#include "presentation/CameraShake.h"
#include "presentation/SoundNames.h"
#include "spells/AimedSpells.h"

// What breaks out of one tile into those around it.
class Bursts : public AimedSpells {
    DESCRIBED(Bursts, AimedSpells)
    void PlasmaBurst();     void PlasmaBurst_Phase2();      // leaps from somebody to a few others near by
    void GlacialShards();   void GlacialShards_Phase2();    // falls on a tile and splinters

private:
    // By value, because the routine runs on after PlasmaBurst_Phase2 and its local list are gone.
    Routine PlasmaBurst_Phase4(List<Handle<Object>> struck);
    Routine GlacialShards_Phase3(Vec3 goal);
};
DESCRIBE(Bursts, PlasmaBurst, PlasmaBurst_Phase2, GlacialShards, GlacialShards_Phase2);

// ---- Plasma Burst

// Monsters let it leap from themselves.
void Bursts::PlasmaBurst() {
    // Set ahead of AskForTile, in which whoever plays by itself already answers.
    if (Battle().enemiesList.Contains(Caster().object) || Caster().heroSummoned) Battle().currentTarget = Caster().object;
    AskForTile("PlasmaBurst");
}

void Bursts::PlasmaBurst_Phase2() {
    const Vec3 goal = ChosenPlace();
    const Handle<CombatController> middle = Abilities().GetEntityAtLocation(goal);
    if (!middle || !IsInRange(goal)) return AskForAnotherTile("PlasmaBurst");
    const Ref<SpellBase> spell = Begin("PlasmaBurst", goal);
    const List<Vec3>& around = Battle().surroundingTilesTwoLayers;
    const List<Handle<Object>> struck = Abilities().GetNearbyEntities(*middle, true, goal, 32, false, true, true, false, around);
    // Three at levels 1 to 4, four from 5 to 8, five from 9. Whoever is too many is dropped by
    // chance until the number fits.
    for (int most = 3 + int(Level(*spell) - 1) / 4; struck.Count() > most;) struck.RemoveAt(Random::Whole(0, struck.Count()));
    for (const Handle<Object>& one : struck) Throw("Prefabs/Spells/plasma_1-1", spell, goal, one->Position()).releaseTimer = 0.1f;
    Run(PlasmaBurst_Phase4(struck));
}

Routine Bursts::PlasmaBurst_Phase4(List<Handle<Object>> struck) {
    co_await Seconds(0.3f);
    const Ref<SpellBase> spell = Spell("PlasmaBurst");
    Sounds().Play(Cues::thunderBursts);
    CameraShake::Shake(0.25f, 0.45f);
    Hits().defenders = struck;
    Abilities().addDamageMod += SchoolBonus(*spell);
    Strike(spell, "", 1, 0, false);
    Practise("PlasmaBurst");
    End(1.5f);
}

// ---- Glacial Shards

void Bursts::GlacialShards() { AskForTile("GlacialShards"); }

void Bursts::GlacialShards_Phase2() {
    const Vec3 goal = ChosenPlace();
    if (!IsInRange(goal) || !IsClear(goal)) return AskForAnotherTile("GlacialShards");
    const Ref<SpellBase> spell = Begin("GlacialShards", goal);
    Sounds().Play(Cues::groundOpens, 0.5f);
    CameraShake::Shake(0.5f, 0.1f);
    for (int i = 0; i < 7; ++i) {
        const Vec3 place = goal + Vec3{Random::Real(-1, 1), Random::Real(-1, 1)};
        ProjectileController& shard = Throw("Prefabs/Spells/shard_1-1", spell, place + Vec3{-1.5f, 6}, place);
        // The shards fall on places, not people, so the target is cleared. Their timers run from 0
        // to 0.18 seconds, well within the half second that Phase3 waits.
        shard.myTarget = {};
        shard.destination = place;
        shard.releaseTimer = 0.03f * float(i);
    }
    Run(GlacialShards_Phase3(goal));
}

// It chills whoever stands in the middle. Its splinters only hurt.
Routine Bursts::GlacialShards_Phase3(Vec3 goal) {
    co_await Seconds(0.5f);
    const Ref<SpellBase> spell = Spell("GlacialShards");
    Sounds().Play(Cues::earthStrikes);
    Picture("Prefabs/Spells/spikes_1-1", goal + Vec3{0, 0.2f}, 0.5f);
    Abilities().addDamageMod += SchoolBonus(*spell) + (IsRainingHere() ? 15.f : 0.f);
    Hits().defenders.Clear();
    TakeWhoStandsOn(goal);
    // Remembered now, as the list is emptied for the splinters before the last Strike needs the
    // answer.
    const bool hasHit = !Hits().defenders.IsEmpty();
    if (hasHit) Strike(spell, "Ice");
    co_await Seconds(0.1f);
    Hits().defenders.Clear();
    for (const Vec2 tile : GF::GetSpiralNum(1, goal.x, goal.y, 0, true, false)) TakeWhoStandsOn({tile, -1});
    Strike(spell, "", 0.5f, 0, !hasHit);
    End(1);
}
